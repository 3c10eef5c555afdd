/*
 * Drives the delivery sign-off pages as a user would and compares what they show with what reached
 * the test server. Each test logs in, opens a page with visit, and follows the windows it opens
 * through top. Answers set with answer stand in for the server until they return undefined, which
 * hands the request back to the usual handling. The later tests cover who may cancel a sign-off
 * and what happens when pictures can't be read.
 */
import { expect, test, vi } from 'vitest'
import { ask } from '@/logic/ask'
import { today } from '@/logic/values'
import { answer, childOf, logIn, refused, sentTo, settle, toasts, top, visit } from '@/testing/client'
import { addPhotos } from '@/testing/devices'

test('a delivery needs a signer, and then stands under the other tab', async () => {
  logIn('INSTALL')
  const frame = await visit('html/SD/SD_SPQS/spqslist')
  await childOf(frame).tapOn('.card')
  const view = await top()
  await view.run('签收')
  const entry = await top()
  await entry.type('QSFWR', ' ')
  // A lone space must count as no signer, so the save stops at the message and the request checked
  // below is the only one.
  await entry.tap('保存')
  expect(toasts()).toEqual(['签收人至少填写一位！'])
  await entry.type('QSQTR', ' 门卫老周 ')
  await entry.tap('保存')
  // Both names are trimmed before sending: the space typed above arrives as '' and the padded name
  // without its spaces.
  expect(sentTo('SD_SPQS_QS')).toMatchObject([{ QSBZ: 'Y', QSRQ: today(), QSFWR: '', QSQTR: '门卫老周' }])
  await view.tap('操作')
  expect(view.texts('.menu button')).not.toContain('签收')
  await frame.tap('已签收')
  expect(frame.text).toContain('其他签收门卫老周')
})

test('photos are added to those that the server has, though the view could not load them after the last save', async () => {
  const note = logIn('INSTALL').find('SOTH', 'SOTH_THDID', 'FC260013')!
  const view = await visit('html/SD/SD_SPQS/spqsview', { THDID: 'FC260013' })
  const lines = view.find('.shipped')
  await view.tapOn('[aria-label=添加照片]')
  // Drawn anew, the page would be back at its top.
  expect(view.find('.shipped')).toBe(lines)
  const strip = await top()
  await addPhotos(strip, 'one.jpg')
  // The refusal is set before the save, so the photo itself is stored but the view's reload after
  // it fails and the view is left with the old picture list.
  answer('SD_SPQS_VIEW', refused('系统繁忙'))
  await strip.tap('保存')
  await expect.poll(() => note.SOTH_QSIMAGE).toContain('.jpg')
  await settle()
  answer('SD_SPQS_VIEW', () => undefined)
  await view.tap('重新加载')
  await view.tapOn('[aria-label=添加照片]')
  // Had the strip opened with the list from before the save, the next save would drop one.jpg.
  expect((await top()).window.extras.QSZP).toBe(note.SOTH_QSIMAGE)
})

// The user is INSTALL in each row. Under '1' the signer may cancel and DINGQ's sign-off stays;
// under '' even DINGQ's can be cancelled; under '3' not even the user's own. An empty signer means
// unsigned, which offers signing instead.
test.each([
  ['', '2', '签收 出库附件'],
  ['INSTALL', '1', '取消签收 出库附件'],
  ['DINGQ', '1', '出库附件'],
  ['DINGQ', '', '取消签收 出库附件'],
  ['INSTALL', '3', '出库附件'],
])('signed by "%s" under the rule "%s", the menu offers %s', async (QSWHR, OQ00000428, entries) => {
  logIn('INSTALL')
  const view = await visit('html/SD/SD_SPQS/spqsview', { THDID: 'FC260006', QSWHR, OQ00000428 })
  await view.tap('操作')
  expect(view.texts('.menu button').join(' ')).toBe(entries)
})

test("the server lets nobody cancel or replace another's sign-off", async () => {
  logIn('DINGQ')
  // Asks the server directly, past the menu, because hiding an entry there doesn't stop a request.
  // Both the cancelling N and the replacing Y must come back as undefined.
  for (const QSBZ of ['N', 'Y']) expect(await ask('SD_SPQS_QS', { THDID: 'FC260006', QSBZ, QSFWR: '丁强', QSRQ: today() })).toBeUndefined()
})

test('nothing is saved while a stored picture cannot be loaded', async () => {
  const { SOTH_QSIMAGE } = logIn('INSTALL').find('SOTH', 'SOTH_THDID', 'FC260006')!
  vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('no network'))
  await (await visit('html/SD/SD_SPQS/spqs_qszp', { THDID: 'FC260006', QSZP: SOTH_QSIMAGE })).tap('保存')
  // Waiting for the message first matters: checked earlier, the empty request list would prove
  // nothing.
  await expect.poll(toasts).toEqual(['压缩图片失败！'])
  expect(sentTo('SAVESPQS')).toEqual([])
})
