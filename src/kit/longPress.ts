/** `v-long-press="act"` runs when an element is held for half a second; the tap that ends the hold does nothing more. */
import type { Directive } from 'vue'

const enough = 500
/** Beyond this many pixels a finger is moving, not holding. */
const slack = 10
const actions = new WeakMap<HTMLElement, () => unknown>()

export const vLongPress: Directive<HTMLElement, () => unknown> = {
  mounted(element, { value }) {
    actions.set(element, value)
    element.style.cssText += ';user-select:none;-webkit-user-select:none;-webkit-touch-callout:none'
    let timer: ReturnType<typeof setTimeout> | undefined
    let start = { x: 0, y: 0 }
    let held = false
    const stop = () => clearTimeout(timer)
    const events: Partial<{ [Name in keyof HTMLElementEventMap]: (event: HTMLElementEventMap[Name]) => void }> = {
      pointerdown({ clientX: x, clientY: y }) {
        stop()
        start = { x, y }
        held = false
        timer = setTimeout(() => {
          held = true
          void actions.get(element)?.()
        }, enough)
      },
      pointermove: ({ clientX, clientY }) => void (Math.hypot(clientX - start.x, clientY - start.y) > slack && stop()),
      pointerup: stop,
      pointerleave: stop,
      pointercancel: stop,
      contextmenu: (event) => event.preventDefault(),
    }
    for (const [name, handler] of Object.entries(events)) element.addEventListener(name, handler as EventListener)
    element.addEventListener('click', (event) => held && event.stopImmediatePropagation(), { capture: true })
  },
  updated: (element, { value }) => void actions.set(element, value),
}
