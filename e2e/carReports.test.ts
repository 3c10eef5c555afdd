/*
 * Walks one phone through after-sales and sales reports, where tapping a card leads to the page
 * that the next step needs. `page` and `row` find a report page and its cards, and `leave` goes
 * back until the menu list or the home page can be used again. Figures and names are compared with
 * what the phone showed earlier, so the journey hangs on little more than the names in the demo
 * data.
 */
import { expect, test } from 'vitest'
import type { Locator } from 'playwright-core'
import { on, openModule } from './client'
import { client } from './journey'
import { tap } from './steps'

test('a manager drills down to the insurers and to one order, changes the period, and sees the monthly charts', async () => {
  const phone = await client.phone('CAR')
  const page = (path: string) => on(phone, `html/car/${path}`)
  const row = (list: string, text = '') => page(list).locator('.card', { hasText: text }).first()
  // Goes back `count` pages, one tap at a time, and waits for each to go. The loop lowers `count`
  // before its body runs: with 6 windows and a count of 5 the goal is 1, and the polls expect 5,
  // 4, 3, 2 and 1.
  async function leave(count: number) {
    const windows = phone.locator('.window:not(.child)')
    for (const goal = (await windows.count()) - count; count--;) {
      await tap(windows.last(), '返回')
      await expect.poll(() => windows.count()).toBe(goal + count)
    }
  }
  /** Last year's same month has rows on any day. */
  async function aYearEarlier(list: Locator, field: string) {
    await list.locator('.search').click()
    await list.locator(`[data-field=${field}] button`).click()
    const year = phone.locator('.van-picker-column__item', { hasText: String(new Date().getFullYear() - 1) })
    await year.click()
    // The picker must have marked the year before it is confirmed, or the old year could be taken.
    await expect.poll(() => year.getAttribute('class')).toContain('selected')
    await tap(phone.locator('.date-picker'), '确定')
    await tap(list.locator('form'), '查询')
  }

  await openModule(phone, '售后报表')
  await tap(on(phone, 'main-list'), '售后分类产值')
  // Asking for a digit makes the first reading wait until the figure has arrived.
  const total = page('sh/flcz/flczlist_pp').locator('.report-head dd', { hasText: /\d/ })
  const thisMonth = await total.textContent()
  await aYearEarlier(page('sh/flcz/flczlist_pp'), 'YFS')
  await expect.poll(() => total.textContent()).not.toBe(thisMonth)
  await row('sh/flcz/flczlist_pp', '豪华品牌').click()
  await row('sh/flcz/flczlist_gs_sub', '浦东奥迪店').click()
  await row('sh/flcz/flczgs_lx_sub', '钣金喷漆').click()
  await row('sh/flcz/flczview_sub', '保险理赔').click()
  await row('sh/flcz/bxlpsg_sub', '人保财险').waitFor()
  await leave(5)

  await tap(on(phone, 'main-list'), '售后综合月报')
  const charts = page('sh/shzhyb/shzhyblist_sub').locator('.chart')
  for (const legend of ['本月进店台次TOP10', '本月工单量TOP10', '本月维修产值TOP10'])
    await charts.filter({ hasText: legend }).getByText(/.+店$/).first().waitFor()
  const tip = charts.first().locator('span', { hasText: '本月进店台次TOP10' })
  await charts.first().tap()
  await tip.waitFor()
  // A finger that scrolls the page from there leaves none.
  const { x, y } = (await charts.first().boundingBox())!
  const finger = await phone.context().newCDPSession(phone)
  // 0 puts the finger down, then 30 and 60 move it up the screen, which scrolls the page down.
  for (const by of [0, 30, 60])
    await finger.send('Input.dispatchTouchEvent', { type: by ? 'touchMove' : 'touchStart', touchPoints: [{ x: x + 150, y: y + 150 - by }] })
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await tip.waitFor({ state: 'hidden' })
  await leave(2)

  await openModule(phone, '销售报表')
  await tap(on(phone, 'main-list'), '销售统计')
  await row('sobb/sodd/soddlist_sub', '奥迪').click()
  await row('sobb/sodd/soddview_md').click()
  await row('sobb/sodd/soddmd_sub').click()
  const order = row('sobb/sodd/soddedit_sub')
  // The name is read off the card before it is opened, and must come back on the detail page.
  const customer = (await order.locator('h2').textContent())!.replace('客户名称：', '')
  await order.click()
  await page('sobb/sodd/sodetail').getByText(customer).first().waitFor()
})
