/*
 * Two phones share one task order: sales raises and submits it, the manager claims and completes
 * it. The captions of the list's tabs are the thread through the test, as they are read before,
 * after the creation and after the completion. The counts therefore have to be taken under the
 * same search conditions throughout.
 */
import { expect, test } from 'vitest'
import { on, openModule } from './client'
import { client } from './journey'
import { choose, search, submit } from './steps'

const folder = 'html/DC/DC_GCDNEW'

test('a task order is raised from a signed order, claimed by its approver and completed, and the tabs count along', async () => {
  const [sales, manager] = await Promise.all([client.phone('SALES'), client.phone('MANAGER')])
  const list = on(sales, `${folder}/gcdnewlist`)
  // Takes the first number in each caption. A match of "12" becomes 12, while a caption without
  // digits gives `null` and so 0.
  const counts = async () => (await list.getByRole('tab').allTextContents()).map((caption) => Number(/\d+/.exec(caption)))

  await openModule(sales, '工程施工单')
  await list.locator('.card').first().waitFor()
  const waiting = await counts()
  await search(list, { SWLX: 'A' })
  // The new condition has to change the counts, which shows that the answer has come. The figures
  // compared later are read after that.
  await expect.poll(counts).not.toEqual(waiting)
  const [running, finished] = await counts()

  await list.getByRole('button', { name: '新增' }).click()
  const editor = on(sales, `${folder}/gcdnewedit`)
  for (const [field, path] of [
    ['RWLY', 'html/pub/selwebdata'],
    ['BJLLID', 'html/pub/SelSODD'],
  ]) {
    await editor.locator(`[data-field=${field}] button`).click()
    await on(sales, path).locator('input[type=radio]').first().check()
    await on(sales, path)
      .getByRole('button', { name: /确认|完成/ })
      .click()
  }
  await editor.locator('[data-field=KHID]').getByText(/KH\d+/).waitFor()
  await editor.getByRole('button', { name: '保存' }).click()
  await expect.poll(counts).toEqual([running + 1, finished])
  // Keeps the stored row itself, not its values: the check at the end expects to find in it what
  // the manager changed since.
  const order = client.app.table('U_GCRWD')[0]

  await list.locator('.card').first().click()
  await submit(on(sales, `${folder}/gcdnewview`))

  const view = on(manager, `${folder}/gcdnewview`)
  // Nothing was tapped on the manager's phone: the submitted order has to open there by itself.
  await view.getByText(order.U_GCRWD_ID).waitFor()
  await choose(view, '抢单')
  await manager.getByText('抢单成功！').waitFor()
  await choose(view, '整单完工')
  const completion = on(manager, 'html/DC/DC_PUB/gcdnew_zdwg')
  await completion.locator('[data-field=WGRQ] button').click()
  await manager.locator('.date-picker .main').click()
  await completion.getByRole('button', { name: '确定' }).click()
  await view.getByText('100%').waitFor()
  expect(order).toMatchObject({ U_GCRWD_QDRID: 'MANAGER', U_GCRWD_ZT: '3' })

  await sales.goBack()
  await list.getByRole('tab', { name: /施工结束/ }).click()
  // The order moves from one tab to the other, so the first count is back at its start and the
  // second is one higher.
  await expect.poll(counts).toEqual([running, finished + 1])
})
