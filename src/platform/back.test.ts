/*
 * Sends presses and clicks by hand to check which of them `catchDoubleTaps` lets through to the
 * page. It judges by time, place and what lies on top, so the tests tap in different places and
 * wait in real time around its limits.
 */
import { expect, test } from 'vitest'
import { catchDoubleTaps } from './back'
import { PageWindow, stack } from './windows'

// Called once for the file, as each call would add another pair of listeners.
catchDoubleTaps()
/** Each case taps a place of its own. */
let place = 0

test.each([
  ['a double tap', 'touch', [1, 1], 1],
  ['a double click', 'mouse', [1, 2], 1],
  ['two clicks', 'mouse', [1, 1], 2],
  ['a double click and a key', 'mouse', [1, 2, 0], 2],
])('where the next line moves up under the hand, %s removes what was meant', (_, pointerType, clicks, removed) => {
  // Cases lie 100 pixels apart, beyond the 30 within which a press counts as a repeat of the last.
  place += 100
  document.body.innerHTML = '<button>×</button>'.repeat(4)
  document.body.onclick = ({ target }) => (target as Element).remove()
  for (const detail of clicks) {
    const button = document.querySelector('button')!
    // A key press comes as a click with detail 0 and no pointer before it.
    if (detail) button.dispatchEvent(new PointerEvent('pointerdown', { pointerType, clientX: place, clientY: 9, bubbles: true }))
    button.dispatchEvent(new MouseEvent('click', { detail, bubbles: true }))
  }
  expect(4 - document.querySelectorAll('button').length).toBe(removed)
})

const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time))
function touch(element: Element, clientY: number) {
  element.dispatchEvent(new PointerEvent('pointerdown', { pointerType: 'touch', clientX: 9, clientY, bubbles: true }))
  element.dispatchEvent(new MouseEvent('click', { detail: 1, bubbles: true }))
}

test('the back arrow closes one page at a double tap, and another at a quick further one', async () => {
  stack.push(...['list', 'view', 'log'].map((path) => new PageWindow(path, {})))
  document.body.innerHTML = '<button class="header-back"></button>'
  document.body.onclick = () => stack.pop()
  // The second tap follows at once and is dropped. The third comes after 320 ms, past the 300 for
  // a back arrow but within the 400 for other taps.
  for (const pause of [0, 0, 320]) {
    await wait(pause)
    touch(document.querySelector('button')!, 500)
  }
  // `splice` also empties the shared stack for the next test.
  expect(stack.splice(0)).toMatchObject([{ path: 'list' }])
})

test('whoever taps on until the next page comes does nothing there before it can be seen', async () => {
  const taps: string[] = []
  const tap = () => touch(document.body, 900)
  document.body.onclick = () => taps.push(stack.at(-1)!.path)
  stack.push(new PageWindow('view', {}, 'view'))
  await wait(510)
  tap()
  // After 410 ms a tap no longer counts as hurried by itself; the next one is dropped only because
  // a page has just covered the view.
  await wait(410)
  stack.push(new PageWindow('approval', {}, 'approval', stack[0]))
  tap()
  await wait(510)
  tap()
  expect(taps).toEqual(['view', 'approval'])
})
