/*
 * Drives the map pages through the client harness and checks which point and address they answer
 * when positions, lookups and choices come late, out of order or not at all. Where pickFrom is
 * used, its callback acts as the user and its result is the page's answer. The tests steer two
 * shared sources, positionSource.locate for the user's position and network.read for address
 * lookups, which they recognise by 'regeo' in the URL. Holding these back or refusing them fixes
 * the timing on which the numbered choices of useSpot depend.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { network } from '@/platform/http'
import { positionSource, type Position } from '@/platform/position'
import { answer, answered, childOf, logIn, pickFrom, refused, sentTo, settle, toasts, visit, type Visit } from '@/testing/client'

const shop = { longitude: 121.4372, latitude: 31.1886 }
const shopAddress = '上海市徐汇区漕溪北路398号上海暖通徐汇门店'
const drawn = (page: Visit, text: string) => expect.poll(() => page.text).toContain(text)

async function search(page: Visit, name: string) {
  await page.typeInto('#btnSearch', name)
  // The results come after the typing, so the tap has to wait until the name is drawn.
  await drawn(page, name)
  await page.tapOn('.place-search li button')
}

beforeEach(() => {
  logIn()
  // restoreAllMocks does not undo a plain assignment, so the shop is put back before each test.
  positionSource.locate = async () => shop
})
afterEach(() => vi.restoreAllMocks())

test('the position page answers nothing until it has an address, and can try again', async () => {
  positionSource.locate = async () => undefined
  const answer = await pickFrom('html/pub/location', {}, async (page) => {
    expect(page.find('#address').textContent).toBe('地理位置获取失败')
    await childOf(page).tap('确定')
    expect([toasts(), page.window.closed]).toEqual([['当前位置未获取成功！'], false])
    positionSource.locate = async () => shop
    await page.tap('重新定位')
    await childOf(page).tap('确定')
  })
  expect(answer).toEqual({ type: 'LOCATION', ID: shopAddress })
})

test('a late position leaves the place that the user has chosen', async () => {
  let arrive: (position: Position) => void
  positionSource.locate = () => new Promise((resolve) => (arrive = resolve))
  const answer = await pickFrom('html/pub/selposition', {}, async (page) => {
    await page.tap('确定')
    expect(page.window.closed).toBe(false)
    await search(page, '静安府')
    // The search has raised the count of choices by now, so goToUser finds its own number outdated
    // and drops the shop.
    arrive(shop)
    await settle()
    await page.tap('确定')
  })
  expect(answer).toEqual({ type: 'SELPOSITION', MAPJD: 121.4583, MAPWD: 31.2816, MAPDZ: '上海市静安区平型关路1083弄静安府' })
})

test('a place chosen while the former one’s address is on its way goes with its own address', async () => {
  const arrivals: (() => void)[] = []
  // Taken before the spy is set; read through network later, it would be the mock calling itself
  // without end.
  const { read } = network
  vi.spyOn(network, 'read').mockImplementation(async (url) => {
    if (url.includes('regeo')) await new Promise<void>((resolve) => arrivals.push(resolve))
    return read(url)
  })
  const answer = await pickFrom('html/pub/selposition', {}, async (page) => {
    await page.tap('确定')
    await search(page, '静安府')
    // One lookup is for the shop, the other for 静安府. Released in that order, the former address
    // arrives first, and the one tap on 确定 before the search must still answer with the newer
    // place.
    await expect.poll(() => arrivals).toHaveLength(2)
    for (const arrive of arrivals) {
      arrive()
      await settle()
    }
  })
  expect(answer).toMatchObject({ MAPJD: 121.4583, MAPDZ: '上海市静安区平型关路1083弄静安府' })
})

test('a point whose address is not found does not keep that of the point before', async () => {
  const answer = await pickFrom('html/pub/selposition2', {}, async (page) => {
    await drawn(page, shopAddress)
    const { read } = network
    // The pin's lines are emptied before the lookup starts, so a refusal leaves no address instead
    // of the shop's.
    vi.spyOn(network, 'read').mockImplementation((url) => (url.includes('regeo') ? Promise.reject(new Error('off')) : read(url)))
    await search(page, '静安府')
    await page.tap('确定')
  })
  expect(answer).toMatchObject({ MAPJD: 121.4583, MAPDZ: '' })
})

test('customers nearby: distances, texts as texts, and a refusal clears them', async () => {
  const row = (DISTANCE: string) => ({ U_KHDZ_JD: '121.44', U_KHDZ_WD: '31.19', U_KHDZ_MAPDZ: '<b>路</b>', DISTANCE, name: '<i>王</i>' })
  // Four rows give three bubbles: distance 0 gets no mark, 999 stays in metres, 1499 rounds to 1公里
  // and 1500 to 2公里.
  answer('SO_KHWH_FJKH', answered(...['0', '999', '1499', '1500'].map(row)))
  const page = await visit('html/pub/selnearposition')
  await drawn(page, '<i>王</i>')
  expect(sentTo('SO_KHWH_FJKH')).toEqual([{ RANGE: '3', JD: '121.4372', WD: '31.1886' }])
  const bubbles = [...page.element.querySelectorAll<HTMLElement>('.map-mark')].map((mark) => {
    mark.click()
    // Leaflet fades a closing popup out before removing it, so the last one in the document is the
    // one just opened.
    return [...page.element.querySelectorAll('.leaflet-popup-content')].at(-1)!.textContent
  })
  expect(bubbles).toEqual(['999米', '1公里', '2公里'].map((distance) => `客户位置：<b>路</b>大约距离：${distance}`))

  const range = page.element.querySelector<HTMLInputElement>('#edtRange')!
  range.focus()
  expect([range.selectionStart, range.selectionEnd], 'another range replaces the 3').toEqual([0, 1])

  answer('SO_KHWH_FJKH', refused('附近没有客户！'))
  await page.tap('查找')
  expect([toasts(), page.element.querySelector('.map-mark')]).toEqual([['附近没有客户！'], null])
  expect(page.text).toContain(shopAddress)
})
