/** The demo world's delivery notes: being written, waiting for approval, issued and signed for. */
import type { Application, Row } from '../../app'
import { day, daysSince, timeAgo } from '../../dates'
import type { Documents } from '../../declare'
import { demoPhotos } from '../../photos'
import { demoPicture } from '../../pictures'
import { turn } from '../../rows'
import { end } from '../../workflow'
import { attach } from '../attachments/store'
import { materialOf } from '../materials'
import { contactOf, headColumns, lineColumns, newNote, noteTypes } from './note'
import { issue, moveStock } from './stock'

/**
 * The sign-off reads OQ00000428 when a signature is to be cancelled: "1" leaves that to the
 * signer, while "2" passes that check for other users too.
 */
const parameters = {
  OQ00000351: 'N',
  'OQ00000351@CKGLY': 'Y',
  OQ00000448: 'N',
  'OQ00000448@CKGLY': 'Y',
  XSS033: 'N',
  'XSS033@XSJL': 'Y',
  OQ00000428: '1',
  'OQ00000428@ZJL': '2',
  OQ00000721: 'Y',
}

/** Materials with their quantities. */
const installing = [
  'PE.HN01:300 FS.QQ02:1 FY.LJ01:86 QF.HC01:2',
  'TG.BET01:36 TG.BET02:24 BW.BC01:60',
  'PP.ST02:48 QF.LJ02:4 BW.HN02:20',
  'PE.BET02:240 FS.BC01:1 FY.ST01:72',
]
const repairing = ['WK.BET01:1', 'QF.HC01:2 PP.ST01:8', 'TG.HC01:6 BW.BC01:6', 'FS.QQ01:1 QF.LJ01:2']
const remarks = ['', '小区货梯 9:00 后开放，请提前联系物业。', '', '材料放在北阳台，注意成品保护。']
const transport = ['自提', '公司货车配送', '自提']

/**
 * "PE.HN01:300 FS.QQ02:1" gives two rows, with the quantities still as text. Entries must be
 * parted by exactly one space.
 */
const linesFrom = (text: string): Row[] => text.split(' ').map((part) => ({ WLID: part.split(':')[0], YFSL: part.split(':')[1] }))

/**
 * Adds a package made of three materials. Its parts go to `PACKAGE`, the package itself to the
 * materials, and its price is the sum of the parts.
 */
function addPackage(app: Application) {
  const parts = linesFrom('PE.HN01:100 FY.LJ01:25 QF.HC01:2').map(({ WLID, YFSL }) => ({
    TCWLID: 'FB01',
    WLID,
    quantity: Number(YFSL),
    amount: materialOf(app, WLID).PRICE * YFSL,
  }))
  // Rounded once, over the sum; rounding each part first could shift the price.
  const PRICE = Math.round(parts.reduce((total, { amount }) => total + amount, 0))
  app.table('PACKAGE').push(...parts)
  const own = { WL_WLID: 'FB01', WL_MC: '地暖辅材包', WL_GG: '每 25㎡ 一包', U_WL_WLZL: '2', WL_SYMJ: '25', XT: [], PRICE }
  // A copy of TC01 with its own columns laid over it, so TC01 must already exist and supplies each
  // column not named in `own`.
  app.addRows('WL', [{ ...materialOf(app, 'TC01'), ...own }])
}

export function seed(app: Application, kinds: Record<keyof typeof noteTypes, Documents>) {
  app.setParameters(parameters)
  app.seed('SOTH')
  app.seed('SOTHMX')
  addPackage(app)
  // The notes need orders in state F, since their goods count as sold; only those of company 01
  // are taken.
  const orders = app.table('SO').filter(({ SO_ZT, SO_LX, SO_KJDWID }) => SO_ZT === 'F' && SO_LX === 'L' && SO_KJDWID === '01')
  const repairs = app.table('U_GCRWD').filter(({ U_GCRWD_YWLX, U_GCRWD_KJDWID }) => U_GCRWD_YWLX !== 'B' && U_GCRWD_KJDWID === '01')

  // Fills the same columns as the sign-off does, without its checks, and dates them to the day of
  // issue. Every third age reports a damaged package: 15 does, 14 doesn't.
  function sign(note: Row, age: number, { USRID, USRNAME }: Row) {
    Object.assign(note, {
      SOTH_QSR: USRID,
      SOTH_QSFWR: USRNAME,
      SOTH_QSKH: note.SOTH_LXR,
      SOTH_QSRQ: day(1 - age),
      SOTH_QSSM: age % 3 ? '数量核对无误。' : '外包装一处破损，材料完好。',
      SOTH_QSIMAGE: demoPhotos(app, 'SPQS', ['cartons', 'receipt'], { daysAgo: age - 1 }),
    })
  }

  /** The newest are still open, those before them issued, and the oldest signed for. */
  function add(type: keyof typeof noteTypes, age: number, step: string, writer: Row, collector: Row, source: Row, lines: Row[]) {
    const { KH_MC, KH_MOBILE, KH_TXY, KH_TXYID } = contactOf(app, source.KHID)
    // `source` is spread last, so its address, department or means of transport replace the
    // defaults before it. The warehouse is SH02 where the age leaves 4 when divided by 5, such as
    // 4, 14 or 24.
    const head = headColumns({
      ...{ KJDWID: '01', BMID: writer.BM, CKID: age % 5 === 4 ? 'SH02' : 'SH01', TDRQ: day(-age), JHRQ: day(1 - age) },
      ...{ TXY: KH_TXY, TXYID: KH_TXYID, LXR: KH_MC, TEL: KH_MOBILE, YSFS: turn(transport, age), BZ: turn(remarks, age) },
      ...{ THR: collector.USRNAME, THRID: collector.USRID, THRDH: collector.USRMOBIL, ...source },
    })
    // Line numbers start at 2. Only sales lines bring a SOID; by it `issue` finds the order's line
    // whose delivered quantity it must raise.
    const SOTHMX = lines.map((line, index) => ({ ...lineColumns(app, { ...line, THDXH: index + 2 }), SOTHMX_SOID: line.SOID ?? '' }))
    // `headColumns` drops the customer, so it is set here from the source.
    const values = { ...newNote(noteTypes[type], writer), ...head, SOTH_KHID: source.KHID, CJSJ: timeAgo(age, '09:20') }
    const note = kinds[type].create(values, writer, { lines: { SOTHMX }, daysAgo: age, step })
    // Open notes end here, and so do approved sales notes younger than ten days, which still wait
    // for their goods to be scanned out.
    if (step !== end || (type === 'sales' && age < 10)) return
    // A project's goods are bought in for it: they are more than a warehouse keeps.
    if (app.name('SO', 'SO_SOID', source.SOID, 'SO_LX') === 'D')
      for (const { WLID, YFSL } of lines) moveStock(app, WLID, note.SOTH_CKID, Number(YFSL))
    // Must come before the attachment: it gives the note the KC_KCBH under which the picture is
    // filed.
    issue(app, note, { date: day(1 - age) })
    attach(app, { SJB: 'KC', UID: note.KC_KCBH }, '出库单.png', demoPicture('receipt', age), 'STORE', timeAgo(age - 1, '08:40'))
    if (age > 13) sign(note, age, collector)
  }
  // Place 0 is still being written, 1 and 2 wait for approval, and from 3 on the process has
  // ended.
  const stepAt = (place: number) => ['0010', '0020', '0020'][place] ?? end
  const ofOrder = ({ SO_SOID, SO_KHID, U_SO_KHDZ }: Row) => ({ SOID: SO_SOID, KHID: SO_KHID, SHDD: U_SO_KHDZ })

  // Counts down so that the oldest note is created first. The places run from 15 to 0 at two days
  // each, which makes ages of 30 to 0.
  for (let place = 15; place >= 0; place--) {
    // The general manager has these lists too, and they show only a user's own notes.
    const writer = app.user([6, 11].includes(place) ? 'BOSS' : turn(['INSTALL', 'INSTALL', 'DINGQ', 'INSTALL', 'GAOX'], place))
    add('auxiliary', place * 2, stepAt(place), writer, writer, ofOrder(turn(orders, place)), linesFrom(turn(installing, place)))
  }
  for (let place = 7; place >= 0; place--) {
    const { U_GCRWD_ID, U_GCRWD_KHID, U_GCRWD_KHDZ, U_GCRWD_BMID } = turn(repairs, place)
    const writer = app.user(turn(['INSTALL', 'INSTALL', 'MAJ'], place))
    // Repairs carry the material's price on each line, unlike the auxiliary notes above, whose
    // lines have none.
    const lines = linesFrom(turn(repairing, place)).map((line) => ({ ...line, YBHSJG: materialOf(app, line.WLID).PRICE }))
    // BMID overrides the writer's department, so the note belongs to the department of the task
    // order.
    const source = { RWDID: U_GCRWD_ID, KHID: U_GCRWD_KHID, SHDD: U_GCRWD_KHDZ, BMID: U_GCRWD_BMID }
    add('maintenance', place * 3, stepAt(place), writer, writer, source, lines)
  }
  // Makes one sales note for what an order has sold. Installation fees are left out, as they lie
  // in no warehouse; an order with nothing else gets no note.
  function deliver(order: Row, age: number, step: string, collector: string) {
    const sold = app.table('SOMX').filter((line) => line.SOMX_SOID === order.SO_SOID && materialOf(app, line.SOMX_WLID).U_WL_WLZL !== '3')
    const lines = sold.map(({ SOMX_WLID, SOMX_XQSL }) => ({ WLID: SOMX_WLID, YFSL: SOMX_XQSL, SOID: order.SO_SOID }))
    const source = { ...ofOrder(order), YSFS: '公司货车配送' }
    if (lines.length) add('sales', age, step, app.user(order.SO_TXYID), app.user(collector), source, lines)
  }
  // The places are numbered before the reversal, so the first order stays the newest although it
  // is created last.
  for (const [place, order] of [...orders.entries()].reverse())
    deliver(order, place * 2, stepAt(place), turn(['STORE', 'STORE', 'WUB'], place))
  // Only orders with a paid amount other than 0 get a note. Ages start at 40, so these are all
  // issued and signed for.
  const paidByDealers = app.table('SO').filter(({ SO_LX, SO_KJDWID, SO_YDKJE }) => SO_LX === 'P' && SO_KJDWID === '01' && Number(SO_YDKJE))
  for (const [place, order] of paidByDealers.entries()) deliver(order, 40 + place * 5, end, 'STORE')
  const contracts = app.table('SO').filter(({ SO_LX, SO_KJDWID, SO_ZT }) => SO_LX === 'D' && SO_KJDWID === '01' && SO_ZT === 'F')
  // `add` issues on the day after the note's own. With one day added here the goods leave on the
  // planned day: planned 20 days ago gives age 21 and an issue 20 days ago.
  for (const order of contracts) deliver(order, daysSince(order.YJPSRQ) + 1, end, 'STORE')
  // The loops each add their own run of ages, so the table is put in order at the end, newest
  // first. Dates as text sort like dates, and notes of the same day keep their order.
  app.table('SOTH').sort((a, b) => (a.TDRQ < b.TDRQ ? 1 : a.TDRQ > b.TDRQ ? -1 : 0))
}
