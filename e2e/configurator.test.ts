/*
 * Follows a salesman from a customer's intention to a saved quotation, all on one phone. The first
 * half uploads a drawing and checks that its picture really loads; the second picks system, brand
 * and rooms, fills in the areas and adds the host and the fee. One list of totals is then compared
 * three times: in the editor, in the view and in the editor opened again, so a value lost in
 * saving or loading shows up.
 */
import { expect, test } from 'vitest'
import { on, openModule } from './client'
import { client } from './journey'
import { fromAlbum } from './steps'

test('an intention gets a drawing, and a quotation for three rooms shows the same totals when it is reopened', async () => {
  const phone = await client.phone('SALES')
  // The name may be part of a label, and the first match is taken.
  const tap = (path: string, name: string) => on(phone, path).getByRole('button', { name }).first().click()

  await openModule(phone, '客户意向')
  await on(phone, 'html/SO/SO_KHYXSJ/khyxlist_sub').locator('.card').first().click()
  const intention = on(phone, 'html/SO/SO_KHYXSJ/khyxview')
  await intention.getByRole('tab', { name: '图纸文件' }).click()
  await tap('html/SO/SO_KHYXSJ/khyxview', '上传图纸')
  const upload = on(phone, 'html/SO/SO_KHYXSJ/KHTZ_add')
  await upload.locator('textarea').fill('二楼平面')
  await upload.locator('#scwj button').click()
  await fromAlbum(phone, 'floorPlan', '2# 平面.png')
  await upload.getByText('2# 平面.png').waitFor()
  await tap('html/SO/SO_KHYXSJ/KHTZ_add', '确定')
  const tile = intention.locator('#ul-img li', { hasText: '二楼平面' }).locator('img')
  // The width is 0 until the picture has loaded, hence the poll; a broken picture would stay at 0.
  await expect.poll(() => tile.evaluate((picture: HTMLImageElement) => picture.naturalWidth)).toBe(640)
  for (const path of ['html/SO/SO_KHYXSJ/khyxview', 'html/SO/SO_KHYXSJ/khyxlist']) {
    await phone.goBack()
    await on(phone, path).waitFor({ state: 'detached' })
  }

  await openModule(phone, '报价配置')
  await tap('html/BJ/BJ_BJ/BJlist', '新增')
  await tap('html/BJ/BJ_BJ/BJADD_XT', '中央空调')
  for (const name of ['森拓', '确定']) await tap('html/BJ/BJ_BJ/BJADD_PP', name)
  // The three rooms are ticked before 确定 ends the choice, so it has to come last.
  for (const name of ['客厅', '主卧', '书房', '确定']) await tap('html/BJ/BJ_BJ/BJADD_PZ', name)
  const editor = on(phone, 'html/BJ/BJ_BJ/BJADD_WLPZ')
  await editor.locator('[data-field=KHMC] input').fill('顾先生')
  await editor.locator('[data-field=MOBILE] input').fill('13700001234')
  for (const [room, area] of Object.entries({ 客厅: '32', 主卧: '18.5', 书房: '12' })) {
    // Focus and keys, unlike a tap, let a field be left just by the next one getting the focus,
    // and the last one keeps it.
    await editor.getByLabel(`${room}面积`).focus()
    await phone.keyboard.type(area)
  }
  // The last area still has the focus: its unit must count for the host and the fee.
  await editor.getByRole('button', { name: '主机' }).dispatchEvent('click')
  // A dispatched click does not move the focus as a real tap would, so the last area is still
  // being edited here.
  await editor.getByRole('button', { name: '安装费' }).dispatchEvent('click')
  // Three rooms make a fee quantity of 3.00, so the room typed last has been counted.
  await expect.poll(() => editor.getByRole('textbox', { name: '安装费数量' }).inputValue()).toBe('3.00')
  // The first total is the sum of the areas: 32 + 18.5 + 12 = 62.50.
  const totals = ['62.50', '34968.00', '0.90']
  await expect.poll(() => editor.locator('.quotation-totals output').allTextContents()).toEqual(totals)
  await tap('html/BJ/BJ_BJ/BJADD_WLPZ', '保存')

  await on(phone, 'html/BJ/BJ_BJ/BJlist_sub').locator('.card', { hasText: '顾先生' }).click()
  const view = on(phone, 'html/BJ/BJ_BJ/BJview')
  await view.getByText('书房').waitFor()
  await expect.poll(() => view.locator('.quotation-totals output').allTextContents()).toEqual(totals)
  for (const name of ['操作', '编辑']) await tap('html/BJ/BJ_BJ/BJview', name)
  // The areas must be there before the totals are compared; `editor` now finds the newly opened
  // page.
  await editor.getByLabel('书房面积').waitFor()
  await expect.poll(() => editor.locator('.quotation-totals output').allTextContents()).toEqual(totals)
})
