import { expect, test } from 'vitest'
import { catchBrowserBack } from '@/platform/back'
import { logIn, settle, visit } from '@/testing/client'

catchBrowserBack()
const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

test('spare history entries come with the first tap: Safari passes over those that a page lays by itself', () => {
  expect(history.state).toBeNull()
  dispatchEvent(new Event('click'))
  expect(history.state).toBe(20)
})

test.each([
  ['html/sys/about', ['touchstart', 'touchend', 'popstate'], true],
  ['html/SO/SO_SO/SO', ['touchstart', 'touchend', 'popstate'], false],
  ['html/SO/SO_SO/SO', ['touchstart', 'popstate', 'touchend'], false],
])('where the browser takes a swipe to the right for its own back, %s closes after %j: %s', async (path, events, closes) => {
  // The swipe of the case before is remembered for a while.
  await pause(750)
  logIn()
  const { window, element } = await visit(path)
  for (const type of events) {
    if (type === 'popstate') history.replaceState(history.state - 1, '')
    const touches = [{ clientX: type === 'touchend' ? 300 : 100, clientY: 400 }]
    element.querySelector('.body')!.dispatchEvent(Object.assign(new Event(type, { bubbles: true }), { touches, changedTouches: touches }))
  }
  await pause(100)
  await settle()
  expect(window.closed).toBe(closes)
})
