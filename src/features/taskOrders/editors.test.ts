/*
 * Drives the task order editors through a test client and checks what their fields show, what they
 * refuse and what they send. An editor test logs in first, because that gives the server whose
 * tables it reads or changes, and then opens an editor with the defaults of a new order, with a
 * stored order or with neither. Pickers are answered through the helper below, while `answer`
 * replaces what the server says to one operation. What was sent is read back with `sentTo`, in the
 * order of sending. The last test calls the hour calculation directly.
 */
import { expect, test } from 'vitest'
import { askReply, con } from '@/logic/ask'
import { hoursUntil } from '@/logic/DC/taskOrder'
import { daysFromToday, type Row } from '@/logic/values'
import { answer, choose, logIn, pick as answerPicker, refused, refusedWith, sentTo, top, visit, type Visit } from '@/testing/client'

/** Opens a field's picker, has it answer, and gives what the picker was handed. */
async function pick(editor: Visit, field: string, choice: Row) {
  // Path and extras are joined into one object, so that a single `toEqual` also fails on an extra
  // that nobody expected.
  const { path, extras } = await answerPicker(editor, field, choice)
  return { path, ...extras }
}
/**
 * Several tests take two orders from this result, so the test data has to hold at least two that
 * meet all three conditions.
 */
const signedOrders = (server: ReturnType<typeof logIn>) =>
  server.table('SO').filter(({ SO_ZT, SO_KJDWID, SO_LX }) => SO_ZT === 'F' && SO_KJDWID === '01' && SO_LX === 'L')

test('an order of the head form is checked in order, survives a refusal, and reaches the list', async () => {
  const [sale] = signedOrders(logIn())
  const frame = await visit('html/DC/DC_GCD/gcdlist')
  await frame.tap('未派工')
  await frame.tap('新增')
  const editor = await top()

  // This tries to save. The check fails in the editor, before any request goes out.
  await refusedWith(editor, '业务单号不允许为空！')
  // Typed before an order is chosen, and expected to be empty afterwards: choosing another sales
  // order clears the form's own fields that hang on it. Typed again and followed by the same
  // order, it stays, as the saved BDO shows.
  await editor.type('TDR', '老王')
  expect(await pick(editor, 'BJLLID', { ID: sale.SO_SOID })).toEqual({ path: 'html/pub/SelSODD', defZT: 'F', bReadonly: true })
  expect(['KHMC', 'AZKHXX', 'TDR'].map((name) => editor.value(name))).toEqual([sale.U_SO_KHMC, sale.U_SO_KHDZ, ''])
  await editor.type('TDR', '老王')
  await pick(editor, 'BJLLID', { ID: sale.SO_SOID })
  // The order of these entries matters. Each field is first reported as missing and then filled,
  // so the next attempt gets as far as the next field.
  for (const [field, label, ID] of [
    ['BCXTXX', '本次开工系统', '1001,30'],
    ['RWLY', '任务来源', '01'],
    ['RWLX', '任务类型', '1001'],
  ]) {
    await refusedWith(editor, `${label}不允许为空！`)
    await pick(editor, field, { ID, MSG: label })
  }
  // The outer blanks are expected to go, while the quotation marks and the inner line break have
  // to arrive unchanged.
  await editor.type('FWNR', ' 铺"地暖"\n打压 ')

  answer('DC_GCD_SAVE', refused('稍后再试'))
  await refusedWith(editor, '稍后再试')
  // Lifts the refusal. The entries aren't typed again, so the second save also shows that the form
  // has kept them.
  answer('DC_GCD_SAVE', () => undefined)
  await editor.tap('保存')
  const tomorrow = daysFromToday(1)
  // Index 1 is the second request. The refused one is index 0, and the attempts that the editor's
  // own checks stopped sent nothing.
  expect(sentTo('DC_GCD_SAVE')[1]).toMatchObject({
    TYPE: 'ADD',
    BDO: {
      ID: '',
      KJDWID: '01',
      XTMC: sale.U_SO_XTXX,
      TDR: '老王',
      BCXTXX: '1001,30',
      FWRQ: tomorrow,
      FWRQE: tomorrow,
      FWNR: '铺"地暖"\n打压',
    },
  })
  expect(frame.find('.card').textContent).toContain(sale.U_SO_KHDZ + '地暖安装')
})

test('each business source has its picker, and a change of source drops the former number with its customer', async () => {
  const [first, second] = signedOrders(logIn('BOSS'))
  const editor = await visit('html/DC/DC_GCDNEW/gcdnewedit', { jSONDEF: await askReply('DC_GCD_ADD') })
  // `bReadonly` is the opposite of the parameter OQ00000167 in the defaults, so this login may
  // choose among all orders, unlike the one in the test above.
  expect(await pick(editor, 'BJLLID', { ID: first.SO_SOID })).toMatchObject({ bReadonly: false })
  await pick(editor, 'BJLLID', { ID: second.SO_SOID })
  expect(editor.value('PPXX').split(' ')).toHaveLength(2)

  await editor.type('YWLX', 'K')
  expect(['KHMC', 'HKBL', 'XSGW'].map((name) => editor.value(name))).toEqual(['', '', ''])
  await refusedWith(editor, '业务单号不允许为空！')
  // ID and KHID differ on purpose: for a customer the editor takes KHID as the business number,
  // not the ID of the chosen row. MOBILE becomes KHDH and TXY becomes XSGW.
  const customer = { ID: 'row', KHID: 'KH10001', KHMC: '王芳', KHDZ: '1号', MOBILE: '138', TXY: '张伟' }
  // The picker gets the company and its installing company, here 01 from the form and 05 from the
  // defaults, joined by a comma.
  expect(await pick(editor, 'BJLLID', customer)).toEqual({ path: 'html/pub/selkh', KJDWID: '01,05' })
  expect(['BJLLID', 'KHDH', 'XSGW'].map((name) => editor.value(name))).toEqual(['KH10001', '138', '张伟'])
  // The link returns before it asks the server, because the order doesn't come from a sale.
  await editor.tap('报价明细')
  expect(sentTo('DC_GCD_GETSOMXINF')).toEqual([])

  // An empty AZGSID replaces the 05 from the defaults, so the next picker gets "04" with no comma
  // behind it.
  await pick(editor, 'KJDWID', { ID: '04', MSG: '杭州', AZGSID: '' })
  await editor.type('YWLX', 'T')
  expect(await pick(editor, 'BJLLID', { ID: 'TS1' })).toEqual({ path: 'html/pub/SELGCTSD', KJDWID: '04', bFilterKJDW: 'N' })
})

test('a sales order that could not be read is not chosen, and its site is no other customer’s', async () => {
  const [first, second] = signedOrders(logIn('BOSS'))
  const editor = await visit('html/DC/DC_GCDNEW/gcdnewedit', { jSONDEF: await askReply('DC_GCD_ADD') })
  const shown = () => ['BJLLID', 'KHDZ', 'AZKHXX'].map((name) => editor.value(name))
  await pick(editor, 'BJLLID', { ID: first.SO_SOID })
  const before = shown()
  // The editor has already entered the second number when this refusal comes. Its handler then
  // answers false, and the number has to go back to the first order along with the fields.
  answer('NT_GETCXSOBYID', refused('系统繁忙'))
  await pick(editor, 'BJLLID', { ID: second.SO_SOID })
  expect(shown()).toEqual(before)

  const customer = { KHID: 'KH10001', KHMC: '王芳', KHDZ: '1号', MOBILE: '138', TXY: '张伟' }
  await editor.type('YWLX', 'K')
  await pick(editor, 'BJLLID', customer)
  // The site was still the address that came with the first order, so it goes when a customer is
  // chosen. The refused order must not have changed which address counts as that one.
  expect(shown()).toEqual(['KH10001', '1号', ''])
  // A typed address differs from the one that came with the order, so choosing a customer leaves
  // it alone.
  await editor.type('AZKHXX', '后门')
  await pick(editor, 'BJLLID', customer)
  expect(shown()).toEqual(['KH10001', '1号', '后门'])
})

test('the same order or customer, chosen again, leaves what was entered since', async () => {
  const [sale] = signedOrders(logIn('BOSS'))
  const editor = await visit('html/DC/DC_GCD/gcdedit', { jSONDEF: await askReply('DC_GCD_ADD') })
  await pick(editor, 'BJLLID', { ID: sale.SO_SOID })
  await editor.fill({ AZKHXX: '钥匙在物业', TDR: '老王' })
  // The same number again counts as a repeat: the form's own fields aren't emptied, and the site
  // keeps what was typed over it.
  await pick(editor, 'BJLLID', { ID: sale.SO_SOID })
  expect(['AZKHXX', 'TDR'].map((name) => editor.value(name))).toEqual(['钥匙在物业', '老王'])

  await editor.type('YWLX', 'K')
  const customer = { KHID: 'KH10001', KHMC: '王芳', KHDZ: '1号', MOBILE: '138', TXY: '张伟' }
  await pick(editor, 'BJLLID', customer)
  await pick(editor, 'XTMC', { ID: '1001', MSG: '地暖' })
  await pick(editor, 'BJLLID', customer)
  expect(editor.value('XTMC')).toBe('地暖')
  // Same customer, other address: that is enough to clear the system, and the empty field shows
  // its prompt.
  await pick(editor, 'BJLLID', { ...customer, KHDZ: '2号' })
  expect(editor.value('XTMC')).toBe('请选择')
})

test('a stored site stays when its order is chosen again, and goes with it', async () => {
  const order = logIn('BOSS').find('U_GCRWD', 'U_GCRWD_ID', 'RW260001')!
  // Set before the view is asked for, so that the editor opens with a site that differs from the
  // order's own address.
  order.U_GCRWD_AZKHXX = '钥匙在物业'
  const editor = await visit('html/DC/DC_GCD/gcdedit', { TYPE: 'EDIT', RWDXX: await askReply('DC_GCD_VIEW', { RWDID: 'RW260001' }) })
  await pick(editor, 'BJLLID', { ID: order.U_GCRWD_BJLLID })
  expect(editor.value('AZKHXX')).toBe('钥匙在物业')
  await editor.type('YWLX', 'K')
  // The stored site was remembered at the start as belonging to the sales order, so it is cleared
  // although it was once written by hand.
  await pick(editor, 'BJLLID', { KHID: 'KH10001', KHMC: '王芳', KHDZ: '1号' })
  expect(editor.value('AZKHXX')).toBe('')
})

// Each row gives the remark before, the answer to the question and the pattern of the result. An
// empty remark brings no question. With 是 the old text is trimmed and followed by one blank and
// the quotation; with 否 it is replaced.
test.each([
  ['', '', /^[^旧]+×/],
  [' 旧 ', '是', /^旧 \S.*×/],
  ['旧', '否', /^[^旧]+×/],
])('the quotation goes into the remark "%s" %s', async (before, reply, after) => {
  logIn()
  const editor = await visit('html/DC/DC_GCD/gcdedit', { TYPE: 'EDIT', RWDXX: await askReply('DC_GCD_VIEW', { RWDID: 'RW260001' }) })
  await editor.type('BZ', before)
  await editor.tap('报价明细')
  if (reply) await choose(reply)
  expect(editor.value('BZ')).toMatch(after)
})

test.each([
  ['DC/DC_GCD/gcdedit', 'RW260001', 'RWDXX', 'DC_GCD_VIEW', 'DC_GCD_SAVE'],
  ['DC/DC_GCDNEW/gcdnewedit', 'RW260042', 'RWDXX', 'DC_GCDNEW_VIEW', 'DC_GCDNEW_SAVE'],
  ['CC/CC_GCDNEWQVR/gcdnewedit', 'RW260070', 'RWDXX', 'DC_GCDNEW_VIEW', 'CC_GCDNEWQVR_SAVE'],
  ['CC/CC_GCDKUVF/gcdedit', 'RW260034', 'GCRWD', 'CC_GCDKUVF_VIEW', 'CC_GCDKUVF_SAVE'],
])('%s saves an untouched order as it was', async (path, ID, extra, view, save) => {
  const order = logIn().find('U_GCRWD', 'U_GCRWD_ID', ID)!
  // Two different days ahead, so that a save which copies the first day over the last would show.
  Object.assign(order, { U_GCRWD_FWRQ: daysFromToday(2), U_GCRWD_FWRQE: daysFromToday(4) })
  // A copy, because the save may write into the very row that `order` refers to.
  const before = { ...order }
  const editor = await visit(`html/${path}`, { TYPE: 'EDIT', [extra]: await askReply(view, con({ ID, RWDID: ID })) })
  await editor.tap('保存')
  expect(sentTo(save)).toMatchObject([{ TYPE: 'EDIT', BDO: { ID, KJDWID: '01' } }])
  expect(editor.window.closed).toBe(true)
  expect(order).toEqual(before)
})

test('an order from a contract can be corrected when its day has come, and keeps its last day whatever the server tells of it', async () => {
  const order = logIn().find('U_GCRWD', 'U_GCRWD_ID', 'RW260034')!
  Object.assign(order, { U_GCRWD_FWRQ: daysFromToday(-1), U_GCRWD_FWRQE: daysFromToday(-1) })
  const [status, row] = (await askReply('CC_GCDKUVF_VIEW', con({ ID: 'RW260034' })))!
  // The editor never learns the last day, yet the stored one has to survive the save.
  delete row.U_GCRWD_FWRQE
  const editor = await visit('html/CC/CC_GCDKUVF/gcdedit', { TYPE: 'EDIT', GCRWD: [status, row] })
  await editor.type('FWSJ', 'B')
  await refusedWith(editor, '建议服务日期时段选择不合理！')
  // With the stored slot back in place the past day is accepted; only the changed slot was
  // refused.
  await editor.type('FWSJ', row.U_GCRWD_FWSJ)
  await editor.type('LXR', '139')
  await editor.tap('保存')
  expect(order).toMatchObject({ U_GCRWD_LXR: '139', U_GCRWD_FWRQ: daysFromToday(-1), U_GCRWD_FWRQE: daysFromToday(-1) })
})

test('a stored code that has lost its name has to be chosen anew', async () => {
  // No task source has this code, so the view finds no name for it, and the editor treats a code
  // without a name as not chosen.
  logIn().find('U_GCRWD', 'U_GCRWD_ID', 'RW260001')!.U_GCRWD_RWLY = 'gone'
  const editor = await visit('html/DC/DC_GCD/gcdedit', { TYPE: 'EDIT', RWDXX: await askReply('DC_GCD_VIEW', { RWDID: 'RW260001' }) })
  await refusedWith(editor, '任务来源不允许为空！')
})

test('an order from a contract has to leave the longest lead time of its task types', async () => {
  const server = logIn('BOSS')
  // Type 1001 needs 48 hours and type 30 none. Slot C starts at 17:00, so tomorrow's is at most
  // about 41 hours away: too soon for both types together at any time of day, but fine for type 30
  // alone.
  server.find('U_RWLX', 'U_RWLX_ID', '1001')!.U_RWLX_YCFWSJ = '48'
  server.find('U_RWLX', 'U_RWLX_ID', '30')!.U_RWLX_YCFWSJ = ''
  const editor = await visit('html/CC/CC_GCDKUVF/gcdedit')
  await editor.type('LXR', '139')
  await editor.tapOn('[data-field=BJLLID] button')
  const picker = await top()
  expect(picker.text).toContain('HT260006')
  expect(picker.text).not.toMatch(/HT260005|HT260008/)
  await picker.tapOn('.list-row input')
  await picker.tap('确认')
  // Replaces the contract just chosen in the real picker, so that the values expected below belong
  // to a known one.
  await pick(editor, 'BJLLID', { ID: 'HT260001', MSG: '王芳' })
  expect(editor.value('BJLLID')).toBe('HT260001')

  await refusedWith(editor, '签单系统不允许为空！')
  await pick(editor, 'BCXTXX', { ID: '1001', MSG: '地暖' })
  await pick(editor, 'RWLX', { ID: '1001,30', MSG: '地暖安装,现场测量' })
  await refusedWith(editor, '服务时间不允许为空！')
  await editor.type('FWSJ', 'C')
  await refusedWith(editor, '建议服务日期时段选择不合理！')
  await pick(editor, 'RWLX', { ID: '30', MSG: '现场测量' })
  await editor.tap('保存')
  expect(sentTo('CC_GCDKUVF_SAVE')).toMatchObject([
    { TYPE: 'ADD', BDO: { ID: '', BJLLID: 'HT260001', LXR: '139', FWRQE: daysFromToday(1), DDRYID: 'XIEH', SJS: 'DUY', XSGW: '张伟' } },
  ])
  expect(editor.window.closed).toBe(true)
})

// Seen from ten o'clock, A is 8:00 (-2), B is 13:00 (3), and C on the next day is 17:00 (24 + 7 =
// 31).
test.each([
  ['2026-03-02', 'A', -2],
  ['2026-03-02', 'B', 3],
  ['2026-03-03', 'C', 31],
])('at ten on 2026-03-02, %s %s is %i hours away', (date, slot, hours) => {
  // Months count from 0 in a Date, so 2 is March.
  expect(hoursUntil(date, slot, new Date(2026, 2, 2, 10).getTime())).toBe(hours)
})
