/** Refunds are written elsewhere and only approved here. They have the columns of receipts, in tables of their own. */
import type { Application } from '../../app'
import { documents, nested } from '../../declare'
import { defineProcess } from '../../workflow'
import { shown as shownOrder } from '../orders'
import { accountOf, book, booked, yuan } from './ledger'
import { asViewed, shown, summaryOf } from './receipt'

/**
 * Declares the refunds and their approval, and returns them for the seeding of demo data.
 */
export function declareRefunds(app: Application) {
  const refunds = documents(app, {
    title: '销售退款',
    table: 'XSTKZB',
    key: 'XSSKZB_ZBXH',
    id: 'ID',
    prefix: 'TK',
    menu: [],
    approval: { process: 'SC_XSTKZB', columns: ['XSSKZB_OFID', 'XSSKZB_OFINST'], summary: summaryOf(app) },
    lines: { XSSKMX: { table: 'XSTK', parent: 'XSSK_ZBXH' } },
  })

  defineProcess(app, {
    id: 'SC_XSTKZB',
    name: '销售退款审批',
    view: 'SC/SC_XSTKZB/xstkzbview',
    steps: [
      { id: '0010', name: '填写退款' },
      { id: '0020', name: '财务审核', roles: ['CW'] },
      { id: '0030', name: '总经理审批', roles: ['ZJL'] },
    ],
    ended(instance, approved) {
      const refund = refunds.byInstance(instance)
      if (!refund) return
      refund.XSSKZB_ZT = approved ? 'Y' : 'V'
      // The same booking as for a receipt with the sign turned: a line of 50.00 lowers the order's
      // sum, and its payment term's if it has one, by 5000 cents. A rejected refund becomes void
      // without touching either.
      if (approved) for (const line of refunds.linesOf(refund)) book(app, line, -booked(line))
    },
  })

  app.define({
    SC_XSTKZB_VIEW(members, caller) {
      const refund = refunds.find(members, caller)
      const lines = refunds.linesOf(refund).map((line) => {
        // A line whose document is not in `SO` gets an empty row here; accountOf below still
        // supplies figures for a task order.
        const { U_GCXTFL_NAME, SO_ZJE, SO_YDKJE, SO_HTBH } = shownOrder(app, app.find('SO', 'SO_SOID', line.XSSK_SOID) ?? {})
        // YSJE covers goods and fees together: 1000.00 in total with 300.00 received gives 700.00,
        // whatever the line's flag.
        const { whole, received, site } = accountOf(app, line.XSSK_SOID)
        return { ...asViewed(line), XTXXMC: U_GCXTFL_NAME, SO_ZJE, SO_YDKJE, SO_HTBH, SO_AZDZ: site, YSJE: yuan(whole - received) }
      })
      return { XSSKZB: nested([{ ...shown(app, refund), KH_DZ: refund.XSSKZB_KHDZ }]), XSSKMX: nested(lines) }
    },
  })
  return refunds
}
