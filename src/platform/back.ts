/** The way back, and what keeps hurried fingers from going back, or acting, twice. */
import { stack, topWindow, type PageWindow } from './windows'

/** Things that lie over the top window and close first on back: dialogs, and the panels of that window. */
const layers = new Set<{ close: () => void; window?: PageWindow }>()
const topLayer = () => [...layers].reverse().find(({ window }) => !window || window.root === topWindow.value)

export function addLayer(close: () => void, window?: PageWindow) {
  const layer = { close, window }
  layers.add(layer)
  return () => void layers.delete(layer)
}

/** The one way back: browser, phone key, back arrow and edge swipe all end here. */
export function goBack() {
  const last = stack.at(-1)
  // Whoever goes back while a page is on its way no longer wants it.
  if (last?.opener && !last.component.value) return last.close()
  const layer = topLayer()
  if (layer) return layer.close()
  return topWindow.value?.back()
}

/** Escape closes what lies over a page, as back does, but never the page. The key also ends a word that is being composed. */
export function escape({ key, isComposing }: KeyboardEvent) {
  if (key === 'Escape' && !isComposing) topLayer()?.close()
}

let swiped = -Infinity
/** Some browsers take a swipe from the edge for their own back as well: it counts once. */
export function swipeBack() {
  swiped = performance.now()
  void goBack()
}

/**
 * Spare history entries catch the browser's back, and each is laid again. One alone would not do: while the phone is
 * busy a second back comes before the first is heard, and would leave the application.
 */
export function catchBrowserBack() {
  const guard = () => history.pushState('page', '')
  for (let spare = 0; spare < 4; spare++) guard()
  addEventListener('popstate', () => {
    guard()
    if (performance.now() - swiped > 700) void goBack()
  })
}

/** The second half of a double tap belongs to what the first half was on, never to what has come in its place. */
export function catchDoubleTaps() {
  const front = () => topLayer() ?? topWindow.value
  let last = { time: -Infinity, x: 0, y: 0, front: front() }
  let stray = false
  const tap = ({ pointerType, timeStamp: time, clientX: x, clientY: y }: PointerEvent) => {
    const again = pointerType === 'touch' && time - last.time < 400 && Math.hypot(x - last.x, y - last.y) < 30
    stray = again && front() !== last.front
    last = { time, x, y, front: again ? last.front : front() }
  }
  addEventListener('pointerdown', tap, true)
  addEventListener('click', (event) => stray && (event.preventDefault(), event.stopImmediatePropagation()), true)
}
