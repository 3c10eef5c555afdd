/** Stock by warehouse. It follows the delivery notes: what they have issued is gone, and what they still ask for is spoken for. */
import type { Application, Row } from '../../app'
import { day } from '../../dates'
import { documentNumber, number, sum } from '../../values'

/** Without the noise of binary numbers, and without zeros at its end. */
export const quantity = (value: unknown) => String(Number(number(value).toFixed(3)))
export const isIssued = (note: Row) => !!note.SOTH_SJRQ
export const linesOf = (app: Application, note: Row) => app.table('SOTHMX').filter(({ SOTHMX_THDID }) => SOTHMX_THDID === note.SOTH_THDID)

/** The warehouse that serves a company; one without its own draws from the central one. */
export const warehouseOf = (app: Application, company: unknown): string =>
  app.table('CK').find(({ CK_KJDWID, CK_MJBZ }) => CK_KJDWID === company && CK_MJBZ === 'Y')?.CK_CKID ?? 'SH01'

/** Packages and installation fees lie in no warehouse. */
export const isStored = ({ TC, U_WL_WLZL }: Row) => TC === 'N' && U_WL_WLZL !== '3'

function openingStock({ STOCK, WL_JLDW }: Row, warehouse: unknown) {
  return (number(STOCK) + 40) * (WL_JLDW.endsWith('米') ? 20 : 1) * (warehouse === 'SH01' ? 2 : 1)
}

/** Goods that come or go without a delivery note. */
export const moveStock = (app: Application, WLID: string, CKID: string, by: number) => void app.table('STOCKMOVE').push({ WLID, CKID, by })

export function stockOf(app: Application, material: unknown, warehouse: unknown) {
  const stored = app.find('WL', 'WL_WLID', material)
  if (!stored || !isStored(stored)) return { stock: 0, available: 0 }
  const notes = app.table('SOTH').filter(({ SOTH_CKID, REJECTED }) => SOTH_CKID === warehouse && !REJECTED)
  const noteOf = new Map(notes.map((note) => [note.SOTH_THDID, note]))
  const drawn = app.table('SOTHMX').filter(({ SOTHMX_WLID, SOTHMX_THDID }) => SOTHMX_WLID === material && noteOf.has(SOTHMX_THDID))
  const moved = app.table('STOCKMOVE').filter(({ WLID, CKID }) => WLID === material && CKID === warehouse)
  const stock = openingStock(stored, warehouse) + sum(moved, 'by') - sum(drawn, 'SOTHMX_SFSL')
  return { stock, available: stock - sum(drawn, (line) => !isIssued(noteOf.get(line.SOTHMX_THDID)!) && line.SOTHMX_YFSL) }
}

/** What the lines of documents tell of a material's stock: all of it, what isn't spoken for, and what may be sold. */
export function stockFigures(app: Application, material: unknown, warehouse: unknown) {
  const { stock, available } = stockOf(app, material, warehouse)
  return { KCSL: quantity(stock), KYKCSL: quantity(available), KMSL: quantity(Math.max(0, available)) }
}

/** The goods leave the warehouse under an outbound document; all that is due, unless `issued` says how much of a line. */
export function issue(app: Application, note: Row, { date = day(), issued = (line: Row): unknown => line.SOTHMX_YFSL } = {}) {
  for (const line of linesOf(app, note)) {
    line.SOTHMX_SFSL = quantity(issued(line))
    const sold = app.table('SOMX').find(({ SOMX_SOID, SOMX_WLID }) => SOMX_SOID === line.SOTHMX_SOID && SOMX_WLID === line.SOTHMX_WLID)
    if (sold) sold.SOMX_YFSL = quantity(number(sold.SOMX_YFSL) + number(line.SOTHMX_SFSL))
  }
  Object.assign(note, { SOTH_SJRQ: date, KC_KCBH: documentNumber(app, 'CK') })
}
