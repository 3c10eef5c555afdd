/**
 * Enough demo sales that no month of a dashboard is empty: neither this one on its first day, nor those of last year.
 * By its name this module starts last, so these rows stay out of what other modules choose for their own demo rows.
 */
import type { Application, Row } from '../../app'
import { day, timeAgo } from '../../dates'
import { documentsOf } from '../../declare'
import { regionName } from '../../names'
import { rowsFrom, turn } from '../../rows'
import { money, sum } from '../../values'
import { end } from '../../workflow'
import { contactColumns } from '../customers/customer'
import { communityNear, profileOf } from '../customers/profiles'
import { demoLines } from '../orders'
import { headColumns, lineColumns, newReceipt } from '../receipts/receipt'

export const needs = ['receipts']

/** How many days ago the orders were signed: many lately, and many a year ago. */
const ages = [0, 0, 0, 1, 3, 5, 7, 9, 12, 15, 18, 22, 150, 180, 210, 240, 270, 300, 325, 340, 348, 356, 364, 372, 380, 388, 396, 408, 420]
/** Today's visitors: their state, and the code and note of their follow-up. */
const visitors = rowsFrom(
  'state progress note',
  `
意向|01|到店看了地暖样板间，约好周末上门量房。
有效|02|已量房，客户希望下周看到两套方案。
失败|07|交房延期，今年不再考虑装修。`,
)
/**
 * Seventeen family names and seven given names share no divisor, so stepping through both lists
 * with one index repeats a full name only after 119 customers.
 */
const families = [...'顾陆钱汪戴夏钟田任姜范方石姚谭廖邹']
const givenNames = '立新 婉清 国栋 晓琳 振宇 嘉禾 若云'.split(' ')

export default function yearOfSales(app: Application) {
  const sellers = ['YANGC', 'HUANGL', 'PANX', 'CAILI', 'FANGJ', 'LINF', 'SALES'].map((id) => app.user(id))

  // Builds a customer with one home, one phone and one follow-up. Nearly everything is derived
  // from `index`, so each index may be used only once. The returned row is the one before its
  // profile is added: the stored row is a copy, and changing the returned one doesn't change the
  // table.
  function addCustomer(index: number, age: number, { state, progress, note }: Row): Row {
    const [KH_KHID, seller] = [`KH${19001 + index}`, turn(sellers, index)]
    const estate = communityNear(app, seller, index % 5)
    // The floor runs from 2 to 16 and then starts again: index 20 gives building 60 and room 701.
    const [building, room] = [String(40 + index), `${2 + (index % 15)}01`]
    // The address is region, street, building and room in one text. A street that ends in 弄 gets 号
    // after the building number, any other gets 幢.
    const home = {
      U_KHDZ_KHID: KH_KHID,
      U_KHDZ_XH: '1',
      U_KHDZ_ZY: 'Y',
      U_KHDZ_DZ: `${regionName(app, estate.U_XQWH_KHDQ)}${estate.U_XQWH_DZ}${building}${estate.U_XQWH_DZ.endsWith('弄') ? '号' : '幢'}${room}室`,
      U_KHDZ_HX: turn(app.table('U_FWHX'), index).U_FWHX_ID,
      U_KHDZ_MJ: turn(app.table('U_FWMJ'), index).U_FWMJ_ID,
      U_KHDZ_QY: estate.U_XQWH_KHDQ,
      U_KHDZ_XQ: estate.U_XQWH_ID,
      U_KHDZ_NO: building,
      U_KHDZ_ROOM: room,
    }
    // The sum keeps eight digits for the indexes used here, so the phone number always has eleven.
    const phones = { U_KHDH_KHID: KH_KHID, U_KHDH_XH: '1', U_KHDH_TEL: `137${61_204_050 + index * 91_733}` }
    // Neither won nor lost means open. An open customer gets dates ahead, for today's visitors
    // signing in 21 days and the next contact in 3; a closed one gets the day itself and no next
    // contact.
    const [date, isOpen] = [day(-age), !['成功', '失败'].includes(state)]
    // A customer who signed was entered three days before, so that the record is older than the
    // order.
    const customer = {
      KH_KHID,
      KH_KHLX: 'L',
      KH_TYBZ: 'N',
      KH_MC: turn(families, index) + turn(givenNames, index),
      ...contactColumns([home], phones),
      KH_KJDWID: seller.KJDW,
      U_KH_BMID: seller.BM,
      KH_TXYID: seller.USRID,
      KH_CJRID: seller.USRID,
      KH_XZRID: turn(['DUY', 'QIUL', ''], index),
      U_KH_CJSJ: timeAgo(state === '成功' ? age + 3 : age, '09:05'),
      U_KH_GDZT: state,
      KH_FL: 'JZ01',
      KH_XXLY: '01',
      KH_XTXX: '1001',
      KH_YXPP: turn(['HN', 'BET'], index),
      KH_KHDJ: turn(['A', 'B', 'C'], index),
      KH_YJQYRQ: isOpen ? day(21 - age) : date,
      KH_YXJE: String(40_000 + (index % 6) * 10_000),
    }
    const followUp = {
      KHGZ_KHID: KH_KHID,
      KHGZ_XH: '1',
      KHGZ_GZZT: progress,
      KHGZ_BZ: note,
      GZRQ: date,
      XCGZRQ: isOpen ? day(3 - age) : '',
    }
    app.addRows('KH', [{ ...customer, ...profileOf(app, customer, 100 + index) }])
    app.addRows('U_KHDZ', [home])
    app.addRows('U_KHDH', [phones])
    app.addRows('KHGZ', [{ ...followUp, KHGZ_WHRID: seller.USRID, KHGZ_WHSJ: timeAgo(age, '09:30') }])
    return customer
  }

  /** New documents go to the head of their table, where these don't belong. */
  function addLast(table: string, ...document: Parameters<ReturnType<typeof documentsOf>['create']>) {
    documentsOf(app, table).create(...document)
    // `create` has just put the document first, so taking the first row off and appending it moves
    // exactly that one to the end.
    app.table(table).push(app.table(table).shift()!)
  }

  // The customer comes first, then the order that takes over their data, then the receipt that
  // refers to the order.
  for (const [index, age] of ages.entries()) {
    const customer = addCustomer(index, age, { state: '成功', progress: '06', note: '合同已签，首付款已收。' })
    const { KH_KHID: KHID, KH_KJDWID: KJDWID, U_KH_BMID: BMID, KH_DZ: KHDZ } = customer
    // Order and receipt of one customer share this number: index 0 gives XS250001 and SK250001.
    const [seller, date, number] = [app.user(customer.KH_TXYID), day(-age), 250_001 + index]
    const SOMX = demoLines(app, index, { units: 1, share: 0.95 })
    // Orders older than 100 days are paid in full; recent ones have paid 60, 30 or 50 percent. The
    // same amount goes into the order as paid and into the receipt, so the two agree.
    const SKJE = money(sum(SOMX, 'SOMX_JE') * (age > 100 ? 1 : turn([0.6, 0.3, 0.5], index)))
    const order = {
      SO_SOID: `XS${number}`,
      SO_LX: 'L',
      SO_ZT: 'F',
      SO_KJDWID: KJDWID,
      SO_BMID: BMID,
      SO_TXYID: seller.USRID,
      SO_KHID: KHID,
      SO_KHDQ: customer.KH_DQ,
      U_SO_KHMC: customer.KH_MC,
      U_SO_KHDZ: KHDZ,
      U_SO_KHDH: customer.KH_MOBILE,
      U_SO_YWLX: 'JZ01',
      U_SO_XTXX: '1001',
      SO_CKID: 'SH01',
      DDRQ: date,
      QRRQ: date,
      XQRQ: day(30 - age),
      SO_QRR: '王建国',
      SO_YDKJE: SKJE,
    }
    addLast('SO', order, seller, { lines: { SOMX }, daysAgo: age, step: end })

    const party = { KJDWID, KHID, KHDZ, BMID, YWYID: seller.USRID, YWY: seller.USRNAME, YWLX: 'JZ01', YWXZ: '家装' }
    const head = headColumns({ ...party, SKYT: 'B', SKLXID: '04', JZRQ: date, SKJE })
    // Later spreads win: the head replaces the defaults of a new receipt, and the number, state
    // and date set here replace both.
    const receipt = { ...newReceipt(app, app.user('FINANCE')), ...head, XSSKZB_ZBXH: `SK${number}`, XSSKZB_ZT: 'Y', WHSJ: date }
    addLast('XSSKZB', receipt, app.user('FINANCE'), { lines: { XSSKMX: [lineColumns({ ZBMXXH: 2, SOID: order.SO_SOID, SKJE })] } })
  }
  // The index goes on beyond the signed customers, 29 of them, so the visitors get KH19032 to
  // KH19034 and no id is used twice.
  for (const [index, visitor] of visitors.entries()) addCustomer(ages.length + index + 2, 0, visitor)
}
