/** The wholesale order: its lines with their discounts, and the settings that its editor is opened with. */
import { ask } from '../../ask'
import { amountOf, priceOf, type Line } from '../../lines'
import { fixed, numberOf, textOf, type Row } from '../../values'
import { keptLine, rightsOf, storedAmount } from '../SO_SO/SO'

/** Of the sales order's masks only the one of costs holds here. */
export const wholesaleRights = (ZWTU013: unknown) => rightsOf({ ZWTU013 })

/** The extras of the editor for a new order; nothing when they could not be read. */
export async function editorSettings() {
  const [row] = (await ask('PUB_ROLECSBYID', { CSID: 'ZWTU053;ZWTU013;OQ00000091' })) ?? []
  return row && { ZWTU053: row.ZWTU053, ZWTU013: row.ZWTU013, OQ00000091: row.OQ00000091 }
}

export const wholesaleLine = (row: Row): Line => ({
  ...keptLine(row, rightsOf({})),
  XSJE: storedAmount(row),
  ZK: textOf(row.SOMX_ZK),
})
/** The server's amount is that of one. */
export const pricedLine = (row: Row, quantities: Row) =>
  wholesaleLine({ ...row, SOMX_XQSL: quantities[row.SOMX_WLID], SOMX_JE: '', SOMX_ZK: '100' })

export function handedLine({ WLID, WLMC, WLGG, XSSL, XSJG, XSJE, ZK, KMSL, KYKCSL, JGBJG, XSXJ, XH }: Line) {
  return { WLID, WLMC, WLGG, XSSL, XSJG, XSJE, ZK, KMSL, KYKCSL, JGBJG, XSXJ, XH }
}
export const takeLine = (line: Line, { XSSL, XSJG, ZK }: Row) => Object.assign(line, { XSSL, XSJG, ZK, XSJE: amountOf(XSSL, XSJG) })
export const savedLine = ({ WLID, XSSL, XSJG, XSJE, XH, ZK }: Line) => ({ WLID, XQSL: XSSL, JG: XSJG, JE: XSJE, SOXH: XH, ZK })

/** The discount is the price as a percentage of the suggested price; without one, neither follows from the other. */
export function followPrice(line: Row) {
  if (numberOf(line.JGBJG)) line.ZK = fixed((numberOf(line.XSJG) / numberOf(line.JGBJG)) * 100, 6)
}
export function followDiscount(line: Row) {
  if (!numberOf(line.JGBJG)) return
  line.XSJG = priceOf(numberOf(line.JGBJG) * numberOf(line.ZK), 100)
  line.XSJE = amountOf(line.XSSL, line.XSJG)
}
