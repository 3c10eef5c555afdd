import { afterEach, beforeEach, expect, test } from 'vitest'
import type { Locator } from 'playwright-core'
import { on, openModule, start } from './client'

let client: Awaited<ReturnType<typeof start>>
beforeEach(async () => void (client = await start()))
afterEach(() => client.stop())

test('a dispatched line is pushed to its installer, who accepts, photographs and completes it under the eyes of the manager', async () => {
  const RWDID = 'RW260043'
  const [installer, manager] = await Promise.all([client.phone('INSTALL'), client.phone('MANAGER')])
  async function openOrder(list: Locator) {
    await list.getByRole('button', { name: '查询' }).first().click()
    await list.locator('[data-field=RWDID] input').fill(RWDID)
    await list.locator('.panel .main').click()
    await expect.poll(() => list.locator('.card').count()).toBe(1)
    await list.locator('.card').click()
  }
  async function finish(page: Locator) {
    await page.locator('.header-actions button').click()
    await page.waitFor({ state: 'detached' })
  }
  const step = (name: string) => on(manager, `html/DC/DC_PUB/${name}`)
  async function pick(name: string, field: string, picker: string, text: string) {
    await step(name).locator(`[data-field=${field}] button`).click()
    await on(manager, `html/pub/${picker}`).getByText(text).first().click()
    await on(manager, `html/pub/${picker}`)
      .getByRole('button', { name: /确认|确定|完成/ })
      .click()
  }

  await openModule(manager, '工程施工单')
  const orders = on(manager, 'html/DC/DC_GCDNEW/gcdnewlist')
  await openOrder(orders)
  const order = on(manager, 'html/DC/DC_GCDNEW/gcdnewview')
  await order.getByRole('tab', { name: '派工' }).click()
  await order.getByRole('button', { name: '新增派工' }).click()
  await pick('gcrwpgnew', 'RWLX', 'selRWLX', '现场测量')
  await step('gcrwpgnew').getByRole('tab', { name: '派工明细' }).click()
  await step('gcrwpgnew').getByRole('button', { name: '添加明细' }).click()
  await pick('gcrwpgnew_editmx', 'RYID', 'selRYJBXX', '陈刚')
  await finish(step('gcrwpgnew_editmx'))
  const messages = installer.locator('.messages button', { hasText: '工程派工' })
  const unread = async () => Number(/\d+/.exec(await messages.innerText()))
  const before = await unread()
  await finish(step('gcrwpgnew'))
  await expect.poll(unread, { timeout: 10_000 }).toBe(before + 1)
  await messages.click()
  await installer.getByText(`任务单号${RWDID}`).waitFor()
  await installer.goBack()

  await openModule(installer, '我的施工')
  await openOrder(on(installer, 'html/DC/DC_MYWORKNEW/myworklist'))
  const task = on(installer, 'html/DC/DC_MYWORKNEW/myworkview')
  async function choose(entry: string) {
    await task.getByRole('button', { name: '操作' }).click()
    await task.getByRole('button', { name: entry, exact: true }).click()
  }
  await choose('接单')
  await task.getByText('取消接单').waitFor({ state: 'attached' })

  await task.getByRole('button', { name: '编辑照片' }).click()
  const photos = on(installer, 'html/DC/DC_PUB/gcdnewimg')
  await photos.getByRole('button', { name: '添加照片' }).click()
  const [chooser] = await Promise.all([installer.waitForEvent('filechooser'), installer.getByText('从手机相册选择').click()])
  await chooser.setFiles({ name: 'site.png', mimeType: 'image/png', buffer: await installer.screenshot({ scale: 'css' }) })
  await photos.locator('.photo').waitFor()
  await finish(photos)
  await task.getByRole('button', { name: '进场交底，未审核' }).waitFor()

  await choose('任务反馈')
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
  await order.getByText('编辑', { exact: true }).and(order.locator('.body button')).dispatchEvent('click')
  await manager.getByText('该任务已完工，不允许操作！').waitFor()
})
