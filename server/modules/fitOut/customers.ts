/** Fit-out customers: the rows of `KH` of the kind "D". */
import type { Application } from '../../app'
import { asShown, declare } from '../../declare'
import { companyOfDepartment } from '../../names'
import { columns, text } from '../../values'
import { categoriesOf, customerFilters, firmKind, shownCustomer } from '../customers'

export function defineCustomers(app: Application) {
  const kind = firmKind(app, {
    type: 'D',
    name: '工装客户',
    department: 'BM_GZBM',
    // KH_MOBILE is derived from both phones on save; an empty one is dropped, so a single number
    // is stored without a stray comma.
    own: (head) => ({
      ...columns('KH_', 'TEL TEL2 XXLY XXLYSM XTXX', head),
      KH_MOBILE: [head.TEL, head.TEL2].map(text).filter(Boolean).join(','),
    }),
  })
  // These filters test the customer as shownCustomer returns it, not the stored row.
  const further = (['KHZT', 'CJRQS', 'CJRQE', 'XCGZRQS', 'XCGZRQE'] as const).map((name) => [
    name,
    asShown((row) => shownCustomer(app, row), customerFilters[name]),
  ])
  // Spread last, the further filters win over those of the same name from firmKind.
  const filters = { ...kind.filters, ...Object.fromEntries(further) }
  const builders = declare(app, 'SO_GZKH', { ...kind, menu: 'html/SO/SO_GZKH/', filters })

  app.define({
    SO_GZKH_SELKHFL: () => categoriesOf(app, 'D'),
    SO_GCXM_GETKHBYID(members, caller) {
      // findOffered takes the caller, so the lookup goes through what this user is offered.
      const builder = builders.findOffered(members, caller)
      return { ...shownCustomer(app, builder), BM_KJDWID: companyOfDepartment(app, builder.U_KH_BMID) }
    },
  })
}
