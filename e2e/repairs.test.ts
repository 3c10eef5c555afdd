/*
 * Follows a repair request from the customer's module, where it is written and edited, to the
 * module where it is handled, both on one phone. The pages show that each step has arrived, while
 * the server's tables and files, read directly through `app`, show what was stored. A second phone
 * then approves a cost request that is already waiting for its user, which doesn't depend on the
 * repair.
 */
import { expect, test } from 'vitest'
import type { Locator } from 'playwright-core'
import { photosOf } from '../server/photos'
import { demoPicture } from '../server/pictures'
import { taskOf } from '../server/workflow'
import { on, openModule } from './client'
import { client } from './journey'
import { choose, leave, submit } from './steps'

const save = (editor: Locator) => editor.getByRole('button', { name: '保存' }).click()

test('a repair is requested with a photo and a video, edited without losing either, and handled; a cost request is approved', async () => {
  const { app } = client
  const [service, finance] = await Promise.all([client.phone('HEMIN'), client.phone('FINANCE')])

  await service.click('#btnGZT')
  await service.locator('.home-groups ul', { hasText: '工程报修' }).getByRole('button', { name: '客户专版' }).click()
  await on(service, 'main-list').getByText('售后报修').click()
  await service.getByRole('button', { name: '新增', exact: true }).click()
  const editor = on(service, 'html/CC/CC_UYGCBX/gcbxedit')
  for (const [field, text] of Object.entries({ KHMC: '林芳', KHDZ: '桂林路 8 号', LXFS: '13800001111', WTMS: '外机异响' }))
    await editor.locator(`[data-field=${field}] :is(input, textarea)`).fill(text)
  await editor.getByLabel('添加照片').click()
  // The wait for the chooser starts together with the tap. Started after it, the wait could miss a
  // chooser that opens at once.
  const [chooser] = await Promise.all([service.waitForEvent('filechooser'), service.getByText('从手机相册选择').tap()])
  // The video's content is plain text, which suffices because the test looks for the player and
  // compares stored bytes, but never waits for playback.
  const files = [
    { name: 'IMG_1.png', mimeType: 'image/png', buffer: demoPicture('outdoorUnit').bytes },
    { name: 'IMG_1.mp4', mimeType: 'video/mp4', buffer: Buffer.from('the noise of the outdoor unit') },
  ]
  await chooser.setFiles(files)
  await editor.getByText('IMG_1.mp4').waitFor()
  await save(editor)

  const view = on(service, 'html/CC/CC_UYGCBX/gcbxview')
  await view.getByLabel('播放视频').click()
  await service.locator('.preview video').waitFor()
  await service.locator('.preview-close').click()
  await choose(view, '编辑')
  // The edit has to start from the stored attachments. Saving before they are back in the editor
  // would not show whether an edit keeps them.
  await editor.getByLabel('播放视频').waitFor()
  await editor.locator('[data-field=WTMS] textarea').fill('外机异响，夜间更明显')
  await save(editor)
  await view.getByText('夜间更明显').waitFor()
  const [request] = app.table('GCBX')
  expect(taskOf(app, request.GCBX_OFINST).summary).toContain('夜间更明显')
  // The stored url separates with a backslash where the keys of `app.files` have a slash. A string
  // pattern replaces just the first match, so this relies on a url with at most one backslash.
  const kept = photosOf(request.GCBX_IMAGE).map(({ url }) => app.files.get(url.replace('\\', '/'))!.bytes)
  // Also checks number and order: a lost file would make the array shorter, and a third one would
  // fail on `files[2]`.
  expect(kept.map((bytes, index) => bytes.equals(files[index].buffer))).toEqual([true, true])

  await leave(on(service, 'html/CC/CC_UYGCBX/gcbxview'), on(service, 'html/CC/CC_UYGCBX/gcbxlist'), on(service, 'main-list'))
  await openModule(service, '工程报修')
  await on(service, 'html/DC/DC_GCBX/gcbxlist_sub').getByText('夜间更明显').click()
  const handled = on(service, 'html/DC/DC_GCBX/gcbxview')
  await handled.getByText('夜间更明显').waitFor()
  await choose(handled, '处理')
  const dialog = on(service, 'html/DC/DC_GCBX/gcbxcl')
  await dialog.locator('select').selectOption('Y')
  await dialog.getByRole('button', { name: '确定' }).click()
  await handled.locator('.tag.green').waitFor()

  // Picks the request by who has to act on it, not by a fixed number. Demo data without a request
  // awaiting FINANCE makes the test fail at the next use of `cost`.
  const cost = app.table('SFXJ').find(({ SFXJ_WFINST }) => taskOf(app, SFXJ_WFINST).awaiters.includes('FINANCE'))!
  await openModule(finance, '工程费用申请')
  await finance.locator('.card', { hasText: cost.SFXJ_YWXH }).click()
  await submit(on(finance, 'html/DC/DC_GCFYSQ/gcfysqview'))
  expect(taskOf(app, cost.SFXJ_WFINST).approved).toBe(true)
})
