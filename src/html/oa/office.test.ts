/*
 * Runs the office pages, bulletins, approvals and seal requests, against a simulated server and
 * checks requests, stored records and displayed text. A new server is made before each test with
 * MANAGER logged in; passing it to logIn again changes the user and keeps the data. Replaced
 * answers hold from the moment they are set, so their place among the steps decides which request
 * they meet.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { ask } from '@/logic/ask'
import { addIn, answer, answered, childOf, choose, lastSent, logIn, pick, refused, sentTo, toasts, top, visit } from '@/testing/client'
import { act, taskOf } from '../../../server/workflow'

let server: ReturnType<typeof logIn>
beforeEach(() => {
  server = logIn('MANAGER')
  // Every fetch yields the same small body, so pages that load stored pictures get one without a
  // network.
  vi.stubGlobal('fetch', async () => new Response('picture'))
})

const user = (id: string) => server.find('USERS', 'USRID', id)!

test('a bulletin reaches only its receivers and only once approved; their reading is recorded', async () => {
  const { frame, editor } = await addIn('html/oa/ggfblist')
  await pick(editor, 'GGLX', { ID: '01', MSG: '行政通知' })
  await editor.type('GGBT', ' 盘点 ')
  await editor.type('GGNR', '周五盘点')
  await pick(editor, 'JSBMID', { ID: '1004', MSG: '仓储部' })
  await editor.type('BLTS', '0')
  await editor.tap('保存')
  // A retention of 0 days counts as empty. The next expectation finds a single SAVEDZGG, so this
  // attempt sent nothing.
  expect(toasts()).toEqual(['保留天数 不允许为空！'])
  await editor.type('BLTS', '7')
  await editor.tap('保存')
  expect(sentTo('SAVEDZGG')).toMatchObject([{ SAVETYPE: 'ADD', GGID: '', GGLX: '01', GGBT: '盘点', JSBMID: '1004', JSRYID: '', BLTS: '7' }])
  expect(frame.text).toContain('[行政通知] 盘点未发布')

  const { DZGG_GGBH: GGID, DZGG_WFINST } = server.find('DZGG', 'DZGG_GGBT', '盘点')!
  // Logs in as the given user on the same server and turns the reply into a yes or no. The session
  // stays with that user, so a later step must log in again as whoever it needs.
  const mayRead = async (id: string) => logIn(id, server) && !!(await ask('OA_GETDZGGVIEW', { GGID, VIEWTYPE: 'VIEW' }))
  // STORE is among the receivers, yet the bulletin is still waiting for approval.
  expect(await mayRead('STORE')).toBe(false)
  // taskOf is called anew for each step, because the first submit hands the process on to BOSS,
  // who then finishes it.
  act(server, taskOf(server, DZGG_WFINST), user('MANAGER'), 'submit', { to: '0020', chosen: ['BOSS'] })
  act(server, taskOf(server, DZGG_WFINST), user('BOSS'), 'submit', { to: 'ZZZZ' })
  // Approval alone is not enough: SALES does not belong to the receiving department.
  expect(await mayRead('SALES')).toBe(false)

  logIn('STORE', server)
  const list = childOf(await visit('html/oa/dzgglist'))
  await list.tap('盘点未读')
  const view = await top()
  await view.tap('浏览记录')
  const readers = await top()
  // Texts run together without separators. No single receivers were named, one member of the
  // department has read the bulletin and one has not.
  expect(readers.text).toContain('接收部门仓储部接收人员无浏览人刘洋未浏览人吴斌')
  await readers.back()
  await view.back()
  // The row changed on returning from the view.
  expect(list.text).toContain('盘点已读')
})

test('whoever reads the unread bulletins one after the other sees them all', async () => {
  const bulletins = Array.from({ length: 15 }, (_, place) => ({ DZGG_GGBH: `G${place + 1}`, LLZT: 'N', DZGG_GGBT: `第${place + 1}号` }))
  // Only unread bulletins are paged, so reading shifts the pages. After three are read 12 remain,
  // and a plain request for page 2 would give slice(10, 20), the 14th and 15th, and miss the 11th
  // to 13th.
  answer('OA_GETDZGGLIST', ({ PAGEINDEX }) =>
    answered(...bulletins.filter(({ LLZT }) => LLZT === 'N').slice((PAGEINDEX - 1) * 10, PAGEINDEX * 10)),
  )
  // Object.assign marks the bulletin itself as read, so the next list request no longer counts it.
  answer('OA_GETDZGGVIEW', ({ GGID }) =>
    answered(
      Object.assign(
        bulletins.find(({ DZGG_GGBH }) => DZGG_GGBH === GGID)!,
        { LLZT: 'Y' },
      ),
    ),
  )
  const list = childOf(await visit('html/oa/dzgglist'))
  await list.tapOn('[data-field=unread] input')
  await list.tapOn('.panel .main')
  for (const title of ['第1号', '第2号', '第3号']) {
    await list.tap(title)
    await (await top()).back()
  }
  await list.pullUp()
  await list.pullUp()
  // Each title is paired with the result so that a failure names the bulletin. The closing 号 keeps
  // 第1号 from matching inside 第11号.
  for (const { DZGG_GGBT, LLZT } of bulletins) expect([DZGG_GGBT, list.text.includes(DZGG_GGBT)]).toEqual([DZGG_GGBT, LLZT === 'N'])
})

test('the reader’s switches are sent as the server’s codes', async () => {
  const list = childOf(await visit('html/oa/dzgglist'))
  await list.tapOn('[data-field=unread] input')
  await list.tapOn('[data-field=GGGQ] input')
  await list.tapOn('.panel .main')
  // With both switches off LLZT is A and GGGQ is N; with both on they are N and Y. Two requests in
  // all mean that the switches send nothing before the query button.
  expect(sentTo('OA_GETDZGGLIST').map(({ LLZT, GGGQ }) => LLZT + GGGQ)).toEqual(['AN', 'NY'])
})

test('a view that could not load leaves its row alone', async () => {
  const list = childOf(await visit('html/oa/ggfblist'))
  // Set after the list has loaded, so only the view is refused.
  answer('OA_GETDZGGVIEW', refused('忙'))
  await list.tap('以旧换新')
  await (await top()).back()
  expect(list.text).toContain('[产品与价格] 以旧换新活动政策未发布')
})

test('an edit sends the stored pictures again and rewrites the row; a delete drops it', async () => {
  logIn('STORE', server)
  const list = childOf(await visit('html/oa/tysplist'))
  await list.tap('打包胶带')
  await (await top()).tap('编辑')
  const editor = await top()
  await editor.type('SPBT', '')
  await editor.tap('保存')
  // The toast says 审批标题 while the label of the marked field reads 审批主题, so both texts are checked.
  expect([toasts(), editor.texts('.fault label')]).toEqual([['审批标题 不允许为空！'], ['*审批主题']])
  await editor.type('SPBT', '改领纸箱')
  answer('SAVETYSP', refused('忙'))
  await editor.tap('保存')
  // No picture was added in the editor, so image_1 can only be the stored one, sent along even
  // though the save was refused.
  expect([toasts(), lastSent()!.files]).toEqual([['保存失败:忙'], ['image_1']])
  // An answer of undefined lifts the refusal, and the same editor can save on its second attempt.
  answer('SAVETYSP', () => undefined)
  await editor.tap('保存')
  await (await top()).back()
  await list.tap('改领纸箱')
  await (await top()).tap('删除')
  await choose('删除')
  // The process instance is a number given at run time, so only its form is checked.
  expect(sentTo('OA_DELETETYSP')).toEqual([{ SPID: 'SP260009', WFID: 'SP_TYSP', WFINST: expect.stringMatching(/^\d+$/) }])
  expect(list.text).not.toContain('改领纸箱')
})

test('an editor that could not load its record saves nothing', async () => {
  answer('OA_GETTYSPVIEW', refused('忙'))
  await (await visit('html/oa/tyspedit', { SAVETYPE: 'EDIT', SPID: 'SP260009' })).tap('保存')
  // The form is blank after the refused load; saving it would overwrite the record with empty
  // values.
  expect(sentTo('SAVETYSP')).toEqual([])
})

test('the order number is asked for and sent only while the type wants one', async () => {
  // The refusal keeps the editor open, so one form can be saved again with another type.
  answer('SAVETYSP', refused('忙'))
  const editor = await visit('html/oa/tyspedit')
  await pick(editor, 'SPLX', { ID: '01', MSG: '特批', KZMC: '订单编号' })
  await editor.type('SPBT', '折扣')
  await editor.type('SPNR', '九折')
  await editor.tap('保存')
  expect(toasts()).toEqual(['订单编号 不允许为空！'])
  await pick(editor, 'KZ1', { ID: 'XS260001', MSG: 'XS260001' })
  await editor.tap('保存')
  await pick(editor, 'SPLX', { ID: '04', MSG: '用车', KZMC: '车牌号码' })
  await editor.tap('保存')
  // The attempt without an order number sent nothing. After the change to type 04 the number
  // picked before must not go along, so KZ1 is empty.
  expect(sentTo('SAVETYSP').map(({ SPLX, KZ1 }) => `${SPLX} ${KZ1}`)).toEqual(['01 XS260001', '04 '])
})

test('an edit keeps what the office has entered for the type', async () => {
  logIn('STORE', server)
  const entered = { TYSP_LXID: '04', TYSP_KZ1: '沪A12345', TYSP_KZ2: '5', TYSP_KZ3: '6' }
  // Object.assign changes the server's record in place and returns it, so stored later shows what
  // the save wrote.
  const stored = Object.assign(server.find('TYSP', 'TYSP_ID', 'SP260009')!, entered)
  const editor = await visit('html/oa/tyspedit', { SAVETYPE: 'EDIT', SPID: 'SP260009' })
  await editor.type('SPBT', '改期用车')
  await editor.tap('保存')
  // Only the title was edited; the three KZ values must survive although the user never touched
  // them.
  expect(stored).toMatchObject({ ...entered, TYSP_TITLE: '改期用车' })
})

test('all approvals are the own ones to a user without that scope, and "重置" returns to what waits', async () => {
  logIn('STORE', server)
  const list = childOf(await visit('html/oa/tysplist'))
  await list.type('SWLX', 'A')
  await list.tapOn('.panel .main')
  // A asks for all approvals, yet STORE gets its own 打包胶带 and not 客服耳机.
  expect([list.text.includes('打包胶带'), list.text.includes('客服耳机')]).toEqual([true, false])
  await list.tap('重置')
  await list.tapOn('.panel .main')
  // Three requests: opening, the run with A and the run after the reset. The reset itself sends
  // none.
  expect(sentTo('OA_GETTYSPLIST').map(({ SWLX }) => SWLX)).toEqual(['W', 'A', 'W'])
})

test('the bar follows the process of the row, while the right to edit is asked under the module’s own', async () => {
  answer('OA_GETTYSPVIEW', answered({ TYSP_ID: 'SP1' }))
  await (await visit('html/oa/tyspview', { SPID: 'SP1', WFID: 'SP_OTHER', WFINST: '77' })).tap('编辑')
  // The first request comes from the view, with the process it was opened with; the second comes
  // with the edit, under SP_TYSP but for the same instance 77.
  expect(sentTo('WF_GETWFMENURIGHT').map(({ WFID, WFINST }) => `${WFID} ${WFINST}`)).toEqual(['SP_OTHER 77', 'SP_TYSP 77'])
})

test('the bar of a seal request takes its instance from the reply', async () => {
  answer('ER_TYSPYY_VIEW', answered({ TYSP_WFID: 'OTHER', TYSP_WFINST: '77', TYSP_JJCD: 'ZY' }))
  expect((await visit('html/oa/tyspyyview', { XH: '1' })).text).toContain('紧急程度重要')
  // Opened with nothing but XH, the page sends an empty process and the number 0 as instance.
  expect(sentTo('ER_TYSPYY_VIEW')).toEqual([{ XH: '1', WFID: '', WFINST: 0 }])
  // Only the instance is taken from the reply. The process stays AW_TYSPYY although the reply says
  // OTHER.
  expect(sentTo('WF_GETWFMENURIGHT')).toEqual([{ WFID: 'AW_TYSPYY', WFINST: '77' }])
})
