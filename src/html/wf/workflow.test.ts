/*
 * Follows workflow documents through views, lists and action pages, mostly against the test
 * server's real workflow and partly with scripted replies. A view asks the server for the user's
 * rights, its menu offers what they allow, and an action page sends the decision. Many tests
 * change server data behind an open page, to see that nobody acts on stale content and that the
 * lists below are renewed. Helpers switch the user, script the rights and open action pages with a
 * sample step.
 */
import { afterEach, expect, test, vi } from 'vitest'
import type { Application, Row } from '../../../server/app'
import { relayNotice } from '../../../server/modules/workflow'
import { act, end, type Task } from '../../../server/workflow'
import { shownDialogs } from '@/platform/dialogs'
import { network } from '@/platform/http'
import { stack } from '@/platform/windows'
import { getCurUser, saveCurUser } from '@/logic/records'
import {
  answer,
  answered,
  childOf,
  choose,
  lastSentTo,
  logIn,
  pickFrom,
  refused,
  sentTo,
  settle,
  toasts,
  top,
  Visit,
  visit,
} from '../../testing/client'

// Undoes the spy on the network and the clock that one test sets, which would otherwise leak into
// the tests after it.
afterEach(() => {
  vi.restoreAllMocks()
  vi.useRealTimers()
})

/** Another user takes the phone; the server stays. */
function takeOver(server: Application, userid: string) {
  ;[...stack].forEach((window) => window.close())
  // The new session's token and key go into the stored user, since requests carry on with what is
  // stored there; its other settings are kept.
  const { token, key } = server.login(userid, userid)
  saveCurUser({ ...getCurUser(), userid, username: server.find('USERS', 'USRID', userid)!.USRNAME, usertokenid: token, mackey: key })
}
/**
 * The buttons of the topmost dialog, or undefined when none is open.
 */
const sheet = () => shownDialogs.dialogs.at(-1)?.buttons
/**
 * Returns whatever window is on top afterwards, which is the view itself when the action opens no
 * page.
 */
async function more(view: Visit, caption: string) {
  await view.tapOn('#btnMORE')
  await choose(caption)
  return top()
}
/**
 * Replaces the reply about rights until it is set again: "CanHandle CanSuspend" grants these two.
 * The first argument names the document's own view and stays empty when it has none.
 */
const host = (YWVIEWURL = '', rights = '') =>
  answer('WF_GETWFMENURIGHT', answered({ YWVIEWURL, ...Object.fromEntries(rights.split(' ').map((right) => [right, true])) }))

test('a document is submitted, returned with an opinion, submitted again and approved to the end', async () => {
  const server = logIn('SALES')
  const draft = server.table('WFTASK').find(({ title }) => title === '用印申请：湖畔天城安装委托书')!
  const keys = { WFID: 'XZ_YYSQ', WFINST: draft.instance }
  // Asks the server directly, past the client, and keeps the names of the members that are exactly
  // true.
  const granted = (user: string) => {
    const caller = { user: server.find('USERS', 'USRID', user)!, clientId: '', files: [] }
    const [rights] = server.run('WF_GETWFMENURIGHT', keys, caller)
    return Object.keys(rights).filter((right) => rights[right] === true)
  }
  // Reads the number behind the process in the user's list, or 0 when the process isn't listed. It
  // switches the user, which closes all windows.
  const waiting = async (user: string) => {
    takeOver(server, user)
    const list = childOf(await visit('html/wf/wflist'))
    return Number(/用印申请\[(\d+)条\]/.exec(list.text)?.[1] ?? 0)
  }
  /** Opens the task as a user and one of its action pages. */
  const begin = async (user: string, caption: string) => {
    takeOver(server, user)
    return more(await visit('html/wf/wfview', keys), caption)
  }
  // In the order of the server's reply, because toEqual compares arrays by position.
  const writing = ['CanSubmit', 'CanTrace', 'CanEdit', 'CanDelete']
  const approving = ['CanSubmit', 'CanTrace', 'CanReturn', 'CanReject', 'CanDeliver']
  const pushes: Row[][] = []
  server.listen('MANAGER', (payload) => pushes.push(JSON.parse(payload)))

  // Other tasks of the same process may wait already, so later counts are compared with this one.
  const before = await waiting('MANAGER')
  expect([granted('SALES'), granted('MANAGER'), granted('GUEST')]).toEqual([writing, ['CanTrace'], []])

  await (await begin('SALES', '提交')).tap('提交')
  // The action page has closed itself and left the view alone on the stack.
  expect(stack.map(({ path }) => path)).toEqual(['html/wf/wfview'])
  expect((await top()).text).toContain('部门经理审批')
  // One push to the next handler, made of the notice and the keys that lead to the document.
  expect(pushes).toEqual([[expect.objectContaining({ PUSHTYPE: 'N', MSGTYPE: '1010' }), keys]])
  expect(await waiting('MANAGER')).toBe(before + 1)
  // The sender can pull the document back as long as the next handler hasn't acted; later in this
  // test only tracing is left to him.
  expect([granted('SALES'), granted('MANAGER')]).toEqual([['CanPullback', 'CanTrace'], approving])

  const back = await begin('MANAGER', '退回')
  await back.tap('退回')
  // Returning needs an opinion, and the page stays open so that it can be added.
  expect(toasts()).toEqual(['要求填写处理意见！'])
  await back.type('OPTION', ' 请补充委托人身份证 ')
  await back.tap('退回')
  expect(toasts()).toEqual(['退回成功！'])
  // The returned task no longer waits for the manager, while its writer has all the first rights
  // again.
  expect(await waiting('MANAGER')).toBe(before)
  expect(granted('SALES')).toEqual(writing)

  await (await begin('SALES', '提交')).tap('提交')
  const approval = await begin('MANAGER', '提交')
  await approval.tapOn('[data-field=NEXTWPID] button')
  const steps = await top()
  // Counts from 0, so this takes the second step. Its handler has to follow into the form, as the
  // next expectation shows.
  await steps.tick(1)
  await steps.tap('完成')
  expect([approval.value('NEXTWPID'), approval.value('WFAWAITERLIST')]).toEqual(['总经理审批', '王建国'])
  await approval.tap('提交')
  expect(granted('BOSS')).toEqual(approving)
  await (await begin('BOSS', '提交')).tap('提交')
  expect([granted('SALES'), granted('MANAGER'), granted('BOSS')]).toEqual([['CanTrace'], ['CanTrace'], ['CanTrace']])

  takeOver(server, 'SALES')
  const trace = await visit('html/wf/wftracelist', keys)
  // Cuts handler, result and opinion out of each card by the captions around them; 无 stands for no
  // opinion.
  const results = [...trace.element.querySelectorAll('.card')].map((card) =>
    /处理人(.*?)处理结果(.*?)待处理人.*处理意见(.*?)任务/.exec(card.textContent!)!.slice(1),
  )
  expect(results).toEqual([
    ['张伟', '提交', '无'],
    ['李敏', '退回', '请补充委托人身份证'],
    ['张伟', '提交', '无'],
    ['李敏', '提交', '无'],
    ['王建国', '提交', '无'],
  ])
})

/** A sales order's task, as any page may open it. */
const orderKeys = (server: Application) => ({ WFID: 'ZWT_SOSQ', WFINST: server.table('SO')[0].SO_WFINST })

test('the bar follows its document to another instance', async () => {
  const server = logIn('BOSS')
  const [order, other] = server.table('SO')
  const view = await visit('html/SO/SO_SO/soview', { sSOID: order.SO_SOID })
  // The view's next reading of the same order names another instance. The bar has to ask for the
  // rights of that one and hand it to the attachments, as the old instance would show a foreign
  // document's files.
  answer('SO_SO_VIEW', answered({ ...order, SO_WFINST: other.SO_WFINST }))
  view.window.fire('refresh1')
  await settle()
  await view.tapOn('#btnMORE')
  await choose('附件')
  expect([sentTo('WF_GETWFMENURIGHT').at(-1)!.WFINST, (await top()).window.extras.WFINST]).toEqual([other.SO_WFINST, other.SO_WFINST])
})

test('a document that lies open twice, as each notice opens it, is renewed below too', async () => {
  const server = logIn('BOSS')
  const [order] = server.table('SO')
  const keys = orderKeys(server)
  // The awaits run one after the other, so the windows are stacked in this order and the first
  // lies at the bottom.
  const [below, other, above] = [
    await visit('html/SO/SO_SO/soview', keys),
    await visit('html/wf/wfview', keys),
    await visit('html/SO/SO_SO/soview', keys),
  ]
  // Changed on the server only; just the topmost window gets the event, and the equal one below
  // has to follow.
  order.U_SO_KHMC = '后来更正'
  above.window.fire('pagereload')
  await settle()
  expect(below.text).toContain('后来更正')
  // Same document but another page, so it isn't renewed along with them.
  expect(other.window.revision.value).toBe(0)
})

test('the bar offers what the server grants', async () => {
  const keys = orderKeys(logIn('BOSS'))
  const every = 'CanHandle CanSuspend CanSubmit CanReturn CanReject CanDeliver CanPullback CanTrace'
  // Each case holds the page, the document's own view, the rights and the expected menu in its
  // order. The generic view links to the document's view when there is one, a document's view
  // links back to the generic one, and attachments need no right.
  const cases: [page: string, view: string, rights: string, entries: string[]][] = [
    ['html/wf/wfview', 'SO/SO_SO/soview', '', ['功能详情', '附件']],
    ['html/wf/wfview', '', every, ['我来处理', '暂不处理', '提交', '退回', '否决', '转交', '撤回', '日志查看', '附件']],
    ['html/SO/SO_SO/soview', 'SO/SO_SO/soview', 'CanTrace', ['日志查看', '审批详情', '附件']],
  ]
  for (const [page, view, rights, entries] of cases) {
    host(view, rights)
    const visited = await visit(page, keys)
    await visited.tapOn('#btnMORE')
    expect(sheet()).toEqual(entries)
    await choose('取消')
    visited.window.close()
  }

  // With the right to pull back alone, the buttons for log and submission answer with a message
  // instead of a page.
  host('', 'CanPullback')
  const view = await visit('html/wf/wfview', keys)
  for (const [button, text] of [
    ['#btnWFLOG', '当前用户没有日志查看权限！'],
    ['#btnSUBMIT', '当前用户没有提交权限！'],
  ]) {
    await view.tapOn(button)
    expect(toasts()).toEqual([text])
  }
  // The right is there, but the server refuses when the action begins, so no page may open on top
  // of the view.
  answer('WF_WFHANDLERINIT', refused('单据已被锁定'))
  await view.tapOn('#btnPULLBACK')
  expect(toasts()).toEqual(['单据已被锁定'])
  expect(stack).toHaveLength(1)
})

test('taking a task over acts at once, and the page shows what became of it', async () => {
  const keys = orderKeys(logIn('BOSS'))
  host('', 'CanHandle')
  // Changes the rights at the moment when the task is taken over, so only a view that asks for
  // them again can show the new menu.
  answer('WF_WFHANDLERINIT', () => (host('', 'CanSuspend'), answered()))
  const view = await visit('html/wf/wfview', keys)
  await more(view, '我来处理')
  // The list has one entry: the action is sent without a page for confirmation, and just once.
  expect(sentTo('WF_WFHANDLERINIT')).toEqual([{ WFLX: 'myhande', ...keys }])
  expect(toasts()).toEqual(['操作成功！'])
  await view.tapOn('#btnMORE')
  expect(sheet()).toEqual(['暂不处理', '附件'])
})

test('a task that is set aside leaves the list of those that wait', async () => {
  const server = logIn('MANAGER')
  const { process: WFID, instance: WFINST } = server
    .table('WFTASK')
    .find(({ process, awaiters }) => process === 'ZWT_SOSQ' && awaiters.includes('MANAGER'))!
  host('SO/SO_SO/soview', 'CanSuspend')
  // The handlers below read the variable at each request, so emptying it acts like the server
  // dropping the task.
  let waiting = [{ WFID, WFINST, TITLE: '甲' }]
  answer('WF_GETWFSWLIST', () => answered({ tWFSWListInfo: waiting }))
  answer('WF_WFHANDLERINIT', () => ((waiting = []), answered()))
  const tasks = childOf(await visit('html/wf/wflist2', { WFID, SWLX: 'W' }))
  await tasks.tapOn('.card')
  const order = await top()
  await more(order, '暂不处理')
  // The list was not on top when the task was set aside, and must be right once the user is back.
  await order.back()
  expect(tasks.element.querySelector('.card')).toBeNull()
})

test('only other rights count as a change, not what else their reply says', async () => {
  const keys = orderKeys(logIn('BOSS'))
  let asked = 0
  // Each reply has another time, 10:00:00 and then 10:00:01, while the rights stay equal.
  // Comparing whole replies would stop the user with a notice of a change.
  answer('WF_GETWFMENURIGHT', () => answered({ CanTrace: true, ZXSJ: `10:00:0${asked++}` }))
  const view = await visit('html/wf/wfview', keys)
  await view.tapOn('#btnWFLOG')
  expect((await top()).window.path).toBe('html/wf/wftracelist')
})

test('an approver decides on what he has seen', async () => {
  const server = logIn('MANAGER')
  const task = server.table('WFTASK').find((task) => task.process === 'ZWT_SOSQ' && task.awaiters.includes('MANAGER'))!
  const order = server.table('SO').find(({ SO_WFINST }) => SO_WFINST === task.instance)!
  // A server may tell the time with the rights.
  let time = 0
  answer('WF_GETWFMENURIGHT', () => answered({ CanSubmit: true, TIME: ++time }))
  const view = await visit('html/SO/SO_SO/soview', { WFID: task.process, WFINST: task.instance })
  // A price changes while the approver has the order open, without any event that would tell the
  // view.
  Object.assign(
    server.table('SOMX').find(({ SOMX_SOID }) => SOMX_SOID === order.SO_SOID)!,
    { SOMX_JG: '777', SOMX_JE: '777.00' },
  )
  // When the order can't be read again, nobody knows whether it changed, so the submission must
  // not open.
  answer('SO_SO_VIEW', refused('系统繁忙'))
  await view.tapOn('#btnSUBMIT')
  expect([toasts(), (await top()).window]).toEqual([['系统繁忙'], view.window])
  // Returning undefined gives the request back to the server's own reply.
  answer('SO_SO_VIEW', () => undefined)
  const notice = '单据内容已改变，请核对后再操作！'
  // One tap on the button: the messages that it caused and the page on top after it.
  async function submit() {
    await view.tapOn('#btnSUBMIT')
    return [toasts(), (await top()).window.id]
  }
  // The first tap finds the new price and stops. The remark changed after that stops the next one
  // too, and only a tap without a change in between gets through.
  expect(await submit()).toEqual([[notice], 'soview'])
  order.SO_BZ = '核对时又改了'
  expect(await submit()).toEqual([[notice], 'soview'])
  expect(await submit()).toEqual([[], 'wfsubmit'])
  await (await top()).back()

  // A server whose replies always differ stops nobody for good.
  const attempts = []
  // The order changes before each tap. Two taps in a row are stopped and the third goes through
  // although the content differs again, which keeps a restless server from blocking approval.
  for (const remark of ['甲', '乙', '丙']) {
    order.SO_BZ = remark
    attempts.push((await submit())[1])
  }
  expect(attempts).toEqual(['soview', 'soview', 'wfsubmit'])
})

test('an editor starts from what is stored, however long the page has been open', async () => {
  const server = logIn('FINANCE')
  // Looks for a receipt in state "N" whose task waits for this user; the optional access covers
  // receipts that have no task.
  const receipt = server.table('XSSKZB').find(({ XSSKZB_ZT, XSSKZB_OFINST }) => {
    const task = server.find('WFTASK', 'instance', XSSKZB_OFINST)
    return XSSKZB_ZT === 'N' && task?.awaiters.includes('FINANCE')
  })!
  const view = await visit('html/SC/SC_XSSKZB/xsskzbview', { WFID: 'SC_XSSKZB', WFINST: receipt.XSSKZB_OFINST })
  // Written after the view has loaded, so an editor filled from the view's own data would lack it.
  receipt.XSSKZB_BZ = '出纳已核对'
  expect((await view.run('编辑')).value('BZ')).toBe('出纳已核对')
})

test('a document that its writer has deleted leaves the list of those who await it', async () => {
  const server = logIn('BOSS')
  const tasks = server.table('WFTASK')
  const task = tasks.find(({ process, awaiters }) => process === 'ZWT_SOBG' && awaiters.includes('BOSS'))!
  const list = childOf(await visit('html/wf/wflist2', { WFID: task.process, SWLX: 'W' }))
  ;[...list.element.querySelectorAll<HTMLElement>('.card')].find(({ textContent }) => textContent!.includes(task.title))!.click()
  const view = await top()
  // Removes the task from the server while its view is open, as a deletion by the writer would.
  tasks.splice(tasks.indexOf(task), 1)
  // The tap is how the view learns that the task is gone; going back then has to renew the list.
  await view.tapOn('#btnSUBMIT')
  await view.back()
  expect(list.text).not.toContain(task.title)
})

test.each(['before the tap', 'after it'])('whoever acts %s of a colleague leaves him a true page and list', async (moment) => {
  const server = logIn('BOSS')
  const both = ['MANAGER', 'BOSS']
  // The task must wait for both users, so that one can act while the other has it open.
  const task = server.table('WFTASK').find(({ process, awaiters }) => process === 'ZWT_SOBG' && both.every((id) => awaiters.includes(id)))!
  const list = childOf(await visit('html/wf/wflist2', { WFID: task.process, SWLX: 'W' }))
  // Searched anew at each call, since the list may have been rendered again in the meantime.
  const card = () => [...list.element.querySelectorAll<HTMLElement>('.card')].find(({ textContent }) => textContent!.includes(task.title))
  card()!.click()
  const view = await top()
  // Acts on the server as the colleague and sends the document to its end, so nothing is left for
  // the user to decide.
  const overtake = () => act(server, task as Task, server.user('MANAGER'), 'submit', { to: end })
  if (moment === 'before the tap') overtake()
  await view.tapOn('#btnSUBMIT')
  // Here the action page is already open when the colleague acts, so the change shows only once
  // the decision is sent.
  if (moment === 'after it') {
    overtake()
    const page = await top()
    await page.tap('提交')
    await page.back()
  } else expect(toasts()).toEqual(['流程状态已改变，请核对后再操作！'])
  // The view has to lose the right in both cases, whether it learned of the change itself or
  // through the action page.
  expect(view.find('#btnSUBMIT').className).toContain('refused')
  await view.back()
  expect(card()).toBeUndefined()
})

/**
 * A sample of what an action page gets. Mode 2 is chosen beforehand, 0 is merely offered and 3
 * can't be taken out. The id 12 is part of 112, so a comparison of text pieces would mix the two
 * up.
 */
const step = {
  WPID: '2',
  WPNAME: '经理审批',
  WFNAME: '采购申请',
  NextWPList: [
    { WPID: '3', WPNAME: '总经理审批' },
    { WPID: 'ZZZZ', WPNAME: '结束' },
  ],
  WFAWAITERList: [
    { ID: '12', NAME: '王一', SELMODE: 2 },
    { ID: '112', NAME: '王二', SELMODE: 0 },
    { ID: '7', NAME: '王三', SELMODE: 3 },
  ],
}
/**
 * SUCCESSDATA is merged by itself and last, so that a test can replace one list of the sample step
 * and keep the rest.
 */
const open = (page: string, extras: Row = {}) =>
  visit(`html/wf/${page}`, {
    WFID: 'CG_CGSQ',
    WFINST: '9',
    PATH: '',
    FILENAME: 'wfview',
    NAME: '审批',
    ...extras,
    SUCCESSDATA: { ...step, ...extras.SUCCESSDATA },
  })

test('each action sends its own step and handlers', async () => {
  logIn()
  // A refusal keeps the page open, and the request can still be inspected.
  answer('WF_QRWFHANDLER', refused('单据已被锁定'))
  // Delivering keeps the present step 2 and only changes the handlers, rejecting sends neither
  // step nor handlers, and pulling back sends a step alone. The ids stand between commas at both
  // ends, and 112 is missing because it was only offered.
  const cases: [page: string, next: string, handlers: string][] = [
    ['submit', '3', ',12,7,'],
    ['return', '3', ',12,7,'],
    ['deliver', '2', ',12,7,'],
    ['reject', '', ''],
    ['pullback', '3', ''],
  ]
  for (const [action, NEXTWPID, WFAWAITERLIST] of cases) {
    const page = await open(`wf${action}`)
    // One tap must not leave out a handler on whom the server insists.
    expect(page.element.querySelector('.field-clear')).toBeNull()
    await page.tapOn(`#btn${action.toUpperCase()}`)
    expect(lastSentTo('WF_QRWFHANDLER')).toEqual({ WFLX: action, WFID: 'CG_CGSQ', WFINST: '9', NEXTWPID, WFAWAITERLIST, OPTION: '' })
    expect(toasts()).toEqual(['处理失败:单据已被锁定'])
    page.window.close()
  }
  // Without a step to go back to, the page reports it by itself.
  await (await open('wfpullback', { SUCCESSDATA: { NextWPList: [] } })).tap('撤回')
  expect(toasts()).toEqual(['撤回上步流程状态不允许为空！'])
})

test('more than 30 handlers are warned of, and all are sent', async () => {
  logIn()
  answer('WF_QRWFHANDLER', answered())
  // One more than the 30 that the page regards as the maximum; the warning doesn't stop the
  // action.
  const WFAWAITERList = Array.from({ length: 31 }, (_, index) => ({ ID: `U${index}`, NAME: '王', SELMODE: 2 }))
  await (await open('wfdeliver', { SUCCESSDATA: { WFAWAITERList } })).tap('转交')
  expect(shownDialogs.toasts.map(({ text }) => text)).toEqual(['当前已有31个待处理人，超过最大控制数30！', '转交成功！'])
  // 31 ids with a comma at both ends split into 33 parts, the first and last of them empty.
  expect(sentTo('WF_QRWFHANDLER')[0].WFAWAITERLIST.split(',')).toHaveLength(33)
})

// Both cases tick the second step, whose handlers can't be read. Returning falls back to step 3
// with its handlers, while submitting to the end needs no handlers and keeps the choice.
test.each([
  ['return', { NEXTWPID: '3', WFAWAITERLIST: ',12,7,' }],
  ['submit', { NEXTWPID: 'ZZZZ', WFAWAITERLIST: '' }],
])('%s: a step whose handlers can’t be read isn’t chosen, unless it needs none', async (action, sent) => {
  logIn()
  answer('WF_WFNEXTWPCHANGE', refused('无法读取'))
  // Another process than the sample's, because a purchase request that ends asks for a sales order
  // as well.
  const page = await open(`wf${action}`, { WFID: 'ZWT_SOSQ' })
  await page.tapOn('[data-field=NEXTWPID] button')
  const steps = await top()
  await steps.tick(1)
  await steps.tap('完成')
  expect(toasts()).toEqual(['获取数据失败:无法读取'])
  await page.tapOn(`#btn${action.toUpperCase()}`)
  expect(sentTo('WF_QRWFHANDLER')).toMatchObject([sent])
})

test('the log shows what could be read, and asks again when nothing could', async () => {
  const keys = orderKeys(logIn('BOSS'))
  answer('WF_GETDBSWVIEW', refused('服务器忙'))
  // With both requests refused there is nothing to show, and the page offers a button to ask
  // again.
  answer('WF_GETWFTRACELIST', refused('服务器忙'))
  const log = await visit('html/wf/wftracelist', keys)
  // Only the trace recovers. Its cards must appear although the summary is still refused, so one
  // failure doesn't hide the other part.
  answer('WF_GETWFTRACELIST', () => undefined)
  await log.tapOn('.body button')
  expect(log.element.querySelector('.card')).toBeTruthy()
  expect(log.text).not.toContain('概要信息')
})

test('handlers are ticked by their whole id, and some for good', async () => {
  logIn()
  // The default 112 must not tick 12 as well.
  const extras = { sReEvent: 'selwfusers', DEFAULTUSERIDS: ['112'], AWAITERLIST: step.WFAWAITERList }
  const chosen = await pickFrom('html/wf/wfselusers', extras, async (picker) => {
    const ticks = [...picker.element.querySelectorAll<HTMLInputElement>('.tick')]
    // Pairs of ticked and locked in the order of the list: 7 is ticked by its mode, though the
    // defaults don't name it.
    expect(ticks.map(({ checked, disabled }) => [checked, disabled])).toEqual([
      [false, false],
      [true, false],
      [true, true],
    ])
    // The count includes the locked handler.
    await picker.tap('完成(2)')
  })
  expect(chosen).toMatchObject({ ID: ['112', '7'], MSG: ['王二', '王三'] })
})

test('a purchase request that ends names its sales order within the opinion', async () => {
  logIn()
  // Scripts the reply about the parameter that decides whether a sales order has to be named.
  const parameter = (reply: Parameters<typeof answer>[1]) => answer('PUB_ROLECSBYID', reply)
  const SUCCESSDATA = { NextWPList: [{ WPID: 'ZZZZ', WPNAME: '结束' }], WFAWAITERList: [] }
  const given = { SOID: '1001', KHID: 'KH1', KHMC: '李丽', KHDZ: '静安府' }
  answer('WF_QRWFHANDLER', answered())

  // While the parameter can't be read, it is unknown whether a sales order is needed, so nothing
  // is sent.
  parameter(refused('读取失败'))
  const page = await open('wfsubmit', { SUCCESSDATA })
  await page.type('OPTION', '同意')
  await page.tap('提交')
  expect(sentTo('WF_QRWFHANDLER')).toEqual([])

  // The same page asks again at the next tap and now insists on the number.
  parameter(answered({ OQ00000852: 'Y' }))
  await page.tap('提交')
  expect(toasts()).toEqual(['销售订单号不允许为空！'])
  page.window.close()

  // With PARAM the opener fills the fields, so the number needn't be typed.
  const filled = await open('wfsubmit', { SUCCESSDATA, PARAM: given })
  expect([filled.value('SOID'), filled.value('KHMC')]).toEqual(['1001', '李丽'])
  await filled.type('OPTION', '同意')
  await filled.type('BZ', '急')
  await filled.tap('提交')
  // Values other than "Y" ask for no sales order, and the opinion goes out without the extra
  // parts.
  for (const OQ00000852 of ['N', '0']) {
    parameter(answered({ OQ00000852 }))
    await (await open('wfsubmit', { SUCCESSDATA })).tap('提交')
  }
  // Opinion, order number and remark are joined by a fixed separator: 同意, 1001 and 急 make the
  // first text. The list also shows that the two earlier attempts sent nothing.
  expect(sentTo('WF_QRWFHANDLER').map(({ OPTION }) => OPTION)).toEqual(['同意∮€∮€1001∮€∮€急', '', ''])
})

test('the messenger hears of an action that has succeeded, and of no other', async () => {
  const server = logIn()
  Object.assign(server.parameters, { OQ00000566: 'Y' })
  const notices: Row[] = []
  // Taken before the spy is set; calling network.send within the mock would call the mock again
  // without end.
  const { send } = network
  vi.spyOn(network, 'send').mockImplementation(async (request) => {
    // Only the messenger's address is caught, and all other requests go the usual way.
    if (!request.url.endsWith(':7500/ERPService/dd.asmx/SendMsg')) return send(request)
    const notice = Object.fromEntries(request.body as URLSearchParams)
    notices.push(notice)
    return { status: 200, text: JSON.stringify(relayNotice(server, notice)) }
  })
  // Three handlers, of whom two are in the expected notice, so one who has no id there doesn't
  // hold up the others.
  const WFAWAITERList = ['MANAGER', 'DINGQ', 'BOSS'].map((ID) => ({ ID, NAME: ID, SELMODE: 2 }))

  answer('WF_QRWFHANDLER', refused('单据已被锁定'))
  const page = await open('wfreturn', { SUCCESSDATA: { WFAWAITERList } })
  // Months count from 0, so this is the third of February, which the notice writes as 2月3号9时5分
  // without leading zeros.
  vi.setSystemTime(new Date(2099, 1, 3, 9, 5))
  await page.tap('退回')
  expect(notices).toEqual([])
  answer('WF_QRWFHANDLER', answered())
  await page.tap('退回')
  // Lets the notice go out, as the tap may end before it has been sent.
  await settle()

  const link = 'eapp://pages/wfview/wfview?WFID=CG_CGSQ&WFINST=9&NAME=审批&GZTZ=1&PATH=wfview'
  const form = [
    { key: '', value: '流程退回' },
    { key: '上步处理人：', value: '张伟' },
    { key: '处理时间：', value: '2月3号9时5分' },
  ]
  const oa = { message_url: link, head: { bgcolor: 'FFFF9D1F', text: '流程退回' }, body: { title: '采购申请', form } }
  // Compared as text, so the order of the members within `xdata` matters too.
  const xdata = JSON.stringify({ agent_id: '1001', userid_list: 'dd-manager,dd-boss', msg: { msgtype: 'oa', oa } })
  expect(notices).toEqual([{ xdata, chooseIDs: 'dd-manager,dd-boss', appkey: 'demokey', appsecret: 'demosecret' }])
  expect(toasts()).toEqual(['钉钉通知成功'])
})

test('a task leaves the waiting ones only when its view knows that the user is done with it', async () => {
  logIn('MANAGER')
  // The manager is done when the handlers are known and he isn't among them. An empty text means
  // that nobody is left, undefined that the view doesn't know. OTHERMANAGER contains his id
  // without being it, and in the list of handled tasks the entry stays.
  const cases: [state: string, awaiters: string | undefined, stays: boolean][] = [
    ['W', 'BOSS,MANAGER', true],
    ['W', 'OTHERMANAGER', false],
    ['W', '', false],
    ['W', undefined, true],
    ['H', '', true],
  ]
  for (const [SWLX, AWAITERIDLIST, stays] of cases) {
    const [first, second] = [
      { WFID: 'T', WFINST: '5', TITLE: '甲' },
      { WFID: 'T', WFINST: '6', TITLE: '乙' },
    ]
    answer('WF_GETWFSWLIST', answered({ tWFSWListInfo: [first, second] }))
    const frame = await visit('html/wf/wflist2', { WFID: 'T', SWLX })
    // From now on the server lists only 乙, so 甲 can stay only if the list isn't loaded again.
    answer('WF_GETWFSWLIST', answered({ tWFSWListInfo: [second] }))
    childOf(frame).window.fire('wflistreload', { WFID: 'T', WFINST: '5', AWAITERIDLIST })
    await settle()
    expect([SWLX, AWAITERIDLIST, childOf(frame).text.includes('甲')]).toEqual([SWLX, AWAITERIDLIST, stays])
    frame.window.close()
  }
})

test('an order approved from the to-do list leaves it, and counts no more', async () => {
  logIn('MANAGER')
  const processes = await visit('html/wf/wflist')
  // Read from the page at each call, as the number changes without a new visit.
  const waiting = () => Number(/销售订单审批\[(\d+)条\]/.exec(processes.text)![1])
  const before = waiting()
  await childOf(processes).tap('销售订单审批')
  const tasks = await top()
  const number = /XS\d+/.exec(tasks.text)![0]
  await childOf(tasks).tap(number)
  const order = await top()
  await order.tapOn('#btnSUBMIT')
  // The step and handlers that the page has chosen beforehand are sent as they are.
  await (await top()).tapOn('#btnSUBMIT')
  await order.back()
  // Both levels have to follow on the way back: the list of tasks drops the order, and the list of
  // processes counts one less.
  expect(tasks.text).not.toContain(number)
  await tasks.back()
  expect(waiting()).toBe(before - 1)
})

test.each([
  ['XZ_YYSQ', false],
  ['ZWT_SOSQ', true],
])('a task of %s that is handled in its generic view leaves the waiting ones, and the document below follows', async (WFID, hasView) => {
  logIn('MANAGER')
  const tasks = childOf(await visit('html/wf/wflist2', { WFID, SWLX: 'W' }))
  const title = tasks.find('.card h2').textContent!.trim()
  await tasks.tapOn('.card')
  const opened = await top()
  // A process with a view of its own opens that first, and the generic view lies above it;
  // otherwise the card leads straight to the generic one.
  const view = hasView ? await more(opened, '审批详情') : opened
  await view.tapOn('#btnSUBMIT')
  await (await top()).tapOn('#btnSUBMIT')
  // With two views open, this is the lower one, which has to follow although the action began
  // above it.
  expect(opened.find('#btnSUBMIT').className).toContain('refused')
  if (hasView) await view.back()
  await opened.back()
  expect(tasks.text).not.toContain(title)
})

test("the to-do lists' tabs go by their numbers", async () => {
  logIn('MANAGER')
  const processes = await visit('html/wf/wflist')
  await processes.tap('我已处理')
  // Opened from the tab of handled tasks, so the next list has to start in the same tab.
  await childOf(processes).tapOn('.card')
  const tasks = await top()
  expect(tasks.find('[aria-selected=true]').textContent).toContain('我已处理')
  // The frame's child switches by number, and 3 leads to the request with "M".
  childOf(tasks).window.call('changeZT', 3)
  await settle()
  // Joined by operation and not by time: the first list asked for W and H, the second for H and M.
  expect([...sentTo('WF_GETNEWWFSWLIST'), ...sentTo('WF_GETWFSWLIST')].map(({ SWLX }) => SWLX)).toEqual(['W', 'H', 'H', 'M'])
})

test('steps and handlers whose ids arrive as numbers are ticked all the same', async () => {
  logIn()
  // The list has the number 7 and the default the text "7"; both are compared as text, and the
  // answer is text as well.
  const users = { DEFAULTUSERIDS: ['7'], AWAITERLIST: [{ ID: 7, NAME: '甲' }] }
  const steps = { DEFAULTWPID: '20', NEXTWPLIST: [{ WPID: 20, WPNAME: '审核' }] }
  expect(await pickFrom('html/wf/wfselusers', users, (picker) => picker.tap('完成'))).toMatchObject({ ID: ['7'] })
  // A picker for one step answers with a plain id, the one for handlers with a list.
  expect(await pickFrom('html/wf/wfselnextwp', steps, (picker) => picker.tap('完成'))).toMatchObject({ ID: '20' })
})
