/** What the views of task orders and the rows of their panes show. */
import { businessSources } from '@/logic/DC/taskOrder'
import { coded } from '@/logic/formats'
import { textOf, type Row } from '@/logic/values'
import { callNumber, type Fact } from '@/kit'

export const sourceFact: Fact = ['业务来源', coded('U_GCRWD_YWLX', businessSources)]

/** The seller's name dials their number, which isn't shown. */
export const sellerFact = (order: { row: Row }): Fact => [
  '销售顾问',
  'U_GCRWD_XSGW',
  undefined,
  { icon: 'phone', label: '拨打销售顾问电话', run: () => callNumber(order.row.XSGWDH) },
]

/** The system that a head-form order is about, its customer, and who has brought them. */
export const customerFacts: Fact[] = [
  ['系统名称', 'U_GCXTFL_NAME'],
  ['客户编码', 'U_GCRWD_KHID'],
  ['客户名称', 'U_GCRWD_KHMC'],
  ['客户地址', 'U_GCRWD_KHDZ'],
  ['客户电话', 'U_GCRWD_KHDH', 'phone'],
  ['销售顾问', 'U_GCRWD_XSGW'],
  ['推单人', 'U_GCRWD_TDR'],
  ['推单人电话', 'U_GCRWD_TDRDH'],
]

/** The work of a head-form order, and when it is to be done. */
export const workFacts: Fact[] = [
  ['本次开工系统', 'BCXTMC'],
  ['任务来源', 'U_GCRWLY_MC'],
  ['任务类型', 'U_RWLX_NAME'],
  ['服务日期(起)', 'FWRQ'],
  ['服务日期(止)', 'FWRQE'],
]
export const serviceDays = ({ FWRQ, FWRQE }: Row) => `${textOf(FWRQ)}~${textOf(FWRQE)}`.replace(/^~$/, '')

export const crewFacts: Fact[] = [
  ['人员名称', 'U_GCRWPG_RYMC', 'strong'],
  ['人员结算比例(%)', 'U_GCRWPG_RYJSBL'],
  ['监理名称', 'U_GCRWPG_JLMC', 'strong'],
  ['监理结算比例(%)', 'U_GCRWPG_JLJSBL'],
]

export const lineFacts: Fact[] = [
  ['任务类型', 'U_RWLX_NAME', 'strong'],
  ['服务时间', ({ FWRQB, FWRQE }) => `${textOf(FWRQB)} ~ ${textOf(FWRQE)}`, 'wide'],
  ['人员名称', 'GCRWDMX_DQFWR'],
  ['监理名称', 'GCRWDMX_DQJLR'],
  ['服务内容', 'GCRWDMX_FWNR', 'wide'],
  ['设备安装量', 'GCRWDMX_JGXT', 'wide'],
  ['备注', 'GCRWDMX_BZ', 'wide'],
]

export const collectionFacts: Fact[] = [
  ['任务类型', 'U_RWLX_NAME'],
  ['日期', 'RQ'],
  ['收款金额', 'U_GCRWSK_YSFJE', 'strong'],
  ['备注', 'U_GCRWSK_BZ', 'wide'],
]

export const handInFacts: Fact[] = [
  ['任务类型', 'U_RWLX_NAME'],
  ['日期', 'RQ'],
  ['交单说明', 'U_GCRWJD_JDSM', 'wide'],
]

const ratio = (column: string) => (row: Row) => `${textOf(row[column])}(%)`
const party = ({ U_GCRWDJSMX_JSDX }: Row) => (textOf(U_GCRWDJSMX_JSDX) === '2' ? '监理人员' : '服务人员')
const price: Fact[] = [
  ['数量', 'U_GCRWDJSMX_JSSL'],
  ['价格', 'U_GCRWDJSMX_JSJG'],
]
const shares: Fact[] = [
  ['任务结算比例', ratio('U_GCRWDJSMX_JSBL')],
  ['任务结算金额', 'U_GCRWDJSMX_JSJE'],
  ['结算对象编码', 'U_GCRWDJSMX_FWRID'],
  ['结算对象名称', 'U_GCRWDJSMX_FWR'],
  ['人员结算比例', ratio('U_GCRWDJSMX_RYJSBL')],
  ['人员结算金额', 'RYJSJE', 'strong'],
]

/** A settlement row of the head form. */
export const settlementFacts: Fact[] = [
  ['结算类型', 'U_JSLX_MC'],
  ['结算对象', party],
  ['结算标准', 'U_RWJSJGB_WRJSLXMC', 'wide'],
  ['物料信息', 'WLXX', 'wide'],
  ...price,
  ...shares,
]

/** A settlement row of a task line. */
export const wageFacts: Fact[] = [
  ['任务类型', ({ U_GCRWDJSMX_RWDMXID, U_RWLX_NAME }) => `${textOf(U_GCRWDJSMX_RWDMXID)} | ${textOf(U_RWLX_NAME)}`, 'wide'],
  ['结算日期', 'JSRQ'],
  ['结算类型', 'U_JSLX_MC'],
  ['结算标准', 'U_RWJSJGB_WRJSLXMC', 'wide'],
  ...price,
  ['结算对象', party, 'wide'],
  ...shares,
  ['结算说明', 'U_GCRWDJSMX_JSSM', 'wide'],
  ['SN', 'U_GCRWDJSMX_WLSN', 'wide'],
]
