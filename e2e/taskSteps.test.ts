import { afterEach, beforeEach, expect, test } from 'vitest'
import { photosOf } from '../server/photos'
import { on, openModule, start } from './client'

let client: Awaited<ReturnType<typeof start>>
beforeEach(async () => void (client = await start()))
afterEach(() => client.stop())

test('a task line is dispatched, gets photos in two steps of which one is deleted, is handed in and settled', async () => {
  const RWDID = 'RW260043'
  const rows = (table: string) => client.app.table(table).filter((row) => row[`${table}_RWDID`] === RWDID)
  const phone = await client.phone('SALES')
  const step = (name: string) => on(phone, `html/DC/DC_PUB/${name}`)
  const finish = async (name: string) => {
    await step(name).locator('.header-actions button').click()
    await step(name).waitFor({ state: 'detached' })
  }
  async function pick(name: string, field: string, picker: string, text: string) {
    await step(name).locator(`[data-field=${field}] button`).click()
    await on(phone, `html/pub/${picker}`).getByText(text).first().click()
    await on(phone, `html/pub/${picker}`)
      .getByRole('button', { name: /确认|确定|完成/ })
      .click()
  }

  await openModule(phone, '工程施工单')
  const list = on(phone, 'html/DC/DC_GCDNEW/gcdnewlist')
  await list.getByRole('button', { name: '查询' }).first().click()
  await list.locator('[data-field=SWLX] select').selectOption('A')
  await list.locator('[data-field=RWDID] input').fill(RWDID)
  await list.locator('.panel .main').click()
  await expect.poll(() => list.locator('.card').count()).toBe(1)
  await list.locator('.card').click()
  const view = on(phone, 'html/DC/DC_GCDNEW/gcdnewview')
  async function begin(tab: string, button: string) {
    await view.getByRole('tab', { name: tab }).click()
    await view.getByRole('button', { name: button }).click()
  }

  await begin('派工', '新增派工')
  await pick('gcrwpgnew', 'RWLX', 'selRWLX', '现场测量')
  await step('gcrwpgnew').getByRole('tab', { name: '派工明细' }).click()
  for (const [worker, share] of [['丁强', '66.7'], ['陈刚']]) {
    await step('gcrwpgnew').getByRole('button', { name: '添加明细' }).click()
    await pick('gcrwpgnew_editmx', 'RYID', 'selRYJBXX', worker)
    if (share) await step('gcrwpgnew_editmx').locator('[data-field=RYJSBL] input').fill(share)
    await finish('gcrwpgnew_editmx')
  }
  await finish('gcrwpgnew')

  const picture = { name: 'site.png', mimeType: 'image/png', buffer: await phone.screenshot({ scale: 'css' }) }
  for (const stage of ['进场交底', '管线预埋']) {
    await begin('照片', '编辑照片')
    await pick('gcdnewimg', 'XTJDXH', 'selGCRWDJDBYID', stage)
    await step('gcdnewimg').getByRole('button', { name: '添加照片' }).click()
    const [chooser] = await Promise.all([phone.waitForEvent('filechooser'), phone.getByRole('button', { name: '从手机相册选择' }).click()])
    await chooser.setFiles(picture)
    await step('gcdnewimg').locator('.photo').waitFor()
    await finish('gcdnewimg')
  }
  await begin('照片', '删除照片')
  await pick('gcdnewimg', 'XTJDXH', 'selGCRWDJDBYID', '管线预埋')
  await step('gcdnewimg').getByRole('button', { name: '删除照片' }).click()
  await step('gcdnewimg').getByRole('button', { name: '确定' }).click()
  await phone.getByRole('button', { name: '退出', exact: true }).click()
  expect(rows('GCRWDJD').map(({ GCRWDJD_IMAGE }) => photosOf(GCRWDJD_IMAGE).length)).toEqual([1, 0, 0, 0, 0])

  await begin('交单', '新增交单')
  await pick('gcrwjdnew', 'RWDMXID', 'SelGCRWDMX', '现场测量')
  await finish('gcrwjdnew')
  expect(rows('U_GCRWJD')).toHaveLength(1)

  await begin('工资结算', '新增结算')
  await pick('gcrwjsnew', 'RWDMXID', 'SelGCRWDMX', '现场测量')
  await step('gcrwjsnew').getByRole('tab', { name: '结算明细' }).click()
  await step('gcrwjsnew').getByRole('button', { name: '添加明细' }).click()
  await pick('gcrwjsnew_editmx', 'JSBZ', 'SelRWJSJGB', '设备安装')
  await step('gcrwjsnew_editmx').locator('[data-field=JSSL] input').fill('2')
  await finish('gcrwjsnew_editmx')
  await finish('gcrwjsnew')
  await view.getByText('253.08').waitFor()
  expect(rows('U_GCRWDJSMX').map(({ U_GCRWDJSMX_RYJSBL }) => U_GCRWDJSMX_RYJSBL)).toEqual(['66.7', '33.3'])
})
