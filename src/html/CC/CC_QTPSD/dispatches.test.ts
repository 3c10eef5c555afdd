/*
 * Checks the dispatch list's starting status and the order in which a driver may accept, hand over
 * and cancel. The steps of the second test build on each other and can't be reordered.
 */
import { expect, test } from 'vitest'
import { logIn, sentTo, toasts, visit, type Visit } from '@/testing/client'

async function act(view: Visit, entry: string) {
  await view.run(entry)
  return toasts()[0]
}

test.each([
  ['Y', '1'],
  ['', '2'],
])('the menu flag "%s" starts the list at status %s, with counts', async (OQ00000348, CXZT) => {
  logIn('STORE')
  const frame = await visit('html/CC/CC_QTPSD/qtpsdlist', { OQ00000348 })
  expect(sentTo('CC_QTPSD_RUN')).toMatchObject([{ CXZT }])
  expect(frame.text).toMatch(/未接单\(4\).*进行中\(4\).*已完成\(12\)/)
})

test('a driver accepts before handing over, and loses the right with the vehicle', async () => {
  const app = logIn('STORE')
  const view = await visit('html/CC/CC_QTPSD/qtpsdview', { ID: 'PS260020' })
  expect(await act(view, '交单')).toBe('未接单，不允许操作！')
  expect(await act(view, '接单')).toBe('接单成功！')
  expect(await act(view, '交单')).toBe('交单成功！')
  expect(await act(view, '取消接单')).toBe('已交单，不允许操作！')

  // Takes the vehicles away on the server; the fired event then lets the open view learn of it.
  app.table('QTPSDCL').splice(0)
  view.window.fire('refresh1')
  await view.tap('车辆明细')
  expect(await act(view, '交单')).toBe('非送货人，不允许操作！')
  // Three attempts but one request: the two refused ones never left the page.
  expect(sentTo('CC_QTPSD_JIAOD')).toEqual([{ TYPE: 'EDIT', BDO: { ID: 'PS260020', JIAOD: 'Y' } }])
})
