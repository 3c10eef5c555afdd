/** Distribution customers: the rows of `KH` of the kind "F". */
import { refuse, type Application, type Row } from '../../app'
import { declare } from '../../declare'
import { businessTypeName, companyOfDepartment } from '../../names'
import { anyModule, mustHaveModule } from '../../rights'
import { columns, isNumber, money, number, sum, text, yesNo } from '../../values'
import { activeUser, categoriesOf, firmKind, shownCustomer } from '../customers'
import { total } from '../orders'

/** What the customer has paid beyond its confirmed orders; a debt is negative. */
export function balance(app: Application, id: unknown) {
  // Orders that aren't confirmed count on neither side, so a deposit on an open order doesn't
  // raise the balance. With 3000 paid on a confirmed order of 10000 and 5000 on one of 5000 the
  // result is -7000.
  const confirmed = app.table('SO').filter(({ SO_KHID, SO_ZT }) => SO_KHID === id && SO_ZT === 'F')
  return money(sum(confirmed, ({ SO_SOID, SO_YDKJE }) => number(SO_YDKJE) - number(total(app, SO_SOID))))
}

export function defineDealers(app: Application) {
  // The name must equal a company's short or full name; a part of it is not enough.
  const isOwnCompany = (name: unknown) => app.table('KJDW').some(({ KJDW_JC, KJDW_QC }) => [KJDW_JC, KJDW_QC].includes(text(name)))

  // The rules for firms are shared; the kind "F", the department flag and the extra column
  // KH_MOBILE are what distribution customers add.
  const kind = firmKind(app, { type: 'F', name: '分销客户', department: 'BM_FXBZ', own: (head) => columns('KH_', 'MOBILE', head) })
  const dealers = declare(app, 'SO_PFKH', { ...kind, menu: 'html/SO/SO_PFKH/' })

  app.define({
    SO_PFKH_SELKHFL: () => categoriesOf(app, 'F'),
    SO_PFKH_ISNBGS({ MC }, { user }) {
      mustHaveModule(app, user, anyModule)
      return { NBGS: yesNo(isOwnCompany(MC)) }
    },
    SO_PFKH_UPTQFJE(members, caller) {
      const dealer = dealers.editable(members, caller)
      const amount = text(members.BDO?.QFJE)
      // An empty amount skips the check and is stored as empty. The text "0" counts as filled, so
      // it is checked and stored as an amount of zero: the two remain distinct.
      if (amount && (!isNumber(amount) || number(amount) < 0)) refuse('赊销额度必须是不小于0的数字！')
      dealer.KH_QFJE = amount && money(amount)
    },
    SO_PFKH_UPTTXY(members, caller) {
      const dealer = dealers.editable(members, caller)
      // Looked up before anything is written, so an unknown or inactive adviser changes no
      // customer.
      const { USRID } = activeUser(app, members.BDO?.XTXYID) ?? refuse('销售顾问不存在或已停用！')
      // Customers that now have the same adviser in the same company as the chosen one.
      const alike = ({ KH_TXYID, KH_KJDWID }: Row) => KH_TXYID === dealer.KH_TXYID && KH_KJDWID === dealer.KH_KJDWID
      // With PL "Y" the whole group moves to the new adviser, as far as the caller can see it. The
      // filter has finished before the first row is changed; testing row by row during the change
      // would compare with the new adviser once the chosen customer itself had been reached.
      for (const row of members.BDO.PL === 'Y' ? dealers.visible(caller).filter(alike) : [dealer]) row.KH_TXYID = USRID
    },

    SO_PFSO_GETKHBYID(members, caller) {
      const dealer = dealers.findOffered(members, caller)
      // The balance is worked out from the orders at each call, so it follows every confirmation
      // and payment without being stored.
      return {
        ...shownCustomer(app, dealer),
        KHYE: balance(app, dealer.KH_KHID),
        U_YWLXWH_MC: businessTypeName(app, dealer.KH_FL),
        BM_KJDWID: companyOfDepartment(app, dealer.U_KH_BMID),
      }
    },
    NT_GETKHXX(members, caller) {
      const { KH_LXR, KH_MOBILE } = dealers.findOffered(members, caller)
      return { KH_DDLXR: text(KH_LXR), KH_DDLXRDH: text(KH_MOBILE) }
    },
  })
}
