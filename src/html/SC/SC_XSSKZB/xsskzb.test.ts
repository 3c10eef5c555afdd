/*
 * Takes receipts through entry, editing, approval and the list, as users with different rights.
 * Tests log in first and keep the returned application when they need its tables, either to choose
 * suitable customers and orders or to see what a save has stored. Replies are scripted only where
 * a refusal, a delay or conflicting customers are wanted. The rules checked most closely are which
 * fields a change of customer clears, and what the lines of a receipt lock.
 */
import { expect, test } from 'vitest'
import type { Row } from '@/logic/values'
import {
  addIn,
  answer,
  answered,
  choose,
  lastSentTo,
  late,
  logIn,
  pick,
  refused,
  sentTo,
  settle,
  toasts,
  top,
  visit,
} from '../../../testing/client'

const folder = 'html/SC/SC_XSSKZB'

test('a receipt is entered, held by its lines, sent in both forms and shown in the list', async () => {
  const server = logIn('FINANCE')
  const { XSSKZB_KHID: KHID, XSSKZB_YWXH: CJYWXH } = server.find('XSSKZB', 'XSSKZB_ZBXH', 'SK260001')!
  // The order must belong to the customer of the known receipt, whose number serves as the advance
  // to deduct from; the lines below combine the two.
  const { SO_SOID: SOID } = server.table('SO').find(({ SO_KHID, SO_ZT }) => SO_KHID === KHID && SO_ZT === 'F')!
  const { frame: list, editor } = await addIn(`${folder}/xsskzblist`)
  // A customer the server does not know must leave the field unchosen.
  await pick(editor, 'KHID', { KHID: 'nobody' })
  expect(editor.value('KHID')).toBe('请选择')
  await pick(editor, 'KHID', { KHID })
  await pick(editor, 'SKLXID', { ID: '03', MSG: '刷卡', LB: '银行' })
  await editor.tap('保存')
  expect(toasts()).toEqual(['结算方式类型为银行，银行账号不能为空！'])
  await pick(editor, 'XMID', { ID: '7001', MSG: '基本户' })
  await pick(editor, 'POS', { ID: '31000101', MSG: '工商银行' })
  await pick(editor, 'KJDWID', { ID: '01', MSG: '上海暖通' })
  // The company was chosen after the account and the terminal, and must clear neither.
  expect(['XMID', 'POS'].map((name) => editor.value(name))).toEqual(['基本户', '工商银行'])

  await editor.tap('收款明细')
  // Answers the line page directly instead of filling it in, as if it had been confirmed. The
  // result is what the page was opened with: the deductions already held by the receipt's other
  // lines. Settling lets the editor take the line in before the next step.
  async function add(line: Row) {
    await editor.tapOn('[aria-label=添加明细]')
    const { window } = await top()
    window.answer({ TYPE: 'ADD', CON: JSON.stringify([{ SOID, SOSKXH: '0', DFDS: 'N', ...line }]) }, 'ADDXSSKMX')
    await settle()
    return window.extras.QTCJXX
  }
  await add({ SKJE: '1' })
  // The line added before has no deduction, so there is nothing to report yet.
  expect(await add({ SKJE: '10', YSCJJE: '40', CJBMID: '10', CJYWXH, CJMXXH: '1' })).toBe('[{}]')
  // This removes the first line, number 2. Its number is not given out again: the remaining line
  // keeps 3 and the next one gets 4, as the save shows.
  await editor.tap('删除')
  await choose('确认')
  // The new page is told of the 40 already deducted, so the same advance cannot be used twice. The
  // text null as a department must end up as an empty value in the saved list.
  expect(await add({ SKJE: '23.45', CJBMID: 'null' })).toBe(`[{YSCJJE:40,CJBMID:10,CJYWXH:${CJYWXH},CJMXXH:1}]`)
  // Opened again, a line leaves its own deduction out, or its advance would seem used up.
  await editor.tapOn('.card')
  const opened = await top()
  expect(opened.window.extras).toMatchObject({ TYPE: 'EDIT', QTCJXX: '[{}]' })
  opened.window.close()
  await editor.tapOn('[data-field=KHID] button')
  // Lines lock the customer and the use of the receipt, each in its own way: the customer's button
  // answers with a toast, the select is disabled.
  expect([toasts(), editor.find('[data-field=SKYT] select').matches(':disabled')]).toEqual([['明细不为空，不允许修改客户!'], true])

  // The receipt's amount does not match its lines yet, so the editor stays open. The lines come to
  // 10 + 23.45 = 33.45, which is typed next.
  await editor.tap('保存')
  expect(editor.window.closed).toBe(false)
  await editor.type('SKJE', '33.45')
  await editor.tap('保存')
  // The lines are sent twice, as compact text within the receipt and as JSON beside it, and both
  // must agree. An absent CJYWXH becomes 0 in either form.
  const { BDO, XSSKMX } = lastSentTo('SC_XSSKZB_SAVE')
  expect(BDO).toMatchObject({ ZBXH: '', KHID, YWY: '张伟', YWXZ: '家装', POS: '31000101' })
  expect(BDO.SKMX).toContain(`},{SOID:${SOID},SOSKXH:0,SKJE:23.45,YSCJJE:,CJBMID:,CJYWXH:0,CJMXXH:0}]`)
  expect(JSON.parse(XSSKMX)).toMatchObject([
    { ZBMXXH: '3', CJYWXH },
    { ZBMXXH: '4', CJYWXH: '0' },
  ])
  expect(list.text).toContain('33.45')
})

test('a receipt of another company keeps neither account nor method of the former', async () => {
  const server = logIn('FINANCE')
  const { editor } = await addIn(`${folder}/xsskzblist`)
  const customerOf = (company: string) => ({ KHID: server.table('KH').find(({ KH_KJDWID }) => KH_KJDWID === company)!.KH_KHID })
  await pick(editor, 'KHID', customerOf('01'))
  await pick(editor, 'SKLXID', { ID: '03', MSG: '刷卡', LB: '银行' })
  await pick(editor, 'XMID', { ID: '7001', MSG: '基本户' })
  // The account and the method belong to company 01, so a customer of 02 clears both, while the
  // department is filled in for the new customer.
  await pick(editor, 'KHID', customerOf('02'))
  expect(['SKLXID', 'XMID'].map((name) => editor.value(name))).toEqual(['请选择', '请选择'])
  expect(editor.value('BMID')).not.toBe('请选择')
})

test('an account typed for a customer who has none stays, also when he is chosen again, and goes with him', async () => {
  const customers = logIn('FINANCE').table('KH')
  // Both customers are of the same company and have no account on record, so only the change of
  // customer can explain a cleared account.
  const [first, other] = customers.filter(({ KH_KJDWID, KH_YHZH }) => KH_KJDWID === '01' && !KH_YHZH)
  const { editor } = await addIn(`${folder}/xsskzblist`)
  const take = ({ KH_KHID, KH_KJDWID, KH_MC }: Row) =>
    pick(editor, 'KHID', { ID: KH_KHID, MSG: KH_MC, KHID: KH_KHID, KHMC: KH_MC, KJDWID: KH_KJDWID })
  const shown = () => ['YHZH', 'YWYID'].map((name) => editor.value(name))
  await editor.type('YHZH', '6222')
  await take(first)
  await pick(editor, 'YWYID', { ID: 'MANAGER', MSG: '李敏' })
  // Taking the same customer again must overwrite neither the typed account nor the salesperson
  // who was changed by hand.
  await take(first)
  expect(shown()).toEqual(['6222', '李敏'])
  await take(other)
  expect(shown()[0]).toBe('')
})

test('a customer who is chosen again while he is being read is read again', async () => {
  const [first, other] = logIn('FINANCE').table('KH')
  const { editor } = await addIn(`${folder}/xsskzblist`)
  const take = ({ KH_KHID, KH_KJDWID, KH_MC }: Row) =>
    pick(editor, 'KHID', { ID: KH_KHID, MSG: KH_MC, KHID: KH_KHID, KHMC: KH_MC, KJDWID: KH_KJDWID })
  await take(first)
  // The refusal is held back until arrive is called, so it can come in after a request that was
  // sent later.
  const lost = late(refused('系统繁忙'))
  answer('SC_XSSKZB_SELKH', lost)
  await take(other)
  answer('SC_XSSKZB_SELKH', () => undefined)
  // The same customer is picked while his first request is still open. Passing over this as no
  // change would leave him dependent on the reading that fails; the late refusal must not undo the
  // second one either.
  await take(other)
  await lost.arrive()
  expect(['KHID', 'KHMC'].map((name) => editor.value(name))).toEqual([other.KH_KHID, other.KH_MC])
})

test("no money is booked for another company's customer of the same number", async () => {
  logIn('FINANCE')
  const { editor } = await addIn(`${folder}/xsskzblist`)
  // The number matches the choice below, but company and name do not, so the reply is treated as
  // if nothing had been found.
  const other = { KH_KJDWID: '01', KH_MC: '李丽' }
  const choice = { KHID: 'KH10002', KJDWID: '03', KHMC: '赵秀英' }
  answer('SC_XSSKZB_SELKH', answered(other))
  await pick(editor, 'KHID', choice)
  expect([editor.value('KHID'), toasts()]).toEqual(['请选择', ['未查询到数据！']])
  // The same person may be known to several companies.
  for (const company of ['02', '03']) {
    // In the first round the matching row is of company 02 although 03 was picked: the same name
    // is enough there. The row of the other customer comes first and must be passed over.
    answer('SC_XSSKZB_SELKH', answered(other, { KH_KJDWID: company, KH_MC: '赵秀英' }))
    await pick(editor, 'KHID', choice)
    expect([editor.value('KHID'), editor.value('KHMC')]).toEqual(['KH10002', '赵秀英'])
  }
  await editor.type('YHZH', '6222')
  // Same number, but another person: this counts as a new customer, so the typed account is
  // cleared.
  await pick(editor, 'KHID', { KHID: 'KH10002', KJDWID: '01', KHMC: '李丽' })
  expect([editor.value('KHMC'), editor.value('YHZH')]).toEqual(['李丽', ''])
})

test('a stored receipt goes through its editor unchanged, and is approved', async () => {
  const server = logIn('FINANCE')
  // Copied before the edit, since the row in the table may itself be changed by the save and would
  // then only be compared with itself.
  const line = { ...server.table('XSSK').find(({ XSSK_CJYWXH }) => XSSK_CJYWXH)! }
  const view = await visit(`${folder}/xsskzbview`, { ZBXH: line.XSSK_ZBXH })
  await view.run('编辑')
  await (await top()).tap('保存')
  expect([(await top()).window.id, server.find('XSSK', 'XSSK_ZBXH', line.XSSK_ZBXH)]).toEqual(['xsskzbview', line])

  const receipt = server.find('XSSKZB', 'XSSKZB_ZBXH', line.XSSK_ZBXH)!
  // Changes the stored receipt behind the open view. The first approval must notice this and leave
  // the state at N; only the second gets as far as the confirmation.
  receipt.XSSKZB_BZ = '一位同事的更正'
  await view.run('审核')
  expect([toasts(), receipt.XSSKZB_ZT]).toEqual([['单据内容已改变，请核对后再操作！'], 'N'])
  await view.run('审核')
  await choose('确定')
  expect([toasts(), view.find('.tag.green').textContent]).toEqual([['审核成功!'], '审核'])
})

test('a stored receipt with lines gets the business type, nature and use that it lacks, and a slip can be put right', async () => {
  const server = logIn('FINANCE')
  // Blanks the three fields on the stored row itself and keeps that row, so the values saved later
  // can be read from it.
  const receipt = Object.assign(server.find('XSSKZB', 'XSSKZB_ZBXH', 'SK260036')!, { XSSKZB_YWXZ: '', XSSKZB_YWLX: '', XSSKZB_SKYT: null })
  const editor = await (await visit(`${folder}/xsskzbview`, { ZBXH: 'SK260036' })).run('编辑')
  await editor.type('YWXZ', '分销')
  // The nature was stored blank, so it stays open after a first choice and the slip can still be
  // corrected. Lines alone would lock it, as they do the department below.
  expect(editor.find('[data-field=YWXZ] select').matches(':disabled')).toBe(false)
  await editor.type('YWXZ', '家装')
  expect(editor.find('[data-field=SKYT] select').matches(':disabled')).toBe(false)
  await editor.type('SKYT', 'B')
  await pick(editor, 'YWLX', { ID: 'JZ01', MSG: '家装零售' })
  await editor.tapOn('[data-field=BMID] button')
  expect(toasts()).toEqual(['明细不为空，不允许修改业务部门!'])
  await editor.tap('保存')
  expect([toasts(), receipt.XSSKZB_YWXZ, receipt.XSSKZB_YWLX]).toEqual([['保存成功！'], '家装', 'JZ01'])
})

test('in a workflow, the view loads by instance, offers no decisions and asks for the right to delete', async () => {
  const server = logIn('SALES')
  // Looks for a task of this process that waits at step 0020, and opens the view by its instance
  // instead of a receipt number.
  const waiting = server.table('WFTASK').find(({ process, step }) => process === 'SC_XSSKZB' && step === '0020')!
  const view = await visit(`${folder}/xsskzbview`, { WFID: 'SC_XSSKZB', WFINST: waiting.instance })
  await view.tap('操作')
  // The whole text of the menu is compared, so an entry for approval would make this fail.
  expect(view.find('.menu').textContent).toBe('编辑删除附件')
  await view.tap('删除')
  expect(toasts()).toEqual(['没有删除权限！'])
})

test.each([
  ['FINANCE', ''],
  ['SALES', 'W'],
])('the list of %s starts with all states, and asks with the scope "%s"', async (user, SWLX) => {
  logIn(user)
  const list = await visit(`${folder}/xsskzblist_sub`)
  await list.tap('查询')
  await list.tap('更多')
  const further = await top()
  await further.type('CXYWDH', ' XS26 ')
  await further.tapOn('[data-field=CXBMID] button')
  const departments = await top()
  await departments.tapOn('.rows button')
  // Two ticks give two department numbers joined by a comma, which the pattern at the end expects.
  await departments.tick(0, 1)
  await departments.tap('确定')
  await further.tap('确定')
  await list.tapOn('.panel .main')
  // Exactly two requests are expected. The first goes out with scope W and no state for either
  // user; the second has the user's own scope, the states Y and N, and the document number without
  // its surrounding blanks.
  expect(sentTo('SC_XSSKZB_RUN')).toMatchObject([
    { SWLX: 'W', ZT: '', YWDH: '' },
    { SWLX, ZT: 'Y,N', YWDH: 'XS26', BMID: expect.stringMatching(/^\d+,\d+$/) },
  ])
})

test("a refused refund shows the status row's text", async () => {
  logIn('BOSS')
  // The reply is a bare status row with its own text, and that text must reach the user as it is.
  answer('SC_XSTKZB_VIEW', [{ RESULT: 'N', MSG: '退款单不存在' }])
  await visit('html/SC/SC_XSTKZB/xstkzbview')
  expect(toasts()).toEqual(['退款单不存在'])
})
