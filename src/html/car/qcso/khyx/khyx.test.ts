/*
 * Exercises the prospect pages from list and editor to view, follow-ups, wanted model and
 * archiving. Each test logs in as CAR, drives the pages by their visible texts and then compares
 * toasts, sent requests and the server's rows. Replies set with answer() replace single
 * operations, mostly to refuse them at a chosen moment. openProspect hands back the stored row
 * itself, so a test can see what a save has written into it.
 */
import { expect, test, vi } from 'vitest'
import { HttpFailure, network } from '@/platform/http'
import { addIn, answer, answered, childOf, choose, logIn, pickDate, refused, sentTo, settle, toasts, top, visit } from '@/testing/client'
import type { Row } from '@/logic/values'

const folder = 'html/car/qcso/khyx'
async function openProspect(fits: (prospect: Row) => unknown) {
  const stored = logIn('CAR').table('CAR_KHYX').find(fits)!
  return { stored, view: await visit(`${folder}/khyxview`, { YXID: stored.KHYX_YXID }) }
}
/**
 * Prospects in this state accept edits and follow-ups; the last test shows both refused once the
 * state is 失败.
 */
const isOpen = ({ KHYX_ZT }: Row) => KHYX_ZT === '意向'

// Each case changes one valid private customer. 已发出 marks the cases that pass the checks and reach
// the server. A name of one blank counts as empty, and with SFZH set to Y the vehicle is asked for
// before the plate.
test.each([
  [{ KHYX_KHMC: ' ' }, '客户名称不允许为空！'],
  [{ KHYX_KHDJ: '' }, '客户等级不允许为空！'],
  [{ KHYX_KHLX: '政府' }, '客户类型不允许为空！'],
  [{ KHYX_KHLX: '公司', KHYX_GSMC: '甲' }, '公司性质不允许为空！'],
  [{ KHYX_KHLX: '公司', KHYX_GSXZ: '外企', KHYX_GSMC: '甲' }, '已发出'],
  [{ KHYX_KHLX: '公司', KHYX_GSXZ: '私企' }, '公司名称不允许为空！'],
  [{ KHYX_SFZH: 'Y' }, '车辆信息不允许为空！'],
  [{ KHYX_SFZH: 'Y', KHYX_CLXX: '速腾' }, '车牌号不允许为空！'],
  [{ KHYX_SFYC: 'Y' }, '已发出'],
])('saving %o says %s', async (changes, message) => {
  logIn('CAR')
  // Refusing the save turns a sent request into a toast and keeps the editor open, so one
  // expectation serves both outcomes.
  answer('CAR_EDITKHYX', refused('已发出'))
  const prospect = { KHYX_KHMC: '王芳', KHYX_PHONE: '138', KHYX_KHDJ: 'A', KHYX_KHLX: '个人', ...changes }
  const editor = await visit(`${folder}/khyxedit`, { KHYX: answered(prospect) })
  await editor.tap('保存')
  expect([toasts(), editor.window.closed]).toEqual([[message], false])
})

test('a new prospect is the saver’s and heads the list', async () => {
  logIn('CAR')
  const { frame, editor } = await addIn(`${folder}/khyxlist`)
  await editor.type('KHMC', ' 钱多多 ')
  await editor.type('PHONE', '13900001111')
  await editor.type('CLND', '2019款')
  await editor.tapOn('[data-field=KHDJ] button')
  const grades = await top()
  await grades.tapOn('input.tick')
  await grades.tap('完成')
  await editor.tap('保存')
  const [sent] = sentTo('CAR_ADDKHYX')
  // Object.keys follows the order of insertion, so the sequence of the members is checked along
  // with their names.
  expect(Object.keys(sent).join(' ')).toBe(
    'KJDWID BMID KHMC KHLX PHONE KHDJ CITY KHDZ EMAIL FAX GSXZ GSMC GSDH SFYC SFZH CLXX CLND CPH XSGWID XSGW BZ',
  )
  // The blanks around the name are gone. KHLX, SFYC and the adviser were never entered, so they
  // are defaults, the adviser being the user who is logged in.
  expect(sent).toMatchObject({ KHMC: '钱多多', KHDJ: 'A', KHLX: '个人', SFYC: 'N', CLND: '2019款', XSGWID: 'CAR', XSGW: '孙浩' })
  expect(childOf(frame).find('.card').textContent).toContain('钱多多')
})

test('an edit keeps what wasn’t touched, city and remark included, also after a refused reload', async () => {
  const { stored, view } = await openProspect((row) => isOpen(row) && row.KHYX_BZ)
  // Copied, because the save changes the stored row in place and the comparison needs the old
  // values.
  const before = { ...stored }
  // The count already includes the request being answered, so the load caused by refresh1, the
  // second, is refused. Undefined leaves the others to the server.
  answer('CAR_KHYX_VIEW', () => (sentTo('CAR_KHYX_VIEW').length === 2 ? refused('忙') : undefined))
  view.window.fire('refresh1', { type: 'EDIT' })
  await settle()
  // Without a loaded prospect 编辑 opens nothing, and the view is still the page on top.
  expect((await view.run('编辑')).window).toBe(view.window)
  await view.tap('重新加载')
  await view.run('编辑')
  const editor = await top()
  await editor.type('PHONE', '13712345678')
  await editor.tap('保存')
  expect(stored).toMatchObject({ ...before, KHYX_PHONE: '13712345678', KHYX_XSGW: '孙浩', KHYX_KJDWID: '02' })
  expect(view.text).toContain('13712345678')
})

test('after a follow-up only the follow-ups load anew, and the whole prospect where they can’t be read', async () => {
  const { view } = await openProspect(isOpen)
  await view.tap('跟踪记录')
  // YCGZ carries the follow-ups as JSON text inside the row. The end lies before the start here,
  // and the view prints both dates as they come.
  answer('CAR_GETKHYXGZ', answered({ YCGZ: JSON.stringify([{ KHYXGZ_KSSJ: '2025-03-02', KHYXGZ_JSSJ: '2025-03-01' }]) }))
  view.window.fire('refresh1', { type: 'YXGZ' })
  await settle()
  expect(view.text).toContain('2025-03-02 至 2025-03-01')
  // Still the opening request alone: the follow-ups have an operation of their own, and the whole
  // prospect is asked for again only after the refusal below.
  expect(sentTo('CAR_KHYX_VIEW')).toHaveLength(1)
  answer('CAR_GETKHYXGZ', refused('忙'))
  view.window.fire('refresh1', { type: 'YXGZ' })
  await settle()
  expect(sentTo('CAR_KHYX_VIEW')).toHaveLength(2)
})

test('a follow-up whose answer was lost shows in the view, so that nobody writes it again', async () => {
  const { view } = await openProspect(isOpen)
  await view.tap('跟踪记录')
  await view.tap('写跟踪')
  const editor = await top()
  for (const field of ['KSSJ', 'JSSJ']) await pickDate(editor, field, '2025-03-02')
  await editor.type('GTNR', '约好周六试驾')
  // Taken before the spy replaces it, as the mock calls the real send and throws afterwards. The
  // server thus has the follow-up while the editor sees a timeout.
  const { send } = network
  vi.spyOn(network, 'send').mockImplementationOnce(async (...request) => {
    await send(...request)
    throw new HttpFailure('timeout', '超时')
  })
  await editor.tap('保存')
  expect(view.text).not.toContain('约好周六试驾')
  // Not awaited, since the question it raises is answered only by the next line. Leaving the
  // editor then makes the view show the follow-up.
  void editor.back()
  await choose('退出')
  expect(view.text).toContain('约好周六试驾')
})

test('the wanted model is picked by its brand, or typed', async () => {
  const { view } = await openProspect(isOpen)
  await view.tap('潜客车型')
  await view.tap('修改车型')
  const editor = await top()
  await editor.tap('选择')
  // The same steps serve two lists in turn: row 1 of the brands, which asks for the models of 02,
  // then row 0 of those models.
  for (const place of [1, 0]) {
    const list = await top()
    await list.tick(place)
    await list.tap('确认')
  }
  expect([sentTo('CAR_PUB_CLXX'), editor.value('YXCX')]).toMatchObject([[{ PIID: '02' }], '大众朗逸 舒适型'])
  await editor.fill({ YXCX: '奥迪Q7', XZJ: '天窗' })
  await editor.tap('保存')
  expect(view.text).toMatch(/意向车型奥迪Q7.*选装件天窗/)
})

test('a lost prospect needs a reason, and then nothing changes any more', async () => {
  const { stored, view } = await openProspect((row) => isOpen(row) && row.KHYX_KHLX === '公司')
  await view.run('归档')
  const archive = await top()
  await archive.type('ZT', '失败')
  await archive.tap('提交')
  expect(toasts()).toEqual(['请输入失败原因！'])
  await archive.type('BZ', '已购竞品')
  await archive.tap('提交')
  // 公司 is sent as G, and a company's LXR is its company name.
  expect(sentTo('CAR_KHYXGD')).toMatchObject([{ ZT: '失败', KHLX: 'G', LXR: stored.KHYX_GSMC, TXYID: 'CAR' }])
  await view.run('编辑')
  expect(toasts()).toEqual(['不在意向状态，不允许编辑'])
  await view.tap('跟踪记录')
  await view.tap('写跟踪')
  expect(toasts()).toEqual(['不在意向状态，不允许操作'])
})
