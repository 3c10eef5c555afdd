/** Hurried fingers, slow phones and weak networks: what only a real browser shows. */
import { expect, test } from 'vitest'
import type { Locator, Page } from 'playwright-core'
import { on, openModule } from './client'
import { client, pageErrors } from './journey'

const list = 'html/SO/SO_SO/solist'
const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))
/** Taps a button that closes its page, and the same place again. The taps carry their times, so a busy machine doesn't part them. */
async function doubleTap(page: Locator, button: Locator) {
  // A trial click does the checks of a real one, such as standing still and being reachable,
  // without clicking. The place measured next is therefore that of a button at rest.
  await button.click({ trial: true })
  const { x, y, width, height } = (await button.boundingBox())!
  // Raw touches go to a point of the screen, whatever lies there. A second tap through the locator
  // would look for the button of the closed page instead.
  const finger = await page.page().context().newCDPSession(page.page())
  const first = Date.now() / 1000
  // The protocol counts in seconds, so the taps are stamped 120 ms apart, even when the second is
  // really sent much later.
  for (const timestamp of [first, first + 0.12]) {
    await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: x + width / 2, y: y + height / 2 }], timestamp })
    await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp })
    // After the first tap this holds the second back until the page is gone, so that it falls on
    // what was below. After the second it returns at once.
    await page.waitFor({ state: 'detached' })
  }
}

test('the second half of a double tap reaches nothing below', async () => {
  const phone = await client.phone('SALES')
  await openModule(phone, '销售订单')
  await on(phone, list).getByRole('button', { name: '查询' }).first().click()
  await phone.locator('[data-field=SOZT] button').click()
  const states = on(phone, 'html/pub/selcondition')
  await states.locator('[type=checkbox]').first().check()
  // "新增" stands in the same place of the list.
  await doubleTap(states, states.locator('.header-action'))
  // `count` doesn't wait, so a page opened by mistake needs this time to appear before its absence
  // means anything.
  await pause(400)
  expect(await on(phone, 'html/SO/SO_SO/SO').count()).toBe(0)

  await phone.locator('.panel .main').click()
  await on(phone, `${list}_sub`).locator('.card').first().click()
  const view = on(phone, 'html/SO/SO_SO/soview')
  // Here the second tap falls on the list, which has to survive it.
  await doubleTap(view, view.getByLabel('返回'))
  await pause(400)
  expect(await on(phone, list).count(), 'one page is left, not two').toBe(1)
})

test('rows stay under the finger that ticks them', async () => {
  const phone = await client.phone('STORE')
  await openModule(phone, '库存查询')
  await on(phone, 'html/crmreport/RF_CXWLKC/kccx').locator('.search').first().click()
  await phone.locator('[data-field=WLLB] button').first().click()
  const rows = on(phone, 'html/pub/selPL').locator('.rows li')
  const place = () => rows.last().boundingBox()
  await rows.last().waitFor()
  // Lets the page come to rest, so that a movement of its own isn't taken for one that the tick
  // caused.
  await pause(400)
  const before = await place()
  await rows.last().locator('input').check()
  // The bar that appears with the first tick is what could push the rows away, so the second
  // measurement has to wait for it.
  await phone.locator('.chosen-bar').waitFor()
  expect(await place()).toEqual(before)
})

test('a condition stands above the buttons of its panel while it is typed, however much the keyboard covers', async () => {
  const phone = await client.phone('HEMIN')
  await openModule(phone, '工程报修')
  const list = on(phone, 'html/DC/DC_GCBX/gcbxlist_sub')
  await list.locator('.search').click()
  const box = list.locator('[data-field=BXRMC] input')
  await box.click()
  // Stands for the keyboard: the page keeps a height of 415 pixels while the field has the focus.
  await phone.setViewportSize({ width: 360, height: 415 })
  await phone.keyboard.type('何')
  const [field, buttons] = [(await box.boundingBox())!, (await list.locator('.panel-buttons').boundingBox())!]
  // Compares the field's lower edge with the upper edge of the buttons. A field at y 200 with a
  // height of 40 passes as long as the buttons begin at 240 or below.
  expect(field.y + field.height).toBeLessThanOrEqual(buttons.y)
})

test('two backs on a busy phone close two pages, not the application', async () => {
  const phone = await client.phone('SALES')
  await openModule(phone, '销售订单')
  await on(phone, `${list}_sub`).locator('.card').first().click()
  await on(phone, 'html/SO/SO_SO/soview').locator('#btnWFLOG').click()
  await on(phone, 'html/wf/wftracelist').getByText('当前流程').waitFor()
  // These commands are answered by the browser itself, so a back can be asked for while the page's
  // own script is blocked.
  const browser = await phone.context().newCDPSession(phone)
  async function back() {
    const { currentIndex, entries } = await browser.send('Page.getNavigationHistory')
    await browser.send('Page.navigateToHistoryEntry', { entryId: entries[currentIndex - 1].id })
  }
  // Blocks the page for 400 ms and is deliberately not awaited yet. The backs follow after about
  // 20 and 170 ms, so both arrive while the page can't react to either.
  const busy = phone.evaluate(() => {
    for (const end = performance.now() + 400; performance.now() < end;);
  })
  await pause(20)
  await back()
  await pause(150)
  await back()
  await busy
  await on(phone, 'html/SO/SO_SO/soview').waitFor({ state: 'detached' })
  expect(await on(phone, list).isVisible()).toBe(true)
})

/** Swipes that the browser takes for its own back as well. Asking the page anything between them would count as a tap. */
async function swipeBack(phone: Page, times: number) {
  const finger = await phone.context().newCDPSession(phone)
  for (let swipe = 0; swipe < times; swipe++) {
    // One swipe begins 6 pixels from the left edge, where the browser looks for its own back
    // gesture, and moves on to 240. The first point alone is a touch start.
    for (const x of [6, 80, 160, 240])
      await finger.send('Input.dispatchTouchEvent', { type: x === 6 ? 'touchStart' : 'touchMove', touchPoints: [{ x, y: 400 }] })
    await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
    // A fixed pause, because waiting for something on the page would mean asking it, which counts
    // as a tap.
    await pause(900)
  }
}

test('backs in a row, without a tap between them, close one page each', async () => {
  const phone = await client.phone('SALES')
  await openModule(phone, '销售订单')
  await on(phone, `${list}_sub`).locator('.card').first().click()
  await on(phone, 'html/SO/SO_SO/soview').getByText('报价日期').waitFor()
  // Two pages are open above the start, the view and the list, so two swipes have to close both
  // and still stay in the application.
  await swipeBack(phone, 2)
  expect(phone.url()).toContain(client.address)
  await on(phone, list).waitFor({ state: 'detached' })
})

test('on the first page swipes leave the application, as its notice says', async () => {
  const phone = await client.phone('SALES')
  await swipeBack(phone, 4)
  expect(phone.url()).not.toContain(client.address)
})

test('what the network withheld can be had later', async () => {
  const phone = await client.phone('SALES')
  // The route stays: ending it while the page asks again might lose that request too.
  let withheld = true
  // The handler reads `withheld` anew for every request, so clearing the flag further down is
  // enough to let the file through.
  await phone.route(/solist_sub/, (route) => (withheld ? route.abort() : route.continue()))
  await openModule(phone, '销售订单')
  const again = on(phone, list).getByRole('button', { name: '重新加载' })
  await again.waitFor()
  await phone.locator('.toast', { hasText: '页面加载失败' }).waitFor()
  // Some browsers would never ask again for the file.
  await again.click()
  await phone.getByText('页面加载失败，重新启动后可以继续使用。').waitFor()
  await phone.getByRole('button', { name: '取消' }).click()
  const failure = expect.stringContaining('solist_sub did not load')
  // `splice` takes the errors out as it reads them, so both have to be found in a single read: one
  // from opening the list, one from the tap on 重新加载. The message awaited above makes sure that the
  // second attempt is over.
  await expect.poll(() => pageErrors.splice(0)).toEqual([failure, failure])
  withheld = false
  await again.click()
  await on(phone, `${list}_sub`).locator('.card').first().waitFor()

  await on(phone, list).getByRole('button', { name: '查询' }).first().click()
  const date = phone.locator('[data-field=CJRQS] button')
  await phone.context().setOffline(true)
  // Offline, the tap brings a notice in place of the picker. The same button has to work once the
  // network is back, without reloading the page.
  await date.click()
  await phone.locator('.toast', { hasText: '当前网络不给力' }).waitFor()
  await phone.context().setOffline(false)
  await date.click()
  const [year, month] = [phone.locator('.van-picker-column').first(), phone.locator('.van-picker-column').nth(1)]
  await month.waitFor()
  // Wheels stacked for want of their layout would share one x, so a larger x for the month shows
  // that they are placed in a row.
  expect((await month.boundingBox())!.x, 'the wheels stand side by side').toBeGreaterThan((await year.boundingBox())!.x)
  await phone.keyboard.press('Escape')
  await year.waitFor({ state: 'detached' })
  // Escape has to close the topmost layer alone, here the picker.
  expect(await date.isVisible(), 'the query panel below stays open').toBe(true)
})

test('a date is chosen by keyboard, which then goes on where it was', async () => {
  const phone = await client.phone('SALES')
  await openModule(phone, '销售订单')
  await on(phone, `${list}_sub`).locator('.card').first().waitFor()
  await on(phone, list).getByRole('button', { name: '查询' }).first().press('Enter')
  await phone.locator('.popover:focus').waitFor()
  const date = phone.locator('[data-field=CJRQS] button')
  const hasFocus = () => date.evaluate((button) => button === document.activeElement)
  // Tabs on until the button has the focus, however many controls come before it. If it can't be
  // reached, the test's time limit ends the loop.
  while (!(await hasFocus())) await phone.keyboard.press('Tab')
  await phone.keyboard.press('Enter')
  await phone.locator('.van-picker-column:focus').waitFor()
  // The focus is on the year's wheel: ArrowUp goes one year back, Shift+Tab leaves the wheel
  // backwards and Enter presses what is there. Run in 2026, the field then shows 2025.
  for (const key of ['ArrowUp', 'Shift+Tab', 'Enter']) await phone.keyboard.press(key)
  await expect.poll(hasFocus).toBe(true)
  expect(await date.textContent()).toContain(String(new Date().getFullYear() - 1))
})

test('a page that a newer version no longer has asks for a new start', async () => {
  const phone = await client.phone('SALES')
  // Like a web server that answers for every missing file with its start page.
  await phone.route(/solist|\d\/$/, async (route) => {
    // The pattern also matches an address that ends in a digit and a slash, as the start page's
    // does with its port. The page thus gets the altered start page both for the missing file and
    // when it asks for the start page itself.
    const start = await route.fetch({ url: `http://${client.address}/` })
    // Keeps the start page's status and headers but names another entry script, which is how a
    // newer version looks to the running one.
    return route.fulfill({ response: start, body: (await start.text()).replace(/index-[^.]+\.js/, 'index-newer.js') })
  })
  await openModule(phone, '销售订单')
  await phone.getByText('应用已更新，重新启动后可以继续使用。').waitFor()
  // The routes have to go before the restart, or it would load the altered start page. `wait` lets
  // handlers that are still running finish first.
  await phone.unrouteAll({ behavior: 'wait' })
  await phone.getByRole('button', { name: '重新启动' }).click()
  await openModule(phone, '销售订单')
  await on(phone, `${list}_sub`).locator('.card').first().waitFor()
  // Takes the expected errors out of the shared list while checking them.
  expect(pageErrors.splice(0).join()).toContain('solist did not load')
})
