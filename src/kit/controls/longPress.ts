/** `v-long-press="act"` runs when an element is held for half a second. */
import type { Directive } from 'vue'

const enough = 500
/** Beyond this many pixels a finger is moving, not holding. */
const slack = 10
const actions = new WeakMap<HTMLElement, () => unknown>()

/** The release is no tap, neither on the element nor on what the action has opened over it. */
function ignoreRelease() {
  const ignore = (event: Event) => {
    event.preventDefault()
    event.stopImmediatePropagation()
  }
  addEventListener('click', ignore, { capture: true, once: true })
  addEventListener('pointerdown', () => removeEventListener('click', ignore, { capture: true }), { capture: true, once: true })
}

export const vLongPress: Directive<HTMLElement, () => unknown> = {
  mounted(element, { value }) {
    actions.set(element, value)
    element.style.cssText += ';user-select:none;-webkit-user-select:none;-webkit-touch-callout:none'
    let timer: ReturnType<typeof setTimeout> | undefined
    let start = { x: 0, y: 0 }
    const stop = () => clearTimeout(timer)

    element.addEventListener('pointerdown', ({ clientX: x, clientY: y }) => {
      stop()
      start = { x, y }
      timer = setTimeout(() => {
        ignoreRelease()
        void actions.get(element)?.()
      }, enough)
    })
    element.addEventListener('pointermove', ({ clientX: x, clientY: y }) => Math.hypot(x - start.x, y - start.y) > slack && stop())
    for (const end of ['pointerup', 'pointerleave', 'pointercancel']) element.addEventListener(end, stop)
    element.addEventListener('contextmenu', (event) => event.preventDefault())
  },
  updated: (element, { value }) => void actions.set(element, value),
}
