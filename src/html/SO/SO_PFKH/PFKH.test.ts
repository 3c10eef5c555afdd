/*
 * Drives the customer pages against a simulated server: creating, editing, viewing and deleting a
 * customer, and the registration opened from its view. The tests log in, lay in the replies or
 * stored rows they need, and then work a page as a user would. Results are read from the messages
 * shown, the requests sent and the server's own rows.
 */
import { expect, test } from 'vitest'
import {
  addIn,
  answer,
  answered,
  childOf,
  choose,
  logIn,
  pick,
  refused,
  sentTo,
  settle,
  toasts,
  top,
  typeAnswer,
  visit,
  type Visit,
} from '@/testing/client'

const view = (KHID = 'KH20001') => visit('html/SO/SO_PFKH/pfkhview', { KHID, KJDWID: '01' })
async function name(editor: Visit, text: string) {
  await editor.type('MC', text)
  // The change event is dispatched by hand and bubbles, so a listener above the input hears it as
  // well; settle then waits for what the new name sets off.
  editor.find('[data-field=MC] input').dispatchEvent(new Event('change', { bubbles: true }))
  await settle()
}

test('a new customer is checked in order, saved as typed, listed, and can be deleted', async () => {
  logIn('MANAGER')
  const { frame, editor } = await addIn('html/SO/SO_PFKH/pfkhlist')
  // One blank and 24 characters make 25, enough to show that JC takes the first 20, blank
  // included, while MC is saved untrimmed.
  const MC = ` ${'长'.repeat(24)}`
  const steps: [string, () => Promise<unknown>][] = [
    ['客户名称不允许为空！', () => name(editor, MC)],
    ['地区不允许为空！', () => pick(editor, 'DQ', { ID: '3101', MSG: '徐汇区' })],
    ['电话不允许为空！', () => editor.type('MOBILE', '13700001111')],
  ]
  // The steps stand in the order of the checks. A save must give just one message, and mending
  // that fault brings up the next check, so two checks that changed places would fail here.
  for (const [message, mend] of steps) {
    await editor.tap('保存')
    expect(toasts()).toEqual([message])
    await mend()
  }
  await editor.tap('保存')
  expect(sentTo('SO_PFKH_SAVE')).toMatchObject([{ BDO: { KHID: '', MC, JC: MC.slice(0, 20), FL: 'FX01', TXY: '李敏', KHLX: 'G' } }])

  await childOf(frame).tap(MC.trim())
  await (await top()).run('删除')
  await choose('删除')
  expect(childOf(frame).text).not.toContain(MC.trim())
})

test.each([
  ['html/SO/SO_PFKH/pfkhedit', 'SO_PFKH_SAVE'],
  ['html/SO/SO_GZKH/gzkhedit', 'SO_GZKH_SAVE'],
])('%s: a customer without a category gets none unasked', async (path, operation) => {
  logIn('MANAGER')
  answer(operation, answered())
  const stored = {
    KH_KHID: 'K1',
    KH_KJDWID: '01',
    U_KH_BMID: '100102',
    KH_MC: '甲',
    KH_JC: '甲',
    KH_DQ: '3101',
    KH_MOBILE: '1',
    KH_TXYID: 'CAILI',
  }
  const editor = await visit(path, { TYPE: 'EDIT', KH: answered({ ...stored, KH_FL: '' }) })
  await editor.tap('保存')
  expect([toasts(), sentTo(operation)]).toEqual([['客户分类不允许为空！'], []])
  // The first option is skipped and the second taken. Its value is read from the page, so the test
  // does not depend on particular category codes.
  const [, first] = editor.element.querySelectorAll<HTMLOptionElement>('[data-field=FL] option')
  await editor.type('FL', first.value)
  await editor.tap('保存')
  expect(sentTo(operation)).toMatchObject([{ BDO: { FL: first.value } }])
})

test("only the name of one of the group's companies opens the type, and another name closes it again", async () => {
  logIn('MANAGER')
  const editor = await visit('html/SO/SO_PFKH/pfkhedit')
  const locked = () => ['KHLX', 'NBGSID'].map((field) => editor.find(`[data-field=${field}]`).classList.contains('locked'))
  expect(locked()).toEqual([true, true])
  await name(editor, '苏州暖通设备有限公司')
  await editor.type('KHLX', 'N')
  expect(locked()).toEqual([false, false])
  await pick(editor, 'NBGSID', { ID: '03', MSG: '苏州分公司' })
  // A foreign name must undo three things: both fields lock again, KHLX falls back from N to G,
  // and the chosen company disappears from the page.
  await name(editor, '别家')
  expect([locked(), editor.value('KHLX')]).toEqual([[true, true], 'G'])
  expect(editor.text).not.toContain('苏州分公司')
})

test('an edit leaves fax and e-mail in their places, and the customer a dealer', async () => {
  const server = logIn('MANAGER')
  // Object.assign returns its target, so stored is the row that find gave and not a copy of it.
  const stored = Object.assign(server.find('KH', 'KH_KHID', 'KH20001')!, { KH_FAX: '0512-1234', KH_EMAIL: 'a@example.com' })
  await (await view()).run('编辑')
  const editor = await top()
  expect(editor.value('FAX')).toBe('0512-1234')
  await editor.tap('保存')
  expect(editor.window.closed).toBe(true)
  expect(stored).toMatchObject({ KH_FAX: '0512-1234', KH_EMAIL: 'a@example.com', KH_KHLX: 'F', KH_QFJE: '200000.00' })
})

test('credit and consultant are changed from the view; a customer with orders stays', async () => {
  const server = logIn('MANAGER')
  const page = await view()
  await page.run('客户赊销额度')
  const { value, selectionStart, selectionEnd } = document.querySelector<HTMLInputElement>('.dialog input')!
  expect(value.slice(selectionStart!, selectionEnd!), 'what is typed replaces the former amount').toBe('200000.00')
  // Text that is no number must leave the amount at 200,000.00; only the second try, 1234567.89,
  // changes it.
  await typeAnswer('很多')
  expect(page.text).toContain('200,000.00')
  await page.run('客户赊销额度')
  await typeAnswer('1234567.89')
  expect(page.text).toContain('1,234,567.89')

  await page.run('销售顾问变更')
  const change = await top()
  await change.tap('确定')
  expect(toasts()).toEqual(['新销售顾问不允许为空！'])
  await pick(change, 'XTXYID', { ID: 'SALES', MSG: '张伟' })
  await change.tapOn('[data-field=PL] input')
  await change.tap('确定')
  expect(page.text).toContain('张伟')
  expect(['KH20002', 'KH20004', 'KH20006'].map((id) => server.name('KH', 'KH_KHID', id, 'KH_TXYID'))).toEqual(['SALES', 'QIANW', 'LINF'])

  await page.run('删除')
  await choose('删除')
  expect(toasts()).toEqual(['该客户已有业务单据，不允许删除！'])
})

// DLSL 9 against OQ00000467 10 opens the registration as FX; 10 against 5 opens none, so the
// window on top has no YWLX. The refusal 未查询到数据！ does not block it, and the kind then depends on
// U_KHDZ_DZ, whereas the refusal 不允许 does block it.
test.each([
  [answered({ OQ00000467: '10', DLSL: '9' }), '', 'FX'],
  [answered({ OQ00000467: '5', DLSL: '10' }), '', undefined],
  [refused('未查询到数据！'), '前进中路285号', 'LS'],
  [refused('未查询到数据！'), '', 'FX'],
  [refused('不允许'), '', undefined],
])('the quota %j opens the registration of a dealer at "%s" as %s', async (reply, U_KHDZ_DZ, YWLX) => {
  logIn('MANAGER').addRows('U_KHDZ', [{ U_KHDZ_KHID: 'KH20001', U_KHDZ_XH: '1', U_KHDZ_DZ }])
  answer('DLG_PPDLBBSLKZ_RUN', reply)
  await (await view()).run('品牌登陆')
  expect((await top()).window.extras.YWLX).toBe(YWLX)
})
