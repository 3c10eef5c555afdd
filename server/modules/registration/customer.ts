/** What the three editions of the registration share: each is a retail customer with one address and one row of phones. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { now } from '../../dates'
import type { Documents } from '../../declare'
import { companiesOf, mustHaveModule } from '../../rights'
import { mustBeFilled, text } from '../../values'
import { addressesOf, contactColumns, customerLists, mainAddress, newCustomer, phonesOf, shownAddress, shownCustomer } from '../customers'

export function shownHead(app: Application, row: Row): Row {
  const shown = shownCustomer(app, row)
  return { ...shown, XTMC: shown.XTXX, TDRMC: shown.U_SJSWH_SJSMC, XTRMC: shown.KH_XZRMC, XZRMC: shown.KH_XZRMC }
}
export const newestFirst = (rows: Row[]) => rows.sort((a, b) => text(b.U_KH_CJSJ).localeCompare(text(a.U_KH_CJSJ)))

/** Head and lists as replies of their own. The pages read only the first address, so that is the main one. */
export function viewOf(app: Application, head: Row, as: (rows: Row[]) => unknown): Row {
  const home = mainAddress(addressesOf(app, head.KH_KHID))
  return { ...customerLists(app, head.KH_KHID, as), KH: as([head]), KHDZ: as(home ? [shownAddress(app, home)] : []) }
}

/** The head of a save, and the customer that it changes; none for a new one. */
export function saved(app: Application, customers: Documents, members: Row, caller: Caller): [head: Row, stored?: Row] {
  const head: Row = members.BDO && typeof members.BDO === 'object' ? members.BDO : refuse('缺少单据内容！')
  mustBeFilled(head, { MC: '客户名称' })
  if (members.TYPE === 'EDIT') return [head, customers.editable(members, caller)]
  mustHaveModule(app, caller.user, customers.kind.menu)
  return companiesOf(app, caller.user).includes(head.KJDWID) ? [head] : refuse('没有此公司的权限！')
}

export const touched = (user: Row) => ({ KH_WHR: user.USRNAME, KH_WHSJ: now() })

interface Changes {
  head: Row
  address: Row
  phones: Row
}
/** Further addresses and phones that the customer master keeps stay as they are. */
export function store(app: Application, customers: Documents, user: Row, stored: Row | undefined, { head, address, phones }: Changes) {
  const row = stored ?? customers.create(newCustomer('L', user), user)
  const id = row.KH_KHID
  if (!addressesOf(app, id).length) app.table('U_KHDZ').push({ U_KHDZ_KHID: id, U_KHDZ_XH: '1', U_KHDZ_ZY: 'Y' })
  if (!phonesOf(app, id).length) app.table('U_KHDH').push({ U_KHDH_KHID: id, U_KHDH_XH: '1' })
  const home = Object.assign(mainAddress(addressesOf(app, id))!, address)
  const numbers = Object.assign(phonesOf(app, id)[0], phones)
  return Object.assign(row, contactColumns([home], numbers), head, touched(user), stored && { KH_KJDWID: stored.KH_KJDWID })
}
