/** The registration with its two sides: who has found the customer (expansion, "TZ") and who closes the sale ("CJ"). */
import { noData, refuse, type Application, type Caller, type Row } from '../../app'
import { contains, documents, documentsOf, equals, nestedText, whether } from '../../declare'
import { departmentName, ownDepartment, userName } from '../../names'
import { mustHaveModule } from '../../rights'
import { turn } from '../../rows'
import { columns, number, required, sentRows, text } from '../../values'
import { addressesOf, contactColumns, customerFilters, customerKind, headColumns, phonesOf } from '../customers'
import { clashMessage, contractDate, holderOf, recordClash, takeOver } from './clash'
import { newestFirst, saved, shownHead, store, touched, viewOf } from './customer'

const menu = 'CC/CC_KHBB/'
/**
 * Void means grade D on both sides. One side at D alone leaves the registration open to changes
 * and to a take-over.
 */
const isVoid = ({ KH_KHDJ, KH_TZKHDJ }: Row) => KH_KHDJ === 'D' && KH_TZKHDJ === 'D'

export function defineRegistration(app: Application) {
  const customers = documents(app, { ...customerKind(app), menu, guard: (row) => isVoid(row) && refuse('不允许修改！') })

  /** Whoever is neither of the two sides works as customer service. */
  function standing(user: Row) {
    // A user without a staff row falls back to their own company as the branch and to KF as the
    // role.
    const { RYSX, XSYXX_FBID = user.KJDW } = app.find('XSYXX', 'XSYXX_XSYID', user.USRID) ?? {}
    return { RYSX: ['CJ', 'TZ'].includes(RYSX) ? RYSX : 'KF', RYFB: XSYXX_FBID }
  }
  // KH_CJXZ is G when one person holds both sides and T otherwise. The list filters on this
  // derived value, so it must be set before filtering.
  function shown(row: Row): Row {
    const [phones = {}] = phonesOf(app, row.KH_KHID)
    return {
      ...shownHead(app, row),
      KH_MOBILE: text(phones.U_KHDH_TEL),
      KH_TEL: text(phones.U_KHDH_TEL1),
      KH_TEL2: text(phones.U_KHDH_TEL2),
      BMMC: departmentName(app, row.U_KH_BMID),
      TZBMMC: departmentName(app, row.KH_TZBMID),
      TZRYMC: userName(app, row.KH_TZRYID),
      PDLX_MC: app.name('PDLX', 'PDLX_ID', row.KH_PDLX, 'PDLX_MC'),
      FBMC: app.name('FB', 'FB_ID', row.KH_FBID, 'FB_MC'),
      KH_CJXZ: row.KH_TZRYID === row.KH_TXYID ? 'G' : 'T',
    }
  }
  const administers = (user: Row) => app.parameter('OQ00000696', user) === 'Y'
  // An administrator may always move an address. Expansion staff, or the person entered as
  // expander, may do so within the limit: hours are rounded down, so with 72 a move still works at
  // 72 hours 59 minutes and fails at 73. An empty limit sets no end.
  function mayMove(customer: Row, user: Row) {
    const limit = app.parameter('OQ00000687', user)
    const hours = Math.floor((Date.now() - Date.parse(text(customer.U_KH_CJSJ).replace(' ', 'T'))) / 3_600_000)
    const expands = standing(user).RYSX === 'TZ' || customer.KH_TZRYID === user.USRID
    return administers(user) || (expands && !(limit && hours > number(limit)))
  }
  // Only customers visible to the caller are searched, so a clash with one they may not see goes
  // unreported.
  const holder = (caller: Caller, address: unknown, ownId?: unknown) => holderOf(app, customers.visible(caller), address, ownId)

  /** Under rotation the branch's closing staff take turns. */
  function closer({ PDLX, TXYID, FBID }: Row) {
    // A consultant named in the form needs no turn, so nothing is added.
    if (text(TXYID)) return {}
    if (app.name('PDLX', 'PDLX_ID', PDLX, 'PDLX_PDFS') !== '2') refuse('销售顾问不允许为空！')
    // Those who can take a turn belong to the branch, are not expansion staff and have an account
    // whose USRTYBZ is not Y.
    const inTurn = app
      .table('XSYXX')
      .filter((one) => one.XSYXX_FBID === FBID && one.RYSX !== 'TZ' && app.name('USERS', 'USRID', one.XSYXX_XSYID, 'USRTYBZ') !== 'Y')
    if (!inTurn.length) refuse('该分部没有可轮单的成交人员！')
    // The counter is kept per branch, so registrations in one do not use up turns in another.
    const next = turn(inTurn, Number(app.next(`rotation-${FBID}`)))
    return { KH_TXYID: next.XSYXX_XSYID, U_KH_BMID: next.XSYXX_BMID }
  }
  // A referral can be used only while its TYBZ is N and no customer is linked to it.
  function openReferral(TYXH: unknown, caller: Caller) {
    const referral = documentsOf(app, 'TYKH').find({ TYXH }, caller)
    return referral.TYKH_TYBZ === 'N' && !referral.TYKH_KHID ? referral : refuse('客户报备未成功或已报备过！')
  }

  // All refusals come before store, so a rejected request leaves neither a half-written customer
  // nor a used referral.
  function save(members: Row, caller: Caller) {
    const [head, stored] = saved(app, customers, members, caller)
    const [address = {}] = sentRows(members.U_KHDZ)
    // The page sends back the change time it loaded. Since touched renews that time on saving, a
    // differing value means that another save came in between.
    if (stored && text(head.WHSJOLD) !== text(stored.KH_WHSJ)) refuse('该客户已被他人修改，请返回刷新后重试！')
    // Somebody else may have been quicker since the editor asked.
    if (!stored && holder(caller, address.DZ)) refuse(clashMessage(app, caller.user))
    const referral = !stored && text(head.TYKHXH) && openReferral(head.TYKHXH, caller)
    // Who has the customer is settled once it is registered, except for an administrator.
    const sides =
      stored && !administers(caller.user)
        ? { KH_TXYID: stored.KH_TXYID, U_KH_BMID: stored.U_KH_BMID }
        : { ...columns('KH_', 'TZRYID TZBMID PDLX FBID FWLX', head), ...closer(head) }
    // This must be read before store, which adds an address row when there is none; afterwards it
    // would always be true. With an address present only HX is saved, and the address itself
    // changes through CC_TZDZ_SAVE.
    const housed = stored && addressesOf(app, stored.KH_KHID).length
    // The sides come last so that they override the consultant from the form. The ZDBZ marks are
    // set only for a new customer, which keeps those made by a take-over. In the phones, MOBILE
    // goes to U_KHDH_TEL and TEL to U_KHDH_TEL1, the reverse of what shown reads out.
    const row = store(app, customers, caller.user, stored, {
      head: {
        ...headColumns(head),
        ...columns('KH_', 'TZKHDJ DDYX', head),
        ...(!stored && { KH_ZDBZ: 'N', KH_ZDBZ_TZ: 'N', KH_ZDBZ_CJ: 'N' }),
        ...sides,
      },
      address: columns('U_KHDZ_', housed ? 'HX' : 'DZ HX QY XQ NO UNIT ROOM', address),
      phones: columns('U_KHDH_', 'TEL=MOBILE TEL1=TEL TEL2', head),
    })
    // The link needs the customer's id, so it follows store; from then on openReferral refuses
    // this referral.
    if (referral) referral.TYKH_KHID = row.KH_KHID
    return row
  }

  app.define({
    CC_KHBB_ADD(_, { user }) {
      mustHaveModule(app, user, menu)
      return { ...standing(user), ...ownDepartment(app, user) }
    },
    CC_KHBB_RUN: customers.list({
      // The list leaves out customers without KH_PDLX, such as those never registered through this
      // form.
      rows: (_, caller) => newestFirst(customers.visible(caller).filter(({ KH_PDLX }) => KH_PDLX)).map(shown),
      show: (row) => row,
      filters: {
        ...customerFilters,
        FBID: equals('KH_FBID'),
        TZRY: contains('TZRYMC'),
        TZBMID: equals('KH_TZBMID'),
        TZKHDJ: equals('KH_TZKHDJ'),
        CJKHDJ: equals('KH_KHDJ'),
        CJXZ: equals('KH_CJXZ'),
        ZFBZ: whether(isVoid),
      },
    }),
    // The role and branch added here are those of the viewer, not of the customer.
    CC_KHBB_VIEW: (members, caller) => viewOf(app, { ...shown(customers.find(members, caller)), ...standing(caller.user) }, nestedText),
    CC_KHBB_SAVE(members, caller) {
      // Anyone who is not CJ, customer service included, takes over the expansion side. A clash
      // number in the request is what selects the take-over instead of an ordinary save.
      const closes = standing(caller.user).RYSX === 'CJ'
      const row = text(members.BDO?.VFZDXXID) ? takeOver(app, customers, closes, members, caller) : save(members, caller)
      return { KHID: row.KH_KHID }
    },
    CC_KHBB_ZDPD({ KHID, KHDZ }, caller) {
      // The page's own customer is left out. When nobody holds the address, the reply is the
      // refusal noData.
      const row = holder(caller, KHDZ, KHID) ?? refuse(noData)
      return { ...shown(row), VFHTHTRQ: contractDate(app, row.KH_KHID) }
    },
    CC_VFZDXX_SAVE: (members, caller) =>
      recordClash(app, customers.find(members, caller), members.BDO ?? refuse('缺少单据内容！'), caller.user),
    CC_TZDZ_SAVE(members, caller) {
      const { user } = caller
      const customer = customers.editable(members, caller)
      // Being able to edit the customer is not enough; the time limit in mayMove applies as well.
      if (!mayMove(customer, user)) refuse('没有调整地址的权限！')
      const addresses = addressesOf(app, customer.KH_KHID)
      const address = addresses.find(({ U_KHDZ_XH }) => U_KHDZ_XH === text(members.BDO?.XH)) ?? refuse('原地址不存在！')
      required(members.BDO.DZ, '新地址')
      // The customer's own addresses do not count as a clash, but one held by another visible
      // customer stops the move.
      if (holder(caller, members.BDO.DZ, customer.KH_KHID)) refuse(clashMessage(app, user))
      Object.assign(address, columns('U_KHDZ_', 'DZ QY XQ NO UNIT ROOM JD WD', members.BDO), { U_KHDZ_MAPDZ: '' })
      // The address row was changed in place just above, so the contact columns are derived from
      // the new address. Reversing the two steps would leave the old one on the customer.
      Object.assign(customer, contactColumns(addresses), touched(user))
    },
  })
}
