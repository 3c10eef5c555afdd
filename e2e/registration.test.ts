/*
 * Plays two phones against each other over one customer. Both fill in a registration for the same
 * flat at once, but their saves are far apart: the first is stored before the second is tried, so
 * that the second meets an existing record and is offered a takeover. In between, the first phone
 * turns a referral into a registration, which ends in the same editor page and so shares `save`.
 */
import { expect, test } from 'vitest'
import type { Locator, Page } from 'playwright-core'
import { on, openModule } from './client'
import { client } from './journey'
import { button, field, pick } from './steps'

const folder = 'html/CC/CC_KHBB'

async function save(editor: Locator) {
  await field(editor, 'FWLX').selectOption('平层')
  await field(editor, 'PDLX').selectOption('自拓自成')
  await button(editor, '保存').click()
}
async function enter(phone: Page, MC: string) {
  await openModule(phone, '客户报备')
  await button(phone, '新增').click()
  const editor = on(phone, `${folder}/khbbedit`)
  await pick(editor, 'XQ', 'selXQWH', '静安府')
  // Waits until the address belonging to the picked entry shows, so that the form isn't filled
  // further before the choice has arrived.
  await editor.getByText('上海市静安区').waitFor()
  await pick(editor, 'XXLY', 'selwebdata', '小区推广')
  for (const [name, text] of Object.entries({ MC, MOBILE: '13700002222', NO: '66', ROOM: '1203' })) await field(editor, name).fill(text)
  return editor
}

test('a cooled registration is taken over by a colleague, and a referral becomes a registration', async () => {
  const [first, second] = await Promise.all([client.phone('SALES'), client.phone('FANGJ')])
  const [own, late] = await Promise.all([enter(first, '顾云帆'), enter(second, '顾先生')])

  await field(own, 'KHDJ').selectOption('C')
  await save(own)
  await on(first, `${folder}/khbblist_sub`).getByText('顾云帆').waitFor()

  await first.getByRole('button', { name: '返回' }).last().click()
  await openModule(first, '外部推单')
  await on(first, 'html/CC/CC_JTKH/jtkhlist_sub').locator('.card', { hasText: '江海涛' }).click()
  const referral = on(first, 'html/CC/CC_JTKH/jtkhview')
  await referral.getByText('贺敏之').waitFor()
  await button(referral, '操作').click()
  await button(referral, '生成客户报备').click()
  await save(on(first, `${folder}/khbbedit`))
  // The number in the referral tells that the save is through; the table read below would
  // otherwise come too early.
  await referral.getByText(/^KH\d+$/).waitFor()
  expect(client.app.find('KH', 'KH_MC', '江海涛')).toMatchObject({
    KH_DZ: '徐汇区翠湖天地58栋1801号',
    KH_TDR: 'HY0005',
    KH_TZRYID: 'MANAGER',
  })

  await save(late)
  await button(second, '设置为A类,跟进拓展[张伟]').click()
  // The card is looked up by the name that the first phone typed, not by the 顾先生 entered here: the
  // takeover goes on with the stored record. `textContent` joins labels and values without gaps,
  // hence the run-together pattern.
  const card = on(second, `${folder}/khbblist_sub`).locator('.card', { hasText: '顾云帆' })
  await expect.poll(() => card.textContent()).toMatch(/成交等级A拓展等级A.*销售顾问方杰拓展人员方杰/)
})
