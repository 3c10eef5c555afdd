/*
 * One seller works through three lists on a single phone: claiming a customer, turning a prospect
 * into a customer, and filling in a checklist. Each part closes its pages before the next module
 * is opened. The converted prospect is also checked in the server's table, while the checklist is
 * read back from its saved view.
 */
import { expect, test } from 'vitest'
import { on, openModule } from './client'
import { client } from './journey'
import { button } from './steps'

test('a customer is claimed, a prospect is followed up and converted, and a checklist is filled from its template', async () => {
  const phone = await client.phone('SALES')
  async function leave(path: string) {
    await button(on(phone, path), '返回').click()
    // Waiting for the page to go keeps the next step from meeting a button of the page being left.
    await on(phone, path).waitFor({ state: 'detached' })
  }

  await openModule(phone, '客户公海')
  await button(phone, '领取').first().click()
  await button(phone, '确认').click()
  await button(phone, '已领取').waitFor()
  await leave('html/SO/SO_KHGH/ghkhlist')

  await openModule(phone, '蓄水客户')
  await phone.locator('.card', { hasText: '易安琪' }).click()
  const prospect = on(phone, 'html/SO/SO_XSKH/xskhview')
  await prospect.getByRole('tab', { name: '客户跟踪' }).click()
  await prospect.locator('.line-bar button').click()
  const followUp = on(phone, 'html/SO/SO_XSKH/KHGZ')
  await followUp.locator('select').selectOption({ label: '上门量房' })
  await followUp.locator('textarea').fill('周六上午量房')
  await button(followUp, '确定').click()
  await prospect.getByText('周六上午量房').waitFor()
  await button(prospect, '操作').click()
  await button(prospect, '生成客户信息').click()
  const customer = on(phone, 'html/SO/SO_KHWH/KHWH')
  await button(customer, '保存').click()
  await customer.waitFor({ state: 'detached' })
  // The address was never typed here, so it must have been carried over from the prospect.
  expect(client.app.find('KH', 'KH_MC', '易安琪')!.KH_DZ).toContain('虹桥晶典苑41-3-1402')
  await leave('html/SO/SO_XSKH/xskhview')
  await leave('html/SO/SO_XSKH/xskhlist')

  await openModule(phone, '信息采集表')
  await button(phone, '新增').click()
  const editor = on(phone, 'html/CC/CC_KHXXCJB/khxxcjbedit')
  // Each row holds the field, the page of its picker and a text on the wanted entry. For the
  // customer that text is a status, so the first valid one is taken.
  for (const [field, path, entry] of [
    ['DJMC', 'html/CC/CC_KHXXCJB/selDJMC', '地暖勘测表'],
    ['KHID', 'html/pub/selkh', '有效信息'],
  ]) {
    await editor.locator(`[data-field=${field}] button`).click()
    await on(phone, path).locator('label', { hasText: entry }).first().click()
    await button(on(phone, path), '确认').click()
    // The first picker must be gone before the second field is tapped.
    await on(phone, path).waitFor({ state: 'detached' })
  }
  await editor.getByLabel('完成：锅炉位置和烟管走向').check()
  await editor.getByLabel('描述：锅炉位置和烟管走向').fill('装在北阳台')
  // This screen stays upright, and nothing may lie beyond its edge.
  expect(await editor.locator('.body').evaluate((body) => body.scrollWidth - body.clientWidth)).toBe(0)
  await button(editor, '保存').click()
  const view = on(phone, 'html/CC/CC_KHXXCJB/khxxcjbview')
  await view.getByText('装在北阳台').waitFor()
  // The tick has to survive saving, not just the text beside it.
  await expect.poll(() => view.getByLabel('完成：锅炉位置和烟管走向').isChecked()).toBe(true)
})
