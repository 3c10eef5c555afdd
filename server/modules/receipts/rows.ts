/** The demo world's receipts: those behind what orders have received, advances, some that wait, and refunds. */
import type { Application, Row } from '../../app'
import { day, daysSince } from '../../dates'
import type { Documents } from '../../declare'
import { customerName, userName } from '../../names'
import { rowsFrom, turn } from '../../rows'
import { end } from '../../workflow'
import { accountOf, amountsOf, cents, yuan } from './ledger'
import { headColumns, lineColumns, newReceipt } from './receipt'

/** What salespeople write goes through the workflow; finance approves its own receipts directly. */
const parameters = {
  OQ00000249: 'Y',
  'OQ00000249@CW': 'N',
  'OQ00000249@ZJL': 'N',
  ZWTU028: 'N',
  'ZWTU028@CW': 'Y',
  'ZWTU028@ZJL': 'Y',
  OQ00000120: '1',
  OQ00000135: '',
  OQ00000729: 'N',
}

/**
 * Each row gives its values in the order of the column names passed to rowsFrom in seed: terminal,
 * bank, company. Change both together.
 */
const terminals = `
31000101|工商银行 徐汇门店|01
31000102|招商银行 静安门店|01
31000201|建设银行 陆家嘴门店|02
32050301|农业银行 园区门店|03`

/**
 * The keys also act as a filter: seed drops an order whose SO_LX is not among them.
 */
const natures: Record<string, string> = { L: '家装', P: '分销', D: '工装' }

/**
 * A negative count becomes 0, so a date still ahead is treated as today and no receipt is dated in
 * the future.
 */
const ageOf = (date: string) => Math.max(0, daysSince(date))

/**
 * The calls run in a fixed order. The advances come first, because messages and one later receipt
 * refer to them; then come the payments behind the orders, then the waiting ones and finally the
 * refunds. The order lists need at least one entry in own and two in others.
 */
export function seed(app: Application, receipts: Documents, refunds: Documents) {
  app.setParameters(parameters)
  for (const table of ['XSSKZB', 'XSSK', 'XSTKZB', 'XSTK']) app.seed(table)
  app.seed('POS', rowsFrom('POS_ZDH POS_YH POS_KJDWID', terminals))
  app.open('POS', 'POS_ZDH POS_YH POS_KJDWID')
  const orders = app.table('SO').filter(({ SO_ZT, SO_LX }) => SO_ZT === 'F' && natures[SO_LX])
  // Amounts are compared in cents, so the 500_000 below means that more than 5000 yuan must still
  // be open.
  const owed = ({ SO_SOID }: Row) => cents(amountsOf(accountOf(app, SO_SOID), 'N').YSJE)
  const unpaid = orders.filter((order) => order.SO_LX === 'L' && order.SO_KJDWID === '01' && owed(order) > 500_000)
  // Both lists are fixed before a receipt is added here, so the payments created below do not
  // change which orders serve as samples. With a single entry in own, own[0] and own.at(-1) are
  // the same order.
  const [own, others] = [true, false].map((wanted) => unpaid.filter(({ SO_TXYID }) => (SO_TXYID === 'SALES') === wanted))

  function headOf(order: Row, SKJE: string, age: number, more: Row): Row {
    const { SO_KJDWID: KJDWID, SO_KHID: KHID, SO_BMID: BMID, SO_TXYID: YWYID, U_SO_YWLX: YWLX, U_SO_KHDZ: KHDZ } = order
    // The payment type is settled first because POS and XMID depend on it. A type given in more
    // wins; otherwise retail orders vary by age.
    const SKLXID = more.SKLXID ?? (order.SO_LX === 'L' ? turn(['02', '03', '04', '05'], age) : '02')
    const POS = SKLXID === '03' ? app.name('POS', 'POS_KJDWID', KJDWID, 'POS_ZDH') : ''
    const XMID = ['02', '03'].includes(SKLXID) ? app.name('XM', 'KJDWID', KJDWID, 'XM_XMID') : ''
    // Card columns exist only where a terminal was found; spreading the empty string adds nothing.
    // The fee is 0.6 percent rounded to whole cents: 5000 yuan is 500000 cents, which gives 3000
    // cents, or 30 yuan.
    const card = POS && { POSDKH: `6222 **** **** ${4100 + age}`, SKRQ: day(-age), SXF: yuan(Math.round(cents(SKJE) * 0.006)) }
    const party = { KJDWID, KHID, KHDZ, BMID, YWYID, YWY: userName(app, YWYID), YWLX, YWXZ: natures[order.SO_LX] }
    return { ...headColumns({ ...party, SKYT: 'B', JZRQ: day(-age), SKJE, SKLXID, XMID, POS, ...card, ...more }), WHSJ: day(-age) }
  }
  // The options writer, step and line are taken out here, and what remains goes to headOf, where
  // it overrides the derived head values. Without options the receipt is written by FINANCE and
  // its workflow has ended.
  function add(order: Row, SKJE: string, age: number, state: string, { writer = 'FINANCE', step = end, line = {}, ...more }: Row = {}) {
    // An advance has no lines. Other receipts get one line over the full amount, which line can
    // extend or override.
    const XSSKMX = more.SKYT === 'Y' ? [] : [lineColumns({ ZBMXXH: 2, SOID: order.SO_SOID, SKJE, ...line })]
    const values = { ...newReceipt(app, app.user(writer)), ...headOf(order, SKJE, age, more), XSSKZB_ZT: state }
    return receipts.create(values, app.user(writer), { lines: { XSSKMX }, daysAgo: age, step })
  }

  // Places 0, 1 and 2 give 5000, 8000 and 11000 yuan, received 1, 3 and 5 days ago. The third must
  // stay the one for others[0], since advances[2] is offset against that order below.
  const advances = [own[0], own.at(-1)!, others[0]].map((order, place) =>
    add(order, `${5000 + place * 3000}`, 1 + place * 2, 'Y', { SKYT: 'Y', BZ: '门店活动预存，抵后续款项。' }),
  )
  // The sample messages tell of these three, to those who may open them.
  for (const message of app.table('PUSHED').filter(({ LXID }) => LXID === '1050')) {
    // The message is matched by the receipt number inside its content, so each of these messages
    // has to name one of the three advances.
    const advance = advances.find(({ XSSKZB_ZBXH }) => message.PUSHMSG_TRANSCNT.includes(XSSKZB_ZBXH))!
    message.PUSHMSG_TEXT = `客户“${customerName(app, advance.XSSKZB_KHID)}”的预收款 ${advance.XSSKZB_SKJE} 元已到账。`
    // Removing inside the loop skips nothing, because filter has already made a separate list.
    if (!receipts.mayRead(advance, { user: app.user(message.USRID) })) app.remove('PUSHED', message)
  }

  // Oldest first, so receipts are created in the order the money came in. The filter yields a
  // copy, which keeps the order table itself unsorted.
  const paid = orders.filter(({ SO_YDKJE }) => cents(SO_YDKJE)).sort((a, b) => ageOf(b.QRRQ) - ageOf(a.QRRQ))
  for (const order of paid) {
    // A contract is paid term by term.
    const terms = app.table('SOSKTJ').filter(({ SOSKTJ_SOID, SOSKTJ_HKJE }) => SOSKTJ_SOID === order.SO_SOID && cents(SOSKTJ_HKJE))
    for (const { SOSKTJ_HKJE, SOSKTJ_YJSKRQ, SOSKTJ_SKXH: SOSKXH, SKTJ_MC: BZ } of terms)
      add(order, SOSKTJ_HKJE, ageOf(SOSKTJ_YJSKRQ), 'Y', { line: { SOSKXH }, BZ })
    // An order without term amounts gets one receipt over the whole sum paid.
    if (!terms.length) add(order, order.SO_YDKJE, ageOf(order.QRRQ), 'Y', order.SO_TXYID === 'SALES' ? { writer: 'SALES' } : {})
  }

  const { XSSKZB_BMID: CJBMID, XSSKZB_YWXH: CJYWXH } = advances[2]
  add(others[1], '3000', 6, 'V', { BZ: '重复录入，作废。' })
  // This receipt combines 1500 of new money with 3000 taken from the advance of the same order,
  // found by its department and serial number.
  add(others[0], '1500', 2, 'N', { line: { YSCJJE: '3000', CJBMID, CJYWXH, CJMXXH: '1' }, BZ: '开工款，部分用预存款冲抵。' })
  add(others[1], '2000', 1, 'N', { writer: others[1].SO_TXYID, step: '0020', BZ: '开工款' })
  add(own.at(-1)!, '2000', 1, 'N', { writer: 'SALES', step: '0020', BZ: '进场款' })
  add(own.at(-1)!, '1000', 0, 'N', { writer: 'SALES', step: '0010', BZ: '客户到店补交。' })
  for (const writer of ['LINF', 'MANAGER']) {
    // A writer without an order of their own borrows the last one in others.
    const order = others.find(({ SO_TXYID }) => SO_TXYID === writer) ?? others.at(-1)!
    add(order, '1000', 1, 'N', { writer, step: '0010', BZ: '进度款，回单待补。' })
  }
  // This sorts the stored table in place, the most recent first.
  app.table('XSSKZB').sort((a, b) => ageOf(a.JZRQ) - ageOf(b.JZRQ))

  const repairs = app.table('U_GCRWD').filter(({ U_GCRWD_YWLX }) => U_GCRWD_YWLX === 'K')
  // An amount already present is kept; then SKJE is tried, and only then a sample amount.
  for (const [place, task] of repairs.entries()) task.U_GCRWD_SFJE ||= task.U_GCRWD_SKJE || turn(['180.00', '260.00', '450.00'], place)

  // The two refunds belong to the first two orders of others and are 3 and 2 days old, waiting at
  // steps 0030 and 0020.
  for (const [place, step] of ['0030', '0020'].entries()) {
    const [order, SKJE, age] = [others[place], turn(['1200', '860'], place), 3 - place]
    const BZ = turn(['客户取消一台温控器，退还差价。', '实测面积减少，退还多收款项。'], place)
    // The fixed type 02 keeps headOf from adding card columns, so the POSDKH given here stands
    // alone.
    const head = headOf(order, SKJE, age, { SKLXID: '02', YHZH: `6217 0012 1008 ${3350 + place}`, POSDKH: `2600815${place}`, BZ })
    const values = { ...head, XSSKZB_ZT: 'N', XSSKZB_FKR: order.U_SO_KHMC, XSSKZB_FKYH: '建设银行上海分行' }
    const line = { ...lineColumns({ SOID: order.SO_SOID, SKJE }), XSSK_YWXH: app.next('receipt-serial') }
    refunds.create(values, app.user('SALES'), { lines: { XSSKMX: [line] }, daysAgo: age, step })
  }
}
