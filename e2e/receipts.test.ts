/*
 * Enters a receipt that also uses up an advance, approves it, and checks the percentage shown on
 * the order. Customer, order and expected share are worked out from the server's data before the
 * phone is touched, since the approval is meant to change the amount received.
 */
import { test } from 'vitest'
import { total } from '../server/modules/orders'
import { on, openModule } from './client'
import { client } from './journey'
import { findOrder, search } from './steps'

test('a receipt with an advance deduction is entered and approved, and the order shows the new share received', async () => {
  const { app } = client
  // An existing receipt supplies the customer; the next line finds an order of theirs in state F.
  const { XSSKZB_KHID } = app.find('XSSKZB', 'XSSKZB_ZBXH', 'SK260001')!
  const { SO_SOID, SO_YDKJE } = app.table('SO').find(({ SO_KHID, SO_ZT }) => SO_KHID === XSSKZB_KHID && SO_ZT === 'F')!
  // Received so far plus the new 1234.56 and the advance of 5000, as a percentage of the order's
  // total. With 3765.44 received of 20000 that is 10000, or 50. The outer Number drops trailing
  // zeros: 50.00 is looked for as 50%.
  const share = Number((((Number(SO_YDKJE) + 1234.56 + 5000) * 100) / Number(total(app, SO_SOID))).toFixed(2))
  const phone = await client.phone('FINANCE')
  async function choose(path: string, text: string, condition?: string) {
    const picker = on(phone, path)
    // With a condition the picker is searched first, for entries that may not be in sight.
    if (condition) await search(picker, { [condition]: text })
    await picker.locator('.card', { hasText: text }).locator('.tick').click()
    await picker.getByRole('button', { name: '确认', exact: true }).click()
  }

  await openModule(phone, '销售收款')
  await phone.getByRole('button', { name: '新增', exact: true }).click()
  const editor = on(phone, 'html/SC/SC_XSSKZB/xsskzbedit')
  await editor.locator('[data-field=KHID] button').click()
  await choose('html/pub/selkh', XSSKZB_KHID, 'KHID')
  await editor.locator('[data-field=SKLXID] button').click()
  await choose('html/pub/selXSSKLX', '微信支付')
  // Equals the amount entered on the line below; the advance is not part of it.
  await editor.locator('[data-field=SKJE] input').fill('1234.56')
  await editor.getByRole('tab', { name: '收款明细' }).click()
  await editor.getByLabel('添加明细').click()

  const line = on(phone, 'html/SC/SC_XSSKZB/xsskmx')
  await line.locator('[data-field=SOID] button').click()
  await choose('html/pub/SelSO', SO_SOID)
  // Any digit will do: it shows that the order's amount due has loaded.
  await line.locator('[data-field=YSJE]').getByText(/\d/).waitFor()
  await line.locator('[data-field=SKJE] input').fill('1234.56')
  await line.locator('[data-field=YSCJJE] button').click()
  await choose('html/SC/SC_PUB/selYSCJ', '5000.00')
  await line.getByRole('button', { name: '确定' }).click()
  await editor.getByRole('button', { name: '保存' }).click()

  await on(phone, 'html/SC/SC_XSSKZB/xsskzblist_sub').locator('.card', { hasText: '1234.56' }).click()
  const view = on(phone, 'html/SC/SC_XSSKZB/xsskzbview')
  await view.getByText('未审核').waitFor()
  await view.getByRole('button', { name: '操作' }).click()
  await view.getByRole('button', { name: '审核', exact: true }).click()
  await phone.getByRole('button', { name: '确定' }).click()
  // The order is looked up only after the approval has gone through.
  await view.getByText('未审核').waitFor({ state: 'detached' })

  await phone.goBack()
  await view.waitFor({ state: 'detached' })
  await phone.goBack()
  const order = await findOrder(phone, SO_SOID)
  await order.getByText(`${share}%`).waitFor()
})
