/** What all kinds of orders share: the tables `SO` and `SOMX`, how they are shown, and how they are saved. */
import { refuse, type Application, type Row } from '../../app'
import type { Kind, Lines } from '../../declare'
import { brandName, businessTypeName, campaignName, companyName, departmentName, systemName, userName, warehouseName } from '../../names'
import { columns, isNumber, money, number, sum, text, yesNo } from '../../values'
import { stockFigures, warehouseOf } from '../deliveries/stock'
import { knownMaterial, materialOf, type PricedMaterial } from '../materials'

export const linesOf = (app: Application, id: unknown) => app.table('SOMX').filter(({ SOMX_SOID }) => SOMX_SOID === id)
export const total = (app: Application, id: unknown) => money(sum(linesOf(app, id), 'SOMX_JE'))
export const warranty = ({ U_WL_WLZL }: Row) => (U_WL_WLZL === '1' ? '24个月' : '12个月')

/** A head with the names behind its ids. */
export const shown = (app: Application, order: Row): Row => ({
  ...order,
  SO_ZJE: total(app, order.SO_SOID),
  SOZT: order.SO_ZT,
  KJDW_JC: companyName(app, order.SO_KJDWID),
  BM_MC: departmentName(app, order.SO_BMID),
  SO_TXY: userName(app, order.SO_TXYID),
  U_YWLXWH_MC: businessTypeName(app, order.U_SO_YWLX),
  U_PPWH_NAME: brandName(app, order.SO_PPID),
  U_GCXTFL_NAME: systemName(app, order.U_SO_XTXX),
  CK_MC: warehouseName(app, order.SO_CKID),
  U_SCHDSQ_HDMC: campaignName(app, order.SO_YXHD),
  FJS: app.table('FJ').filter(({ WFINST }) => WFINST === order.SO_WFINST).length,
})

/** An order's goods lie in the warehouse that it names, or else in that of its company. */
const stockFor = (app: Application, material: unknown, { SO_CKID, SO_KJDWID }: Row) =>
  stockFigures(app, material, SO_CKID || warehouseOf(app, SO_KJDWID))

/** Names, stock and prices of a line's material, as they are now. */
const figures = ({ WL_MC, WL_GG, PRICE, COST }: Row, { KYKCSL }: Row) => ({
  WL_MC,
  WL_GG,
  SOMX_KYKCSL: KYKCSL,
  SOMX_JGBJG: money(PRICE),
  SOMX_YSCB: money(COST),
})
export function shownLine(app: Application, line: Row): Row {
  const material = materialOf(app, line.SOMX_WLID)
  const { WL_JLDW, U_WL_WLZL, LIMIT } = material
  const stock = stockFor(app, line.SOMX_WLID, app.find('SO', 'SO_SOID', line.SOMX_SOID) ?? {})
  return { ...line, ...figures(material, stock), WL_JLDW, U_WL_WLZL, U_SOMX_KMSL: stock.KMSL, U_SOMX_XSXJ: money(LIMIT) }
}

/** The construction phase of each kind of material: what is built in comes first, then the units, then their controls. */
const phaseOf = ({ U_WL_WLZL }: Row) => ({ 1: '2', 2: '1', 3: '1', 5: '3' })[U_WL_WLZL as number] ?? '4'

/** A line with its terms of installation and settlement. What nobody has set follows from the material. */
export function fullLine(app: Application, stored: Row): Row {
  const shown = shownLine(app, stored)
  const line: Row = {
    SOMX_AZSL: '0',
    SOMX_YJJG: '0',
    SOMX_YFSL: '0',
    U_SOMX_SPJSJG: shown.SOMX_YSCB,
    SOMX_GCCLFL: shown.U_WL_WLZL,
    SOMX_WLLXID: shown.U_WL_WLZL,
    SOMX_GQ: phaseOf(shown),
    SOMX_XSJLNBJSJ: money(shown.SOMX_YSCB * 1.1),
    SOMX_XSZJNBJSJ: money(shown.SOMX_YSCB * 1.05),
    SOMX_DLJSJG: shown.SOMX_YSCB,
    U_SOMX_NWJSJG: shown.U_WL_WLZL === '3' ? shown.SOMX_YSCB : '0',
    ...shown,
  }
  const amountAt = (price: string) => money(number(line[price]) * number(line.SOMX_XQSL))
  return {
    ...line,
    SOMX_YJJE: amountAt('SOMX_YJJG'),
    U_SOMX_SPJSJ: amountAt('U_SOMX_SPJSJG'),
    U_SOMX_NWJSJ: amountAt('U_SOMX_NWJSJG'),
    GCCLFLMC: app.name('U_GCCLFL', 'U_GCCLFL_FLXH', line.SOMX_GCCLFL, 'U_GCCLFL_FLMC'),
    BJWLLX_MC: app.name('BJWLLX', 'BJWLLX_ID', line.SOMX_WLLXID, 'BJWLLX_MC'),
    SOMX_JLDW: line.WL_JLDW,
    SOMX_YFHSL: line.SOMX_YFSL,
    YFHBZ: yesNo(number(line.SOMX_YFSL)),
  }
}

/** Picked materials as the pricing answers them, for a stored order or for a new one of a company. */
export function pricedRows(app: Application, { SOID, KJDWID }: Row, priced: PricedMaterial[]) {
  const order = app.find('SO', 'SO_SOID', SOID) ?? { SO_KJDWID: KJDWID }
  return priced.map(({ material, package: part }) => {
    const stock = stockFor(app, material.WL_WLID, order)
    return {
      ...figures(material, stock),
      SOMX_WLID: material.WL_WLID,
      U_PPWH_NAME: material.U_PPWH_NAME,
      SOMX_JG: money(material.PRICE),
      SOMX_XQSL: String(part?.quantity ?? 1),
      SOMX_JE: money(part?.amount ?? material.PRICE),
      SOMX_KMSL: stock.KMSL,
      SOMX_XSXJ: money(material.LIMIT),
      SOMX_TC: part ? 'Y' : '',
      SOMX_TCWLID: part?.id ?? '',
      ZBQ: warranty(material),
    }
  })
}

/** The columns of a sent head; a new order also gets its type `SO_LX` and its first state. */
export const headColumns = (head: Row, type: string, stored?: Row): Row => ({
  ...(!stored && { SO_LX: type, SO_ZT: 'I', SO_YDKJE: '0.00', QRRQ: '', SO_QRR: '' }),
  ...columns('SO_', 'PPID CKID BZ TCFFJE DKBL KGDKBL ZBJ HTBH FKFS BBXMBM LXR RCJH BXKH YXHD TSPSYQ SGYQ BZ5', head),
  ...columns('U_SO_', 'LLDID KHDZ KHDH YWLX XTXX FDJE', head),
  ...columns('', 'DDRQ XQRQ YJKGRQ YJPSRQ ZBDQR', head),
})
/** Customer and seller of an order that comes from an intention. */
export const intentionColumns = (intention: Row): Row => ({
  SO_KHID: intention.U_KHYXDJ_KHID,
  U_SO_KHMC: intention.KH_MC,
  SO_KHDQ: intention.KH_DQ,
  SO_KJDWID: intention.U_KHYXDJ_KJDWID,
  SO_BMID: intention.U_KHYXDJ_BMID,
  SO_TXYID: intention.U_KHYXDJ_TXYID,
})
/** What isn't sent of a line stays as it was `before`. */
export const lineColumns = (line: Row, before?: Row): Row => ({
  SOMX_TC: '',
  SOMX_TCWLID: '',
  SOMX_YFSL: '0',
  ...before,
  ...columns('SOMX_', 'WLID XQSL JG SOXH TC TCWLID ZPBZ MDZT ZBQ', line),
  SOMX_JE: money(number(line.XQSL) * number(line.JG)),
})

/**
 * Only quantity and price are sent, and a price has four decimals. Where it is that of a known amount, the amount
 * stands: that of the line as it was, or a package member's share of its package.
 */
function amountOf(app: Application, { WLID, TCWLID, XQSL, JG }: Row, before?: Row) {
  if (before && number(before.SOMX_XQSL) === number(XQSL) && number(before.SOMX_JG) === number(JG)) return before.SOMX_JE
  const part = app.table('PACKAGE').find((row) => row.TCWLID === TCWLID && row.WLID === WLID)
  const ofPackage = part && (part.amount / part.quantity).toFixed(4) === number(JG).toFixed(4)
  return money(ofPackage ? (number(XQSL) * part.amount) / part.quantity : number(XQSL) * number(JG))
}

/** The lines of an order; `more` gives the columns that only one kind of order stores. */
export const orderLines = (app: Application, more?: (line: Row) => Row): Lines => ({
  table: 'SOMX',
  parent: 'SOMX_SOID',
  save(line, _index, order) {
    if (!isNumber(line.XQSL) || !isNumber(line.JG)) refuse('数量和单价必须是数字！')
    knownMaterial(app, line.WLID)
    const isSame = ({ SOMX_SOXH, SOMX_WLID }: Row) => text(SOMX_SOXH) === text(line.SOXH) && SOMX_WLID === line.WLID
    const before = order && linesOf(app, order.SO_SOID).find(isSame)
    return { ...lineColumns(line, before), SOMX_JE: amountOf(app, line, before), ...more?.(line) }
  },
  show: (line) => shownLine(app, line),
})

/** The sales order. Another kind spreads it and names what differs: `menu`, `only`, `approval`, `save`. */
export const orderKind = (app: Application): Kind => ({
  title: '销售订单',
  table: 'SO',
  key: 'SO_SOID',
  id: 'SOID',
  prefix: 'XS',
  // A purchase request leads to the attachments of its order.
  menu: ['html/SO/SO_SO/', 'html/PO/PO_PLCGSQ/'],
  company: 'SO_KJDWID',
  approval: { process: 'ZWT_SOSQ', summary: ({ U_SO_KHMC, U_SO_KHDZ }) => `${U_SO_KHMC} ${U_SO_KHDZ}` },
  lines: { SOMX: orderLines(app) },
  show: (order) => shown(app, order),
  inUse({ SO_SOID }) {
    if (app.find('XSSK', 'XSSK_SOID', SO_SOID)) return '该订单已有收款单，不允许删除！'
    if (app.find('U_GCRWD', 'U_GCRWD_BJLLID', SO_SOID)) return '该订单已有工程任务单，不允许删除！'
  },
  save: (head, _members, _caller, stored) => ({
    ...headColumns(head, 'L', stored),
    ...intentionColumns(app.find('U_KHYXDJ', 'U_KHYXDJ_ID', head.LLDID) ?? refuse('意向单不存在！')),
  }),
})
