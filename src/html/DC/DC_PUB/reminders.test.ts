/*
 * Tests the construction checklist and the warranty list against a simulated server. The checklist
 * is saved from its editor, opened again from its view and saved once more; the warranty list is
 * driven from the tabs of a surrounding frame, and its last request shows which conditions it
 * carried along.
 */
import { expect, test } from 'vitest'
import { answer, childOf, lastSentTo, logIn, refused, sentTo, toasts, top, visit } from '@/testing/client'

const folder = 'html/DC/DC_PUB'
const order = { GCRWDID: 'RW260002', KJDWID: '01' }

test('a checklist is made from the template, and edited from its view', async () => {
  logIn()
  const editor = await visit(`${folder}/sgtxsadd`, { ...order, TYPE: 'ADD', RWLX: '1001', XTXX: '1001', SOID: 'XS260014' })
  await editor.tapOn('.tick')
  await editor.typeInto('[aria-label^=描述]', ' 已交底 ')
  await editor.tap('保存')
  // Joins number, done flag and remark, so '1Y已交底' is item 1, ticked, with the typed blanks
  // trimmed.
  const marks = (save: number) => JSON.parse(sentTo('DC_SGTX_SAVE')[save].GCTK).map((item: any) => item.XH + item.WCBZ + item.MS)
  expect(marks(0)).toEqual(['1Y已交底', '2N', '3N', '4N', '5N', '6N'])

  const view = await visit(`${folder}/sgtxsview`, order)
  await view.tap('编辑')
  const again = await top()
  await again.tapOn('tr:last-child .tick')
  await again.tap('保存')
  expect(marks(1)).toEqual(['1Y已交底', '2N', '3N', '4N', '5N', '6Y'])
  // Items 1 and 6 are ticked here, so the view that was opened before the edit has been refreshed.
  expect([...view.element.querySelectorAll('input')].filter(({ checked }) => checked)).toHaveLength(2)
})

test.each([
  ['sgtxsadd', '保存', '没有可保存的施工提醒！'],
  ['sgtxsview', '编辑', '不允许'],
])('after a refused load %s overwrites nothing', async (name, action, text) => {
  logIn()
  answer('DC_SGTX_VIEW', refused('不允许'))
  await (await visit(`${folder}/${name}`, { ...order, TYPE: 'ADD' })).tap(action)
  // An empty list of saves proves that a checklist which never loaded does not replace the stored
  // one.
  expect([toasts()[0], sentTo('DC_SGTX_SAVE')]).toEqual([text, []])
})

test('the warranty list keeps its conditions from tab to tab, and its tab through a search', async () => {
  logIn()
  const frame = await visit(`${folder}/wbgbxxlist`, { KHID: 'KH10021' })
  const list = childOf(frame)
  expect(list.text).toMatch(/XS260017-\d.*维保截止日期\s*\d{4}-/)
  await frame.tap('任务单')
  await list.tapOn('.search')
  await list.type('SOID', 'XS260017')
  await list.tapOn('.panel .main')
  expect(list.text).toMatch(/RW260007-工程单-.*XS260017-KH10021/)
  await frame.tap('报价单')
  // The tab changes FYZT and starts again at page 1, while the order number from the search and
  // the customer from the frame stay.
  expect(lastSentTo('DC_WBGWXX_RUN')).toMatchObject({ PAGEINDEX: '1', FYZT: 'SO', SOID: 'XS260017', WLZL: '', KHID: 'KH10021' })

  // What stands in the panel counts without "查询" too.
  await list.tapOn('.search')
  await list.type('SOID', 'XS260018')
  await frame.tap('任务单')
  expect(lastSentTo('DC_WBGWXX_RUN')).toMatchObject({ PAGEINDEX: '1', FYZT: 'RWD', SOID: 'XS260018' })
})
