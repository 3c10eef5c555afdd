/** What the warehouses hold, and what leaves them. */
import type { Application, Row } from '../../app'
import { anyOf, contains, equals, from, list, oneOf, until } from '../../declare'
import { ownRows } from '../../rights'
import { contactOf } from '../deliveries/note'
import { isStored, linesOf, quantity, stockOf } from '../deliveries/stock'
import { materialOf } from '../materials'

export function goods(app: Application) {
  // Serves both as the filter that drops empty stock and as the source of the shown quantity, so
  // the two can't disagree.
  const available = ({ WL_WLID, CK_CKID }: Row) => stockOf(app, WL_WLID, CK_CKID).available
  app.define({
    RF_CXWLKC_RUN: list({
      rows({ WXKC }, caller) {
        // Warehouses are limited to the caller's own here, before they are paired with materials.
        const warehouses = ownRows(app, caller, 'CK', 'RF_CXWLKC/').filter(({ CK_MJBZ }) => CK_MJBZ === 'Y')
        const materials = app.table('WL').filter((material) => isStored(material) && material.WL_TYBZ === 'N')
        // Each material is paired with each warehouse, so 3 materials and 2 warehouses make 6
        // rows. Where both have a column of the same name, the warehouse's value wins.
        const rows = materials.flatMap((material) => warehouses.map((warehouse) => ({ ...material, ...warehouse })))
        // Without `WXKC` at "Y", a pair whose available stock is 0 is left out. A negative figure
        // is truthy and stays.
        return WXKC === 'Y' ? rows : rows.filter(available)
      },
      filters: {
        CKID: anyOf('CK_CKID', 'CK_SJCKID'),
        WLID: oneOf('WL_WLID'),
        WLMC: contains('WL_MC'),
        WLGG: contains('WL_GG'),
        WLPP: oneOf('U_PPWH_ID'),
        // Categories match by the start of their id, so "01,02" finds a material in "0103" as well
        // as one in "02".
        WLLB: (row, ids) => ids.split(',').some((id) => row.WL_PLID.startsWith(id)),
      },
      show: (row) => ({ KCHZ_WLID: row.WL_WLID, WL_MC: row.WL_MC, WL_GG: row.WL_GG, CK_MC: row.CK_MC, KYKCSL: quantity(available(row)) }),
    }),

    RF_THDMXCX_RUN: list({
      // The notes are sorted before they are spread into lines, so a note's lines stay together.
      // The filter has made a new array by then, and sorting it leaves the stored order alone.
      rows: (_, caller) =>
        ownRows(app, caller, 'SOTH', 'RF_THDMXCX/')
          .filter(({ REJECTED }) => !REJECTED)
          .sort((a, b) => b.JHRQ.localeCompare(a.JHRQ))
          .flatMap((note) => {
            const { SOTH_THDID, SOTH_KJDWID, JHRQ } = note
            // The customer's address comes first, and the note's own delivery address fills in
            // when that is empty.
            const KH_DZ = app.name('KH', 'KH_KHID', note.SOTH_KHID, 'KH_DZ') || note.SOTH_SHDD
            const { KH_MC, KH_MOBILE } = contactOf(app, note.SOTH_KHID)
            // One row per line of the note, with the note's columns repeated, because the filters
            // below look for them in each row. A note without lines gives no row.
            return linesOf(app, note).map(({ SOTHMX_WLID, SOTHMX_YFSL, SOTHMX_SFSL }) => {
              const { WL_MC, WL_GG } = materialOf(app, SOTHMX_WLID)
              return { SOTH_THDID, SOTH_KJDWID, JHRQ, KH_DZ, KH_MC, KH_MOBILE, SOTHMX_WLID, WL_MC, WL_GG, SOTHMX_YFSL, SOTHMX_SFSL }
            })
          }),
      filters: { KJDWID: equals('SOTH_KJDWID'), KHXX: contains('KH_MC', 'KH_MOBILE', 'KH_DZ'), JHRQS: from('JHRQ'), JHRQE: until('JHRQ') },
    }),
  })
}
