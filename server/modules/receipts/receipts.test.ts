/*
 * Runs the receipt operations against a freshly created demo application and reads their effect
 * from its tables. Calls go through `app.run` as a named user, so the checks of a save, the
 * approval and the ledger are tried together. The tests share an approved advance and a signed
 * order of the same customer, both looked up anew before each test. These are the stored rows
 * themselves, so booked sums can be read from them after a call. Within a test the steps build on
 * each other and their order matters.
 */
import { beforeEach, expect, test } from 'vitest'
import type { Application, Row } from '../../app'
import { createApplication } from '../../create'
import { act, taskOf, tasks } from '../../workflow'
import { customerLists } from '../customers/lists'
import { cents, linesIn } from './ledger'

let app: Application
let advance: Row
let order: Row
const user = (id: string) => app.user(id)
/**
 * Acts as FINANCE unless told otherwise; other users are named where rights or the workflow
 * matter.
 */
const run = (operation: string, members: Row, id = 'FINANCE') => app.run(operation, members, { user: user(id), clientId: '', files: [] })
const onReceipt = (verb: string, ZBXH: string, id?: string) => run(`SC_XSSKZB_${verb}`, { BDO: { ZBXH } }, id)

beforeEach(() => {
  app = createApplication()
  advance = app.find('XSSKZB', 'XSSKZB_ZBXH', 'SK260001')!
  order = app.table('SO').find(({ SO_KHID, SO_ZT }) => SO_KHID === advance.XSSKZB_KHID && SO_ZT === 'F')!
})

function save(lines: Row[], head: Row = {}, id?: string) {
  // The head amount follows the first line, so a receipt with one line balances by itself. `head`
  // comes last and can break that on purpose.
  const BDO = { KJDWID: '01', KHID: order.SO_KHID, SKLXID: '01', YWXZ: '家装', SKYT: 'B', SKJE: lines[0]?.SKJE, ...head }
  // The advance is named on each line, but takes effect only where YSCJJE is not zero.
  const XSSKMX = lines.map((line) => ({ SOID: order.SO_SOID, CJYWXH: advance.XSSKZB_YWXH, ...line }))
  return run('SC_XSSKZB_SAVE', { TYPE: head.ZBXH ? 'EDIT' : 'ADD', BDO, XSSKMX }, id)[0].ZBXH
}
const offered = (members: Row = {}) => run('SC_XSSKZB_SELYSCJ', { KJDWID: '01', KHID: order.SO_KHID, ...members })[0]

test('approval books amount and deduction to the cent, and its cancelling takes both back', () => {
  const before = cents(order.SO_YDKJE)
  const receipts = () => customerLists(app, order.SO_KHID).KHSK.filter(({ XSSK_SKJE }: Row) => XSSK_SKJE === '0.10')
  const ZBXH = save([{ SKJE: '0.1', YSCJJE: '1200.2' }])
  // A waiting receipt leaves the order's sum alone but already reserves its deduction: 5000.00
  // less 1200.20 leaves 3799.80.
  expect([cents(order.SO_YDKJE), offered(), receipts()]).toMatchObject([before, { YCJJE_WSH: '1200.20', DCJJE: '3799.80' }, []])

  expect(() => onReceipt('SH', ZBXH, 'SALES')).toThrow('没有审核权限')
  onReceipt('SH', ZBXH)
  expect(() => onReceipt('SH', ZBXH)).toThrow('已审核')
  expect(() => onReceipt('DEL', ZBXH)).toThrow('已审核')
  // 0.10 and 1200.20 make 120030 cents on the order, and the deduction has moved from the waiting
  // column to the used one.
  expect([cents(order.SO_YDKJE), offered()]).toMatchObject([before + 120030, { YCJJE: '1200.20', YCJJE_WSH: '0.00' }])
  expect(receipts()).toMatchObject([{ SOYDKJE: order.SO_YDKJE }])

  onReceipt('QXSH', ZBXH)
  expect(cents(order.SO_YDKJE)).toBe(before)
  // The reopened receipt is waiting again and still holds its deduction, so the advance can't be
  // reopened until that receipt is void.
  expect(() => onReceipt('QXSH', 'SK260001')).toThrow('已被冲减')
  onReceipt('ZF', ZBXH)
  onReceipt('QXSH', 'SK260001')
  expect(() => save([{ YSCJJE: '1' }])).toThrow('不存在或未审核')
})

test('an advance is offered less what the other lines hold, and not less the stored lines of the edited receipt', () => {
  const ZBXH = save([{ YSCJJE: '5000' }])
  // The waiting receipt reserves the full 5000, so no advance is left to offer.
  expect(() => offered()).toThrow('没有更多数据')
  const held = (amount: number) => `[{YSCJJE:${amount},CJBMID:1,CJYWXH:${advance.XSSKZB_YWXH},CJMXXH:1}]`
  expect(offered({ ZBXH, QTCJXX: held(700), DQCJXX: held(300) })).toMatchObject({ DCJJE: '4300.00', CJJE: 300 })
  // Saving the same 5000 again passes because the edited receipt's stored deduction is left out.
  expect(save([{ YSCJJE: '5000' }], { ZBXH })).toBe(ZBXH)
})

// The amounts sit just past a limit where they can: 0.005 has a third decimal, and 2500 plus
// 2500.01 is one cent over the advance.
test.each<[Row[], Row, string]>([
  [[], {}, '收款明细不允许为空'],
  [[], { SKYT: 'Y', SKJE: '0' }, '必须大于0'],
  [[{ SKJE: '5' }], { SKJE: '5.01' }, '必须等于'],
  [[{ SKJE: '0.005' }], {}, '两位小数'],
  [[{ SKJE: '999999' }], {}, '大于应收金额'],
  [[{ YSCJJE: '2500' }, { YSCJJE: '2500.01' }], {}, '大于待冲减金额'],
  [[{ SKJE: '5', SOID: 'XS260010' }], {}, '不是该客户'],
])('a save of %j with %j is refused: %s', (lines, head, message) => expect(() => save(lines, head)).toThrow(message))

test("a salesperson's receipt is booked by the workflow alone, with its payment term; a refund takes money off", () => {
  // 21.00 less the 1.00 already paid leaves exactly the 20.00 saved below, so one more cent is
  // refused while that receipt waits.
  const term = { SOSKTJ_SOID: order.SO_SOID, SOSKTJ_SKXH: '9', SKTJ_MC: '尾款', SOSKTJ_YSJE: '21.00', SOSKTJ_HKJE: '1.00' }
  app.table('SOSKTJ').push(term)
  const ZBXH = save([{ SKJE: '20', SOSKXH: '9' }], {}, 'SALES')
  expect(() => onReceipt('SH', ZBXH)).toThrow('审批流程')
  expect(() => save([{ SKJE: '0.01', SOSKXH: '9' }])).toThrow('尾款的收款金额')
  const task = taskOf(app, app.find('XSSKZB', 'XSSKZB_ZBXH', ZBXH)!.XSSKZB_OFINST)
  act(app, task, user('SALES'), 'submit', { to: '0020', chosen: ['FINANCE'] })
  act(app, task, user('FINANCE'), 'submit', { to: 'ZZZZ' })
  expect(term.SOSKTJ_HKJE).toBe('21.00')

  const refund = tasks(app).find(({ process, step }) => process === 'SC_XSTKZB' && step === '0030')!
  // Reads the refund's second line through the view on each call, so the values after the approval
  // are fresh ones.
  const line = () => run('SC_XSTKZB_VIEW', { WFINST: refund.instance }, 'BOSS')[0].XSSKMX[1]
  const { SO_YDKJE, XSSKMX_SKJE } = line()
  act(app, refund, user('BOSS'), 'submit', { to: 'ZZZZ' })
  expect(cents(line().SO_YDKJE)).toBe(cents(SO_YDKJE) - cents(XSSKMX_SKJE))
  const refunded = linesIn(app, 'Y').find(({ XSSK_SOID }) => XSSK_SOID === line().XSSKMX_SOID)!
  // The refund has left the order with less than this receipt brought it, which blocks the
  // reopening.
  expect(() => onReceipt('QXSH', refunded.XSSK_ZBXH)).toThrow('已有退款')
})

test("finance's waiting receipt is beyond a salesperson, and isn't approved once its order is void", () => {
  const ZBXH = save([{ SKJE: '5' }])
  expect(() => onReceipt('DEL', ZBXH, 'SALES')).toThrow('财务录入')
  expect(() => save([{ SKJE: '6' }], { ZBXH }, 'SALES')).toThrow('财务录入')
  // Voided after the save, so the refusal must come from the check that the approval repeats.
  order.SO_ZT = 'V'
  expect(() => onReceipt('SH', ZBXH)).toThrow('已作废')
})

test.each(['R', 'B'])('a maintenance document of the kind %s is paid in full, and no further', (DJLX) => {
  // Takes the first document with an amount other than zero; its JE is then paid in a single
  // receipt.
  const { YWDH: SOID, KHID, JE: SKJE } = run('DLG_SELRWDANDSO_RUN', { DJLX, KJDWID: '01' }).find(({ JE }) => cents(JE))!
  const pay = (SKJE: string) => save([{ SOID, SKJE }], { KHID, YWXZ: '维保' })
  onReceipt('SH', pay(SKJE))
  expect(run('SC_XSSKZB_SELYWDH', { SOID })).toMatchObject([{ XSJE: SKJE, YSJE: '0.00', YHKJE: SKJE }])
  expect(() => pay('0.01')).toThrow('大于应收金额')
})
