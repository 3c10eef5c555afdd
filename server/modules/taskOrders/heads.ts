/** The columns that the editors' saves set. A save changes only what it sends, so the forms and the steps keep each other's columns. */
import { refuse, type Application, type Row } from '../../app'
import { now } from '../../dates'
import { brandName, communityName, userName } from '../../names'
import { companiesOf } from '../../rights'
import { columns, percent, required, text } from '../../values'
import { addressesOf } from '../customers'
import { total } from '../orders/order'
import { addPart } from './order'

/** The share of a sales order that has been paid, in percent. */
export const collectedShare = (app: Application, sale: Row) => String(Number(percent(sale.SO_YDKJE, total(app, sale.SO_SOID))))

/** Lists show the community of the customer's address. */
function customerColumns(app: Application, id: unknown, address?: string): Row {
  const customer = app.find('KH', 'KH_KHID', id) ?? refuse('客户不存在！')
  const homes = addressesOf(app, id)
  const home = homes.find(({ U_KHDZ_DZ }) => U_KHDZ_DZ === address) ?? homes[0]
  return {
    U_GCRWD_KHID: customer.KH_KHID,
    U_GCRWD_KHMC: customer.KH_MC,
    U_GCRWD_KHDZ: address || customer.KH_DZ,
    U_GCRWD_KHDH: customer.KH_MOBILE ?? '',
    U_GCRWD_BMID: customer.U_KH_BMID,
    ...sellerColumns(app, customer.KH_TXYID),
    KHDQ_DQMC: communityName(app, home?.U_KHDZ_XQ),
    U_GCRWD_HKBL: '',
    U_GCRWD_WLXX: '',
    U_GCRWD_SJS: '',
  }
}
const sellerColumns = (app: Application, id: string) => ({ U_GCRWD_XSGWID: id, U_GCRWD_XSGW: userName(app, id) })

/** A source document must be there, and of a company that the user may use. */
function source(app: Application, user: Row, [table, key, company]: string[], id: unknown, title: string) {
  const row = app.find(table, key, id) ?? refuse(`${title}不存在！`)
  return companiesOf(app, user).includes(row[company]) ? row : refuse(`没有此${title}的权限！`)
}

/** The customer's part of the head comes from the source, whatever the client has shown. */
export function sourceColumns(app: Application, { YWLX, BJLLID, KHDZ }: Row, user: Row): Row {
  if (YWLX === 'K') return customerColumns(app, source(app, user, ['KH', 'KH_KHID', 'KH_KJDWID'], BJLLID, '客户').KH_KHID, KHDZ)
  if (YWLX === 'T') {
    const complaint = source(app, user, ['GCTSD', 'GCTSD_ID', 'GCTSD_KJDWID'], BJLLID, '投诉单')
    return customerColumns(app, complaint.GCTSD_KHID, complaint.GCTSD_KHDZ)
  }
  if (YWLX !== 'B') refuse('业务来源无效！')
  const sale = source(app, user, ['SO', 'SO_SOID', 'SO_KJDWID'], BJLLID, '销售订单')
  if (sale.SO_ZT === 'V') refuse('销售订单已作废！')
  return {
    ...customerColumns(app, sale.SO_KHID, sale.U_SO_KHDZ),
    ...sellerColumns(app, sale.SO_TXYID),
    U_GCRWD_KHDH: sale.U_SO_KHDH,
    U_GCRWD_BMID: sale.SO_BMID,
    U_GCRWD_HKBL: collectedShare(app, sale),
    U_GCRWD_WLXX: brandName(app, sale.SO_PPID),
    U_GCRWD_SJS: sale.U_SO_SJS ?? '',
  }
}

export function contractColumns(app: Application, { BJLLID }: Row, user: Row): Row {
  const contract = source(app, user, ['VFHT', 'VFHT_ID', 'VFHT_KJDWID'], BJLLID, '销售合同')
  if (contract.VFHT_ZT === 'V') refuse('销售合同已作废！')
  return {
    ...customerColumns(app, contract.VFHT_KHID),
    ...sellerColumns(app, contract.VFHT_TXYID),
    U_GCRWD_KFRYID: contract.VFHT_KFRYID,
    U_GCRWD_SJS: contract.U_SO_SJS,
    U_GCRWD_ZJAZFS: contract.VFHT_ZJAZFS,
  }
}

const typedColumns = 'YWLX BJLLID XTMC AZKHXX BCXTXX RWLY RWLX FWRQ FWRQE FWSJ FWNR KHYQ JGXT BZ WLSN TDR TDRDH LXR DDRYID'
const laterColumns = 'QDRID DQFWR DQJLR BZ2 BZ3 BZ4 BZ5 SFJE'
/** No column that the pages test is missing from an order. */
const emptyColumns = Object.fromEntries(`${typedColumns} ${laterColumns}`.split(' ').map((name) => [`U_GCRWD_${name}`, '']))

const newColumns = (head: Row, user: Row): Row => ({
  U_GCRWD_KJDWID: required(head.KJDWID, '公司'),
  U_GCRWD_TYPE: 'X',
  U_GCRWD_NEW: 'N',
  U_GCRWD_ZT: '1',
  U_GCRWD_PGBZ: 'N',
  U_GCRWD_JDBZ: 'N',
  U_GCRWD_NBYSZT: '未验收',
  U_GCRWD_CJRQ: now(),
  U_GCRWD_CJRID: user.USRID,
  U_GCRWD_FWRQ: text(head.JYFWRQ),
  U_GCRWD_FWRQE: text(head.JYFWRQ),
  JYFWRQ: text(head.FWRQ),
  WGRQ: '',
})

/** `source` gives the customer's part; it is read only when the order is new or has changed its source. */
export function headColumns(app: Application, head: Row, user: Row, stored?: Row, source = sourceColumns): Row {
  const { YWLX = stored?.U_GCRWD_YWLX, BJLLID = stored?.U_GCRWD_BJLLID } = head
  const sameSource = stored && YWLX === stored.U_GCRWD_YWLX && BJLLID === stored.U_GCRWD_BJLLID
  return Object.assign(
    stored ? {} : Object.assign({}, emptyColumns, newColumns(head, user)),
    sameSource ? columns('U_GCRWD_', 'KHDZ', head) : source(app, { YWLX, BJLLID, KHDZ: head.KHDZ }, user),
    columns('U_GCRWD_', typedColumns, head),
    columns('', 'JYFWRQ', head),
  )
}

/** An order of the line form goes through the standard stages of a site. */
export function addStandardSteps(app: Application, order: Row) {
  const stages = app.table('U_RWLX').filter(({ RWLXFL }) => RWLXFL === '工程进度')
  return stages.map(({ U_RWLX_NAME }, index) =>
    addPart(app, order, 'GCRWDJD', {
      GCRWDJD_RWDJDID: app.next('GCRWDJD'),
      GCRWDJD_PXXH: String(index + 1),
      GCRWDJD_XTJDMC: U_RWLX_NAME,
      GCRWDJD_RWLX: '',
      GCRWDJD_ZT: 'I',
      GCRWDJD_IMAGE: '',
      GCRWDJD_BZ: '',
    }),
  )
}
