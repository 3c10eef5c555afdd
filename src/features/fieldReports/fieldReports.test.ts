/*
 * Checks the pages for signing in, reporting a position and showing a track, with the phone's
 * position replaced through positionSource. The pages locate the user and ask for the kind of
 * sign-in again as time passes or the page becomes visible, so the tests drive the clock, fire
 * visibilitychange and hold replies back to bring events into an awkward order. The main button
 * lies in a child window of the map page and is reached with childOf. After moving the clock or
 * firing an event, settle has to run before the page is looked at.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { positionSource, type Position } from '@/platform/position'
import { ask } from '@/logic/ask'
import { answer, answered, childOf, late, logIn, pick, pickDate, refused, sentTo, settle, toasts, top, visit } from '@/testing/client'

beforeEach(() => {
  logIn()
  positionSource.locate = async () => ({ longitude: 121.4372, latitude: 31.1886 })
})
// Restored here and not at the end of each test, so a test that fails half-way leaves no stopped
// clock to the next.
afterEach(() => vi.useRealTimers())

test('a sign-in is checked, survives a refusal, is stored once and is followed by the sign-out', async () => {
  const map = await visit('html/oa/qiandao')
  await childOf(map).tap('签  到')
  const entry = await top()
  // The limit is 250 characters: 251 are refused on the page, and 250 go through below.
  await entry.type('content', '字'.repeat(251))
  await entry.tap('确定')
  expect(toasts()).toEqual(['内容超长!'])

  await entry.type('content', '字'.repeat(250))
  await entry.tapOn('[role=switch]')
  answer('ADDQD', refused('不在范围内'))
  await entry.tap('确定')
  expect(toasts()).toEqual(['签到失败:不在范围内'])
  answer('ADDQD', () => undefined)
  await entry.tap('确定')
  // The first request was the refused one. HZB carries the latitude and ZZB the longitude, both as
  // text.
  const sent = sentTo('ADDQD')[1]
  expect(sent).toMatchObject({ HZB: '31.1886', ZZB: '121.4372', YCBZ: 'Y', QDLX: 'D', CONTENT: '字'.repeat(250) })
  expect([toasts(), entry.window.closed, childOf(map).text]).toEqual([['签到成功！'], true, '签 退'])
  // The same sign-in sent once more gets no reply, so a repeated request can't store it twice.
  expect(await ask('ADDQD', sent)).toBeUndefined()

  await map.tap('考勤记录')
  await childOf(await top()).tapOn('.card')
  expect((await top()).text).toMatch(/签到地点.*漕溪北路.*需要用餐是签到照片无/)
})

test('the attendance page follows the user each minute, and takes no check-in after it has lost them', async () => {
  // Only the intervals are faked; the other timers stay real, so that waiting for the pages still
  // works.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const map = await visit('html/oa/qiandao')
  async function signInAMinuteLater(position?: Position) {
    positionSource.locate = async () => position
    vi.advanceTimersByTime(60_000)
    await settle()
    await childOf(map).tap('签  到')
    return (await top()).window
  }
  // Located without a result, the page must forget the earlier position: the tap opens nothing and
  // the map page stays on top.
  expect(await signInAMinuteLater()).toBe(map.window)
  const park = { longitude: 121.4196, latitude: 31.2212 }
  expect((await signInAMinuteLater(park)).extras).toMatchObject({ ...park, Add: expect.stringContaining('中山公园') })
})

test('whoever comes back later signs in where he is now, not where the phone was put away', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'], now: new Date('2026-03-02T08:00') })
  const map = await visit('html/oa/qiandao')
  vi.setSystemTime(new Date('2026-03-02T13:00'))
  let find!: (position: Position) => void
  // The search stays open until find is called, which gives the test a moment in which the old
  // position is outdated and no new one is known.
  positionSource.locate = () => new Promise((resolve) => (find = resolve))
  document.dispatchEvent(new Event('visibilitychange'))
  await settle()
  await childOf(map).tap('签  到')
  // The position from the morning must not be used while the search is running, so the tap only
  // gives a message.
  expect([toasts(), (await top()).window.path]).toEqual([['当前位置未获取成功！'], map.window.path])
  find({ longitude: 121.4196, latitude: 31.2212 })
  await settle()
  await childOf(map).tap('签  到')
  expect((await top()).window.extras).toMatchObject({ latitude: 31.2212, Add: expect.stringContaining('中山公园') })
})

test('a page left open overnight offers the sign-in of the new day', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'], now: new Date('2026-03-02T18:00') })
  // The reply depends on the faked clock, so asking again at 8:00 gives "D" where 18:00 gave "T".
  answer('OA_GETNEWQDLX', () => answered({ QDLX: new Date().getHours() < 12 ? 'D' : 'T' }))
  const map = await visit('html/oa/qiandao')
  expect(childOf(map).text).toBe('签 退')
  vi.setSystemTime(new Date('2026-03-03T08:00'))
  vi.advanceTimersByTime(60_000)
  await settle()
  expect(childOf(map).text).toBe('签 到')
})

test('a sign-in that waits for its parameter opens over no other page', async () => {
  const map = await visit('html/oa/qiandao')
  const parameter = late(answered({ OQ00000353: 'Y' }))
  answer('PUB_ROLECSBYID', parameter)
  await childOf(map).tap('签  到')
  await map.tap('考勤记录')
  // The parameter arrives when the records are already open. The sign-in that waited for it has to
  // be given up.
  await parameter.arrive()
  expect((await top()).window.path).toBe('html/oa/qiandaolist')
})

test('whoever comes back without a network keeps the button', async () => {
  const map = await visit('html/oa/qiandao')
  answer('OA_GETNEWQDLX', refused('忙'))
  document.dispatchEvent(new Event('visibilitychange'))
  await settle()
  // A failed request says nothing about the kind of sign-in, so the button keeps its last caption.
  expect([toasts(), childOf(map).text]).toEqual([['获取数据失败:忙'], '签 到'])
})

test('what was asked before a sign-in offers no second one', async () => {
  const map = await visit('html/oa/qiandao')
  // This reply is asked for before the sign-in and arrives after the newer one. If it were
  // applied, the page would offer signing in a second time.
  const before = late(answered({ QDLX: 'D' }))
  answer('OA_GETNEWQDLX', before)
  document.dispatchEvent(new Event('visibilitychange'))
  await settle()
  answer('OA_GETNEWQDLX', answered({ QDLX: 'T' }))
  // The event tells the map page of a sign-in and makes it ask again.
  map.window.fire('qiandaoreload', {})
  await settle()
  await before.arrive()
  expect(childOf(map).text).toBe('签 退')
})

test('each report has its own place, also without leaving the page', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const map = await visit('html/oa/wzsb')
  positionSource.locate = async () => ({ longitude: 121.4196, latitude: 31.2212 })
  vi.advanceTimersByTime(60_000)
  await settle()
  await childOf(map).tap('上 报')
  expect((await top()).window.extras).toMatchObject({ latitude: 31.2212, Add: expect.stringContaining('中山公园') })
})

test('a report needs a position, and then shows among the records', async () => {
  const { locate } = positionSource
  // Here locating fails with an error instead of giving no position; the tap must open nothing in
  // this case too.
  positionSource.locate = () => Promise.reject(new Error('off'))
  const map = await visit('html/oa/wzsb')
  await childOf(map).tap('上 报')
  expect((await top()).window).toBe(map.window)

  positionSource.locate = locate
  await map.tap('重新定位')
  await childOf(map).tap('上 报')
  await (await top()).tap('确定')
  // For a report the latitude is WD and the longitude JD. The empty note is sent as it is and
  // shown as "无" in the record.
  expect(sentTo('ADDUSERPOS')).toMatchObject([{ WD: '31.1886', JD: '121.4372', TYPE: 'AMAP', CLIENTID: 'device', SM: '', SBLX: 'M' }])
  await map.tap('上报记录')
  await childOf(await top()).tapOn('.card')
  expect((await top()).text).toMatch(/手动上报.*经度121.4372纬度31.1886说明无/)
})

// An empty reply and the refusal for want of data mean the same to the user and get one message;
// any other refusal is shown in its own words.
test.each([
  [answered(), '暂无位置轨迹'],
  [refused('没有更多数据！'), '暂无位置轨迹'],
  [refused('没有权限'), '没有权限'],
])('a track without points says why: %j', async (reply, told) => {
  answer('OA_GETUSERPOSLIST', reply)
  const page = await visit('html/oa/wzgj')
  await page.tapOn('[type=submit]')
  expect(toasts()).toEqual([told])
})

// Both ends count: in the leap year 2024, February 26 to March 1 is five days and passes, and
// March 2 would be the sixth. An end before the start is still sent, and a missing person or too
// long a span stops the request.
test.each([
  ['SALES', '2024-03-01', '暂无位置轨迹', 1],
  ['SALES', '2024-03-02', '查询日期区间不允许大于5天！', 0],
  ['SALES', '2024-02-01', '暂无位置轨迹', 1],
  ['', '2024-03-01', '人员 不允许为空！', 0],
])('the track of "%s" from 2024-02-26 to %s: %s', async (ID, last, told, requests) => {
  const page = await visit('html/oa/wzgj')
  await pick(page, 'SBUSERID', { ID, MSG: ID })
  await pickDate(page, 'SBRQB', '2024-02-26')
  await pickDate(page, 'SBRQE', last)
  await page.tapOn('[type=submit]')
  expect([toasts(), sentTo('OA_GETUSERPOSLIST').length]).toEqual([[told], requests])
})

// Asked directly and not through the page, so it is the answering side that has to keep to the
// rights: one's own track is open, and a manager sees that of SALES but not that of INSTALL.
test.each([
  ['SALES', 'SALES', true],
  ['SALES', 'MANAGER', false],
  ['MANAGER', 'SALES', true],
  ['MANAGER', 'INSTALL', false],
])('%s may see where %s has been: %s', async (user, SBUSERID, allowed) => {
  logIn(user)
  expect(!!(await ask('OA_GETUSERPOSLIST', { SBUSERID }))).toBe(allowed)
})
