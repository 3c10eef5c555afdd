/** What the views of all kinds of customers do to one: follow-ups, status, address, adviser, brand registrations, delete. */
import { noData, refuse, type Application, type Row } from '../../app'
import { day, now } from '../../dates'
import { documents } from '../../declare'
import { brandName } from '../../names'
import { columns, nextPlace, number, required, text } from '../../values'
import { addressesOf, contactColumns, customerKind } from './customer'

/** How long the demo's manufacturers take to approve a registration. */
const reviewTime = 90_000

/** Adds, changes or deletes a follow-up, as `TYPE` says, of the customer or prospect with this id. */
export function writeFollowUp(app: Application, id: string, members: Row, user: Row) {
  const table = app.table('KHGZ')
  // Places are numbered per customer, so the search is limited to this customer's rows. The same
  // `XH` may well exist for another.
  const own = table.filter(({ KHGZ_KHID }) => KHGZ_KHID === id)
  const stored =
    members.TYPE === 'ADD' ? undefined : (own.find(({ KHGZ_XH }) => KHGZ_XH === text(members.XH)) ?? refuse('跟踪记录不存在！'))
  // The parameter bars changing and deleting only; adding stays possible, as `stored` is undefined
  // then.
  if (stored && app.parameter('OQ00000551', user) === 'N') refuse('不允许修改或删除跟踪记录！')
  // Deleting ends before the status check, since it needs no `GZZT`.
  if (members.TYPE === 'DEL') return void app.remove('KHGZ', stored!)

  if (!app.find('U_KHZT', 'U_KHZT_ZTBM', members.GZZT)) refuse('跟踪状态不存在！')
  const values = {
    ...columns('KHGZ_', 'GZZT BZ', members),
    ...columns('', 'GZRQ XCGZRQ', members),
    KHGZ_WHRID: user.USRID,
    KHGZ_WHSJ: now(),
  }
  // Changing keeps the customer and the place, but the user and time become those of the latest
  // change.
  if (stored) return void Object.assign(stored, values)
  // Today's date stands before `values`, so a date that was sent replaces it.
  table.push({ GZRQ: day(), ...values, KHGZ_KHID: id, KHGZ_XH: nextPlace(own, 'KHGZ_XH') })
}

/** The customer goes to the adviser's department too, as far as that is one of the customer's company. */
export function assign(customer: Row, adviser: Row) {
  customer.KH_TXYID = adviser.USRID
  // An adviser of another company leaves the department as it was, for the customer's company
  // doesn't change with the adviser.
  if (adviser.KJDW === customer.KH_KJDWID) customer.U_KH_BMID = adviser.BM
}

export function defineActions(app: Application) {
  // `customerKind` admits only retail customers. Clearing `only` lets these actions reach dealers
  // and builders as well.
  const customers = documents(app, { ...customerKind(app), only: undefined, attachments: 'KH' })
  const registrations = app.table('PPDL')
  // Registrations count here only while they are the user's own and still "N"; approval frees a
  // place.
  const waiting = (user: Row) => registrations.filter(({ PPDL_CJRID, PPDL_SHBZ }) => PPDL_CJRID === user.USRID && PPDL_SHBZ === 'N').length

  function approve(registration: Row, customer: Row) {
    // This runs long after the save, and the registration may have been removed in the meantime.
    // It is looked up as the same object, so the row pushed by the save must stay the one in the
    // table.
    if (!registrations.includes(registration)) return
    registration.PPDL_SHBZ = 'Y'
    const news = `客户“${customer.KH_MC}”的${brandName(app, registration.PPDL_PPID)}品牌登录已经通过，有效期90天。`
    app.push([registration.PPDL_CJRID], { type: '1040', title: '品牌登录', text: news })
  }

  app.define({
    // A prospect's follow-ups are deleted here too.
    SO_KHWH_UPTKHGZ(members, caller) {
      // The id decides whose follow-up it is: one found among the prospects goes to their own
      // operation, any other must be a customer.
      if (!app.find('ZXXQXX', 'ZXXQXX_ID', members.KHID))
        return writeFollowUp(app, customers.find(members, caller).KH_KHID, members, caller.user)
      app.run('SO_XSKH_UPTXSKHGZ', members, caller)
    },
    SO_KHWH_UPTKHGDZT(members, caller) {
      const customer = customers.find(members, caller)
      // The initial "意向" isn't accepted, so a customer that has left it can't return here to the
      // one status that `SO_KHWH_DEL` allows.
      if (!['有效', '无效', '成功', '失败'].includes(members.KHZT)) refuse('客户状态无效！')
      Object.assign(customer, columns('U_KH_', 'GDZT=KHZT SDYY JZDS GDSM=BZ', members))
    },
    SO_TZDZ_SAVE(members, caller) {
      const customer = customers.find(members, caller)
      const addresses = addressesOf(app, customer.KH_KHID)
      const address = addresses.find(({ U_KHDZ_XH }) => U_KHDZ_XH === text(members.BDO?.XH)) ?? refuse('原地址不存在！')
      required(members.BDO.DZ, '新地址')
      Object.assign(address, columns('U_KHDZ_', 'DZ QY XQ NO UNIT ROOM JD WD MAPDZ', members.BDO))
      // The head repeats the main address, so it is renewed after the address has changed. No
      // phones are passed, which leaves `KH_MOBILE` untouched.
      Object.assign(customer, contactColumns(addresses))
    },
    SO_KHFP_RUN(members, caller) {
      const customer = customers.find(members, caller)
      // The adviser and the creator may hand a customer on; others need the parameter at "Y",
      // which the seeded codes give to two roles.
      const own = [customer.KH_TXYID, customer.KH_CJRID].includes(caller.user.USRID)
      if (!own && app.parameter('OQ00000535', caller.user) !== 'Y') refuse('创建人或销售顾问和当前系统账号不一致，不能分配！')
      const adviser = app.find('USERS', 'USRID', members.XXSGWID) ?? refuse('用户不存在！')
      if (adviser.USRTYBZ === 'Y') refuse('该用户已停用，不能分配！')
      // Checked before the assignment, so nobody gets a message about a customer that was already
      // theirs.
      if (adviser.USRID === customer.KH_TXYID) refuse('该用户已是此客户的销售顾问！')
      assign(customer, adviser)
      app.push([adviser.USRID], { type: '9999', title: '客户分配', text: `${caller.user.USRNAME}把客户“${customer.KH_MC}”分配给了您。` })
      caller.message = '分配成功！'
    },
    SO_KHWH_DEL(members, caller) {
      // The status is checked first, so a customer past the first stage gets this refusal even if
      // it has documents too.
      if (customers.find(members, caller).U_KH_GDZT !== '意向') refuse('只有初步意向的客户才能删除！')
      customers.remove(members, caller)
    },

    /** How many brand registrations a user may have waiting for approval, and how many are. */
    DLG_PPDLBBSLKZ_RUN: (_, { user }) => ({ OQ00000467: app.parameter('OQ00000467', user) || refuse(noData), DLSL: String(waiting(user)) }),
    // Finding a registration is the positive answer, and "no data" means that none stands in the
    // way. Those marked "V" don't count.
    DLG_PPDLZD_RUN(asked, caller) {
      const { KH_KHID } = customers.find(asked, caller)
      const known = registrations.some((row) => row.PPDL_KHID === KH_KHID && row.PPDL_PPID === asked.PPID && row.PPDL_SHBZ !== 'V')
      return known ? { KHID: KH_KHID, PPID: asked.PPID } : refuse(noData)
    },
    DLG_PPDL_SAVE(members, caller) {
      const customer = customers.find(members, caller)
      const head: Row = members.BDO ?? refuse('缺少单据内容！')
      if (app.name('U_PPWH', 'U_PPWH_ID', head.PPID, 'U_PPWH_BBBZ') !== 'Y') refuse('该品牌不允许报备！')
      const quota = app.parameter('OQ00000467', caller.user)
      // The count is taken before the new one is added: with a quota of 3, a third passes at 2
      // waiting and a fourth is refused at 3. An empty quota, or a registration for a project,
      // skips the check.
      if (!head.GCXMID && quota && waiting(caller.user) >= number(quota)) refuse('未审批报备超过允许报备数量')
      const registration = {
        ...columns(
          'PPDL_',
          'KJDWID PPID TXYID GCXMMC GCXMID LXRXM TELXM DZ QY XQ NO UNIT ROOM MJ HX BZ=BZXM CPXLID GG XMZT SJSID SJS',
          head,
        ),
        PPDL_KHID: customer.KH_KHID,
        PPDL_CJRID: caller.user.USRID,
        PPDL_CJSJ: now(),
        PPDL_SHBZ: 'N',
      }
      // It must be in the table before its approval comes due, as `approve` ignores a row that it
      // doesn't find there.
      registrations.push(registration)
      app.after(reviewTime, () => approve(registration, customer))
    },
  })
}
