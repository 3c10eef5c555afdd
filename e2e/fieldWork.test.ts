/*
 * Plays a salesman's day outdoors with a fixed position, and afterwards looks at the track on the
 * manager's phone. `located` is the hinge: it holds a page back until the position has been turned
 * into the name of a place. The manager logs in last, when the report is already on the server.
 */
import { expect, test } from 'vitest'
import { on, openModule } from './client'
import { client } from './journey'
import { addPhoto, choose, finish, leave, tap } from './steps'

test('a salesman checks in, records a visit and reports his position, and the manager sees his track', async () => {
  const sales = await client.phone('SALES')
  // Granted before any module is opened, so that no question from the browser stands in the way.
  await sales.context().grantPermissions(['geolocation'])
  // The shop in 张江, as satellites count.
  await sales.context().setGeolocation({ longitude: 121.5989, latitude: 31.2048 })
  // Waits for the name of the place and hands back the page, so that what follows does not run
  // ahead of the position.
  async function located(path: string) {
    await on(sales, path).getByText('张江软件园').waitFor()
    return on(sales, path)
  }

  await openModule(sales, '考勤')
  const attendance = await located('html/oa/qiandao')
  await attendance.locator('#btnQD').click()
  await addPhoto(on(sales, 'html/oa/qiandao_add'), 'boiler')
  await finish(on(sales, 'html/oa/qiandao_add'))
  // The button for signing out appears once the check-in has been stored, so the table can be read
  // after it.
  await attendance.getByText('签 退').waitFor()
  expect(client.app.table('QDMX')[0].QDMX_TPLJ).toContain('/thumb/')
  await leave(attendance)

  await openModule(sales, '客户拜访')
  await on(sales, 'html/BS/BS_KHBF/khbflist').getByRole('button', { name: '新增' }).click()
  const editor = on(sales, 'html/BS/BS_KHBF/khbfedit')
  await editor.locator('[data-field=XKHBZ] select').selectOption('Y')
  await editor.locator('[data-field=KHMC] input').fill('钟先生')
  await editor.locator('[data-field=LOCATION] button').click()
  const map = await located('html/pub/location')
  await tap(map, '确定')
  // The editor below is inert until the map has gone.
  await map.waitFor({ state: 'detached' })
  await addPhoto(editor, 'boiler')
  await finish(editor)
  await on(sales, 'html/BS/BS_KHBF/khbflist').getByText('钟先生').click()
  const view = await located('html/BS/BS_KHBF/khbfview')
  // Opened and saved again without a change: a stored visit has to pass the editor's checks as it
  // is.
  await choose(view, '编辑')
  await finish(editor)
  await leave(view)
  await leave(on(sales, 'html/BS/BS_KHBF/khbflist'))

  await openModule(sales, '位置上报')
  // The outer `await` is for the page that `located` gives back, the inner one for the place on
  // it.
  await (await located('html/oa/wzsb')).locator('#btnWZSB').click()
  await finish(on(sales, 'html/oa/wzsb_add'))

  const manager = await client.phone('MANAGER')
  await openModule(manager, '位置轨迹')
  const track = on(manager, 'html/oa/wzgj')
  await track.locator('.search').click()
  await track.locator('[data-field=SBUSERID] button').click()
  const users = on(manager, 'html/pub/selUSERS')
  await users.locator('label', { hasText: '张伟' }).click()
  await finish(users)
  await track.locator('[type=submit]').click()
  // The place is the title of a mark on the track, and a click on it brings up the line with the
  // position.
  await track.getByTitle(/张江软件园/).click()
  await track.getByText(/位置：.*张江软件园/).waitFor()
})
