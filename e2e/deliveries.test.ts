/*
 * Takes goods from the cart to the signature on two phones, the installer's and the store's, and
 * then checks on the server what was kept. The row of the new delivery note links the steps: its
 * number finds the card, and its picture field leads to the stored files. Two saves of the photo
 * strip follow each other, because the second must leave the first photo as it was.
 */
import { expect, test } from 'vitest'
import { photosOf } from '../server/photos'
import { demoPicture } from '../server/pictures'
import { on, openModule } from './client'
import { client } from './journey'
import { addPhoto, choose, submit } from './steps'

test('a cart is ordered, approved and signed for, with photos that survive a second save', async () => {
  const { app } = client
  const [installer, store] = await Promise.all([client.phone('INSTALL'), client.phone('STORE')])

  await openModule(installer, '师傅领料')
  const shop = on(installer, 'html/CC/CC_SFLI/sfliedit')
  await shop.getByLabel('加入购物车').first().click()
  await shop.getByLabel('增加').click()
  // One piece from the list and one more by 增加 make 2.
  await shop.getByRole('button', { name: '购物车(2)' }).click()
  await installer.getByRole('button', { name: '下单' }).click()
  const form = on(installer, 'html/CC/CC_SFLI/addOrder')
  await form.getByText('闵行中心仓').waitFor()
  await form.locator('[data-field=SOID] button').click()
  const orders = on(installer, 'html/pub/SelSODD')
  await orders.locator('.card').first().click()
  await orders.getByRole('button', { name: '确认', exact: true }).click()
  // The customer comes with the chosen order, so the form may be saved only after it has been
  // filled in.
  await form.locator('[data-field=KHID]', { hasText: 'KH' }).waitFor()
  await form.getByRole('button', { name: '保存' }).click()
  await shop.getByRole('button', { name: '购物车(0)' }).waitFor()
  // The empty cart shows that the order went through, so the first row is the new note. It is the
  // live row: later reads see what the phones have changed since.
  const [note] = app.table('SOTH')

  await submit(on(store, 'html/SD/SD_FCSOTH/FCSOTHview'))

  await installer.goBack()
  await openModule(installer, '商品签收')
  await on(installer, 'html/SD/SD_SPQS/spqslist_sub').locator('.card', { hasText: note.KC_KCBH }).click()
  const view = on(installer, 'html/SD/SD_SPQS/spqsview')
  await choose(view, '签收')
  await on(installer, 'html/SD/SD_SPQS/spqs_qs').getByRole('button', { name: '保存' }).click()

  // The addresses may hold backslashes, while the files are kept under names with forward slashes.
  const stored = () => photosOf(note.SOTH_QSIMAGE).map(({ url }) => url.replaceAll('\\', '/'))
  // `place` counts from 0 and is the position of the new photo, so its appearance in the view ends
  // the save.
  async function savePhoto(scene: 'cartons' | 'receipt', place: number) {
    await view.getByLabel('添加照片').click()
    const strip = on(installer, 'html/SD/SD_SPQS/spqs_qszp')
    await addPhoto(strip, scene, place)
    await strip.getByRole('button', { name: '保存' }).click()
    await view.locator('.photo').nth(place).waitFor()
  }
  await savePhoto('cartons', 0)
  // Remembers the full picture from the first save, to be compared at the end.
  const { bytes } = app.files.get(stored()[0])!
  // The demo server's small copies are the pictures themselves; this one has to differ to be told apart.
  app.files.set(stored()[0].replace('/', '/thumb/'), demoPicture('valve'))
  // If this save sent the small copy back as the first photo, the valve would take the place of
  // the cartons.
  await savePhoto('receipt', 1)

  expect(note.SOTH_QSR).toBe('INSTALL')
  expect(app.files.get(stored()[0])!.bytes.equals(bytes)).toBe(true)
})
