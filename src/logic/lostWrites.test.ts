/*
 * Lets one upload fail and counts the questions that the page's next upload raises, going through
 * `send` with only the network replaced.
 */
import { expect, test, vi } from 'vitest'
import { HttpFailure, network } from '@/platform/http'
import { shownDialogs } from '@/platform/dialogs'
import { logIn, settle, visit } from '@/testing/client'
import { send } from './ask'
import { forgetLostWrites } from './lostWrites'

test.each<[string, number, asks: boolean]>([
  ['was too large for the server', 413, false],
  ['broke the server', 500, true],
  ['was lost on its way', 0, true],
])('an upload that %s leads to a question before the next: %i, %s', async (_, status, asks) => {
  logIn()
  const { window } = await visit('html/sys/about')
  // Full progress is reported first, because status 0 counts as a possible write only when the
  // whole request may have arrived.
  vi.spyOn(network, 'send').mockImplementationOnce(async ({ onProgress }) => (onProgress!(1), { status, text: '' }))
  await send('STEP', {}, [])
  // Not awaited: where a question opens, this promise stays pending until the dialog is answered.
  void send('STEP', {}, [])
  await settle()
  expect(shownDialogs.dialogs).toHaveLength(asks ? 1 : 0)
  shownDialogs.dialogs[0]?.choose(-1)
  forgetLostWrites(window)
  void send('STEP', {}, [])
  await settle()
  expect(shownDialogs.dialogs).toEqual([])
})

// One report of 1 is enough, whatever follows it: after 1 and then 0.3 the question still comes.
test.each([
  [[0.6], 0],
  [[0.6, 1], 1],
  // Some browsers send a request again by themselves.
  [[1, 0.3], 1],
])('photos that had left the phone by %j when the line broke lead to %i questions', async (shares, questions) => {
  logIn()
  await visit('html/sys/about')
  vi.spyOn(network, 'send').mockImplementationOnce(({ onProgress }) => {
    shares.forEach(onProgress!)
    return Promise.reject(new HttpFailure('error', '无法连接服务器'))
  })
  const upload = () => send('STEP', {}, [])
  await upload()
  void upload()
  await settle()
  expect(shownDialogs.dialogs).toHaveLength(questions)
})
