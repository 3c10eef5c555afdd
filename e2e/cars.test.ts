/*
 * Leads one car user through three modules on a single phone: prospects, vehicle allocation and
 * towing. `page` shortens the paths of the car edition, and `leave` clears the pages of one module
 * before the next is opened from the home menu. A step counts as done when its result shows up on
 * a page, so these waits are the checks.
 */
import { expect, test } from 'vitest'
import { on, openModule } from './client'
import { client } from './journey'
import { tap } from './steps'

test('a prospect is added and followed up, a vehicle allocated once, and a towing request assigned', async () => {
  const phone = await client.phone('CAR')
  const page = (path: string) => on(phone, `html/car/${path}`)
  // Takes the paths from the top page down, because a page below another is inert. Waiting for
  // each to be gone keeps the next tap from coming too early.
  async function leave(...paths: string[]) {
    for (const path of paths) {
      await tap(page(path), '返回')
      await page(path).waitFor({ state: 'detached' })
    }
  }

  await openModule(phone, '潜客')
  await tap(page('qcso/khyx/khyxlist'), '新增')
  const editor = page('qcso/khyx/khyxadd')
  await editor.locator('[data-field=KHMC] input').fill('钱多多')
  await editor.locator('[data-field=PHONE] input').fill('13900001111')
  await editor.locator('[data-field=KHDJ] button').click()
  await on(phone, 'html/pub/selwebdata').locator('input.tick').first().check()
  await tap(on(phone, 'html/pub/selwebdata'), '完成')
  await tap(editor, '保存')
  await page('qcso/khyx/khyxlist_sub').locator('.card', { hasText: '钱多多' }).click()
  const prospect = page('qcso/khyx/khyxview')
  await prospect.getByRole('tab', { name: '跟踪记录' }).click()
  await tap(prospect, '写跟踪')
  const followUp = page('qcso/khyx/khyxgz')
  // Start and end both keep the time that the picker offers; the first picker has to be confirmed
  // before the second field is tapped.
  for (const field of ['KSSJ', 'JSSJ']) {
    await followUp.locator(`[data-field=${field}] button`).click()
    await phone.getByRole('button', { name: '确定', exact: true }).click()
  }
  await followUp.locator('textarea').fill('约好周六试驾')
  await tap(followUp, '保存')
  await prospect.getByText('约好周六试驾').waitFor()
  await leave('qcso/khyx/khyxview', 'qcso/khyx/khyxlist')

  await openModule(phone, '车辆分配')
  // A card in each list opens the next one, and the last leads to the view with the button.
  for (const list of ['clfplist', 'clfpcx', 'clfpso']) await page(`qcso/clfp/${list}_sub`).locator('.card').first().click()
  await tap(page('qcso/clfp/clfpview'), '分配')
  await phone.getByRole('button', { name: '是', exact: true }).click()
  await phone.getByText('分配成功！').waitFor()
  await leave('qcso/clfp/clfpcx', 'qcso/clfp/clfplist')

  await openModule(phone, '拖车管理')
  // A locator is looked up anew at each use, so the poll at the end reads the first card as it
  // stands after the assignment, not as it was when tapped.
  const request = page('qcso/tc/tclist_sub').locator('.card').first()
  await request.click()
  await page('qcso/tc/tcgledit').locator('[data-field=TCRID] button').click()
  await page('pub/SelTCR').getByText('陆海峰').click()
  await tap(page('pub/SelTCR'), '确认')
  await tap(page('qcso/tc/tcgledit'), '提交')
  await expect.poll(() => request.textContent()).toContain('陆海峰')
})
