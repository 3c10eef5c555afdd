/*
 * Compares the dashboard with the server's own figures before and after an order is approved, then
 * looks at the dashboard of the car edition on a second phone. `before` comes straight from the
 * server's report, and `shows` waits for a sum in the form the tile gives it. The order is
 * approved on the same phone, so the board has to be refreshed before the new sum can appear.
 */
import { expect, test } from 'vitest'
import { total } from '../server/modules/orders'
import { taskOf } from '../server/workflow'
import { on, openModule } from './client'
import { client } from './journey'
import { leave, submit } from './steps'

test('an approved order raises the month’s sales, a tile opens its report, and the car edition has its own dashboard', async () => {
  const { app } = client
  // Needs an order whose workflow stands at step 0030, where this user can agree to it.
  const order = app.table('SO').find((row) => row.SO_WFID === 'ZWT_SOSQ' && taskOf(app, row.SO_WFINST).step === '0030')!
  const caller = { user: app.find('USERS', 'USRID', 'BOSS')!, clientId: '', files: [] }
  const before = Number(app.run('RF_CXDYZB_RUN', {}, caller)[0].SOZJE)
  const boss = await client.phone('BOSS')
  const board = on(boss, 'html/crm/crm')
  // The tile counts in units of 10 000 with two decimals: 1 234 567 appears as 123.46.
  const shows = (yuan: number) => board.locator('#divtoparea svg text', { hasText: (yuan / 10_000).toFixed(2) }).waitFor()

  await board.locator('.sales-brief b').first().waitFor({ state: 'attached' })
  // Has to be asked before the dashboard is tapped; the figures are in the page by now, and no
  // file with `/library-` in its name may have been loaded for them.
  expect(await boss.evaluate(() => performance.getEntriesByType('resource').some(({ name }) => name.includes('/library-')))).toBe(false)
  await boss.click('#btnCRM')
  await board.locator('.sales-brief').scrollIntoViewIfNeeded()
  const scrolled = () => board.locator('#mainlist').evaluate(({ scrollTop }) => scrollTop)
  expect(await scrolled()).toBeGreaterThan(0)
  await openModule(boss, '本月指标')
  await shows(before)
  // Coming in through the module must put the list back to its top, though it was scrolled down
  // before.
  expect(await scrolled()).toBe(0)

  await board.getByRole('button', { name: '更多' }).click()
  await boss.locator('.home-groups button', { hasText: '销售订单' }).click()
  await on(boss, 'html/SO/SO_SO/solist_sub').locator('.card', { hasText: order.SO_SOID }).click()
  const view = on(boss, 'html/SO/SO_SO/soview')
  await submit(view, '同意')
  await leave(view, on(boss, 'html/SO/SO_SO/solist'))
  await boss.click('#btnCRM')
  await board.locator('#divtoparea .main-refresh').click()
  // The sum has to grow by exactly the total of this order.
  await shows(before + Number(total(app, order.SO_SOID)))

  await board.getByRole('button', { name: '客户跟踪分析' }).click()
  await on(boss, 'html/crmreport/RF_KHGZFX/khgzfxlist_sub').getByText('最后跟踪内容').first().waitFor()

  const car = await client.phone('CAR')
  await car.click('#btnCRM')
  await on(car, 'html/car/crm/car_crm').locator('svg text', { hasText: '总销量' }).waitFor()
  await car.getByRole('button', { name: '总销量' }).click()
  await on(car, 'html/car/sobb/xstjrb/xstjrb').getByText('奥迪').waitFor()
})
