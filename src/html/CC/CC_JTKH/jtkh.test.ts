/*
 * Drives the referral pages: entering one, refusing an action on one, editing it, and listing
 * them. Several tests change the simulated server's rows or withhold a reply between two steps, so
 * that the page has to cope with data that is newer than its own. A refused action is recognised
 * by its message together with the view still being the top window.
 */
import { expect, test, vi } from 'vitest'
import { answer, answered, childOf, logIn, pick, refused, sentTo, toasts, top, visit } from '@/testing/client'

const folder = 'html/CC/CC_JTKH'

test('a new referral is checked, composed, marked when its address is held, and waits in its writer’s list', async () => {
  logIn('SALES')
  const editor = await visit(`${folder}/jtkhedit`)
  // The blanks around 41 must be gone in the request, where the address is composed as district,
  // community, then 41-1201.
  await editor.fill({ MC: '毛小敏', TEL: '135', NO: ' 41 ', ROOM: '1201' })
  await pick(editor, 'DQID', { ID: '3101', MSG: '徐汇区' })
  await pick(editor, 'XQ', { ID: 'XQ01', MSG: '翠湖天地' })
  await editor.tap('保存')
  expect(toasts()).toEqual(['报备状态不允许为空！'])
  await editor.type('TYBZ', 'N')
  await editor.tap('保存')
  expect(toasts()).toEqual(['保存成功！'])
  expect(sentTo('CC_JTKH_SAVE')).toMatchObject([{ TYPE: 'ADD', BDO: { DZ: '徐汇区翠湖天地41-1201', NO: '41', FWLX: '' } }])
  expect(childOf(await visit(`${folder}/jtkhlist`)).find('.card').textContent).toMatch(/毛小敏.*撞单是/)
})

test.each([
  ['TY260001', '生成客户报备', '客户报备未成功或已报备过！'],
  ['TY260002', '生成客户报备', '客户报备未成功或已报备过！'],
  ['TY260005', '编辑', '没有编辑权限！'],
])('%s refuses "%s"', async (ID, entry, message) => {
  logIn('SALES')
  const view = await visit(`${folder}/jtkhview`, { ID })
  await view.run(entry)
  expect([toasts(), (await top()).window]).toEqual([[message], view.window])
})

test('a referral that a colleague has registered meanwhile is not registered again', async () => {
  const app = logIn('MANAGER')
  const view = await visit(`${folder}/jtkhview`, { ID: 'TY260005' })
  // The view has loaded by now and knows of no customer, so the refusal has to rest on the
  // server's present row.
  app.find('TYKH', 'TYKH_TYXH', 'TY260005')!.TYKH_KHID = 'KH11001'
  await view.run('生成客户报备')
  expect([toasts(), (await top()).window]).toEqual([['客户报备未成功或已报备过！'], view.window])
})

test('no edit until the workflow switch is known; an edit keeps house type and address, and passes over a locked building', async () => {
  const app = logIn('MANAGER')
  // The stored address text is not what the parts would compose to, which shows whether an edit
  // rebuilds it.
  Object.assign(app.find('TYKH', 'TYKH_TYXH', 'TY260005')!, { TYKH_NO: '12B', TYKH_DZ: '古北路88弄12号B座' })
  let reachable = false
  answer('PUB_ROLECSBYID', () => (reachable ? undefined : refused('忙')))
  const view = await visit(`${folder}/jtkhview`, { ID: 'TY260005' })
  // The loop assigns the outer variable, which the reply handler reads at each request. The first
  // round therefore runs with the switch refused and must stay on the view; the second opens the
  // editor.
  for (reachable of [false, true]) {
    await view.run('编辑')
    expect((await top()).window === view.window).toBe(!reachable)
  }
  const editor = await top()
  await pick(editor, 'TXYID', { ID: 'FANGJ', MSG: '方杰' })
  await editor.tap('保存')
  expect(sentTo('CC_JTKH_SAVE')[0].BDO).toMatchObject({ FWLX: 'P', TXY: '方杰', DZ: '古北路88弄12号B座' })
  // Both are read from the view that was opened first: it must show the new expander and have its
  // workflow.
  expect([view.text.includes('方杰'), view.window.workflow.value?.workflow]).toEqual([true, 'CC_TYKH'])
})

test('an approver gets the workflow bar although the server was busy when asked for the switch', async () => {
  logIn('MANAGER')
  // Only the first request is refused. The page has to ask again by itself, hence the wait of up
  // to three seconds.
  answer('PUB_ROLECSBYID', () => (sentTo('PUB_ROLECSBYID').length === 1 ? refused('忙') : undefined))
  const { window } = await visit(`${folder}/jtkhview`, { ID: 'TY260005' })
  await vi.waitFor(() => expect(window.workflow.value).toBeDefined(), 3000)
})

test('an edit sends no house type when the view has brought none, so that the stored one stays', async () => {
  const stored = { ...logIn('MANAGER').find('TYKH', 'TYKH_TYXH', 'TY260005'), TYKH_FWLX: undefined }
  const editor = await visit(`${folder}/jtkhedit`, { TYPE: 'EDIT', JTKH: answered(stored) })
  await editor.tap('保存')
  // The key itself must be absent; an empty text would be a value and would fail here.
  expect(sentTo('CC_JTKH_SAVE')[0].BDO).not.toHaveProperty('FWLX')
})

test('without the workflow the first load still asks for "W", and a query for nothing', async () => {
  logIn('SALES').parameters.OQ00000642 = 'N'
  const list = childOf(await visit(`${folder}/jtkhlist`))
  await list.tap('查询')
  await list.tapOn('.panel .main')
  // Two requests in all: the load on opening and the one from the query panel.
  expect(sentTo('CC_JTKH_RUN').map(({ SWLX }) => SWLX)).toEqual(['W', ''])
})
