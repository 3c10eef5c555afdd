/** The way back, and what keeps hurried fingers from going back, or acting, twice. */
import { watch } from 'vue'
import { stack, topWindow, type PageWindow } from './windows'

/** Things that lie over the top window and close first on back: dialogs, and the panels of that window. */
const layers = new Set<{ close: () => void; window?: PageWindow }>()
const topLayer = () => [...layers].reverse().find(({ window }) => !window || window.root === topWindow.value)

export function addLayer(close: () => void, window?: PageWindow) {
  const layer = { close, window }
  layers.add(layer)
  return () => void layers.delete(layer)
}

/** When the user last went back from a page, or tried to. */
let leaving = -Infinity

/** The one way back: browser, phone key, back arrow and edge swipe all end here. */
export function goBack() {
  const last = stack.at(-1)
  // Whoever goes back while a page is on its way no longer wants it.
  if (last?.opener && !last.component.value) return last.close()
  const layer = topLayer()
  const now = performance.now()
  // The second of two quick backs was meant for the page as well, not for the question that the first has brought.
  if (layer) return now - leaving < 350 ? undefined : layer.close()
  leaving = now
  return topWindow.value?.back()
}

/** Escape closes what lies over a page, as back does, but never the page. The key also ends a word that is being composed. */
export function escape({ key, isComposing }: KeyboardEvent) {
  if (key === 'Escape' && !isComposing) topLayer()?.close()
}

/** There is nothing left to close, so the next back leaves the application. */
const atStart = () => stack.length === 1 && !topLayer()

let swiped = { time: -Infinity, leaves: false }
/** Some browsers take a swipe for their own back as well: what the client has made of it counts, which may be a `back` too. */
export const noteSwipe = (back = false) => void (swiped = { time: performance.now(), leaves: back && atStart() })

/**
 * Spare history entries catch the browser's back, and each back uses one up. Only taps lay them: browsers pass over those that a
 * page lays by itself, some for good, and the next back leaves the application. The first page wants that and gives up its spares.
 */
export function catchBrowserBack() {
  const spares = 20
  const place = () => Number(history.state) || 0
  function lay() {
    for (let next = place() + 1; next <= spares; next++) history.pushState(next, '')
    last = spares
  }
  let last = place()
  addEventListener('click', lay, true)
  addEventListener('popstate', () => {
    const back = place() < last
    last = place()
    if (!back) return
    // Now and then the browser goes back just before the page hears the end of the swipe.
    setTimeout(() => {
      const heard = performance.now() - swiped.time <= 700
      if (heard ? swiped.leaves : atStart()) {
        if (last) history.go(-last)
        last = 0
      } else if (!last) lay()
      if (!heard) void goBack()
    }, 50)
  })
}

let unasked: PageWindow | undefined
/** Nobody has tapped for this page, so taps in its first second were meant for what it covers. */
export const noteUnasked = (window?: PageWindow) => void (unasked = window)

/** The second half of a double tap or click belongs to what the first half was on, never to what has come in its place. */
export function catchDoubleTaps() {
  const under = (target?: EventTarget | null) => ({
    front: topLayer() ?? topWindow.value,
    button: target instanceof Element ? target.closest('button') : null,
  })
  let last = { time: -Infinity, x: 0, y: 0, on: under() }
  /** When a page has last come over another one. */
  let covered = -Infinity
  watch(topWindow, (_, below) => below && stack.includes(below) && (covered = performance.now()), { flush: 'sync' })
  /** The clicks in a row from which on the next click is stray. A mouse counts them; a finger's are one each. */
  let stray = Infinity
  const press = ({ pointerType, timeStamp: time, clientX: x, clientY: y, target }: PointerEvent) => {
    const now = under(target)
    // Computers take clicks half a second apart as a double click. Whoever goes back several pages taps nearly as fast.
    const pause = pointerType === 'mouse' ? 600 : now.button?.matches('.header-back') ? 300 : 400
    // On a slow line fingers tap on until the page comes, and once more before it is seen.
    const hurried = time - last.time < pause || time - covered < 500
    const again = hurried && Math.hypot(x - last.x, y - last.y) < 30
    // The button that removed a line or photo is gone, and the next one's has moved up.
    const replaced = now.front !== last.on.front || last.on.button?.isConnected === false
    stray = again && replaced ? (pointerType === 'mouse' ? 2 : 1) : Infinity
    if (now.front === unasked && time - covered < 1000) stray = 1
    last = { time, x, y, on: again ? last.on : now }
  }
  addEventListener('pointerdown', press, true)
  // Clicks of the keyboard count none.
  addEventListener('click', (event) => event.detail >= stray && (event.preventDefault(), event.stopImmediatePropagation()), true)
}
