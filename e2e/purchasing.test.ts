/*
 * Covers two halves of purchasing: a request built from sales order lines and approved by the
 * boss, then a receipt of goods entered by scanner. The store's phone does both, so it leaves the
 * request's pages in between. Results are compared with the server's tables, which the test reads
 * directly.
 */
import { expect, test } from 'vitest'
import { on, openModule } from './client'
import { client } from './journey'
import { submit } from './steps'

test('a request is made from order lines and approved, and a purchase order is received by scanning', async () => {
  const { app } = client
  const [store, boss] = await Promise.all([client.phone('STORE'), client.phone('BOSS')])

  await openModule(store, '采购申请')
  const list = on(store, 'html/PO/PO_PLCGSQ/plcgsqlist')
  await list.getByRole('button', { name: '新增' }).click()
  const editor = on(store, 'html/PO/PO_PLCGSQ/plcgsqedit')
  await editor.getByText('申请明细').click()
  await editor.getByRole('button', { name: '按销售订单开' }).click()
  const orders = on(store, 'html/PO/PO_PLCGSQ/plcgsqsolist')
  await orders.locator('.card').first().click()
  await orders.getByRole('button', { name: '确认', exact: true }).click()
  await editor.getByText('可申请数量').first().waitFor()
  await editor.getByRole('button', { name: '保存' }).click()
  await editor.waitFor({ state: 'detached' })
  // The row is fetched once and examined again after the approval, so the check relies on the
  // server changing rows in place.
  const [request] = app.table('DLXQCG')
  await list.locator('.card', { hasText: request.DLXQCG_ID }).click()
  await submit(on(store, 'html/PO/PO_PLCGSQ/plcgsqview'))
  await submit(on(boss, 'html/PO/PO_PLCGSQ/plcgsqview'))
  expect(request).toMatchObject({ DLXQCG_LY: 'X', DLXQCG_PZR: '王建国' })

  await on(store, 'html/PO/PO_PLCGSQ/plcgsqview').getByLabel('返回').click()
  await list.getByLabel('返回').click()
  await openModule(store, '采购入库')
  const receipt = on(store, 'html/VMS/VMS_CGRK/CGRKedit')
  await receipt.locator('input:focus').waitFor()
  // A scanner types like a keyboard and ends each code with Enter, which the line break stands
  // for.
  const scan = (...codes: string[]) => store.keyboard.type(codes.map((code) => `${code}\n`).join(''))
  await store.keyboard.insertText('CG260001')
  await store.keyboard.press('Enter')
  await receipt.getByText('BGHN02').waitFor()
  // The second, identical code must be refused.
  await scan('BGHN02-1', 'BGHN02-1')
  await store.getByText('不允许扫描相同条码！').waitFor()
  await scan('XFQQ02-1')
  await store.getByText('该条码不存在于当前订单中！').waitFor()
  await scan('WKBET01-1', 'BGHN02-2')
  await receipt.getByRole('button', { name: '入库', exact: true }).click()
  await store.getByText('入库成功,是否确定退出?').waitFor()
  await store.getByRole('button', { name: '是', exact: true }).click()
  await receipt.waitFor({ state: 'detached' })
  // The repeated and the foreign code left no trace, and the accepted ones keep the order of
  // scanning.
  expect(app.table('SERIAL').map(({ WLSN }) => WLSN)).toEqual(['BGHN02-1', 'WKBET01-1', 'BGHN02-2'])
})
