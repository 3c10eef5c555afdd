/*
 * Takes sales orders through entry, approval and return, with seller, manager and boss each on a
 * phone of their own. A submission on one phone makes the order appear or change on the next, so
 * each handler first waits for a sign of that. Between the two approval journeys stands a test of
 * the swipe gesture, which drives raw touch input. The last check looks past the screens into the
 * server's own table.
 */
import { expect, test } from 'vitest'
import { on, openModule } from './client'
import { client } from './journey'
import { submit } from './steps'

/**
 * The same page serves the seller and both approvers; the phone passed to on() tells whose it is.
 */
const view = 'html/SO/SO_SO/soview'

test('an order travels from the home menu to its approval', async () => {
  const [sales, manager, boss] = [await client.phone('SALES'), await client.phone('MANAGER'), await client.phone('BOSS')]

  await openModule(sales, '销售订单')
  await sales.getByRole('button', { name: '新增', exact: true }).click()
  const editor = on(sales, 'html/SO/SO_SO/SO')
  await editor.locator('[data-field=LLDID] button').click()
  await on(sales, 'html/pub/selkhyxdj').locator('input[type=radio]').first().check()
  await sales.getByRole('button', { name: '确认' }).click()
  await editor.locator('[data-field=XTXX] button').click()
  await on(sales, 'html/pub/selxtxx').locator('input[type=radio]').first().check()
  await on(sales, 'html/pub/selxtxx').getByRole('button', { name: '确定' }).click()

  await editor.getByRole('tab', { name: '订单明细' }).click()
  await editor.getByLabel('添加明细').click()
  const materials = on(sales, 'html/pub/selmultiWL')
  // Two clicks make a quantity of two. At the price of 5000 entered below the order comes to
  // 10000.00, the amount looked for from here to the boss's phone.
  await materials.getByLabel('增加').nth(4).click()
  await materials.getByLabel('增加').nth(4).click()
  await materials.getByRole('button', { name: '确认' }).click()
  await editor.locator('.card').first().click()
  const lines = on(sales, 'html/SO/SO_SO/soadd-subpage-editwl')
  await lines.locator('[data-field=XSJG] input').fill('5000')
  await lines.getByRole('button', { name: '确定' }).click()
  await editor.getByText('10000.00').waitFor()
  await editor.getByRole('button', { name: '保存' }).click()
  // Once the editor is gone the saved order can be opened from the list beneath it.
  await editor.waitFor({ state: 'detached' })

  const first = on(sales, 'html/SO/SO_SO/solist_sub').locator('.card').first()
  await first.getByText('10000.00').waitFor()
  await first.click()
  await submit(on(sales, view))

  // The push opens the order on the next handler's phone.
  await on(manager, view).getByText('10000.00').first().waitFor()
  await submit(on(manager, view), '同意')
  await on(boss, view).getByText('10000.00').first().waitFor()
  await submit(on(boss, view), '同意')

  await sales.goBack()
  await on(sales, view).waitFor({ state: 'detached' })
  await sales.getByRole('button', { name: '查询' }).first().click()
  await sales.locator('[data-field=SWLX] select').selectOption('A')
  await sales.locator('.panel .main').click()
  // Polled because the list is fetched anew after the filter is set, and the old first card may
  // still stand there for a moment.
  await expect.poll(() => on(sales, 'html/SO/SO_SO/solist_sub').locator('.card').first().textContent()).toContain('确认')
})

test('a swipe between the tabs of an order leaves it open, though the browser takes it for its own back', async () => {
  const phone = await client.phone('SALES')
  await openModule(phone, '销售订单')
  await phone.getByRole('button', { name: '新增', exact: true }).click()
  const editor = on(phone, 'html/SO/SO_SO/SO')
  await editor.getByRole('tab', { name: '订单明细' }).click()
  // Not awaited here: the listener has to be in place before the finger moves, and the promise
  // settles when the browser goes back in its history.
  const gone = phone.evaluate(`new Promise((heard) => addEventListener('popstate', () => heard(true)))`)

  // Playwright's own touchscreen offers taps, so the swipe is sent through the DevTools protocol,
  // which ties this test to Chromium.
  const finger = await phone.context().newCDPSession(phone)
  // The finger lands at 60 and moves right to 300 at a constant height of 500, so the gesture is
  // purely horizontal.
  for (const x of [60, 100, 150, 200, 250, 300])
    await finger.send('Input.dispatchTouchEvent', { type: x === 60 ? 'touchStart' : 'touchMove', touchPoints: [{ x, y: 500 }] })
  // An empty list of touch points means that the finger has been lifted.
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  // Gives the browser time for its own back. If none comes, the test goes on after a second and a
  // half.
  await Promise.race([gone, phone.waitForTimeout(1500)])
  // The swipe to the right leads from the details back to the first tab. Reading that tab also
  // shows that the editor is still there.
  await expect.poll(() => editor.getByRole('tab', { name: '基本信息' }).getAttribute('aria-selected')).toBe('true')
})

test('an order comes back with an opinion and is approved the second time, with the right counts at each step', async () => {
  const [sales, manager, boss] = [await client.phone('YANGC'), await client.phone('MANAGER'), await client.phone('BOSS')]
  const approvals = manager.locator('.messages li', { hasText: '审批消息' })

  await openModule(sales, '销售订单')
  const card = on(sales, 'html/SO/SO_SO/solist_sub').locator('.card').first()
  // The number identifies this order on the other phones and in the table. A card without one
  // would stop the test here.
  const number = /XS\d+/.exec((await card.textContent())!)![0]
  await card.click()
  await submit(on(sales, view))

  await on(manager, view).getByText(number).waitFor()
  await manager.goBack()
  // The count must have arrived before the message is opened; the way then leads over the kind of
  // document to this very order.
  await approvals.locator('.badge', { hasText: '1' }).waitFor()
  await approvals.click()
  await on(manager, 'html/wf/wflist_sub').locator('.card', { hasText: '销售订单审批' }).click()
  await on(manager, 'html/wf/wflist_sub2').locator('.card', { hasText: number }).click()
  await on(manager, view).locator('#btnMORE').click()
  await manager.getByRole('button', { name: '退回' }).click()
  await on(manager, 'html/wf/wfreturn').locator('textarea').fill('请补充送货时间')
  await on(manager, 'html/wf/wfreturn').locator('#btnRETURN').click()
  await on(manager, 'html/wf/wfreturn').waitFor({ state: 'detached' })

  // The order is still open on the seller's phone: the push renews it there.
  await expect.poll(() => on(sales, view).locator('#btnSUBMIT.refused').count()).toBe(0)
  // One page and not two: the push has to renew the open order instead of laying another copy over
  // it.
  expect(await sales.locator(`[data-page="${view}"]`).count()).toBe(1)
  await on(sales, view).locator('#btnWFLOG').click()
  await on(sales, 'html/wf/wftracelist').getByText('请补充送货时间').waitFor()
  await sales.goBack()
  await submit(on(sales, view), '已补充')
  // The manager's page is still open from the first round. Its submit button has to be free again
  // before the second approval.
  await expect.poll(() => on(manager, view).locator('#btnSUBMIT.refused').count()).toBe(0)
  await submit(on(manager, view), '同意')
  await on(boss, view).getByText(number).waitFor()
  await submit(on(boss, view), '同意')

  await on(boss, view).locator('#btnWFLOG').click()
  // Manager and boss both wrote 同意, so that opinion occurs more than once and first() is needed.
  for (const opinion of ['请补充送货时间', '已补充', '同意']) await on(boss, 'html/wf/wftracelist').getByText(opinion).first().waitFor()
  expect(client.app.find('SO', 'SO_SOID', number)).toMatchObject({ SO_ZT: 'F', SO_QRR: '王建国' })
})
