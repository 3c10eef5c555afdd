/*
 * Builds up one customer on the salesman's phone and finishes the work on the manager's, with the
 * demo server as their common state. `openCustomer` opens the record from the list on either
 * phone. The manager's half comes last because it checks what the salesman saved: the brand
 * registration still open for approval and both addresses.
 */
import { expect, test } from 'vitest'
import type { Page } from 'playwright-core'
import { on, openModule } from './client'
import { client } from './journey'
import { button, pick } from './steps'

const folder = 'html/SO/SO_KHWH'

/**
 * The list must be open on that phone already. The view is given back without waiting for it; the
 * caller's next action on it does that.
 */
async function openCustomer(phone: Page, name: string) {
  await on(phone, `${folder}/khlist_sub`).locator('.card', { hasText: name }).click()
  return on(phone, `${folder}/khview-father`)
}

test('a customer is added despite a repeat, followed up, registered with a brand, and assigned by the manager', async () => {
  const [sales, manager] = await Promise.all([client.phone('SALES'), client.phone('MANAGER')])

  await openModule(sales, '客户档案')
  await button(sales, '新增').click()
  const editor = on(sales, `${folder}/KHWH`)
  await editor.locator('[data-field=MC] input').fill('顾清和')
  await pick(editor, 'XXLY', 'selwebdata', '小区推广')
  await editor.getByRole('tab', { name: '地址信息' }).click()
  // Two addresses, so that the editor has to keep the first while the second is added.
  for (const [community, room] of Object.entries({ 翠湖天地: '1802', 静安府: '601' })) {
    await editor.locator('.line-bar button').click()
    const address = on(sales, `${folder}/KHDZ_AUTO`)
    await pick(address, 'XQ', 'selXQWH', community)
    await address.locator('[data-field=NO] input').fill('36')
    await address.locator('[data-field=ROOM] input').fill(room)
    await button(address, '确定').click()
    // The address is put together from the three fields, as in 翠湖天地36-1802.
    await editor.getByText(`${community}36-${room}`).waitFor()
  }
  await editor.getByRole('tab', { name: '电话信息' }).click()
  // The number is read from an existing customer, so the repeat is certain whatever the demo data
  // holds.
  await editor.locator('[data-field=TEL] input').fill(client.app.find('KH', 'KH_KHID', 'KH10002')!.KH_MOBILE)
  await button(editor, '保存').click()
  await sales.getByText('与蔡丽的客户电话号码重复').waitFor()
  // The repeat is a question and no refusal: 是 stores the customer all the same.
  await button(sales, '是').click()

  const view = await openCustomer(sales, '顾清和')
  await view.getByRole('tab', { name: '跟踪' }).click()
  await view.locator('.line-bar button').click()
  const followUp = on(sales, `${folder}/KHGZ`)
  await pick(followUp, 'GZZT', 'selwebdata', '上门量房')
  await followUp.locator('textarea').fill('周六上午量房')
  await button(followUp, '确定').click()
  await view.getByText('周六上午量房').waitFor()

  await button(view, '操作').click()
  await button(view, '品牌登陆').click()
  const brand = on(sales, 'html/SO/SO_PUB/PPDL')
  await pick(brand, 'PPID', 'selwebdata', '恒暖')
  await button(brand, '保存').click()
  // The registration has to be stored before the manager looks for it.
  await brand.waitFor({ state: 'detached' })

  await openModule(manager, '客户档案')
  const seen = await openCustomer(manager, '顾清和')
  await seen.getByText('未审核').waitFor()
  // `count` does not wait for the cards to be drawn, so it is polled.
  await expect.poll(() => seen.locator('.address-card').count()).toBe(2)
  await button(seen, '操作').click()
  await button(seen, '分配').click()
  const users = on(manager, 'html/SO/SO_PUB/FPlist')
  await users.getByLabel('方杰').check()
  await button(users, '确认').click()
  await seen.getByText('闵行门店 - 方杰').waitFor()
})
