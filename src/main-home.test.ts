import { beforeEach, expect, test, vi } from 'vitest'
import { network } from '@/platform/http'
import { pageStore } from '@/platform/storage'
import { stack } from '@/platform/windows'
import { store } from '@/logic/records'
import { answer, answered, logIn, refused, sentTo, settle, toasts, visit, Visit } from './testing/client'

const top = 410000000
const row = (ORMDID: number | string, OMFATHERID: number | string, AMNAME: string, more = {}) => ({ ORMDID, OMFATHERID, AMNAME, ...more })
const menu = answered(
  row(11, '1', '订单', { MDURL: 'html/SO/SO_SO/solist', OQ00000348: 'Y' }),
  row(1, top, '销售'),
  row(2, String(top), '空组'),
  row(12, 1, '资料', { AMTYPE: 'C', MDURL: 'main-list' }),
  row(13, 1, '报表', { MDURL: 'html/crm/crm.html?href=btnCRM' }),
  row(14, 1, '说明'),
  row(121, 12, '目录', { AMTYPE: 'C' }),
  row(122, 12, '通讯录', { MDURL: 'html/txl/txllist' }),
  row(1211, 121, '案例', { MDURL: 'html/case/list' }),
)
const cache = 'tavomenu_SALES'
const home = async () => new Visit((await visit('main')).window.children[2])

beforeEach(() => void logIn())

test('the grid groups the menu and is loaded once for a main window', async () => {
  answer('SYS_GETUSERMENU', menu)
  pageStore.setItem(cache, JSON.stringify(answered(row(9, top, '旧'))))
  const page = await home()
  expect(page.texts('[role=tab]')).toEqual(['销售', '空组'])
  expect([...page.element.querySelectorAll('.home-groups ul')].map((group) => group.children.length)).toEqual([4, 0])
  page.window.call('RefreshUserMenu', false)
  await settle()
  expect([sentTo('SYS_GETUSERMENU'), JSON.parse(pageStore.getItem(cache)!)]).toEqual([[{ MACID: 'MA' }], menu])

  // Another page has stored the menu for itself, which removes this one's copy.
  store.setItem(cache, JSON.stringify(menu))
  page.window.fire('refreshusermenu')
  await settle()
  expect(sentTo('SYS_GETUSERMENU')).toHaveLength(2)
})

test('an item opens its page, or a tab of the main window', async () => {
  answer('SYS_GETUSERMENU', menu)
  const page = await home()
  await page.tap('说明')
  expect(stack).toHaveLength(1)

  const { parent } = page.window
  const heard = vi.fn()
  parent!.children[1].on('openmodule', heard)
  await page.tap('报表')
  expect([heard.mock.lastCall, parent!.children[1].shown.value, stack.length]).toEqual([[{ MDID: 13, MDNAME: '报表' }], true, 1])

  await page.tap('订单')
  const { id, extras } = stack.at(-1)!
  expect([id, extras]).toEqual(['html/SO/SO_SO/solist', { mdid: '11', mdname: '订单', OQ00000348: 'Y' }])
})

test('an icon that is missing gives way to the general one; without network it is fetched again later', async () => {
  answer('SYS_GETUSERMENU', answered(row(1, top, '销售'), row(11, 1, '订单', { MDICO: 'own.svg' })))
  const page = await home()
  const icon = () => page.find('li img')
  const withheld = icon()
  const online = vi.spyOn(network, 'online').mockReturnValue(false)
  withheld.dispatchEvent(new Event('error'))
  online.mockRestore()
  dispatchEvent(new Event('online'))
  await settle()
  expect([icon() === withheld, icon().getAttribute('src')]).toEqual([false, '/img/main/own.svg'])
  icon().dispatchEvent(new Event('error'))
  await settle()
  expect(icon().getAttribute('src')).toBe('/img/main/module.png')
})

test.each([
  ['refused', refused('用户已停用'), '用户已停用', false],
  ['nothing granted', answered(row(1, top, '销售')), '当前用户暂无APP功能权限，请联系管理员！', true],
])('%s: a hint takes the place of the grid', async (_, reply, hint, cached) => {
  answer('SYS_GETUSERMENU', reply)
  const page = await home()
  page.window.call('RefreshUserMenu', false)
  await settle()
  expect([page.texts('.hint-card'), page.texts('[role=tab]')]).toEqual([[`提示${hint}`], []])
  expect(pageStore.getItem(cache) !== null).toBe(cached)
})

test('without a connection the grid can be loaded again, and one that is shown stays', async () => {
  answer('SYS_GETUSERMENU', menu)
  const send = vi.spyOn(network, 'send').mockRejectedValue(new Error('off'))
  const page = await home()
  send.mockRestore()
  await page.tap('重新加载')
  expect(page.texts('[role=tab]')).toHaveLength(2)
  pageStore.removeItem(cache)
  Object.assign(navigator, { onLine: false })
  page.window.fire('refreshusermenu')
  await settle()
  Object.assign(navigator, { onLine: true })
  expect([page.texts('[role=tab]').length, toasts()]).toEqual([2, ['当前网络不给力，请检查网络是否通畅！']])
})

test('a menu that comes after the main window has closed is not kept', async () => {
  answer('SYS_GETUSERMENU', () => {
    stack[0]?.close()
    return menu
  })
  await visit('main')
  expect([sentTo('SYS_GETUSERMENU').length, pageStore.getItem(cache)]).toEqual([1, null])
})

test('a folder lists its entries; a folder in it opens in place', async () => {
  store.setItem(cache, JSON.stringify(menu))
  const folder = await visit('main-list', { mdid: '12', mdname: '资料' })
  expect([folder.window.title.value, folder.texts('li')]).toEqual(['资料', ['目录', '通讯录']])
  await folder.tap('目录')
  expect(folder.texts('li')).toEqual(['目录', '案例', '通讯录'])
  await folder.tap('案例')
  expect([stack.at(-1)!.id, stack.at(-1)!.extras]).toEqual(['html/case/list', { mdid: '1211' }])
})
