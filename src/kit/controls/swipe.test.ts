import { expect, test } from 'vitest'
import { catchBrowserBack } from '@/platform/back'
import { logIn, settle, visit } from '@/testing/client'

catchBrowserBack()

test.each([
  ['html/sys/about', true],
  ['html/SO/SO_SO/SO', false],
])('where the browser takes a swipe to the right for its own back, %s closes: %s', async (path, closes) => {
  logIn()
  const { window, element } = await visit(path)
  for (const [type, clientX] of [
    ['touchstart', 100],
    ['touchend', 300],
  ] as const) {
    const touches = [{ clientX, clientY: 400 }]
    element.querySelector('.body')!.dispatchEvent(Object.assign(new Event(type, { bubbles: true }), { touches, changedTouches: touches }))
  }
  dispatchEvent(new Event('popstate'))
  await settle()
  expect(window.closed).toBe(closes)
})
