/*
 * Drives two flows on two phones of the same user. The first leads from a new customer through a
 * service order to its feedback and evaluation; the second takes an existing complaint through
 * three steps. Most entries go through `enter`, which fills one field, confirms, and waits for the
 * page to close, so that the next step finds the page below on top.
 */
import { expect, test } from 'vitest'
import type { Locator, Page } from 'playwright-core'
import { on, openModule } from './client'
import { client } from './journey'
import { button, choose } from './steps'

const orders = 'html/CC/CC_XKHFWD'

async function openService(phone: Page, name: string) {
  await openModule(phone, '客户服务')
  await on(phone, 'main-list').getByText(name, { exact: true }).click()
}
/** Types into one field of a page and confirms it. */
async function enter(page: Locator, field: string, text: string, action = '确定') {
  await page.locator(`[data-field=${field}] :is(input, textarea)`).fill(text)
  await button(page, action).click()
  await page.waitFor({ state: 'detached' })
}

test('a new customer gets a service order with feedback and an evaluation, and a complaint is handled to its result', async () => {
  const [phone, second] = await Promise.all([client.phone('MANAGER'), client.phone('MANAGER')])
  await openService(phone, '新客户信息')
  await button(phone, '新增').click()
  await enter(on(phone, 'html/CC/CC_XKHXX/xkhxxedit'), 'KHMC', '上海云杉装饰', '保存')
  await phone.locator('.card', { hasText: '上海云杉装饰' }).click()
  const customer = on(phone, 'html/CC/CC_XKHXX/xkhxxview')
  await customer.getByText('上海云杉装饰').waitFor()
  await choose(customer, '生成服务单')

  const editor = on(phone, `${orders}/xkhfwdedit`)
  // One page serves two moments: the plan is typed into it from the editor, the feedback later
  // from the view.
  const line = on(phone, `${orders}/xkhfwdlist_xkhfwdmx`)
  await editor.getByRole('tab', { name: '服务明细' }).click()
  await editor.locator('.line-bar button').click()
  await enter(line, 'JHFA', '给设计师做一场培训')
  await button(editor, '保存').click()

  const view = on(phone, `${orders}/xkhfwdview`)
  await view.getByRole('tab', { name: '服务明细' }).click()
  const card = view.locator('.swipe-content')
  // Drags the card 150 pixels to the left, from x 300 to x 150, which brings out the button used
  // next.
  await card.dragTo(card, { sourcePosition: { x: 300, y: 40 }, targetPosition: { x: 150, y: 40 } })
  await button(view, '计划反馈').click()
  await enter(line, 'GCMS', '到场八人')
  await view.getByText('到场八人').waitFor()

  await choose(view, '大区经理评价')
  await enter(on(phone, `${orders}/xkhfwdlist_pj`), 'PJMS', '开局不错')
  await view.getByRole('tab', { name: '基本信息' }).click()
  await view.getByText('开局不错').waitFor()
  await button(view, '返回').click()
  // One back from the view has to do away with the editor beneath it as well, not return to a form
  // that is already saved.
  await editor.waitFor({ state: 'detached' })

  await openModule(second, '工程投诉单')
  await on(second, 'html/DC/DC_TSD/tsdlist_sub').locator('.card').first().click()
  const complaint = on(second, 'html/DC/DC_TSD/tsdview')
  await complaint.getByText('TS260008').waitFor()
  // The member gives both the field and, in lower case, the page: CLFA is typed on `clfa`. The
  // steps run in this order, and the text of one has to show in the view before the next is
  // chosen.
  for (const [step, member, text] of [
    ['处理方案', 'CLFA', '明天上门排气'],
    ['完工措施反馈', 'CLJG', '排气后主卧已正常'],
    ['改善措施', 'GSCS', '调试时逐路排气'],
  ]) {
    await choose(complaint, step)
    await enter(on(second, `html/DC/DC_TSD/${member.toLowerCase()}`), member, text)
    await complaint.getByText(text).waitFor()
  }
  // CLJG comes from the second step, so this also shows that the third left it untouched.
  expect(client.app.find('GCTSD', 'GCTSD_ID', 'TS260008')!.GCTSD_CLJG).toBe('排气后主卧已正常')
})
