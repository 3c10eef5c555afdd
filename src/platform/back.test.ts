import { expect, test } from 'vitest'
import { catchDoubleTaps } from './back'
import { PageWindow, stack } from './windows'

catchDoubleTaps()
/** Each case taps a place of its own. */
let place = 0

test.each([
  ['a double tap', 'touch', [1, 1], 1],
  ['a double click', 'mouse', [1, 2], 1],
  ['two clicks', 'mouse', [1, 1], 2],
  ['a double click and a key', 'mouse', [1, 2, 0], 2],
])('where the next line moves up under the hand, %s removes what was meant', (_, pointerType, clicks, removed) => {
  place += 100
  document.body.innerHTML = '<button>×</button>'.repeat(4)
  document.body.onclick = ({ target }) => (target as Element).remove()
  for (const detail of clicks) {
    const button = document.querySelector('button')!
    if (detail) button.dispatchEvent(new PointerEvent('pointerdown', { pointerType, clientX: place, clientY: 9, bubbles: true }))
    button.dispatchEvent(new MouseEvent('click', { detail, bubbles: true }))
  }
  expect(4 - document.querySelectorAll('button').length).toBe(removed)
})

test('whoever taps on until the next page comes does nothing there before it can be seen', async () => {
  const taps: string[] = []
  const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time))
  function tap() {
    document.body.onclick = () => taps.push(stack.at(-1)!.path)
    document.body.dispatchEvent(new PointerEvent('pointerdown', { pointerType: 'touch', clientX: 9, clientY: 900, bubbles: true }))
    document.body.dispatchEvent(new MouseEvent('click', { detail: 1, bubbles: true }))
  }
  stack.push(new PageWindow('view', {}, 'view'))
  await wait(510)
  tap()
  await wait(410)
  stack.push(new PageWindow('approval', {}, 'approval', stack[0]))
  tap()
  await wait(510)
  tap()
  expect(taps).toEqual(['view', 'approval'])
})
