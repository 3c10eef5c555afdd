/*
 * Checks two dashboards as whole pages and a few of their widgets alone. Page tests log in, some
 * with a menu placed in the store beforehand, and then read titles, tiles, table cells and sent
 * requests. The last two tests pass rows straight to a widget's first measure and examine the
 * chart options it draws. Spies and the faked clock are undone after each test, because the next
 * one needs the real network and date.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { shownDialogs } from '@/platform/dialogs'
import { network } from '@/platform/http'
import { store } from '@/logic/records'
import { yearStart, type Row } from '@/logic/values'
import { carWidgets } from '@/features/dashboards/carWidgets'
import { salesWidgets } from '@/features/dashboards/salesWidgets'
import type { Widget } from '@/features/dashboards/widget'
import { answer, answered, logIn, refused, sentTo, settle, toasts, top, visit, Visit, windowOf } from '@/testing/client'

afterEach(() => {
  vi.restoreAllMocks()
  vi.useRealTimers()
})

const row = (ORMDID: number, OMFATHERID: number, AMNAME = String(ORMDID), MDURL = '') => ({
  ORMDID,
  OMFATHERID: `${OMFATHERID}`,
  AMNAME,
  MDURL,
})
const titles = (page: Visit, area = 'divreport') => page.texts(`#${area} h2`)
/**
 * The menu has to be stored before the visit, under the key of the user who logs in; the page then
 * finds it and sends no SYS_GETUSERMENU.
 */
function withMenu(...rows: Row[]) {
  logIn('BOSS')
  store.setItem('tavomenu_BOSS', JSON.stringify(answered(...rows)))
  return visit('html/crm/crm')
}
/**
 * Draws without a page, at a set width, and expects the rows to give the first measure something
 * to show.
 */
const drawn = ({ measures: [measure] }: Widget, ...rows: Row[]) => measure.shows(rows)!.drawing({ width: 360, ink: '' })

test('widgets come from the cached menu two at a time, and the one on top goes with the next pull-up', async () => {
  // 411000999 yields no widget, and neither does the row under father 5. Five remain, so the page
  // shows two, then four, then five.
  const ids = [411000010, 411000999, 411000040, 411000090, 411000150, 411000070]
  const page = await withMenu(...ids.map((id) => row(id, 411000000, `w${id % 1000}`)), row(411000100, 5))
  expect([titles(page), sentTo('SYS_GETUSERMENU')]).toEqual([['w10', 'w40'], []])

  // A module opened by event gets an area of its own above the others, and the next pull-up clears
  // it while adding two widgets below.
  page.window.fire('openmodule', { MDID: '411000170', MDNAME: '签约' })
  await settle()
  expect([titles(page, 'divtoparea'), page.text.includes('上月')]).toEqual([['签约'], false])
  await page.pullUp()
  expect([titles(page, 'divtoparea'), titles(page).length]).toEqual([[], 4])
  expect(sentTo('RF_CXXSETOP_RUN').map(({ CON }) => CON)).toEqual([[{ TYPE: '1' }], [{ TYPE: '2' }]])
  await page.pullUp()
  expect([titles(page).length, toasts()]).toEqual([5, []])
  await page.pullUp()
  expect(toasts()).toEqual(['没有更多报表了'])
})

// Seven modules all get a tile, so m6 is the last. With eight, the last tile is 更多.
test.each([
  [7, 'm6'],
  [8, '更多'],
])('of %i modules the last tile is %s', async (length, last) => {
  const page = await withMenu(...Array.from({ length }, (_, place) => row(place, 410200000, `m${place}`, 'html/crmreport/RF_CXWLKC/kccx')))
  expect([page.texts('#divmenu h2'), page.texts('#ulmenu li').at(-1)]).toEqual([['客户关系管理'], last])
  await page.tap('m1')
  expect((await top()).window.extras).toEqual({ mdid: '1', mdname: 'm1' })
})

test('a refused menu puts a hint in place of the tiles and leaves the widgets, until a load succeeds', async () => {
  logIn('MANAGER')
  const page = await visit('html/crm/crm')
  answer('SYS_GETUSERMENU', refused('菜单维护中'))
  await page.pullDown()
  expect([page.find('#divmenu').textContent, titles(page).length]).toEqual(['提示菜单维护中', 2])
  // Hands the operation back to the server, whose menu then replaces the hint with tiles.
  answer('SYS_GETUSERMENU', () => undefined)
  await page.pullDown()
  expect([page.texts('#divmenu h2'), page.text.includes('提示')]).toEqual([['客户管理'], false])
})

test('the month button names the other month, and refreshing returns to this one', async () => {
  const page = await withMenu(row(411000180, 411000000))
  await page.tap('上月')
  // The button names the month it would switch to, so after a tap on 上月 it reads 本月.
  expect(page.texts('.icon-riqi')).toEqual(['本月'])
  await page.tapOn('.main-refresh')
  expect(page.texts('.icon-riqi')).toEqual(['上月'])
  // YF is BY for the current month and QY for the previous one; refreshing goes back to BY.
  expect(sentTo('SC_XSBMSKQK_RUN').map(({ CON }) => CON[0].YF)).toEqual(['BY', 'QY', 'BY'])
  expect(page.texts('th')[7]).toBe('本期合同金额')
  // A refusal leaves the widget empty with 暂无数据 and raises no toast, whereas being offline, below,
  // gets a text of its own.
  answer('SC_XSBMSKQK_RUN', refused('不允许'))
  await page.tap('上月')
  expect([page.texts('td'), page.texts('.widget-empty'), toasts()]).toEqual([[], ['暂无数据'], []])
  // Whoever has scrolled to a column still has it under the other month's figures.
  expect(page.texts('th')[7]).toBe('本期合同金额')
  vi.spyOn(network, 'online').mockReturnValue(false)
  await page.tap('本月')
  expect(page.texts('.widget-empty')).toEqual(['网络或服务器无法连接'])
})

test('whoever comes back to the dashboard in a new month gets its figures', async () => {
  // Only Date is faked. Timers stay real, so that loading the page and settling can go on.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-31T18:00') })
  await withMenu(row(411000040, 411000000))
  // The first return falls in the same month and loads nothing; the second falls in January and
  // asks again.
  for (const [date, loads] of [
    ['2026-12-31T23:00', 1],
    ['2027-01-01T08:00', 2],
  ] as const) {
    vi.setSystemTime(new Date(date))
    document.dispatchEvent(new Event('visibilitychange'))
    await settle()
    expect(sentTo('RF_CXDYXSJB_RUN').length).toBe(loads)
  }
})

test('the car dashboard loads behind another tab without a waiting box, and each measure fails alone', async () => {
  logIn('CAR')
  answer('DP_SPSTL_RUN', refused('不允许'))
  answer('DP_JPSR_RUN', answered({ TS: 3.456 }))
  await visit('main')
  // Spied on only after the main page has opened, so waiting boxes from the login and start don't
  // count.
  const boxes = vi.spyOn(shownDialogs.waiting, 'push')
  // The dashboard lies behind another tab, so its window is looked up by path, and the test waits
  // until its component has arrived.
  const window = windowOf('html/car/crm/car_crm')!
  await vi.waitFor(() => expect(window.component.value).toBeDefined(), 20_000)
  window.fire('refreshusermenu')
  await settle()
  const page = new Visit(window)
  expect([titles(page).length, titles(page).at(-1), boxes.mock.calls, toasts()]).toEqual([9, '集团销售走势', [], []])
  const tiles = page.texts('.figure-tile')
  // The sixth tile alone is empty, the one whose operation was refused; a failing measure doesn't
  // take the others with it.
  expect([tiles[0], tiles.map(Boolean)]).toEqual(['3.456万元精品收入', [true, true, true, true, true, false, true, true]])

  // A refresh without a network must leave the figures that are already there.
  vi.spyOn(network, 'online').mockReturnValue(false)
  await page.tapOn('[aria-label=刷新衍生业务]')
  expect(page.texts('.figure-tile')).toEqual(tiles)
  await page.tapOn('[aria-label$=总销量]')
  expect((await top()).window).toMatchObject({ id: 'xstjrb', extras: { sDATES: yearStart() } })
})

// 30000 / 20000 gives 150.00%. A plan of zero gives 0% instead of a division by zero.
test.each([
  ['0', '50000', '0%'],
  ['20000', '30000', '150.00%'],
])('a plan of %s with orders of %s is reached to %s', (JHJE, SOZJE, text) =>
  expect(drawn(salesWidgets[411000130], { JHJE, SOZJE }).series.detail.formatter()).toBe(text),
)

test('follow-ups are counted by state and week, and five insurers are shown from the last', () => {
  // The data are weeks 1 to 4, with 0 where a week has no count. Week 5 and the unlisted state 其他
  // drop out, and of the two entries for week 2 the later one, 5, wins over 1.
  const counts = [['量房', 2, 1], ['量房', '2', 5], ['量房', 4, 3], ['量房', 5, 9], ['其他', 1, 9]] // prettier-ignore
  const ZTXX = JSON.stringify(counts.map(([U_KHZT_ZTMC, WEEK, CNT]) => ({ U_KHZT_ZTMC, WEEK, CNT })))
  const { series } = drawn(salesWidgets[411000070], { KHZT: '[{"U_KHZT_ZTMC":"量房"}]', ZTXX })
  expect(series).toMatchObject([{ name: '量房', data: ['0', '5', '0', '3'] }])
  // Seven insurers go in as 1 to 7, and the axis shows the last five in reverse, 7 down to 3.
  const insurers = [...'1234567'].map((U_BXGS_GSMC) => ({ U_BXGS_GSMC }))
  expect(drawn(carWidgets[10000000006], ...insurers).xAxis.data).toEqual([...'76543'])
})
