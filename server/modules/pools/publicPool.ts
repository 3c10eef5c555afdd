/** Other lists of the retail customers: those that anyone may claim, and those that have something in common. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { documentsOf, equals, list } from '../../declare'
import { userName } from '../../names'
import { mustHaveModule } from '../../rights'
import { addressesOf, assign, mainAddress, searchCustomers, shownAddress, shownCustomer } from '../customers'

const retail = (app: Application, caller: Caller) =>
  documentsOf(app, 'KH')
    .offered(caller)
    .filter(({ KH_KHLX }) => KH_KHLX === 'L')
const isGivenUp = ({ U_KH_GDZT }: Row) => ['无效', '失败'].includes(U_KH_GDZT)

export function definePublicPool(app: Application) {
  function reachable(caller: Caller) {
    mustHaveModule(app, caller.user, 'SO/SO_KHGH/')
    return retail(app, caller)
  }

  app.define({
    SO_KHGH_RUN: searchCustomers(app, (caller) => reachable(caller).filter(isGivenUp)),
    // The claimer is who has signed the request, whoever it names. A claimed customer leaves the pool, so only the first gets it.
    SO_LQKH_RUN({ KHID }, caller) {
      const customer = reachable(caller).find(({ KH_KHID }) => KH_KHID === KHID) ?? refuse('客户不存在！')
      const holder = customer.KH_TXYID === caller.user.USRID ? '您' : userName(app, customer.KH_TXYID)
      if (!isGivenUp(customer)) refuse(`该客户已被${holder}领取！`)
      assign(customer, caller.user)
      Object.assign(customer, { U_KH_GDZT: '意向', U_KH_SDYY: '', U_KH_JZDS: '' })
      caller.message = '领取成功！'
    },
  })
}

export function defineRelated(app: Application) {
  const hasBought = (row: Row) =>
    row.U_KH_GDZT === '成功' || app.table('SO').some(({ SO_KHID, SO_ZT }) => SO_KHID === row.KH_KHID && SO_ZT === 'F')

  app.define({
    SO_GLKH_RUN: list({
      // Each customer stands with its address in the community, when one is asked for.
      rows: ({ KHXQ }, caller) =>
        retail(app, caller).flatMap((row) => {
          const addresses = addressesOf(app, row.KH_KHID).filter(({ U_KHDZ_XQ }) => !KHXQ || U_KHDZ_XQ === KHXQ)
          return KHXQ && !addresses.length ? [] : [{ ...row, ...mainAddress(addresses) }]
        }),
      filters: { CYH: equals('KH_CYH'), KHGS: equals('KH_KHGS') },
      tabs: { member: 'GDZT', inner: 'KHXX', codes: { 2: hasBought, 3: (row) => !hasBought(row) && !isGivenUp(row) } },
      show(row) {
        const { KH_KHID, KH_MC, U_KHDZ_DZ, KHDQ_DQMC, U_XXLY_MC, U_XQWH_MC, XTXX, U_PPWH_NAME } = shownAddress(app, shownCustomer(app, row))
        return { KH_KHID, KH_MC, U_KHDZ_DZ, KHDQ_DQMC, U_XXLY_MC, U_XQWH_MC, U_GCXTFL_NAME: XTXX, U_PPWH_NAME }
      },
    }),
  })
}
