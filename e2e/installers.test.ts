/*
 * Follows one work order over two phones that stay on together, so that a step on one can be
 * watched on the other. The manager's dispatch must raise the installer's message count; the
 * installer then accepts, adds a photo and reports completion. Back on the manager's phone the
 * order is opened anew, and its progress, photo and refusal to be edited prove that the
 * installer's work arrived. The second look depends on everything before it having been saved.
 */
import { expect, test } from 'vitest'
import type { Locator } from 'playwright-core'
import { on, openModule } from './client'
import { client } from './journey'
import { addPhoto, choose, dispatch, finish, search } from './steps'

test('a dispatched line is pushed to its installer, who accepts, photographs and completes it under the eyes of the manager', async () => {
  const RWDID = 'RW260043'
  const [installer, manager] = await Promise.all([client.phone('INSTALL'), client.phone('MANAGER')])
  async function openOrder(list: Locator) {
    await search(list, { RWDID })
    // The click below needs exactly one match, and so does the manager's later click in the same
    // list.
    await expect.poll(() => list.locator('.card').count()).toBe(1)
    await list.locator('.card').click()
  }

  await openModule(manager, '工程施工单')
  const orders = on(manager, 'html/DC/DC_GCDNEW/gcdnewlist')
  await openOrder(orders)
  const order = on(manager, 'html/DC/DC_GCDNEW/gcdnewview')
  const messages = installer.locator('.messages button', { hasText: '工程派工' })
  // Without digits in the button's text exec gives null, and Number(null) is 0, so a missing count
  // reads as no unread messages.
  const unread = async () => Number(/\d+/.exec(await messages.innerText()))
  // Has to be read before the dispatch: the check is for one more, whatever number was there.
  const before = await unread()
  await dispatch(order, '现场测量', [['陈刚']])
  await expect.poll(unread).toBe(before + 1)
  await messages.click()
  await installer.getByText(`任务单号${RWDID}`).waitFor()
  await installer.goBack()

  await openModule(installer, '我的施工')
  await openOrder(on(installer, 'html/DC/DC_MYWORKNEW/myworklist'))
  const task = on(installer, 'html/DC/DC_MYWORKNEW/myworkview')
  await choose(task, '接单')
  await task.getByText('取消接单').waitFor({ state: 'attached' })

  await task.getByRole('button', { name: '编辑照片' }).click()
  const photos = on(installer, 'html/DC/DC_PUB/gcdnewimg')
  await addPhoto(photos, 'boiler')
  await finish(photos)
  await task.getByRole('button', { name: '进场交底，未审核' }).waitFor()

  await choose(task, '任务反馈')
  const feedback = on(installer, 'html/DC/DC_PUB/GCDNEW_GCRWWG')
  await feedback.getByRole('switch').check()
  await finish(feedback)
  await task.getByRole('tab', { name: '派工' }).click()
  await task.getByText('已完工').waitFor()

  await manager.goBack()
  await orders.locator('.card').click()
  await order.getByText('20%').waitFor()
  await order.getByRole('tab', { name: '照片' }).click()
  await order.locator('.photo img').waitFor()
  await order.getByRole('tab', { name: '派工' }).click()
  // A dispatched event skips Playwright's checks for visibility and cover, so the handler runs
  // even where a real tap could not land. The exact text keeps out longer labels such as 编辑照片.
  await order.getByText('编辑', { exact: true }).and(order.locator('.body button')).dispatchEvent('click')
  await manager.getByText('该任务已完工，不允许操作！').waitFor()
})
