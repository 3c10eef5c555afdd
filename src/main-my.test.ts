import { expect, test } from 'vitest'
import { fileAddress, readFile, writeFile } from '@/platform/files'
import { pageStore } from '@/platform/storage'
import { getCurUserReady } from '@/logic/records'
import { choose, logIn, sentTo, toasts, top, visit, windowOf, Visit } from './testing/client'

test('clearing the cache deletes temporary pictures and fetches the menu anew', async () => {
  logIn()
  await (await visit('main')).tapOn('#btnMY')
  const photo = writeFile('_doc/gallery/a.jpg', new Blob(['x']))
  pageStore.setItem('tavomenu_SALES', JSON.stringify([{ RESULT: 'Y' }]))
  const before = sentTo('SYS_GETUSERMENU').length
  await new Visit(windowOf('main-my')!).tap('清除缓存')
  expect(readFile(photo)).toBeUndefined()
  expect(fileAddress(photo)).toBe(photo)
  expect(sentTo('SYS_GETUSERMENU').length).toBe(before + 1)
  expect(JSON.parse(pageStore.getItem('tavomenu_SALES')!).length).toBeGreaterThan(1)
  expect(toasts()).toEqual(['清除缓存成功！'])
})

test('logging out asks first', async () => {
  logIn()
  const my = await visit('main-my')
  await my.tap('退出登录')
  expect(getCurUserReady()).toBe(true)
  await choose('确定')
  expect(getCurUserReady()).toBe(false)
  expect((await top()).window.path).toBe('login')
})
