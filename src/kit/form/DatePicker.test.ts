import { beforeAll, expect, test, vi } from 'vitest'
import { selDataTime, type DateOptions } from '@/platform/dialogs'
import { today } from '@/logic/values'
import { logIn, settle } from '@/testing/client'

// The library's style sheets come with its own imports, which only a bundler follows.
vi.mock('vant/es/picker/style/index', () => ({}))

beforeAll(() => void logIn())

test.each<[DateOptions['kind'], string, string]>([
  ['date', '2026/5/17 0:00:00', '2026-05-17'],
  ['date', '2026-05-17T00:00:00', '2026-05-17'],
  ['date', '2026.5.17', '2026-05-17'],
  ['date', '1938-02-28', '1938-02-28'],
  ['date', '0001-01-01', today()],
  ['date', '月底', today()],
  ['month', '2026-5', '2026-05'],
  ['datetime', '2026-5-17T08:30:00', '2026-05-17 08:30'],
  ['datetime', '2026-05-17', '2026-05-17 00:00'],
])('a %s stored as %j is confirmed as %s', async (kind, stored, confirmed) => {
  const answer = selDataTime({ kind }, stored)
  await settle()
  document.querySelector<HTMLElement>('.date-picker .main')!.click()
  expect(await answer).toBe(confirmed)
})

test('a wheel that still turns when the date is confirmed counts where it comes to rest', async () => {
  const answer = selDataTime({}, '2026-11-17')
  await settle()
  const month = document.querySelectorAll('.date-picker .van-picker-column')[1]
  for (const [type, clientY] of Object.entries({ touchstart: 200, touchmove: 100, touchend: 100 }))
    month.dispatchEvent(Object.assign(new Event(type, { bubbles: true }), { touches: [{ clientX: 0, clientY }] }))
  document.querySelector<HTMLElement>('.date-picker .main')!.click()
  expect(await answer).toBe('2026-12-17')
})
