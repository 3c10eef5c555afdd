/*
 * Opens the main window against the test server and checks its tabs, its header and what it does
 * with pushed messages. Replies are set with `answer`, messages come in through `push.deliver`,
 * and the outcome is read from the window stack, the requests sent and the calls made to a tab
 * page. The tests share the stack, the store and the spies, so a login and the restoring of spies
 * come before each. Tab pages are addressed by their index in `children`, whose order the first
 * test fixes.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { catchDoubleTaps } from '@/platform/back'
import { toast } from '@/platform/dialogs'
import { noteChange } from '@/platform/inputs'
import { network } from '@/platform/http'
import { push } from '@/platform/push'
import { openWindow, stack, type PageWindow } from '@/platform/windows'
import { getCurUser, saveCurUser, store, type TUser } from '@/logic/records'
import { pages } from './pages'
import { answer, answered, late, logIn, refused, sentTo, settle, toasts, top, visit, type Visit } from './testing/client'

const setUser = (members: Partial<TUser>) => saveCurUser({ ...getCurUser(), ...members })
const tabs = (main: Visit) => main.window.children.map(({ path }) => path)
const onTop = () => stack.at(-1)!

/** The calls that a page gets from the main window. */
function callsOf(child: PageWindow) {
  // The mock takes the place of the real `call`, so nothing reaches the page. The array goes on
  // filling after it is returned, and tests empty it with `splice(0)` to look at one step alone.
  const calls: unknown[][] = []
  vi.spyOn(child, 'call').mockImplementation((...call) => void calls.push(call))
  return calls
}

beforeEach(() => {
  logIn()
  vi.restoreAllMocks()
})

// Without a reply in the row, the system type must settle the page by itself and no request may go
// out. Type "X" asks once, and a refusal leads to the same page as a reply without "Y".
test.each<[systype: string, reply: object[] | undefined, page: string]>([
  ['', undefined, 'html/crm/crm'],
  ['CARSYS', undefined, 'html/car/crm/car_crm'],
  ['X', answered({ CARSYS: 'Y' }), 'html/car/crm/car_crm'],
  ['X', answered({ CARSYS: '' }), 'html/crm/crm'],
  ['X', refused('无权限'), 'html/crm/crm'],
])('system type "%s" with %j has the tab page %s', async (systype, reply, page) => {
  setUser({ systype })
  if (reply) answer('PUB_ROLECSBYID', ({ CSID }) => (CSID === 'CARSYS' ? reply : undefined))
  const main = await visit('main')
  expect(tabs(main)).toEqual(['main-msg', page, 'main-home', 'html/sys/tongshiquan', 'main-my', 'main-task'])
  expect(sentTo('PUB_ROLECSBYID').filter(({ CSID }) => CSID === 'CARSYS')).toHaveLength(reply ? 1 : 0)
  expect(main.window.children.map(({ shown }) => shown.value)).toEqual([true, false, false, false, false, false])
})

test('tabs switch by tap and by event; the header follows, and the badge shows what is unread', async () => {
  const main = await visit('main')
  const shown = () => main.window.children.find((child) => child.shown.value)!.path
  await main.tapOn('#btnGZT')
  expect([shown(), main.find('h1').textContent]).toEqual(['main-home', '工作台'])
  expect(main.element.querySelector('#btnAdd')).toBeNull()
  main.window.fire('switchsubpage', { btnsubname: 'btnTSQ' })
  await settle()
  expect([shown(), main.find('#btnTSQ').getAttribute('aria-current')]).toEqual(['html/sys/tongshiquan', 'true'])

  const feed = main.window.children[3]
  // The page gets functions of these names before its `call` is watched; the taps below are then
  // checked by the names passed to `call`.
  feed.expose({ OpenPOPOVER() {}, AddTSQ() {} })
  const calls = callsOf(feed)
  await settle()
  await main.tapOn('#btnMenu')
  await main.tapOn('#btnAdd')
  // The ban arrives between two taps on the same button. The first tap has led to `AddTSQ`, the
  // second ends in the toast, which is why `calls` holds that name once.
  answer('SYS_GETTXL', answered({ USERS_TSQJYBZ: 'Y' }))
  await main.tapOn('#btnAdd')
  expect([calls, toasts()]).toEqual([[['OpenPOPOVER'], ['AddTSQ']], ['当前用户已被禁言']])

  main.window.fire('refreshTabMsgBadge', { totalMsgCount: 12 })
  await settle()
  expect(main.find('#badgemsg').textContent).toBe('12')
  main.window.fire('refreshTabMsgBadge', { totalMsgCount: 0 })
  await settle()
  expect(main.element.querySelector('#badgemsg')).toBeNull()
})

test('the other tabs follow the menu, or the tap that wants them; an early tap asks for no second menu', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
  // Only the first load of these two pages fails; a second attempt gets the real page. The end of
  // the test depends on that.
  for (const path of ['html/sys/tongshiquan', 'main-task']) vi.spyOn(pages, path).mockRejectedValueOnce(new Error('off'))
  // The reply is held back until `arrive`, so everything before that call shows the window without
  // its menu.
  const menu = late(answered({ ORMDID: 1, OMFATHERID: 410000000, AMNAME: '销售' }))
  answer('SYS_GETUSERMENU', menu)
  const main = openWindow('main')!
  const loaded = () => main.children.filter(({ component }) => component.value).map(({ path }) => path)
  await vi.waitFor(() => expect(loaded()).toEqual(['main-msg', 'main-home']))
  // `btnGZT` belongs to a tab that is loaded already, `btnMY` to one that is not, so one page is
  // added.
  main.fire('switchsubpage', { btnsubname: 'btnGZT' })
  main.fire('switchsubpage', { btnsubname: 'btnMY' })
  await vi.waitFor(() => expect(loaded()).toEqual(['main-msg', 'main-home', 'main-my']))
  const told = vi.fn()
  // Index 1 is the CRM tab, which is not loaded at this point. The event is fired early all the
  // same, and must have been heard exactly once in the end.
  main.children[1].on('openmodule', told)
  main.children[1].fire('openmodule', { MDID: 1 })
  await menu.arrive()
  await vi.advanceTimersByTimeAsync(5000)
  // The library of the dashboard's charts may take a while.
  await vi.waitFor(() => expect(told.mock.calls).toEqual([[{ MDID: 1 }]]), 15_000)
  // Four of six: the two pages whose first load failed are still absent. The single menu request
  // shows that the early tap did not start another.
  expect([loaded().length, sentTo('SYS_GETUSERMENU').length]).toEqual([4, 1])
  // What the network withheld is fetched again: a tab when it is tapped, and what stays hidden by itself.
  main.fire('switchsubpage', { btnsubname: 'btnTSQ' })
  // `loaded` keeps the order of the tabs, not that of loading, so the feed shows up at index 3,
  // ahead of `main-my`.
  await vi.waitFor(() => expect(loaded()[3]).toBe('html/sys/tongshiquan'))
  await vi.advanceTimersByTimeAsync(10_000)
  await vi.waitFor(() => expect([loaded().at(-1), toasts()]).toEqual(['main-task', []]))
})

test('two parameters decide on the platform’s button and the feed', async () => {
  answer('PUB_ROLECSBYID', answered({ OQ00000760: 'javascript:alert(1)', OQ00000865: 'N' }))
  // The mock keeps a real window from opening and records whether the `javascript:` value was
  // passed on.
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  const main = await visit('main')
  expect(main.find('#btnTSQ').style.display).toBe('none')
  await main.tapOn('#btnTYPT')
  expect(open).not.toBeCalled()
})

/** A message as the push service brings it; Apple's own notices carry `aps`. */
const message = (head: object, content: object = {}, aps = false) => {
  // The payload is JSON text of a pair, head and content. Members of `head` replace the defaults,
  // and one given as `undefined` vanishes from the text, which is how a test sends a message
  // without a title.
  const payload = JSON.stringify([{ PUSHTYPE: 'N', MSGTYPE: '1010', MSGID: '25', TITLE: '新消息', ...head }, content])
  return aps ? { aps: {}, payload: { payload } } : { payload }
}

// `NAMED` shows how a path comes from the definition: "CG/view.html" becomes "html/CG/view".
// `constructor` is a name that plain objects inherit, so a careless lookup in a table of pages
// would find something for it. Type 1030 opens no page and goes to the message tab instead.
test.each([
  ['1010', 'ZWT_SOSQ', 'html/SO/SO_SO/soview'],
  ['1010', 'ZWT_KHYXSJ', 'html/SO/SO_KHYXSJ/khyxview'],
  ['1010', 'GG_GGFB', 'html/oa/ggfbview'],
  ['1010', 'SP_TYSP', 'html/oa/tyspview'],
  ['1010', 'ZWT_SOBG', 'html/SO/SO_SOBG/sobgview'],
  ['1010', 'FY_BXD', 'html/ER/ER_FYBXWH/feiyongbaoxiaoview'],
  ['1010', 'DC_GCD', 'html/DC/DC_GCD/gcdview'],
  ['1010', 'NAMED', 'html/CG/view'],
  ['1010', 'constructor', 'html/wf/wfview'],
  ['1010', 'EMPTY', 'html/wf/wfview'],
  ['1010', 'REFUSED', 'html/wf/wfview'],
  ['1010', 'UNREACHABLE', 'html/wf/wfview'],
  ['1020', '', 'html/oa/dzggview'],
  ['1030', '', 'main'],
])('a pushed message of type %s for "%s" opens %s', async (MSGTYPE, WFID, path) => {
  const main = await visit('main')
  const calls = callsOf(main.window.children[0])
  // The real function must be taken before the spy is set; read inside the mock, `network.send`
  // would be the mock itself and call itself without end.
  const send = network.send
  vi.spyOn(network, 'send').mockImplementation((request) =>
    String((request.body as URLSearchParams).get('APIPARAM')).includes('UNREACHABLE') ? Promise.reject(new Error('off')) : send(request),
  )
  answer('WF_GETWFDEF', ({ WFID }) =>
    WFID === 'REFUSED' ? refused('没有定义') : answered({ MURLBZ: 'Y', MURL: WFID === 'NAMED' ? 'CG/view.html' : '' }),
  )
  push.deliver('receive', message({ MSGTYPE }, { WFID, WFINST: '7' }))
  await settle()
  await expect.poll(() => onTop().path).toBe(path)
  expect(calls).toEqual([['GetUnReadPushMsgTypeList'], ...(path === 'main' ? [['OpenHintMsg', MSGTYPE]] : [])])
  if (path !== 'main') expect([onTop().id, onTop().extras]).toEqual([path, { WFID, WFINST: '7' }])
})

test('pushed pages wait while the user fills in a form or logs in, and then each has its turn', async () => {
  await visit('main')
  vi.useFakeTimers({ shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
  // Each call lets three seconds pass and then lists the `GGID` of the open windows from the
  // bottom up. Windows without one add nothing.
  const pushed = async () => {
    await vi.advanceTimersByTimeAsync(3000)
    await settle()
    return stack.flatMap(({ extras }) => extras.GGID ?? [])
  }
  const form = await visit('html/sys/changepwd')
  const [first, second] = form.element.querySelectorAll('input')
  first.focus()
  for (const GGID of ['1', '2']) push.deliver('receive', message({ MSGTYPE: '1020' }, { GGID }))
  expect(await pushed()).toEqual([])
  first.blur()
  // Moving from one field to the next leaves none focused for 200 ms. That gap must not let a page
  // in.
  await vi.advanceTimersByTimeAsync(200)
  second.focus()
  expect(await pushed()).toEqual([])

  second.blur()
  // No field has the focus now, so it is the picker that holds the pages back. Once it closes, the
  // change noted on the form below does so.
  const picker = await visit('html/pub/selBM')
  expect(await pushed()).toEqual([])
  noteChange(form.window)
  expect(await pushed()).toEqual([])
  picker.window.close()
  expect(await pushed()).toEqual([])
  // Focus, an unsaved change and a toast are all present here, and the tapped notice still opens
  // at once. The two that came by themselves go on waiting.
  first.focus()
  toast('保存成功！', 4000)
  push.deliver('click', message({ MSGTYPE: '1020' }, { GGID: '3' }))
  expect(await pushed()).toEqual(['3'])
  onTop().close()
  expect(await pushed()).toEqual([])
  form.window.close()
  // The toast lasts four seconds and the round three, so it is still up at the check. By the next
  // check it has gone, and the login page is what holds the messages.
  toast('保存成功！', 4000)
  expect(await pushed()).toEqual([])
  const login = await visit('login')
  expect(await pushed()).toEqual([])
  login.window.close()
  // Two rounds pass before both pages are expected, and they must lie in the order in which they
  // were delivered.
  await pushed()
  expect(await pushed()).toEqual(['1', '2'])

  toast('提交成功！', 4000)
  push.deliver('receive', message({ MSGTYPE: '1020' }, { GGID: '4' }))
  expect(await pushed()).toEqual(['1', '2'])
  expect(await pushed()).toEqual(['1', '2', '4'])
})

test('the saved editor below the view of a new document holds up neither its news nor others', async () => {
  const server = logIn('INSTALL')
  await visit('main')
  const task = openWindow('html/CC/CC_WGJSD/wgjsdlist', {}, { id: 'mygcdview' })!
  await settle()
  openWindow('html/CC/CC_WGJSD/wgjsdedit', { RWDID: 'RW260046' }, { opener: task })
  const editor = await top()
  // Without this mark the editor would have no change to hold anything up, and the test would
  // prove nothing about saving.
  noteChange(editor.window)
  await editor.tap('保存')
  const view = onTop()
  expect(view.path).toBe('html/CC/CC_WGJSD/wgjsdview')
  // The new document's own keys are read from the server's table, so that the message is about the
  // very view on top.
  const { VFJSD_OFID: WFID, VFJSD_OFINST: WFINST } = server.table('VFJSD')[0]
  const before = sentTo('CC_WGJSD_VIEW').length
  push.deliver('receive', message({}, { WFID, WFINST }))
  await expect.poll(() => sentTo('CC_WGJSD_VIEW').length).toBe(before + 1)
  // Even when the definition names a different page, the open view must fetch its data again and
  // stay on top.
  answer('WF_GETWFDEF', answered({ MURLBZ: 'Y', MURL: 'another/edition/view' }))
  push.deliver('receive', message({}, { WFID, WFINST }))
  await expect.poll(() => sentTo('CC_WGJSD_VIEW').length).toBe(before + 2)
  expect(onTop()).toBe(view)
  push.deliver('receive', message({}, { WFID: 'B', WFINST: '2' }))
  await expect.poll(() => onTop().extras.WFINST).toBe('2')
})

test('a tap on one order does nothing on another that comes by itself in that moment', async () => {
  // The listeners sit on the window and are not removed, so tests further down in this file run
  // with them too.
  catchDoubleTaps()
  await visit('main')
  await visit('html/wf/wfview', { WFID: 'A', WFINST: '1' })
  push.deliver('receive', message({}, { WFID: 'B', WFINST: '2' }))
  await expect.poll(() => onTop().extras.WFINST).toBe('2')
  async function tapBack(clientX = 0) {
    const arrow = onTop().element!.querySelector('.header-back')!
    arrow.dispatchEvent(new PointerEvent('pointerdown', { pointerType: 'touch', clientX, bubbles: true }))
    arrow.dispatchEvent(new MouseEvent('click', { detail: 1, bubbles: true }))
    await settle()
    return onTop().extras.WFINST
  }
  // The page has only just come by itself, and taps in its first second are dropped. After the
  // wait the same tap goes back to order 1.
  expect(await tapBack()).toBe('2')
  await new Promise((resolve) => setTimeout(resolve, 1000))
  expect(await tapBack()).toBe('1')

  // Whoever taps a notice wants its page.
  push.deliver('click', message({}, { WFID: 'C', WFINST: '3' }))
  await settle()
  expect(onTop().extras.WFINST).toBe('3')
  // The tap lands 100 pixels away. Within 30 pixels of the previous one, so soon after a new page
  // has come up, it would count as a repeat and be dropped.
  expect(await tapBack(100)).toBe('1')
})

test('messages that open nothing: told to the message tab, unless they are switched off or unreadable', async () => {
  const main = await visit('main')
  const calls = callsOf(main.window.children[0])
  const counts = ['GetUnReadPushMsgTypeList']
  push.deliver('receive', message({ PUSHTYPE: 'T', TITLE: undefined }, { A: 1 }))
  // The text stands in for the missing title, and the content is passed on as an object.
  expect(calls.splice(0)).toEqual([counts, ['refreshMsgBadge', '1010', true, true, '25', '有新的消息', { A: 1 }]])

  setUser({ checkupdate: 'Y' })
  push.deliver('receive', message({ PUSHTYPE: 'T', MSGTYPE: '9997' }))
  // These are no payload, text that is not JSON, an object in place of the pair, and a pair
  // without members. With the two messages around them they make the six calls below.
  for (const payload of [undefined, 'NO', '{}', '[]']) push.deliver('receive', { payload })
  store.setItem('tavomsgswitch', 'false')
  push.deliver('receive', message({ PUSHTYPE: 'T' }))
  expect(calls).toEqual(Array(6).fill(counts))
  expect([onTop().path, sentTo('SYS_APPUPDATE')]).toEqual(['main', []])
})

test('a message of type "9997" asks for an update', async () => {
  setUser({ checkupdate: 'Y' })
  await visit('main')
  push.deliver('receive', message({ PUSHTYPE: 'T', MSGTYPE: '9997' }))
  await vi.waitFor(() => expect(sentTo('SYS_APPUPDATE')).toHaveLength(2))
})

test('a notice of Apple’s system counts once, opens its page when tapped, and leaves few marks behind', async () => {
  const main = await visit('main')
  const calls = callsOf(main.window.children[0])
  const refreshed = () => calls.splice(0).filter(([operation]) => operation === 'refreshMsgBadge').length
  // The numbers are sorted as numbers, since as text 105 would come before 75.
  const marks = () =>
    Object.keys(localStorage)
      .flatMap((key) => /tavomsgaps_SALES_1010_(\d+)/.exec(key)?.[1] ?? [])
      .map(Number)
      .sort((a, b) => a - b)
  for (let id = 1; id <= 99; id++) store.setItem(`tavomsgaps_SALES_1010_${id}`, '1')
  // A message whose mark exists is not counted again, so number 25 has to be free for the first
  // delivery to count.
  store.removeItem('tavomsgaps_SALES_1010_25')

  push.deliver('click', message({ PUSHTYPE: 'T' }, { WFID: 'ZWT_SOSQ' }, true))
  await settle()
  expect([refreshed(), onTop().path]).toEqual([1, 'html/SO/SO_SO/soview'])
  push.deliver('receive', message({ PUSHTYPE: 'T' }, {}, true))
  expect(refreshed()).toBe(0)
  // Number 25 has cleared 15 to 24 and set its own mark; 1 to 14 and 26 are untouched.
  expect(marks().filter((id) => id < 27)).toEqual([...Array(14).keys()].map((id) => id + 1).concat(25, 26))
  expect(store.getItem('tavomsgapsindex_SALES_1010')).toBe('25')

  push.deliver('receive', message({ PUSHTYPE: 'T', MSGID: '105' }, {}, true))
  // Number 105 clears what was left from 25 to 74, so 75 to 99 remain beside the new mark.
  expect(marks().filter((id) => id > 14)).toEqual([...Array(25).keys()].map((id) => id + 75).concat(105))
})
