/*
 * Drives the checklists that are filled in for a customer: creating one from a template, editing,
 * deleting and opening it through its workflow. Choosing a template fetches its lines, so the
 * tests watch that request as well as the field, and a save sends the head as an object and the
 * lines as JSON text. Each test starts with a fresh login, whose server it may alter before a page
 * loads.
 */
import { beforeEach, expect, test } from 'vitest'
import { addIn, answer, answered, childOf, choose, logIn, pick, refused, sentTo, toasts, top, visit } from '@/testing/client'

let server: ReturnType<typeof logIn>
beforeEach(() => void (server = logIn('SALES')))
const folder = 'html/CC/CC_KHXXCJB'

test('a new checklist is filled from its template, shown at once, and can be deleted', async () => {
  const { frame: list, editor } = await addIn(`${folder}/khxxcjblist`)
  await pick(editor, 'DJMC', { ID: '新风净水需求表', MSG: '新风净水需求表' })
  await editor.tapOn('.checklist input')
  await editor.tap('保存')
  expect(toasts()).toEqual(['客户编码不允许为空！'])
  await pick(editor, 'KHID', { ID: 'KH10010', MSG: '周明', KHID: 'KH10010', KHMC: '周明', KHDZ: '静安区' })
  await editor.tap('保存')

  const [{ BDO, GCTK }] = sentTo('CC_KHXXCJB_SAVE')
  expect(BDO).toMatchObject({ BMID: '100101', ID: '', TXYID: 'SALES', DJMC: '新风净水需求表', KHID: 'KH10010', SJSID: '' })
  // Three template lines, numbered from 1. Only the first was ticked, so it alone is marked as
  // done.
  expect(JSON.parse(GCTK)).toMatchObject([
    { RWDID: '新风净水需求表', KJDWID: '01', XH: '1', WCBZ: 'Y', MS: '' },
    { WCBZ: 'N' },
    { XH: '3' },
  ])
  const view = await top()
  expect(view.text).toContain('检测入户水压和硬度')
  expect(childOf(list).text).toContain('新风净水需求表')

  await view.run('删除')
  await choose('删除')
  expect((await top()).window).toBe(list.window)
  expect(childOf(list).text).not.toContain('新风净水需求表')
})

test('a template that does not come leaves name and lines as they were, and only a changed line is stamped anew', async () => {
  // A company other than the user's own, set before the view loads, to show that an edit sends the
  // lines' company back.
  for (const line of server.table('KHXXCJBMX')) line.GCTK_KJDWID = '03'
  const view = await visit(`${folder}/khxxcjbview`, { ID: 'CJ260006' })
  await view.run('编辑')
  const editor = await top()
  answer('CC_DJMCMX_RUN', refused('忙'))
  // Another template takes what has been filled in, so the user is asked.
  for (const said of ['否', '是']) {
    await pick(editor, 'DJMC', { ID: '地暖勘测表', MSG: '地暖勘测表' })
    await choose(said)
    // Declining sends no request. Agreeing sends one, but as that is refused, the old name has to
    // stay.
    expect([editor.value('DJMC'), sentTo('CC_DJMCMX_RUN').length]).toEqual(['中央空调需求表', Number(said === '是')])
  }
  // The same name is no new template: what has been filled in stays.
  await pick(editor, 'DJMC', { ID: '中央空调需求表', MSG: '中央空调需求表' })
  expect(sentTo('CC_DJMCMX_RUN')).toHaveLength(1)
  await editor.tapOn('.checklist input')
  await editor.tap('保存')
  expect(JSON.parse(sentTo('CC_KHXXCJB_SAVE')[0].GCTK)[0].KJDWID, 'the company of the lines').toBe('03')
  const stamps = [...view.element.querySelectorAll('.checklist-time')].map((cell) => cell.textContent)
  // Each stamp is compared with the last line's. Only the first line was ticked, so it alone
  // differs; the others keep their common stored time.
  expect(stamps.map((stamp) => stamp === stamps.at(-1))).toEqual([false, true, true, true, true, true])
})

test('a submitted checklist opens by its instance, and can be neither deleted nor edited', async () => {
  const WFINST = server.find('KHXXCJB', 'KHXXCJB_ID', 'CJ260004')!.KHXXCJB_WFINST
  // Opened as the workflow does it, with an instance and no checklist number.
  const view = await visit(`${folder}/khxxcjbview`, { WFID: 'CC_KHXXCJB', WFINST })
  expect(view.text).toContain('地暖勘测表')
  await view.tap('操作')
  // The menu's whole text is the edit entry, so deleting is not offered; editing is offered but
  // refused when tapped.
  expect(view.find('.menu').textContent).toBe('编辑')
  await view.tap('编辑')
  expect(toasts()).toEqual(['没有编辑权限！'])
})

// A refusal may stand for the whole reply or sit in either nested part. In each case its message
// must appear exactly once.
test.each([
  ['the whole', [{ RESULT: 'N', MSG: '已归档' }]],
  ['the head', answered({ KHXXCJB: refused('已归档'), GCTK: answered() })],
  ['the lines', answered({ KHXXCJB: answered({ KHXXCJB_ID: 'CJ260006' }), GCTK: refused('已归档') })],
])('the view says why %s is refused', async (_, reply) => {
  answer('CC_KHXXCJB_VIEW', reply)
  await visit(`${folder}/khxxcjbview`, { ID: 'CJ260006' })
  expect(toasts()).toEqual(['已归档'])
})
