/** The lists of the pickers for task lines, progress steps and work-start orders. */
import type { Application } from '../../app'
import { contains, from, list, oneOf, until } from '../../declare'
import { anyModule, mustHaveModule, ownRows } from '../../rights'
import { findOrder, shownLines, shownSteps, typeName } from './order'

export function definePickers(app: Application) {
  app.define({
    DLG_SELGCRWDMX_RUN: list({ rows: (members, caller) => shownLines(app, findOrder(app, members, caller)) }),
    DLG_SELGCRWDJDBYID_RUN: list({
      rows: (members, caller) => shownSteps(app, findOrder(app, members, caller)),
      filters: { JDXX: contains('GCRWDJD_XTJDMC') },
      // A picker row answers under the generic `ID` and `MC`; the filter above still works on the
      // step's own column name.
      show: (step) => ({ ...step, ID: step.GCRWDJD_RWDJDID, MC: step.GCRWDJD_XTJDMC }),
    }),
    DLG_SELGCRWDJDMC_RUN: list({
      rows(_, { user }) {
        // The names below come from the steps of all orders, without `findOrder`, so this call is
        // the handler's one demand on the caller's rights.
        mustHaveModule(app, user, anyModule)
        const steps = app.table('GCRWDJD')
        // Names are made unique while still plain strings, since a `Set` would keep two equal
        // objects apart.
        return [...new Set(steps.map(({ GCRWDJD_XTJDMC }) => GCRWDJD_XTJDMC))].map((GCRWDJD_XTJDMC) => ({ GCRWDJD_XTJDMC }))
      },
      filters: { MC: contains('GCRWDJD_XTJDMC') },
    }),
    DLG_SELGCKGD_RUN: list({
      // The type name is added here because the `RWLX` filter compares names, not type ids.
      rows: (_, caller) => ownRows(app, caller, 'GCKGD').map((row) => ({ ...row, U_RWLX_NAME: typeName(app, row.GCKGD_RWLX) })),
      filters: { SOID: contains('GCKGD_SOID'), RWLX: oneOf('U_RWLX_NAME'), RQB: from('RQ'), RQE: until('RQ') },
    }),
  })
}
