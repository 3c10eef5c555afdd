/*
 * Runs the `main-task` page under a fake clock and judges it by the requests that arrive:
 * `SYS_ADDUSERPOS` for positions and `SYS_APPUPDATE` for updates. Every test starts from a new
 * login and a position that is found at once, then sets what it needs in the store or the user
 * record, opens the page and lets minutes pass.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { network } from '@/platform/http'
import { positionSource } from '@/platform/position'
import { getCurUser, saveCurUser, store } from '@/logic/records'
import { logIn, sentTo, visit } from './testing/client'

const minutes = (count: number) => vi.advanceTimersByTimeAsync(count * 60000)
const reports = () => sentTo('SYS_ADDUSERPOS').length

beforeEach(() => {
  logIn()
  // The fake clock also moves on with real time, so timers within `visit` can end without the test
  // advancing them.
  vi.useFakeTimers({ shouldAdvanceTime: true })
  positionSource.locate = async () => ({ latitude: 31.2, longitude: 121.4 })
})
afterEach(() => void vi.useRealTimers())

test.each([
  ['3', 3],
  ['0', 10],
  ['abc', 10],
  ['', 10],
  ['-5', 10],
])('a period of "%s" reports the position every %i minutes', async (userpostime, period) => {
  saveCurUser({ ...getCurUser(), userpostime })
  store.setItem('tavouserposition', 'true')
  const page = await visit('main-task')
  // These 600 ms let the first report out. With a period of 3, the next counts are taken at 2.91
  // and 3.11 minutes, just before and just after the second report is due.
  await minutes(0.01)
  expect(reports()).toBe(1)
  await minutes(period - 0.1)
  expect(reports()).toBe(1)
  await minutes(0.2)
  expect(reports()).toBe(2)
  page.window.close()
  await minutes(60)
  expect(reports()).toBe(2)
})

test('the switch counts at each tick; a point without address is reported, no point is not', async () => {
  const page = await visit('main-task')
  await minutes(1)
  expect(reports()).toBe(0)
  store.setItem('tavouserposition', 'true')
  // The counts stand at 11, 21 and 31 minutes, so each step of ten holds one tick.
  await minutes(10)
  vi.spyOn(network, 'read').mockRejectedValueOnce(new Error('off'))
  await minutes(10)
  positionSource.locate = async () => undefined
  await minutes(10)
  const report = { CLIENTID: 'device', WD: 31.2, JD: 121.4, TYPE: 'AMAP', SBLX: 'A', SM: '' }
  expect(sentTo('SYS_ADDUSERPOS')).toEqual([
    { ...report, ADDR: expect.stringMatching(/^上海市徐汇区.+号$/) },
    { ...report, ADDR: '定位失败' },
  ])
  page.window.close()
})

test('a position that is found after the logout is not reported for the next user', async () => {
  store.setItem('tavouserposition', 'true')
  positionSource.locate = () => new Promise((resolve) => setTimeout(resolve, 10000, { latitude: 31.2, longitude: 121.4 }))
  await visit('main-task')
  await minutes(0.01)
  // The login comes after 0.6 seconds, while the position takes 10. The switch is set again
  // afterwards, so that the zero cannot come from a switch that is off.
  logIn()
  store.setItem('tavouserposition', 'true')
  await minutes(1)
  expect(reports()).toBe(0)
})

test('a colleague who logs in on the same phone is not followed', async () => {
  const switches = await visit('html/sys/msgswitch')
  await switches.tapOn('[data-field=toguserposition] [role=switch]')
  const user = getCurUser()
  // The colleague goes first: the 1 that follows shows that the user's own switch has outlasted
  // the visit of another.
  for (const [userid, expected] of [
    ['BOSS', 0],
    [user.userid, 1],
  ] as const) {
    saveCurUser({ ...user, userid })
    const page = await visit('main-task')
    await minutes(0.01)
    expect(reports()).toBe(expected)
    page.window.close()
  }
})

test('updates are asked for every ten minutes, unless the user has them off', async () => {
  const page = await visit('main-task')
  await minutes(11)
  expect(sentTo('SYS_APPUPDATE')).toHaveLength(0)
  // The page stays open, so the new setting has to be picked up by a running timer.
  saveCurUser({ ...getCurUser(), checkupdate: 'Y' })
  await minutes(20)
  expect(sentTo('SYS_APPUPDATE')).toEqual(Array(2).fill({ OSNAME: 'ANDROID', CURVERSION: expect.stringMatching(/^\d+\.\d+/) }))
  page.window.close()
})
