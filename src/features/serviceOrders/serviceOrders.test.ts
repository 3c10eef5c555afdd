/*
 * Plays service orders, the new customers they serve and the matters agreed in them through a
 * simulated client and demo server. Each test logs in itself, and changes the server's rows or
 * prepares an answer before the step that is to meet it. The checks then compare the messages, the
 * open windows and above all the data sent by each save. Requests are counted from the login on,
 * so index 1 is the second one of its name, while toasts are gone once read.
 */
import { expect, test } from 'vitest'
import { shownDialogs } from '@/platform/dialogs'
import { openWindow } from '@/platform/windows'
import {
  addIn,
  answer,
  answered,
  childOf,
  choose,
  logIn,
  openPaths,
  pick,
  pickDate,
  refused,
  sentTo,
  toasts,
  top,
  visit,
  type Visit,
} from '@/testing/client'
import { kinds } from './kinds'

/** Orders of the demo world: one approved, and one of each kind that SALES is still writing. */
const [approved, draft, dealerDraft] = ['FW260001', 'FW260013', 'FW260014']

async function fill(page: Visit, values: Record<string, string>, action = '确定') {
  await page.fill(values)
  await page.tap(action)
}
/**
 * The button opens the line's dialog as the top window, and confirming it returns to the editor,
 * so calls can follow one another.
 */
async function addLine(editor: Visit, JHFA: string) {
  await editor.tapOn('.line-bar button')
  await fill(await top(), { JHFA })
}

test('a dealer order is entered with lines whose numbers are never reused, shown, and deleted together with its editor', async () => {
  // Takes a customer of type F, the type for which the dealer picker asks.
  const dealer = logIn()
    .table('KH')
    .find(({ KH_KHLX }) => KH_KHLX === 'F')!
  const { frame: list, editor } = await addIn('html/CC/CC_JXSFWD/jxsfwdlist')
  await editor.tap('保存')
  expect(toasts()).toEqual(['请选择客户'])
  // The area manager can't be chosen here, so the saved order must carry the user as its TXYID.
  expect(editor.find('[data-field=TXYID] button')).toHaveProperty('disabled', true)

  // `pick` gives back the picker's window, whose extras show with which conditions it was opened.
  expect((await pick(editor, 'KHID', { KHID: dealer.KH_KHID, KHMC: dealer.KH_MC })).extras).toEqual({ KJDWID: 'ALL', KHLX: 'F' })
  // Quotes and backslashes would break carelessly built JSON; the blanks around the name are to be
  // cut off.
  await editor.type('DJR', ' 王"工\\ ')
  await editor.tap('服务明细')
  for (const plan of ['一', '二', '三']) await addLine(editor, plan)
  await editor.tapOn('.swipe-row:nth-of-type(2) .removes')
  // Two lines are left, numbered 1 and 3. Counting them would give 3 again; the new line must get
  // 4.
  await addLine(editor, '四')
  await editor.tap('编辑')
  await fill(await top(), { SWDJ: '战略级' })

  answer('CC_KHFWD_SAVE', refused('不允许'))
  await editor.tap('保存')
  // Takes the place of the refusal, so that the second save can go through.
  answer('CC_KHFWD_SAVE', () => undefined)
  await editor.tap('保存')
  // The save after the refusal is examined: it must hold everything that was entered before the
  // first one.
  const { TYPE, BDO, KHFWDMX } = sentTo('CC_KHFWD_SAVE')[1]
  expect({ TYPE, ...BDO }).toEqual({
    ...{ TYPE: 'ADD', ID: '', LX: 'JXS', KJDWID: '01', BMID: '100101', KHID: dealer.KH_KHID },
    ...{ TXYID: 'SALES', DJR: '王"工\\', FWRQB: '', FWRQE: '' },
  })
  // The lines travel as JSON text inside the request, hence the parsing. The gap at 2 stays, and
  // only the first line, which was opened again, has a grade.
  expect(JSON.parse(KHFWDMX)).toEqual([
    { ID: '', XH: '1', DCLX: '计划', JHFA: '一', SWDJ: '战略级' },
    { ID: '', XH: '3', DCLX: '计划', JHFA: '三', SWDJ: '' },
    { ID: '', XH: '4', DCLX: '计划', JHFA: '四', SWDJ: '' },
  ])

  // The saved order's view is on top now. Deleting from it must leave neither the view nor the
  // editor below, just the list.
  await (await top()).run('删除')
  await choose('删除')
  expect(openPaths()).toEqual([list.window.path])
})

// All three cases open the same dealer order, two of them in the view for new customers. The title
// must follow the order's kind, not the page's path.
test.each([
  [kinds.XKH.view, 'html/wf/wflist', true],
  [kinds.XKH.view, 'html/wf/wfview', false],
  [kinds.JXS.view, 'html/wf/wflist', true],
])('leaving %s, opened from %s: the opener stays: %s', async (view, opener, stays) => {
  const { KHFWD_WFID: WFID, KHFWD_WFINST: WFINST } = logIn().find('KHFWD', 'KHFWD_ID', dealerDraft)!
  const { window } = await visit(opener, { WFID, WFINST })
  openWindow(view, { WFID, WFINST }, { opener: window })
  const shown = await top()
  expect(shown.window.title.value).toBe('经销商服务单详情')
  await shown.window.back()
  // A workflow list outlives the order's view, but a task view closes with it, which leaves no
  // window at all.
  expect(openPaths()).toEqual(stays ? [opener] : [])
})

test('the task view below an order closes with it', async () => {
  const { KHFWD_WFID: WFID, KHFWD_WFINST: WFINST } = logIn().find('KHFWD', 'KHFWD_ID', draft)!
  const { window: list } = await visit('html/wf/wflist')
  openWindow('html/wf/wfview', { WFID, WFINST }, { opener: list })
  // The opener is the task view just opened, so three windows are stacked and one step back must
  // close two.
  openWindow(kinds.XKH.view, { WFID, WFINST }, { opener: (await top()).window })
  await (await top()).back()
  expect(openPaths()).toEqual([list.path])
})

test('an edit keeps the kind, the company and the feedback of an order', async () => {
  const server = logIn()
  // A company other than the 01 with which new orders start, so that an edit falling back to the
  // default would be noticed.
  server.find('KHFWD', 'KHFWD_ID', dealerDraft)!.KHFWD_KJDWID = '02'
  const view = await visit(kinds.XKH.view, { ID: dealerDraft })
  await view.tap('服务明细')
  await view.tap('计划反馈')
  const feedback = await top()
  expect(feedback.find('[data-field=SWDJ] select')).toHaveProperty('disabled', true)
  await fill(feedback, { GCMS: '已拜访', DCZT: '达成' })

  const editor = await view.run('编辑')
  // Although the order was opened in the view for new customers, its own kind picks the editor.
  expect(editor.window.path).toBe(kinds.JXS.editor)
  // The department picker must be limited to the order's company, not to the user's.
  expect((await pick(editor, 'BMID', { ID: '100101', MSG: '徐汇门店' })).extras.KJDWID).toBe('02')
  await editor.tap('保存')
  expect(sentTo('CC_KHFWD_SAVE')[0].BDO).toMatchObject({ ID: dealerDraft, LX: 'JXS', KJDWID: '02' })
  expect(openPaths()).toEqual([kinds.XKH.view])
  // The feedback was given before the edit, so saving the order's lines again must not wipe it
  // out.
  expect(view.text).toContain('已拜访')
})

test.each([
  ['编辑', '没有编辑权限！'],
  ['删除', '没有删除权限！'],
])('without the right, %s says so and does nothing', async (entry, text) => {
  logIn()
  const view = await visit(kinds.XKH.view, { ID: approved })
  await view.run(entry)
  // No dialog is open either: the right is checked before the question whether to delete.
  expect([toasts(), openPaths(), shownDialogs.dialogs]).toEqual([[text], [kinds.XKH.view], []])
})

test('an approved order refuses feedback on its lines, and takes a new line behind what a colleague has added', async () => {
  const server = logIn()
  const view = await visit(kinds.XKH.view, { ID: approved })
  await view.tap('服务明细')
  await view.tap('计划反馈')
  expect(toasts()).toEqual(['任务单流程已结束！'])

  server.table('KHFWDMX').push({ KHFWDMX_ID: approved, KHFWDMX_XH: '7' })
  await fill(await view.run('新任务反馈'), { GCMS: ' 临时回访 ' })
  expect(toasts(), 'the line stands on another tab').toEqual(['保存成功！'])
  // The description keeps its outer blanks here, unlike the contact of an order.
  expect(sentTo('CC_KHFWD_JHFK')[0].BDO).toEqual({
    ...{ ID: approved, XH: '8', DCLX: '补充', SWDJ: '', JHFA: '', GCMS: ' 临时回访 ' },
    ...{ ZXRQ: '', DCZT: '未达成', YDSW: '', YDRQ: '' },
  })
  expect(view.text).toContain('临时回访')
})

// One letter for each of the three posts, in their order: YNY offers the first and the third. A
// text of another length, such as YY or YYYY, offers none.
test.each([
  ['YNY', ['大区经理评价', '总经理评价']],
  ['NYN', ['营销总监评价']],
  ['YY', []],
  ['YYYY', []],
])('the switch %s offers %j', async (OQ00000688, entries) => {
  logIn()
  answer('PUB_ROLECSBYID', answered({ OQ00000688 }))
  const view = await visit(kinds.XKH.view, { ID: draft })
  await view.tap('操作')
  expect([...view.element.querySelectorAll('.menu button')].map((entry) => entry.textContent)).toEqual([
    '编辑',
    '新任务反馈',
    ...entries,
    '删除',
  ])
})

test('a new customer brings its contact into the order, and stays when another one can’t be read', async () => {
  // This customer has no contact of his own, the case in which a typed one may stay.
  logIn().find('XKHXX', 'XKHXX_KHID', 'XKH260002')!.XKHXX_LXR = ''
  const editor = await visit(kinds.XKH.editor)
  await editor.type('DJR', '王工')
  const contacts: string[] = []
  // The typed 王工 survives the customer without a contact, then 沈立群 replaces it. Back at the first
  // customer the field is emptied, since 沈立群 belonged to the other one and wasn't typed.
  for (const ID of ['XKH260002', 'XKH260001', 'XKH260002', 'XKH260001']) {
    await pick(editor, 'KHID', { ID, MSG: ID })
    contacts.push(editor.value('DJR'))
  }
  expect(contacts).toEqual(['王工', '沈立群', '', '沈立群'])
  // An unknown customer makes `picked` return false, which undoes the choice: name and contact
  // stay as they were.
  await pick(editor, 'KHID', { ID: 'XK0', MSG: 'XK0' })
  expect([editor.value('KHID'), editor.value('DJR'), ...toasts()]).toEqual(['上海璞舍装饰设计有限公司', '沈立群', '新客户不存在！'])
  await editor.type('DJR', '王工')
  // The failed choice didn't count, so this is the same customer again and the corrected contact
  // is kept.
  await pick(editor, 'KHID', { ID: 'XKH260001', MSG: 'XKH260001' })
  expect(editor.value('DJR')).toBe('王工')
})

test('a new customer is added, moved to another state without losing the rest, and deleted', async () => {
  logIn()
  const { frame, editor } = await addIn('html/CC/CC_XKHXX/xkhxxlist')
  // A name of blanks alone counts as empty, while the blanks around a real name are sent as typed.
  await fill(editor, { KHMC: '  ' }, '保存')
  expect(toasts()).toEqual(['客户名称不允许为空！'])
  await fill(editor, { KHMC: ' 云杉装饰 ', LXR: '叶青' }, '保存')
  expect(sentTo('CC_XKHXX_SAVE')[0].BDO).toMatchObject({ KHID: '', KHMC: ' 云杉装饰 ', BMID: '100101', TXYID: 'SALES', XXZT: '1', DJ: '' })

  await childOf(frame).tap('云杉装饰')
  const view = await top()
  await fill(await view.run('信息状态'), { XXZT: '5' })
  // The contact still stands before the new state, so changing the state alone didn't drop the
  // other columns.
  expect(view.text).toMatch(/叶青.*即将成交/)
  await view.run('删除')
  await choose('删除')
  expect(childOf(frame).text).not.toContain('云杉装饰')
})

test('further conditions of new customers count from the next query, without a grade that is out of use', async () => {
  logIn()
  const list = childOf(await visit('html/CC/CC_XKHXX/xkhxxlist'))
  await list.tapOn('.search')
  await list.tap('更多')
  await fill(await top(), { CXDJ: 'A', CXXXLY: 'ZH' })
  // Still the query from opening the list: confirming further conditions doesn't start one.
  expect(sentTo('CC_XKHXXZ_RUN')).toHaveLength(1)
  // From now on the grades consist of B alone, so the A chosen before no longer exists.
  answer('SYS_DOOPENDATA', answered({ KHDJ_ID: 'B', KHDJ_MC: 'B级' }))
  await list.tap('更多')
  // Confirms without touching a field. The source must be remembered, and the lost grade must
  // become empty instead of being sent.
  await fill(await top(), {})
  await list.tapOn('.panel .main')
  expect(sentTo('CC_XKHXXZ_RUN')[1]).toMatchObject({ PAGESIZE: '20', DJ: '', XXLY: 'ZH' })
})

test.each([
  ['MANAGER', '大区经理评价', true],
  ['MANAGER', '总经理评价', false],
  ['SALES', '大区经理评价', false],
])('an agreed matter gets feedback, and from %s its %s: %s', async (user, entry, allowed) => {
  logIn(user)
  const list = childOf(await visit('html/CC/CC_FWDYDSW/fwdydswlist'))
  await list.tap('约定反馈')
  await fill(await top(), { ZXZT: '取消', ZXGCMS: '客户改期' })
  expect(sentTo('CC_KHFWD_YDFK')[0].BDO).toMatchObject({ ID: '', FWDMXXH: '1', LX: '计划' })
  expect(list.find('.card').textContent).toContain('取消')

  await list.tapOn('.card')
  const view = await top()
  expect(view.text).toContain('客户改期')
  await view.tap('评价明细')
  await fill(await view.run(entry), { PJMS: '尽快另约' })
  // Message and text are checked together, so a refused evaluation may neither report success nor
  // appear in the view.
  expect(toasts().includes('保存成功！')).toBe(allowed)
  expect(view.text.includes('尽快另约')).toBe(allowed)
})

test('a list without agreed matters says nothing of a swipe', async () => {
  logIn()
  const list = childOf(await visit('html/CC/CC_FWDYDSW/fwdydswlist'))
  // The hint is there while the list has cards; it makes the later check of its absence
  // meaningful.
  expect(list.text).toContain('左滑事务可反馈')
  // This refusal is how the server says that nothing was found.
  answer('CC_FWDYDSW_RUN', refused('没有更多数据！'))
  await list.tap('查询')
  await list.tapOn('.panel .main')
  expect(list.text).not.toContain('左滑')
})

test('a look at the agreed date makes no other date of it, however the server writes it', async () => {
  logIn()
  const page = await visit('html/CC/CC_FWDYDSW/fwdydswlist_ydfk', { ID: approved, MXXH: '1', YDRQ: '2026/12/5 0:00:00' })
  // Picks the very day that was handed over in the server's long form. It must come out as
  // 2026-12-05, with the month and day padded and the time gone.
  await pickDate(page, 'YDRQ', '2026-12-05')
  await page.tap('确定')
  expect(sentTo('CC_KHFWD_YDFK')[0].BDO).toMatchObject({ LX: '计划', YDRQ: '2026-12-05' })
})
