/** What a customer has bought, with the period of its warranty, and the task orders that were carried out there. */
import type { Application, Caller, Row } from '../../app'
import { monthsAfter } from '../../dates'
import { anyOf, contains, documentsOf, equals, from, list, until } from '../../declare'
import { text } from '../../values'
import { materialOf } from '../materials'
import { linesOf, warranty } from '../orders'
import { progressOf, shown, taskOrders } from '../taskOrders/order'

export default function warranties(app: Application) {
  /** The warranty runs from the end of the work, or from the delivery until that is known. */
  function soldLines({ KHID }: Row, caller: Caller) {
    const orders = documentsOf(app, 'SO').offered(caller)
    return orders
      .filter(({ SO_KHID, SO_ZT }) => SO_KHID === KHID && SO_ZT === 'F')
      .flatMap(({ SO_SOID, QRRQ, U_SO_XTXX }) => {
        // Asking for WGRQ within the search keeps an unfinished task order from hiding a finished
        // one. The first match counts, not the latest; the delivery date below is found the same
        // way.
        const GCWGRQ = text(app.table('U_GCRWD').find(({ U_GCRWD_BJLLID, WGRQ }) => U_GCRWD_BJLLID === SO_SOID && WGRQ)?.WGRQ)
        const SJFHRQ = text(app.table('SOTH').find(({ SOTH_SOID, SOTH_SJRQ }) => SOTH_SOID === SO_SOID && SOTH_SJRQ)?.SOTH_SJRQ)
        // Ten characters keep the day and cut off a time. With neither date known this is "".
        const WBRQQ = (GCWGRQ || SJFHRQ).slice(0, 10)
        return linesOf(app, SO_SOID).map(({ SOMX_SOID, SOMX_SOXH, SOMX_WLID, SOMX_ZBQ, SOMX_BZ }) => {
          const { WL_MC, WL_GG, WL_JLDW, U_WL_WLZL } = materialOf(app, SOMX_WLID)
          // parseInt reads the leading number of a text, so "24个月" gives 24. An empty term gives
          // NaN and a zero 0; both fall back to the usual term for this kind of material.
          const months = Number.parseInt(SOMX_ZBQ) || Number.parseInt(warranty({ U_WL_WLZL }))
          // One row for each order line. The end of the warranty stays "" as long as its start is,
          // instead of being counted from nothing.
          return {
            ...{ SOMX_SOID, SOMX_SOXH, SOMX_WLID, SOMX_BZ, SOMX_JLDW: WL_JLDW, WL_MC, WL_GG, U_WL_WLZL, U_SO_XTXX },
            ...{ QRRQ, GCWGRQ, SJFHRQ, WL_BCQ: String(months), WBRQQ, WBRQZ: WBRQQ && monthsAfter(WBRQQ, months) },
          }
        })
      })
  }

  // The filters work on the rows that soldLines has built, so they use its column names, among
  // them U_WL_WLZL, which comes from the material.
  const lines = list({
    rows: soldLines,
    filters: {
      XTXX: anyOf('U_SO_XTXX'),
      SOID: contains('SOMX_SOID'),
      RQS: from('QRRQ'),
      RQE: until('QRRQ'),
      WLZL: equals('U_WL_WLZL'),
    },
  })
  // Takes the same filter names as the list of lines, apart from WLZL, but applies them to columns
  // of the task order. Orders in state 4 are left out.
  const tasks = list({
    rows: ({ KHID }, caller) =>
      taskOrders(app)
        .offered(caller)
        .filter(({ U_GCRWD_KHID, U_GCRWD_ZT }) => U_GCRWD_KHID === KHID && U_GCRWD_ZT !== '4'),
    filters: { XTXX: anyOf('U_GCRWD_XTMC'), SOID: contains('U_GCRWD_BJLLID'), RQS: from('U_GCRWD_FWRQ'), RQE: until('U_GCRWD_FWRQ') },
    show(order) {
      const head = shown(app, order)
      // This list reads the state as the progress of the work.
      const U_GCRWD_ZT = order.U_GCRWD_ZT === '3' ? '3' : progressOf(app, order).GCJD_JDZT
      // The order of the spread matters: the "N" is a default that head may replace, while the
      // state worked out above replaces the one in head.
      return { U_GCRWD_HFBZ: 'N', ...head, XTXXMC: head.XTMC, U_GCRWD_ZT }
    },
  })
  // One request serves both lists. FYZT "RWD" asks for the task orders; any other value, or none,
  // gives the lines sold.
  app.define({ DC_WBGWXX_RUN: (members, caller) => (members.FYZT === 'RWD' ? tasks : lines)(members, caller) })
}
