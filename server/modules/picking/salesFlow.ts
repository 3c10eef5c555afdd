/** Pickers of the documents that follow an order: changes, delivery notes, payment terms, and maintenance work. */
import type { Application, Caller, Row } from '../../app'
import { appended } from '../../conditions'
import { dayOf } from '../../dates'
import { anyOf, contains, documentsOf, equals, from, list, oneOf, until } from '../../declare'
import { customerName, departmentName } from '../../names'
import { ownRows } from '../../rights'
import { money } from '../../values'
import { taskOf } from '../../workflow'
import { shown as shownOrder } from '../orders'
import { shown as shownTask } from '../taskOrders/order'

/** The members of a row with their columns in task orders ("R") and in maintenance orders ("B"). */
const maintenanceColumns = {
  YWDH: ['U_GCRWD_ID', 'SO_SOID'],
  KJDWID: ['U_GCRWD_KJDWID', 'SO_KJDWID'],
  KJDW_JC: ['KJDW_JC', 'KJDW_JC'],
  KHID: ['U_GCRWD_KHID', 'SO_KHID'],
  KHMC: ['U_GCRWD_KHMC', 'U_SO_KHMC'],
  KHDZ: ['U_GCRWD_KHDZ', 'U_SO_KHDZ'],
  KHDH: ['U_GCRWD_KHDH', 'U_SO_KHDH'],
  RQ: ['U_GCRWD_CJRQ', 'DDRQ'],
  XTXX: ['U_GCRWD_XTMC', 'U_SO_XTXX'],
  U_GCXTFL_NAME: ['U_GCXTFL_NAME', 'U_GCXTFL_NAME'],
  RWLX: ['U_GCRWD_RWLX', ''],
  JE: ['U_GCRWD_SFJE', 'SO_ZJE'],
  ZT: ['U_GCRWD_ZT', 'SO_ZT'],
}

/**
 * The pickers share one pattern: rows narrows to what the caller may see and adds the columns that
 * the filters need, and show shapes the result afterwards. A filter can therefore use a column
 * that show drops, as U_SOBG_SOID is, but not one that show adds.
 */
export function defineSalesFlowPickers(app: Application) {
  app.open('SOBG', 'U_SOBG_WPID')

  /** Work that comes from an order is paid with that order; the orders of maintenance are those for its parts. */
  function maintenance({ DJLX }: Row, caller: Caller): Row[] {
    // Both sources are functions, so a request reads just the table it asks for.
    const tasks = () => ownRows(app, caller, 'U_GCRWD').filter(({ U_GCRWD_YWLX }) => U_GCRWD_YWLX !== 'B')
    const orders = () => ownRows(app, caller, 'SO').filter(({ SO_LX }) => SO_LX === 'W')
    // Exactly "B" selects the orders; a missing or different DJLX gives the task orders.
    const rows = DJLX === 'B' ? orders().map((row) => shownOrder(app, row)) : tasks().map((row) => shownTask(app, row))
    return rows.map((row) => {
      // The comparison becomes the index into the column pair: 0 for task orders, 1 for orders.
      // YWDH thus comes from U_GCRWD_ID or from SO_SOID. RWLX has no column in orders and ends up
      // empty, like other absent values.
      const values = Object.entries(maintenanceColumns).map(([member, columns]) => [member, row[columns[Number(DJLX === 'B')]] ?? ''])
      const own = Object.fromEntries(values)
      // The date is cut to its day and the amount passed through money here, before the list's
      // filters run, so CJRQB and CJRQE compare days for both sources. DJLX goes back as "B" or
      // "R", whatever was asked.
      return { ...own, DJLX: DJLX === 'B' ? 'B' : 'R', RQ: dayOf(own.RQ), JE: money(own.JE) }
    })
  }

  app.define({
    DLG_SOBG_RUN: list({
      rows: ({ WHERE }, caller) => app.where('SOBG', appended(WHERE), caller.user, documentsOf(app, 'SOBG').offered(caller)),
      filters: { SOID: equals('U_SOBG_SOID'), KHXX: contains('U_SOBG_KHID', 'U_SOBG_KHMC', 'U_SOBG_KHDZ') },
      // Just three members go back to the client. An EDITION of CC is captioned as a change of a
      // quotation, and other values as a change of an order.
      show: ({ U_SOBG_ID, U_SOBG_CJRQ, EDITION }) => ({
        U_SOBG_ID,
        CJRQ: U_SOBG_CJRQ,
        SOBGLX_MC: EDITION === 'CC' ? '报价变更' : '订单变更',
      }),
    }),
    DLG_SELSOTH_RUN: list({
      // A note is offered once it has a SOTH_SJRQ or its workflow is approved; the workflow is
      // consulted when the date is empty. KH_MC is added here and not in show because the KHXX
      // filter searches it.
      rows: (_, caller) =>
        ownRows(app, caller, 'SOTH')
          .filter((note) => note.SOTH_SJRQ || taskOf(app, note.SOTH_WFINST).approved)
          .map(({ SOTH_THDID, SOTH_SOID, SOTH_KHID, SOTH_BMID, SOTH_SHDD, SOTH_TXY, SOTH_SJRQ, TDRQ }) => ({
            ...{ SOTH_THDID, SOTH_SOID, SOTH_KHID, SOTH_BMID, SOTH_SHDD, SOTH_TXY, SOTH_SJRQ, TDRQ },
            KH_MC: customerName(app, SOTH_KHID),
            BM_MC: departmentName(app, SOTH_BMID),
          })),
      filters: {
        THDID: contains('SOTH_THDID'),
        BMID: oneOf('SOTH_BMID'),
        KHXX: contains('SOTH_KHID', 'KH_MC', 'SOTH_SHDD'),
        TDRQS: from('TDRQ'),
        TDRQE: until('TDRQ'),
        SOID: contains('SOTH_SOID'),
      },
    }),
    DLG_SELSOSKTJ_RUN: list({
      rows({ SOID }, caller) {
        // Without an order there is nothing to pick, so the answer is an empty list and
        // findOffered is not asked.
        if (!SOID) return []
        // The order must be among those the caller is offered before its payment terms are read.
        // Below, the order of the spread matters: SKTJ_MC and YJSKRQ are fallbacks that a term's
        // own columns override, while SOSKTJ_HKJE follows the spread and replaces the stored
        // amount.
        const { SO_SOID } = documentsOf(app, 'SO').findOffered({ SOID }, caller)
        return app
          .table('SOSKTJ')
          .filter(({ SOSKTJ_SOID }) => SOSKTJ_SOID === SO_SOID)
          .map((term) => ({ SKTJ_MC: term.SFKJD_JDMC, YJSKRQ: term.SOSKTJ_YJSKRQ, ...term, SOSKTJ_HKJE: money(term.SOSKTJ_HKJE) }))
      },
      filters: { SKXH: equals('SOSKTJ_SKXH'), SKLX: contains('SKTJ_MC') },
    }),
    DLG_SELRWDANDSO_RUN: list({
      rows: maintenance,
      filters: {
        KJDWID_PASS: equals('KJDWID'),
        KHID_PASS: equals('KHID'),
        KJDWID: equals('KJDWID'),
        YWDH: contains('YWDH'),
        KHID: contains('KHID'),
        KHXX: contains('KHMC', 'KHDZ', 'KHDH'),
        CJRQB: from('RQ'),
        CJRQE: until('RQ'),
        XTXX: anyOf('XTXX'),
        RWLX: equals('RWLX'),
      },
    }),
  })
}
