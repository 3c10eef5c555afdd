import { beforeEach, expect, test } from 'vitest'
import { positionSource } from '@/platform/position'
import { ask } from '@/logic/ask'
import { answer, answered, childOf, logIn, refused, sentTo, toasts, top, visit } from '@/testing/client'

beforeEach(() => {
  logIn()
  positionSource.locate = async () => ({ longitude: 121.4372, latitude: 31.1886 })
})

test('a sign-in is checked, survives a refusal, is stored once and is followed by the sign-out', async () => {
  const map = await visit('html/oa/qiandao')
  await childOf(map).tap('签  到')
  const entry = await top()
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
  const sent = sentTo('ADDQD')[1]
  expect(sent).toMatchObject({ HZB: '31.1886', ZZB: '121.4372', YCBZ: 'Y', QDLX: 'D', CONTENT: '字'.repeat(250) })
  expect([toasts(), entry.window.closed, childOf(map).text]).toEqual([['签到成功！'], true, '签 退'])
  expect(await ask('ADDQD', sent)).toBeUndefined()

  await map.tap('考勤记录')
  await childOf(await top()).tapOn('.card')
  expect((await top()).text).toMatch(/签到地点.*漕溪北路.*需要用餐是签到照片无/)
})

test('a report needs a position, and then shows among the records', async () => {
  const { locate } = positionSource
  positionSource.locate = () => Promise.reject(new Error('off'))
  const map = await visit('html/oa/wzsb')
  await childOf(map).tap('上 报')
  expect((await top()).window).toBe(map.window)

  positionSource.locate = locate
  await map.tap('重新定位')
  await childOf(map).tap('上 报')
  await (await top()).tap('确定')
  expect(sentTo('ADDUSERPOS')).toMatchObject([{ WD: '31.1886', JD: '121.4372', TYPE: 'AMAP', CLIENTID: 'device', SM: '', SBLX: 'M' }])
  await map.tap('上报记录')
  await childOf(await top()).tapOn('.card')
  expect((await top()).text).toMatch(/手动上报.*经度121.4372纬度31.1886说明无/)
})

test.each([
  [answered(), '暂无位置轨迹'],
  [refused('没有更多数据！'), '暂无位置轨迹'],
  [refused('没有权限'), '没有权限'],
])('a track without points says why: %j', async (reply, told) => {
  answer('OA_GETUSERPOSLIST', reply)
  const page = await visit('html/oa/wzgj')
  await page.tapOn('#btnRun')
  expect(toasts()).toEqual([told])
})

test.each([
  ['SALES', 'SALES', true],
  ['SALES', 'MANAGER', false],
  ['MANAGER', 'SALES', true],
  ['MANAGER', 'INSTALL', false],
])('%s may see where %s has been: %s', async (user, SBUSERID, allowed) => {
  logIn(user)
  expect(!!(await ask('OA_GETUSERPOSLIST', { SBUSERID }))).toBe(allowed)
})
