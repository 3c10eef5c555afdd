/*
 * Builds menus from a few sample modules and checks which entries a role gets, in what order and
 * under which parent. `menuFrom` runs the modules on an application of its own and passes it to
 * `menuOf`, so load order is the only thing that varies between two calls for one user. The icon
 * test reads the table of the full application instead.
 */
import { existsSync } from 'node:fs'
import { expect, test } from 'vitest'
import { Application, type Row } from './app'
import { createApplication } from './create'
import { addMenu, clientEditions, menuOf } from './menu'

/**
 * Entries of one call sort by the first one's url, so 订单 stays before 变更 although `b/a` is below
 * `b/z`. Rank 1 puts 报价 ahead of both, against the default 50.
 */
const modules: ((app: Application) => void)[] = [
  (app) => addMenu(app, '销售管理', { name: '订单', url: 'b/z' }, { name: '变更', url: 'b/a' }),
  (app) => addMenu(app, '销售管理', { name: '意向', url: 'a' }, { name: '专版订单', url: 'c', folder: clientEditions, roles: ['ZJL'] }),
  (app) => addMenu(app, '销售管理', { name: '报价', url: 'z', rank: 1 }),
  (app) => addMenu(app, '财务管理', { name: '收款', url: 'fi', roles: ['CW'] }),
  (app) => addMenu(app, '看板', { name: '指标', id: 411000010 }),
  (app) => addMenu(app, '汽车业务', { name: '整车', url: 'car' }),
  (app) => addMenu(app, '办公协同', { name: '待办', url: 'wf' }),
]
function menuFrom(loaded: typeof modules, user: Row) {
  const app = new Application('')
  for (const module of loaded) module(app)
  return menuOf(app, user)
}

// Without the role `ZJL` the folder 客户专版 disappears along with its only entry.
test.each([
  [{ ROLEID: 'ZJL' }, '销售管理 报价 意向 专版订单 订单 变更 客户专版 办公协同 待办 看板 指标'],
  [{ ROLEID: 'XSGW' }, '销售管理 报价 意向 订单 变更 办公协同 待办 看板 指标'],
  [{ ROLEID: 'CW' }, '财务管理 收款 销售管理 报价 意向 订单 变更 办公协同 待办 看板 指标'],
  [{ ROLEID: 'QCXS', SYSTYPE: 'CARSYS' }, '汽车业务 整车 办公协同 待办'],
  [{ ROLEID: 'SXS' }, ''],
])('the menu of %o is the same in whatever order the modules come', (user, names) => {
  const menu = menuFrom(modules, user)
  expect(menu.map(({ AMNAME }) => AMNAME).join(' ')).toBe(names)
  // Whole rows are compared, ids included; the copy keeps `reverse` from reordering the shared
  // `modules`.
  expect(menuFrom([...modules].reverse(), user)).toEqual(menu)
})

test('entries hang in their folders, and widgets outside the home grid', () => {
  const rows = Object.fromEntries(menuFrom(modules, { ROLEID: 'ZJL' }).map((row) => [row.AMNAME, row]))
  expect(rows.专版订单.OMFATHERID).toBe(rows.客户专版.ORMDID)
  expect(rows.客户专版).toMatchObject({ OMFATHERID: rows.销售管理.ORMDID, AMTYPE: 'C', MDURL: 'main-list' })
  // A given id replaces the one derived from the place.
  expect(rows.指标).toMatchObject({ ORMDID: 411000010, OMFATHERID: 411000000 })
  expect(rows.看板.OMFATHERID).not.toBe(rows.销售管理.OMFATHERID)
})

test('every icon of the demo menu is there', () => {
  const entries = createApplication().table('MENU')
  // Comparing with an empty list makes a failure show the entries whose icons are missing.
  expect(entries.filter(({ icon }) => icon && !existsSync(`public/img/main/${icon}`))).toEqual([])
})
