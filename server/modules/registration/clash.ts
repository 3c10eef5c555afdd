/** Two registrations of one address: finding the holder, recording the clash, and the take-over. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { dayLength, now } from '../../dates'
import type { Documents } from '../../declare'
import { communityName } from '../../names'
import { columns, number, text } from '../../values'
import { touched } from './customer'

/**
 * An empty parameter falls back to the built-in text.
 */
export const clashMessage = (app: Application, user: Row) => app.parameter('OQ00000641', user) || '该客户的地址已报备过!'

/** Pages begin an address differently (region, street), but all end it with community, building and room. */
export function holderOf(app: Application, among: Row[], address: unknown, ownId?: unknown) {
  // Both sides are put in upper case, so a building written b2 or B2 is the same.
  const asked = text(address).toUpperCase()
  // A match is either the whole stored address or its ending, such as community plus 12栋301号. The
  // ending counts only with a known community; otherwise the same building and room elsewhere
  // would match too.
  const isIt = ({ U_KHDZ_DZ, U_KHDZ_XQ, U_KHDZ_NO, U_KHDZ_ROOM }: Row) => {
    const community = communityName(app, U_KHDZ_XQ)
    return (
      asked === text(U_KHDZ_DZ).toUpperCase() || (community && asked.endsWith(`${community}${U_KHDZ_NO}栋${U_KHDZ_ROOM}号`.toUpperCase()))
    )
  }
  // An empty request finds nobody; without this test it would equal a stored address that is
  // blank.
  const holders = asked ? app.table('U_KHDZ').flatMap((row) => (isIt(row) ? [row.U_KHDZ_KHID] : [])) : []
  // The result is limited to the customers in among, and the first in that order wins. ownId keeps
  // a customer from clashing with itself.
  return among.find(({ KH_KHID }) => KH_KHID !== ownId && holders.includes(KH_KHID))
}

/**
 * Takes the last contract in table order whose state is not V, and gives an empty text when there
 * is none.
 */
export const contractDate = (app: Application, id: unknown) =>
  text(app.table('VFHT').findLast(({ VFHT_KHID, VFHT_ZT }) => VFHT_KHID === id && VFHT_ZT !== 'V')?.VFHT_HTRQ)

/**
 * The ID, creator and time are set after the sent columns, so a request cannot supply its own.
 * takeOver later relies on that creator.
 */
export function recordClash(app: Application, customer: Row, sent: Row, user: Row) {
  const ID = app.next('VFZDXX', 6)
  app
    .table('VFZDXX')
    .push({ ...columns('VFZDXX_', Object.keys(sent).join(' '), sent), VFZDXX_ID: ID, VFZDXX_CJRID: user.USRID, VFZDXX_CJSJ: now() })
  const news = `${user.USRNAME}报备的地址与客户“${customer.KH_MC}”（${customer.KH_DZ}）相同，请核实是否撞单。`
  const holders = [customer.KH_TXYID, customer.KH_TZRYID].filter((id) => id && id !== user.USRID)
  app.push(holders, { type: '1030', title: '撞单提醒', text: news }, { KHID: customer.KH_KHID, KJDWID: customer.KH_KJDWID })
  return { ID }
}

/** Only the user's own side of a cooled registration changes hands, whatever else the request repeats. */
export function takeOver(app: Application, customers: Documents, closes: boolean, members: Row, caller: Caller) {
  const { user } = caller
  const head: Row = members.BDO
  const customer = customers.find(members, caller)
  const clash = app.find('VFZDXX', 'VFZDXX_ID', head.VFZDXXID)
  // The clash must concern this customer and have been recorded by this same user.
  if (clash?.VFZDXX_KHID !== customer.KH_KHID || clash?.VFZDXX_CJRID !== user.USRID) refuse('撞单记录不存在！')

  const signed = contractDate(app, customer.KH_KHID)
  // With 7 days, a contract dated the 1st blocks until midnight at the start of the 8th. No
  // contract means no wait.
  const waits = signed && Date.now() - Date.parse(`${signed}T00:00`) < number(app.parameter('OQ00000640', user)) * dayLength
  // The side to be taken must be graded C or D. The wait after a contract applies to the expansion
  // side only.
  if (!['C', 'D'].includes(closes ? customer.KH_KHDJ : customer.KH_TZKHDJ) || (!closes && waits)) refuse(clashMessage(app, user))

  // A closer also gets the expansion side when one person held both. This must run before KH_TXYID
  // is replaced below, or the comparison would use the new closer.
  if (!closes || customer.KH_TZRYID === customer.KH_TXYID)
    Object.assign(customer, columns('KH_', 'TZRYID TZBMID', head), { KH_TZKHDJ: 'A' })
  if (closes) Object.assign(customer, { KH_TXYID: text(head.TXYID), U_KH_BMID: text(head.BMID), KH_KHDJ: 'A' })
  clash!.VFZDXX_BBZT = 'Y'
  return Object.assign(customer, { KH_ZDBZ: 'Y', [closes ? 'KH_ZDBZ_CJ' : 'KH_ZDBZ_TZ']: 'Y' }, touched(user))
}
