/*
 * Opens the complaint pages in a test client, runs a handling step and checks what was sent,
 * announced and shown. The first tests share one path: the view is opened for a complaint, the
 * step is run from it, and the dialog on top is filled in and confirmed. logIn comes before the
 * visits, since the user it sets decides what may be written.
 */
import { expect, test } from 'vitest'
import { childOf, logIn, sentTo, toasts, top, visit } from '@/testing/client'

const folder = 'html/DC/DC_TSD'
async function handle(ID: string, step: string) {
  const view = await visit(`${folder}/tsdview`, { ID })
  await view.run(step)
  return { view, dialog: await top() }
}

test.each([
  ['处理方案', 'CLFA'],
  ['完工措施反馈', 'CLJG'],
  ['改善措施', 'GSCS'],
])('%s starts with the stored text, and the view shows the new one', async (step, member) => {
  // Read before the step is confirmed, because saving replaces this text.
  const stored = logIn('HEMIN').find('GCTSD', 'GCTSD_ID', 'TS260003')![`GCTSD_${member}`]
  const { view, dialog } = await handle('TS260003', step)
  expect(view.window.workflow.value).toBeUndefined()
  expect(dialog.value(member)).toBe(stored)
  await dialog.type(member, ' 再次上门 ')
  await dialog.tap('确定')
  expect(toasts()).toEqual(['保存成功！'])
  // The spaces around the text are expected to be sent as typed.
  expect(sentTo(`DC_TSD_${member}`)).toEqual([{ TYPE: 'EDIT', BDO: { ID: 'TS260003', [member]: ' 再次上门 ' } }])
  expect(view.text).toContain('再次上门')
})

// The dialog has to stay open after a refusal, so that what was typed isn't lost.
test.each([
  ['BOSS', 'TS260001', '投诉单流程已结束！'],
  ['INSTALL', 'TS260008', '没有处理此投诉单的权限！'],
])('%s may not write on %s', async (user, ID, refusal) => {
  logIn(user)
  const { dialog } = await handle(ID, '处理方案')
  await dialog.tap('确定')
  expect([...toasts(), dialog.window.closed]).toEqual([refusal, false])
})

test('a step without a complaint sends nothing', async () => {
  logIn('BOSS')
  await (await visit(`${folder}/gscs`)).tap('确定')
  expect([toasts(), sentTo('DC_TSD_GSCS')]).toEqual([['投诉单号不允许为空！'], []])
})

test('the number of calls counts from the next load', async () => {
  logIn('MANAGER')
  const list = childOf(await visit(`${folder}/tsdlist`))
  await list.tapOn('.search')
  await list.tap('更多')
  await (await top()).type('CXLDJLCS', ' 2 ')
  await (await top()).tap('确定')
  await list.tapOn('.search')
  await list.pullDown()
  // Exactly two requests are expected: confirming the filter sends none, and the pull-down is the
  // first to carry the 2, without its spaces.
  expect(sentTo('DC_TSD_RUN').map(({ SWLX, LDJLCS }) => SWLX + LDJLCS)).toEqual(['W', 'W2'])
  expect(list.element.querySelectorAll('.card')).toHaveLength(1)
})
