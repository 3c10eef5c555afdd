/** The lines of an order change: what they keep of the order, how they are shown, and what they do to it. */
import { refuse, type Application, type Row } from '../../app'
import { columns, isNumber, money, number, text, yesNo } from '../../values'
import { knownMaterial } from '../materials'
import { fullLine, lineColumns, linesOf, warranty } from '../orders'

/** The order-line number of a material that the order doesn't have. */
export const newMaterial = '-1'

/** How a material would stand in an order before anything of it is ordered. */
export const emptyLine = (app: Application, id: unknown) =>
  fullLine(app, { SOMX_WLID: knownMaterial(app, id).WL_WLID, SOMX_XQSL: '0', SOMX_JG: '0', SOMX_JE: '0' })

const orderLine = (app: Application, order: unknown, SOXH: unknown) =>
  linesOf(app, order).find(({ SOMX_SOXH }) => text(SOMX_SOXH) === text(SOXH))
const quantityAfter = (before: unknown, change: unknown) => Number((number(before) + number(change)).toFixed(6))

/** What the editions may send of a line, with the order line's columns that take it over. */
const takenOver = {
  BGAZSL: 'SOMX_AZSL',
  BGYJJG: 'SOMX_YJJG',
  BGSPJSJG: 'U_SOMX_SPJSJG',
  BGGCCLFL: 'SOMX_GCCLFL',
  WLLXID: 'SOMX_WLLXID',
  GQ: 'SOMX_GQ',
  ZPBZ: 'SOMX_ZPBZ',
  BGNWJSJ: 'U_SOMX_NWJSJG',
}
const sentMembers = `XH SOXH WLID BGSL BGDJ BZ TC TCWLID XSJLNBJSJ XSZJNBJSJ JGBJG NWJSJ NWJSJG DLJSJG BGFS ${Object.keys(takenOver).join(' ')}`

/** The stored columns of a sent line, beside the order line's figures as they are now. */
export function changeColumns(sent: Row, before: Row): Row {
  const quantity = quantityAfter(before.SOMX_XQSL, sent.BGSL)
  const untouched = !number(sent.BGSL) && number(sent.BGDJ) === number(before.SOMX_JG)
  return {
    ...columns('U_SOBGMX_', sentMembers, sent),
    ...columns('U_SOBGMX_', 'BJSL=SOMX_XQSL BJDJ=SOMX_JG BJJE=SOMX_JE YFHSL=SOMX_YFHSL AZSL=SOMX_AZSL YJJG=SOMX_YJJG', before),
    ...columns('U_SOBGMX_', 'YSCB=SOMX_YSCB XSXJ=U_SOMX_XSXJ', before),
    U_SOBGMX_BGJE: money(untouched ? before.SOMX_JE : quantity * number(sent.BGDJ)),
    U_SOBGMX_BGYJJE: money(quantity * number(sent.BGYJJG)),
    U_SOBGMX_BGSPJSJ: money(quantity * number(sent.BGSPJSJG)),
    WL_MC: before.WL_MC,
    WL_GG: before.WL_GG,
  }
}

/** `SOID` names the order. */
export function savedLine(app: Application, sent: Row): Row {
  const complain = (fault: string) => refuse(`物料[${sent.WLID}]${fault}！`)
  const before =
    text(sent.SOXH) === newMaterial
      ? emptyLine(app, sent.WLID)
      : fullLine(app, orderLine(app, sent.SOID, sent.SOXH) ?? complain('已不在订单中'))
  if (before.SOMX_WLID !== sent.WLID) complain('与订单明细不符')
  if (!isNumber(sent.BGSL) || !isNumber(sent.BGDJ)) complain('变更数量和单价必须是数字')
  if (number(sent.BGDJ) < 0) complain('变更单价不能小于0')
  const shipped = number(before.SOMX_YFHSL)
  if (quantityAfter(before.SOMX_XQSL, sent.BGSL) < shipped) complain(`变更后数量不能小于${shipped ? '已发货数量' : '0'}`)
  if (shipped && number(sent.BGDJ) !== number(before.SOMX_JG)) complain('已发货，不能变更单价')
  return changeColumns(sent, before)
}

export const adjustment = ({ U_SOBGMX_BGJE, U_SOBGMX_BJJE }: Row) => number(U_SOBGMX_BGJE) - number(U_SOBGMX_BJJE)

export const shownLine = (app: Application, line: Row): Row => ({
  ...line,
  BGJE: money(adjustment(line)),
  YFHBZ: yesNo(number(line.U_SOBGMX_YFHSL)),
  BGGCCLFLMC: app.name('U_GCCLFL', 'U_GCCLFL_FLXH', line.U_SOBGMX_BGGCCLFL, 'U_GCCLFL_FLMC'),
  BJWLLX_MC: app.name('BJWLLX', 'BJWLLX_ID', line.U_SOBGMX_WLLXID, 'BJWLLX_MC'),
})

function addLine(app: Application, order: string, { U_SOBGMX_WLID: WLID, U_SOBGMX_TC: TC, U_SOBGMX_TCWLID: TCWLID }: Row) {
  const SOXH = Math.max(1, ...linesOf(app, order).map(({ SOMX_SOXH }) => number(SOMX_SOXH))) + 1
  const ZBQ = warranty(emptyLine(app, WLID))
  const line: Row = { ...lineColumns({ WLID, SOXH, XQSL: 0, JG: 0, TC, TCWLID, ZPBZ: 'N', MDZT: 'N', ZBQ }), SOMX_SOID: order }
  app.table('SOMX').push(line)
  return line
}

/** Another change may have been approved meanwhile: quantities add up, and a price counts only where this one alters it. */
export function applyLine(app: Application, order: string, change: Row) {
  const numbered = orderLine(app, order, change.U_SOBGMX_SOXH)
  // An unsigned order can still be edited: the line may be gone, and its number given to another material.
  const found = numbered?.SOMX_WLID === change.U_SOBGMX_WLID ? numbered : undefined
  if (!found && number(change.U_SOBGMX_BGSL) <= 0) return
  const line = found ?? addLine(app, order, change)
  const repriced = !found || number(change.U_SOBGMX_BGDJ) !== number(change.U_SOBGMX_BJDJ)
  if (repriced) line.SOMX_JG = number(change.U_SOBGMX_BGDJ).toFixed(4)
  if (repriced || number(change.U_SOBGMX_BGSL)) {
    const quantity = Math.max(number(line.SOMX_YFSL), quantityAfter(line.SOMX_XQSL, change.U_SOBGMX_BGSL))
    Object.assign(line, { SOMX_XQSL: quantity.toFixed(3), SOMX_JE: money(quantity * number(line.SOMX_JG)) })
  }
  for (const [member, column] of Object.entries(takenOver)) if (change[`U_SOBGMX_${member}`]) line[column] = change[`U_SOBGMX_${member}`]
}
