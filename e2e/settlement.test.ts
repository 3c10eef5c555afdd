/*
 * Takes a finished task through its settlement on the installer's phone: the receipt is signed,
 * then a request is made for the same task, given a photo and submitted. The two approvals that
 * follow are done directly on the server with `act`, since they matter here just for their effect.
 * The phone then opens the request anew, because the amounts, hidden before, have to show after
 * approval.
 */
import { expect, test } from 'vitest'
import { signaturesOf } from '../server/modules/signatures'
import { act, end, taskOf } from '../server/workflow'
import { on, openModule } from './client'
import { client } from './journey'
import { addPhoto, choose, finish, leave, search, settleMaterial, submit, tap } from './steps'

test('a finished task gets a signed receipt and a request with shares and a photo, whose amounts show once it is approved', async () => {
  const { app } = client
  const RWDID = 'RW260062'
  const phone = await client.phone('INSTALL')

  await phone.click('#btnGZT')
  await phone.locator('.home-groups ul', { hasText: '工程结算申请' }).getByRole('button', { name: '客户专版' }).click()
  await on(phone, 'main-list').getByText('回执单').click()
  await on(phone, 'html/CC/CC_VFHZD/vfhzdlist_sub').locator('.card', { hasText: RWDID }).click()
  const receipt = on(phone, 'html/CC/CC_VFHZD/vfhzdview')
  await receipt.getByText(RWDID).waitFor()
  await choose(receipt, '签名')
  const pad = on(phone, 'html/pub/DZQM')
  // Draws one stroke: the pointer goes to the middle of the canvas, is pressed, moves to (300, 40)
  // and is released. Hovering moves the mouse without pressing it.
  await pad.locator('canvas').hover()
  await phone.mouse.down()
  await pad.locator('canvas').hover({ position: { x: 300, y: 40 } })
  await phone.mouse.up()
  await finish(pad)
  expect(signaturesOf(app, 'VFHZD', app.find('VFHZD', 'VFHZD_RWDID', RWDID)!.VFHZD_ID)).toHaveLength(1)
  await leave(receipt, on(phone, 'html/CC/CC_VFHZD/vfhzdlist'), on(phone, 'main-list'))

  await openModule(phone, '工程结算申请')
  await tap(on(phone, 'html/CC/CC_UYGCJSSQ/uygcjssq'), '新增')
  const editor = on(phone, 'html/CC/CC_UYGCJSSQ/uygcjssqedit')
  await editor.locator('[data-field=RWDID] button').click()
  const tasks = on(phone, 'html/pub/selUYGCD')
  await search(tasks, { RWDID })
  // The search has to be through before the tap: with several cards left, the click below would
  // fail as ambiguous.
  await expect.poll(() => tasks.locator('.card').count()).toBe(1)
  await tasks.locator('.card').click()
  await finish(tasks)
  await settleMaterial(editor, 3)

  const view = on(phone, 'html/CC/CC_UYGCJSSQ/uygcjssqview')
  await view.getByRole('tab', { name: '照片' }).click()
  await tap(view, '编辑照片')
  const photos = on(phone, 'html/CC/CC_UYGCJSSQ/uygcjssqimg')
  await addPhoto(photos, 'boiler')
  await finish(photos)
  await view.locator('.photo img').waitFor()
  await view.getByRole('tab', { name: '结算比例' }).click()
  await view.getByText('师傅：丁强').waitFor()
  // `count` doesn't wait, so the worker's line awaited above has to prove first that the tab is
  // filled. Zero would otherwise mean nothing.
  expect(await view.getByText('本次结算金额').count()).toBe(0)

  await submit(view)
  // Takes the first row of the table for the request just made.
  const [{ GCJSSQ_ID, GCJSSQ_OFINST }] = app.table('GCJSSQ')
  const task = taskOf(app, GCJSSQ_OFINST)
  // The order matters: ZHENGK passes the task to step 0030 and names BOSS for it, and BOSS then
  // ends the process.
  act(app, task, app.find('USERS', 'USRID', 'ZHENGK')!, 'submit', { to: '0030', chosen: ['BOSS'] })
  act(app, task, app.find('USERS', 'USRID', 'BOSS')!, 'submit', { to: end })

  await tap(view, '返回')
  // The editor under the view has to be gone too before the list can be searched.
  await editor.waitFor({ state: 'detached' })
  const list = on(phone, 'html/CC/CC_UYGCJSSQ/uygcjssq_sub')
  await search(list, { SWLX: 'H' })
  await list.locator('.card', { hasText: GCJSSQ_ID }).getByText('结算金额').click()
  await view.getByRole('tab', { name: '结算比例' }).click()
  const pay = app.table('U_GCRWDJSMX').filter(({ U_GCRWDJSMX_GCJSSQID }) => U_GCRWDJSMX_GCJSSQID === GCJSSQ_ID)
  // Expects exactly two rows with an amount above zero. The loop below then looks for both amounts
  // on the page.
  expect(pay.map(({ RYJSJE }) => RYJSJE > 0)).toEqual([true, true])
  for (const { RYJSJE } of pay) await view.getByText(RYJSJE).waitFor()
})
