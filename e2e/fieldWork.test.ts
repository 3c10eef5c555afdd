import { afterAll, beforeAll, expect, test } from 'vitest'
import type { Locator } from 'playwright-core'
import { demoPicture } from '../server/pictures'
import { on, openModule, start } from './client'

let client: Awaited<ReturnType<typeof start>>
beforeAll(async () => void (client = await start()))
afterAll(() => client.stop())

async function addPhoto(page: Locator) {
  const chooser = page.page().waitForEvent('filechooser')
  await page.getByLabel('添加照片').click()
  await page.page().getByRole('button', { name: '从手机相册选择' }).click()
  await (await chooser).setFiles({ name: 'site.png', mimeType: 'image/png', buffer: demoPicture('boiler').bytes })
  await page.getByLabel('查看照片').waitFor()
}

test('a salesman checks in, records a visit and reports his position, and the manager sees his track', async () => {
  const sales = await client.phone('SALES')
  await sales.context().grantPermissions(['geolocation'])
  // The shop in 张江, as satellites count.
  await sales.context().setGeolocation({ longitude: 121.5989, latitude: 31.2048 })
  async function finish(page: Locator, button: string) {
    await page.getByRole('button', { name: button }).click()
    await page.waitFor({ state: 'detached' })
  }
  async function located(path: string) {
    await on(sales, path).getByText('张江软件园').waitFor()
    return on(sales, path)
  }

  await openModule(sales, '考勤')
  const attendance = await located('html/oa/qiandao')
  await attendance.locator('#btnQD').click()
  await addPhoto(on(sales, 'html/oa/qiandao_add'))
  await finish(on(sales, 'html/oa/qiandao_add'), '确定')
  await attendance.getByText('签 退').waitFor()
  expect(client.app.table('QDMX')[0].QDMX_TPLJ).toContain('/thumb/')
  await finish(attendance, '返回')

  await openModule(sales, '客户拜访')
  await on(sales, 'html/BS/BS_KHBF/khbflist').getByRole('button', { name: '新增' }).click()
  const editor = on(sales, 'html/BS/BS_KHBF/khbfedit')
  await editor.locator('[data-field=XKHBZ] select').selectOption('Y')
  await editor.locator('[data-field=KHMC] input').fill('钟先生')
  await editor.locator('[data-field=LOCATION] button').click()
  await finish(await located('html/pub/location'), '确定')
  await addPhoto(editor)
  await finish(editor, '保存')
  await on(sales, 'html/BS/BS_KHBF/khbflist').getByText('钟先生').click()
  const view = await located('html/BS/BS_KHBF/khbfview')
  await view.getByRole('button', { name: '操作' }).click()
  await view.getByRole('button', { name: '编辑' }).click()
  await finish(editor, '保存')
  await finish(view, '返回')
  await finish(on(sales, 'html/BS/BS_KHBF/khbflist'), '返回')

  await openModule(sales, '位置上报')
  await (await located('html/oa/wzsb')).locator('#btnWZSB').click()
  await finish(on(sales, 'html/oa/wzsb_add'), '确定')

  const manager = await client.phone('MANAGER')
  await openModule(manager, '位置轨迹')
  const track = on(manager, 'html/oa/wzgj')
  await track.locator('.search').click()
  await track.locator('[data-field=SBUSERID] button').click()
  const users = on(manager, 'html/pub/selUSERS')
  await users.locator('label', { hasText: '张伟' }).click()
  await finish(users, '确认')
  await track.locator('[type=submit]').click()
  await track.getByTitle(/张江软件园/).click()
  await track.getByText(/位置：.*张江软件园/).waitFor()
})
