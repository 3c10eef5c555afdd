/** The customer master. `customer.ts` says what other kinds and editions of customers take from it. */
import { noData, refuse, type Application, type Row } from '../../app'
import { declare } from '../../declare'
import { addMenu, clientEditions } from '../../menu'
import { ownCompany, ownDepartment, userName } from '../../names'
import { anyModule, mustHaveModule } from '../../rights'
import { parametersFor, sentRows } from '../../values'
import { defineActions } from './actions'
import { seedCodes } from './codes'
import { addressColumns, customerKind, numbersOf, phoneColumns, repeats, shownCustomer } from './customer'
import { customerLists, searchCustomers } from './lists'
import { defineLookUps } from './lookUps'
import { seed } from './rows'

export * from './customer'
export * from './firm'
export * from './lists'
export { assign, writeFollowUp } from './actions'
export { markSigned } from './rows'

/** What the editor reads from the reply that it is handed. */
export const editorParameters = 'ZWTX152 OQ00000106 OQ00000115 OQ00000296 OQ00000455 OQ00000482 OQ00000505 OQ00000519 OQ00000541'
const viewParameters = 'OQ00000356 OQ00000535 OQ00000536 OQ00000551'

export const needs = ['materials', 'partners']

/**
 * The seeding steps come first and in this order: `seed` picks from code tables such as `U_FWHX`
 * and `U_KHZY` while it builds its rows, so they have to be filled by then.
 */
export default function customers(app: Application) {
  addMenu(
    app,
    '客户管理',
    {
      name: '客户档案',
      url: 'html/SO/SO_KHWH/khlist',
      icon: 'customer.svg',
      roles: ['XSGW', 'GCXS', 'XSJL', 'ZJL', 'KF', 'SJS'],
      rank: 10,
    },
    { name: '客户报备(DAMEK)', url: 'html/CC/CC_KHBBDAMEK/khbblist', icon: 'registration.svg', roles: ['ZJL'], folder: clientEditions },
  )
  seedCodes(app)
  seed(app)
  defineLookUps(app)
  defineActions(app)

  // The handle is kept because the operations below take their customers from it: the list asks
  // for `visible` ones, while the view and its neighbours ask for `offered` ones.
  const retail = declare(
    app,
    'SO_KHWH',
    {
      ...customerKind(app),
      // A new customer starts with the company and department of the user who opens the editor,
      // along with the parameters that the editor reads.
      defaults: ({ user }) => ({
        ...ownCompany(app, user),
        ...ownDepartment(app, user),
        ...parametersFor(app, user, editorParameters),
      }),
    },
    'ADD SAVE',
  )
  // Searches the same `offered` set that the view picks its customer from. With `visible` here,
  // the neighbours could come from a different set than the customer on view.
  const neighbours = searchCustomers(app, retail.offered)

  app.define({
    SO_KHWH_RUN: searchCustomers(app, retail.visible),
    // Messages and reports lead here too, also for users without the list.
    SO_KHWH_VIEW(members, caller) {
      // The reply's `KHID` is not the id of this customer but the ids of the customers that the
      // same members find, joined by commas in the order of the list, the newest first. It is
      // written last so that nothing spread before it can replace it.
      const customer = retail.findOffered(members, caller)
      return {
        ...shownCustomer(app, customer),
        ...customerLists(app, customer.KH_KHID),
        ...parametersFor(app, caller.user, `${editorParameters} ${viewParameters}`),
        KHID: (neighbours(members, caller) as Row[]).map(({ KH_KHID }) => KH_KHID).join(','),
      }
    },
    // Finding no repeat is answered by a refusal with `noData`, so a normal reply means that a
    // repeat exists. It names only the adviser of the other customer and whether phone or address
    // matched.
    SO_KHWH_KHCFQK({ KHID, KHDZ, KHDH }, { user }) {
      mustHaveModule(app, user, anyModule)
      // A phone row can hold several numbers, hence `flatMap`; addresses go in one per row.
      const { byPhone, byAddress } = repeats(
        app,
        KHID,
        sentRows(KHDZ).map(addressColumns),
        sentRows(KHDH).map(phoneColumns).flatMap(numbersOf),
      )
      // A match by phone goes before one by address, and `CFLX` below follows the same order. With
      // both found, the reply says `KHDH` and names the adviser of the phone match.
      const other = byPhone[0] ?? byAddress[0] ?? refuse(noData)
      return { CFLX: byPhone.length ? 'KHDH' : 'KHDZ', KH_TXY: userName(app, other.KH_TXYID) }
    },
  })
}
