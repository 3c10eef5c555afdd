/** A client's edition of the auxiliary note. It counts some materials in a second unit; the notes are stored in the first. */
import type { Application, Row } from '../../app'
import type { Documents } from '../../declare'
import { columns, number, sentRows } from '../../values'
import { nestedView } from './note'
import { quantity } from './stock'

/** By the letters of a material's id. */
const secondUnits: Record<string, Row> = { PP: { WL_FJLDW: '根', WL_HSXS: '0.25' }, BW: { WL_FJLDW: '根', WL_HSXS: '0.5' } }
/**
 * The first two letters decide, so PP.ST02 is counted by the PP entry. Other materials get empty
 * texts, which the callers take as "no second unit".
 */
const unitOf = (id: unknown) => secondUnits[String(id).slice(0, 2)] ?? { WL_FJLDW: '', WL_HSXS: '' }
/**
 * Falls back to 1 for materials without a second unit, so that multiplying and dividing leave
 * their quantities as they are.
 */
const factorOf = (id: unknown) => number(unitOf(id).WL_HSXS) || 1

/**
 * From the stored unit to the shown one: 48 of a PP material become 48 × 0.25 = 12. The save below
 * must stay the exact inverse.
 */
function shownLine(line: Row): Row {
  const converted = (column: string) => quantity(number(line[column]) * factorOf(line.SOTHMX_WLID))
  return {
    ...columns('UQFCMX_', 'THDXH=SOTHMX_THDXH WLID=SOTHMX_WLID BZ=SOTHMX_BZ', line),
    ...columns('', 'WL_MC WL_GG', line),
    UQFCMX_JLDW: unitOf(line.SOTHMX_WLID).WL_FJLDW || line.WL_JLDW,
    UQFCMX_KCSL: converted('U_SOTHMX_KCSL'),
    UQFCMX_KLYSL: converted('SOTHMX_KLYSL'),
    UQFCMX_YFSL: converted('SOTHMX_YFSL'),
    UQFCMX_SFSL: converted('SOTHMX_SFSL'),
  }
}

export function defineClientEdition(app: Application, notes: Documents) {
  app.define({
    // Adds only the second unit and its factor to each material; the stock figures stay in the
    // first unit.
    CC_FCSOTHPIWE_SELWL: (members, caller) =>
      app.run('SD_FCSOTH_SELWL', members, caller).map((row) => ({ ...row, ...unitOf(row.WL_WLID) })),
    CC_FCSOTHPIWE_VIEW: ({ ID, WFINST }, caller) => nestedView(notes.view({ THDID: ID, WFINST }, caller), 'UQFCMX', shownLine),
    CC_FCSOTHPIWE_SAVE({ UQFCMX, ...members }, caller) {
      // Back to the stored unit before the ordinary save checks the lines: 12 of a PP material
      // become 12 / 0.25 = 48.
      const SOTHMX = sentRows(UQFCMX).map((line) => ({ ...line, YFSL: number(line.YFSL) / factorOf(line.WLID) }))
      return notes.save({ ...members, SOTHMX }, caller)
    },
    CC_FCSOTHPIWE_DEL: notes.remove,
  })
}
