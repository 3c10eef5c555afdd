/*
 * Takes one order through a change on two phones that share a demo server: the salesman writes the
 * change, has it signed and submits it, and the manager approves it. The expected total is worked
 * out from the server's tables before anything is touched, and is looked for at the end on the
 * salesman's phone. `inspect` reads the stored signature by its pixels. The manager's side waits
 * for that signature before it approves.
 */
import { expect, test } from 'vitest'
import { linesOf, total } from '../server/modules/orders'
import { on, openModule } from './client'
import { client } from './journey'
import { findOrder, search, submit } from './steps'

const changeView = 'html/SO/SO_SOBG/sobgview'

/** The size of the stored picture, and its colours at some points. */
const inspect = async (picture: HTMLImageElement, points: number[][]) => {
  // Runs inside the browser page, so it can use its arguments and the browser's globals but
  // nothing of this module. Drawing before the picture is decoded could leave the canvas empty.
  await picture.decode()
  const { naturalWidth: width, naturalHeight: height } = picture
  const pen = new OffscreenCanvas(width, height).getContext('2d')!
  pen.drawImage(picture, 0, 0)
  // Each point gives red, green, blue and alpha as one string, such as `0,0,0,255` for solid
  // black.
  return [`${width}x${height}`, ...points.map(([x, y]) => pen.getImageData(x, y, 1, 1).data.join())]
}

test('an order is changed, signed by the customer and approved, and shows its new total', async () => {
  const { app } = client
  const { SO_SOID } = app.table('SO').find(({ SO_ZT, SO_LX, SO_TXYID }) => SO_ZT === 'F' && SO_LX === 'L' && SO_TXYID === 'SALES')!
  // Worked out before the change, as the approval alters the order. Two more pieces at the price
  // of the first line are added: 5000.00 and a price of 100 make 5200.00. The 2 has to match the
  // quantity typed in below, and the first material offered has to cost what the first line does.
  const newTotal = (Number(total(app, SO_SOID)) + 2 * linesOf(app, SO_SOID)[0].SOMX_JG).toFixed(2)
  const [sales, manager] = await Promise.all([client.phone('SALES'), client.phone('MANAGER')])

  await openModule(sales, '订单变更')
  await sales.getByRole('button', { name: '新增', exact: true }).click()
  const editor = on(sales, 'html/SO/SO_SOBG/sobgedit')
  await editor.locator('[data-field=SOID] button').click()
  const orders = on(sales, 'html/pub/SelSODD')
  await search(orders, { SOID: SO_SOID })
  await orders.locator('.card', { hasText: SO_SOID }).click()
  await orders.getByRole('button', { name: '确认', exact: true }).click()

  await editor.getByRole('tab', { name: '变更明细' }).click()
  await editor.getByLabel('添加明细').click()
  await sales.getByRole('button', { name: '选择已报价物料' }).click()
  const offered = on(sales, 'html/pub/selmultiSOMX')
  await offered.locator('.tick').first().check()
  await offered.getByRole('button', { name: '确认' }).click()
  await editor.locator('.card').click()
  const lines = on(sales, 'html/SO/SO_SOBG/sobg_editwl')
  await lines.locator('[data-field=BGSL] input').fill('2')
  await lines.getByRole('button', { name: '确定' }).click()
  await editor.getByRole('button', { name: '保存' }).click()
  // Once the editor is gone the change is stored, and its number can be read from the table.
  await editor.waitFor({ state: 'detached' })

  // Counts on a new change standing first in its table.
  await on(sales, 'html/SO/SO_SOBG/sobglist_sub')
    .locator('.card', { hasText: app.table('SOBG')[0].U_SOBG_ID })
    .click()
  const view = on(sales, changeView)
  await view.getByText(SO_SOID).waitFor()
  await view.getByRole('button', { name: '操作' }).click()
  await view.getByRole('button', { name: '签名' }).click()
  const pad = on(sales, 'html/pub/DZQM')
  await pad.locator('canvas').hover()
  // `hover` has brought the canvas into view and waited until it stands still, so the box fits the
  // raw mouse and touch points that follow.
  const { x, y, width, height } = (await pad.locator('canvas').boundingBox())!
  // A stroke by mouse, and one by finger that begins where a swipe back would.
  await sales.mouse.move(x + width * 0.3, y + height / 3)
  await sales.mouse.down()
  await sales.mouse.move(x + width * 0.9, y + height / 3, { steps: 12 })
  await sales.mouse.up()
  const finger = await sales.context().newCDPSession(sales)
  for (let step = 0; step < 12; step++) {
    // Starts 4 pixels inside the left edge and moves on by a twelfth of the width each time, at
    // two thirds of the height; the mouse stroke lies at one third.
    const touchPoints = [{ x: x + 4 + (step * width) / 12, y: y + (height * 2) / 3 }]
    await finger.send('Input.dispatchTouchEvent', { type: step ? 'touchMove' : 'touchStart', touchPoints })
  }
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await pad.getByRole('button', { name: '完成' }).click()
  const stored = await view.locator('.signatures img').evaluate(inspect, [
    [300, 100],
    [300, 200],
    [300, 150],
  ])
  // In 300 pixels of height the strokes lie at 100 and 200, so both points there are black, while
  // 150 falls between them and shows the ground.
  expect(stored).toEqual(['600x300', '0,0,0,255', '0,0,0,255', '22,160,133,255'])

  await submit(on(sales, changeView))
  // Nothing here opens the change on the manager's phone: it has to appear there by itself.
  await on(manager, changeView).locator('.signatures img').waitFor()
  await submit(on(manager, changeView))

  // Two steps back, first from the view and then from the list, with a wait between them so that
  // the second does not meet a page still closing.
  await sales.goBack()
  await view.waitFor({ state: 'detached' })
  await sales.goBack()
  const order = await findOrder(sales, SO_SOID)
  await order.getByText(newTotal).waitFor()
})
