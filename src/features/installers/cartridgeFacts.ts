/** What a task of the cartridge edition shows. Its kinds are "X" installation, "W" service and "B" parts. */
import { flag } from '@/logic/formats'
import { rowsOf, textOf, type Row } from '@/logic/values'
import type { Fact } from '@/kit'

/** The customer of such a task is the dealer, and the installer goes to theirs. */
export const isThroughDealer = ({ U_GCRWD_TYPE, U_SO_LX }: Row) => U_GCRWD_TYPE === 'X' && U_SO_LX === 'P'

/** An installation is paid with its order, the other kinds by themselves. */
const byKind = (ofOrder: string, own: string) => (row: Row) => row[{ X: ofOrder, W: own, B: own }[textOf(row.U_GCRWD_TYPE)] ?? '']
const payments: Record<string, string> = { 1: '款已到', 2: '现场收', 3: '记账' }
const payment = (row: Row) => payments[byKind('U_GCRWD_SKFS', 'U_GCRWD_QRKX')(row)]
const arrangements: Record<string, string> = { 2: '安排中', 3: '已安排' }

function serviceTime({ FWRQ, U_GCRWD_QSSD, U_GCRWD_JZSD }: Row) {
  const [start, end] = [textOf(U_GCRWD_QSSD), textOf(U_GCRWD_JZSD)]
  return textOf(FWRQ) + (start || end ? `，时段：${start}至${end}` : '')
}

export const summaryFacts = (order: Row): (Fact | false)[] => [
  ['服务日期', serviceTime, 'wide'],
  isThroughDealer(order) && ['经销商', 'U_SO_KHMC', 'wide'],
  ['任务类型', 'U_RWLX_NAME'],
  ['接单', ({ U_GCRWD_JDZT }) => arrangements[U_GCRWD_JDZT] ?? '未接单', 'state'],
  ['收款状态', payment],
]

const contacts = [1, 2, 3].flatMap((place): Fact[] => [
  [`对方联系人${place}`, `U_GCRWD_XCLXR${place}`],
  [`对方联系人身份${place}`, `U_GCRWD_XCLXRSF${place}`],
  [`对方联系人联系方式${place}`, `U_GCRWD_XCLXRDH${place}`],
])

export const detailFacts = ({ U_GCRWD_ZG }: Row): (Fact | false)[] => [
  ['单据号', 'U_GCRWD_ID'],
  ['需求描述', 'U_GCRWD_XQMS', 'wide'],
  U_GCRWD_ZG === 'Y' && ['整改日期', 'ZGRQ', 'red'],
  U_GCRWD_ZG === 'Y' && ['整改说明', 'U_GCRWD_ZGSM', 'wide'],
  ['远程费', 'U_GCRWD_YCF'],
  ['复杂现场费', 'U_GCRWD_FZXCF'],
  ['收款方式', payment],
  ['收款金额', byKind('SO_YDKJE', 'U_GCRWD_SKJE')],
  ['收款说明', byKind('XSSK_BZ', '')],
  ['货物准备情况', 'U_GCRWD_HWZBQK'],
  ['运送方式', 'U_GCRWD_YSFS'],
  ['产品质保', flag('U_GCRWD_SFGB')],
  ...contacts,
  ['报修日期', 'BXRQ'],
  ['报销产品', 'BXCP'],
  ['安装日期', 'AZRQ'],
  ['初始使用日期', 'KH_CCSYSJ'],
  ['需求回复', 'U_GCRWD_XQHF', 'wide'],
]

export const goodsFacts = (priced: boolean): (Fact | false)[] => [
  priced && ['销售单价', 'SOMX_JG'],
  priced && ['销售金额', 'SOMX_JE'],
  ['计量单位', 'SOMX_JLDW'],
  ['需求数量', 'SOMX_XQSL', 'strong'],
  ['结算价格', 'TJJSMX_JSJG'],
  ['结算金额', 'TJJSMX_JSJE'],
  ['货物编码', 'SOMX_HWBM'],
  ['出库单号', 'SOMX_CKDH'],
]

/** An installation shows only its own order. The other kinds show all products that the customer has, and their own order as parts. */
export function goodsOf({ SO, U_GCRWD_TYPE, U_GCRWD_BJLLID }: Row) {
  const lines = rowsOf(SO).filter(({ SOMX_WLID }) => textOf(SOMX_WLID))
  const own = lines.filter(({ SO_SOID }) => SO_SOID === U_GCRWD_BJLLID)
  const installs = U_GCRWD_TYPE === 'X'
  return { products: (installs ? own : lines).filter(({ U_SO_LX }) => U_SO_LX !== 'W'), parts: installs ? [] : own }
}
