/** One client's sales contracts, from which its task orders are raised. The phone only reads them. */
import type { Application, Row } from '../../app'
import { appended } from '../../conditions'
import { contains, documents, equals, from, oneOf, until } from '../../declare'
import { userName } from '../../names'
import { anyModule } from '../../rights'
import { seed } from './rows'

export const needs = ['customers']

/** A contract with its customer and the names of its people. */
function shownContract(app: Application, contract: Row): Row {
  // A contract whose customer is gone is still shown, with these three members undefined.
  const { KH_MC, KH_DZ, KH_MOBILE } = app.find('KH', 'KH_KHID', contract.VFHT_KHID) ?? {}
  // Maps each member that clients read to the column holding that person's user id; a further
  // person needs only an entry here.
  const people = { CJRYMC: 'VFHT_TXYID', TZRYMC: 'VFHT_TZRYID', DDRYMC: 'VFHT_DDRYID', KFRYMC: 'VFHT_KFRYID', SJSMC: 'U_SO_SJS' }
  const names = Object.entries(people).map(([member, column]) => [member, userName(app, contract[column])])
  return { ...contract, KH_MC, KH_DZ, KH_MOBILE, ...Object.fromEntries(names) }
}

/** The retail order that a contract was drawn up from. */
export function saleOfContract(app: Application, id: unknown) {
  // Contracts hold no order number, so the link runs through the customer: the first order with
  // SO_LX "L" is taken, even if the customer has several. An unknown contract gives undefined,
  // which callers must expect.
  const contract = app.find('VFHT', 'VFHT_ID', id)
  return contract && app.table('SO').find(({ SO_KHID, SO_LX }) => SO_KHID === contract.VFHT_KHID && SO_LX === 'L')
}

export default function contracts(app: Application) {
  seed(app)
  app.open('VFHT', 'VFHT_OPID VFHT_OFID VFHT_ZT')
  const kind = documents(app, { title: '销售合同', table: 'VFHT', key: 'VFHT_ID', id: 'ID', menu: anyModule, company: 'VFHT_KJDWID' })

  app.define({
    DLG_VFHT_RUN: kind.list({
      // The sent conditions are applied to the bare table rows, so they can't use customer or
      // people's names. The filters below run on the joined rows, and KHXX or CJRYMC would find
      // nothing if the join came later.
      rows: ({ conditions }, caller) =>
        app.where('VFHT', appended(conditions), caller.user, kind.visible(caller)).map((row) => shownContract(app, row)),
      filters: {
        KJDWID: equals('VFHT_KJDWID'),
        BMID: equals('VFHT_BMID'),
        TZBMID: equals('VFHT_TZBMID'),
        KHXX: contains('VFHT_KHID', 'KH_MC', 'KH_DZ', 'KH_MOBILE'),
        TXYXX: contains('VFHT_TXYID', 'CJRYMC'),
        TZRYXX: contains('VFHT_TZRYID', 'TZRYMC'),
        ID: contains('VFHT_ID'),
        HTH: contains('VFHT_HTH'),
        HTHMC: contains('VFHT_HTHMC'),
        XTXX: oneOf('VFHT_XTXX'),
        DDRY: contains('VFHT_DDRYID', 'DDRYMC'),
        KFRY: contains('VFHT_KFRYID', 'KFRYMC'),
        HTRQS: from('VFHT_HTRQ'),
        HTRQE: until('VFHT_HTRQ'),
      },
    }),
    // Searches with the same visibility as the list, then adds the same joined members.
    CC_GCDKUVF_SELVFHT: (members, caller) => shownContract(app, kind.find(members, caller)),
  })
}
