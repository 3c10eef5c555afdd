/*
 * Takes one manager's phone through the whole wholesale trade: a customer is created, an order is
 * made from its page, discounted, confirmed and printed. It is one long test because each stage
 * works on what the stage before has saved. The price read in the order editor links the stages:
 * the discounted total is worked out from it, then awaited on the order's page and looked for on
 * the paper.
 */
import { expect, test } from 'vitest'
import { on, openModule } from './client'
import { client } from './journey'
import { choose, tap } from './steps'

test('a new distribution customer gets a wholesale order with a discount, which is confirmed and printed', async () => {
  const phone = await client.phone('MANAGER')
  // Pages stay in the document below the current one, so several buttons may match; the last in
  // document order is taken.
  const confirm = () => phone.getByRole('button', { name: '确定', exact: true }).last().click()
  // A printer at the browser's serial port, chosen earlier.
  await phone.evaluate(`{
    const paper = (window.paper = [])
    const writer = { write: async (bytes) => void paper.push(...bytes), close: async () => {}, releaseLock() {} }
    const port = { open: async () => {}, close: async () => void (window.printed = true), writable: { getWriter: () => writer } }
    Object.defineProperty(navigator, 'serial', { value: { getPorts: async () => [port] } })
    localStorage.setItem('app:tavobleid', 'browser')
  }`)

  await openModule(phone, '分销客户')
  await tap(on(phone, 'html/SO/SO_PFKH/pfkhlist'), '新增')
  const customer = on(phone, 'html/SO/SO_PFKH/pfkhedit')
  await customer.locator('[data-field=MC] input').fill('青浦暖居商行')
  await customer.locator('[data-field=MOBILE] input').fill('13700001111')
  await customer.locator('[data-field=DQ] button').click()
  const regions = on(phone, 'html/pub/seldq')
  await regions.getByText('上海市').click()
  await regions.getByText('闵行区').click()
  await regions.getByRole('button', { name: /确定|确认|完成/ }).click()
  await tap(customer, '保存')
  await on(phone, 'html/SO/SO_PFKH/pfkhlist_sub').getByText('青浦暖居商行').click()

  const view = on(phone, 'html/SO/SO_PFKH/pfkhview')
  await view.getByText('闵行区').waitFor()
  await choose(view, '生成分销订单')
  const editor = on(phone, 'html/SO/SO_PFSO/pfsoedit')
  await editor.getByText('青浦暖居商行').waitFor()
  await editor.getByRole('tab', { name: '订单明细' }).click()
  await editor.getByLabel('添加明细').click()
  await on(phone, 'html/pub/selmultiWL').getByLabel('增加').first().click()
  await on(phone, 'html/pub/selmultiWL').getByRole('button', { name: '确认' }).click()
  // Read before saving, because the editor is gone when the total is worked out.
  const price = Number(await editor.locator('.card .strong dd').textContent())
  await tap(editor, '保存')
  await view.getByRole('tab', { name: '订单' }).click()
  await view.getByText(/PF\d+/).waitFor()
  await phone.goBack()
  // The first page must be gone before the second step back, or the two could run into each other.
  await view.waitFor({ state: 'detached' })
  await phone.goBack()

  await openModule(phone, '分销订单')
  await on(phone, 'html/SO/SO_PFSO/pfsolist_sub').getByText('青浦暖居商行').click()
  const order = on(phone, 'html/SO/SO_PFSO/pfsoview')
  await order.getByText('青浦暖居商行').waitFor()
  await choose(order, '折扣')
  await phone.getByPlaceholder('请输入折扣').fill('85')
  await confirm()
  // A discount of 85 leaves 85 percent of the price: 200 would become "170.00".
  const total = (price * 0.85).toFixed(2)
  await order.getByText(total, { exact: true }).waitFor()
  await choose(order, '确认')
  await confirm()
  await order.getByText(`-${total}`).waitFor()

  await choose(order, '打印预览')
  await choose(on(phone, 'html/SO/SO_PFSO/BBDY'), '打印')
  // The fake port sets this mark when it is closed, so the bytes are read after the last write.
  await phone.waitForFunction(() => 'printed' in window)
  const paper = new TextDecoder('gbk').decode(new Uint8Array(await phone.evaluate<number[]>('window.paper')))
  expect(paper).toContain(`客户名称：青浦暖居商行\n数量合计：1\n金额合计：${total}\n`)
})
