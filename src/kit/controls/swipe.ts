/** `v-swipe="step"` hears sideways swipes: 1 for one to the left, which leads on, and -1 for one to the right. */
import type { Directive } from 'vue'
import { noteSwipe } from '@/platform/back'

/** A swipe that starts within this many pixels of the left edge means back. */
export const backEdge = 24
const enough = 50
/** 20 degrees off the horizontal. */
const steepest = Math.tan(Math.PI / 9)

type Step = ((by: 1 | -1) => unknown) | undefined
const steps = new WeakMap<HTMLElement, Step>()

/** Panels, text being edited and whatever scrolls sideways keep their swipes. */
function keptInside(target: Element | null, area: Element): boolean {
  if (!target || target === area) return false
  if (target.matches('.popover-shade, input:focus, textarea:focus')) return true
  const scrolls = target.scrollWidth > target.clientWidth + 1 && /auto|scroll/.test(getComputedStyle(target).overflowX)
  return scrolls || keptInside(target.parentElement, area)
}

export const vSwipe: Directive<HTMLElement, Step> = {
  mounted(area, { value }) {
    steps.set(area, value)
    let start: Touch | undefined
    const listen = (event: 'touchstart' | 'touchmove' | 'touchend', hear: (event: TouchEvent) => void) =>
      area.addEventListener(event, hear, { passive: true })

    listen('touchstart', ({ touches }) => (start = touches.length === 1 && touches[0].clientX >= backEdge ? touches[0] : undefined))
    // Maps, signatures and dragged photos claim the finger this way.
    listen('touchmove', ({ defaultPrevented }) => defaultPrevented && (start = undefined))
    listen('touchend', (event) => {
      const step = steps.get(area)
      if (!start || !step) return
      const [{ clientX, clientY }] = event.changedTouches
      const [way, height] = [Math.abs(clientX - start.clientX), Math.abs(clientY - start.clientY)]
      if (clientX > start.clientX && way > Math.max(enough, height)) noteSwipe()
      if (way < enough || height >= way * steepest || keptInside(event.target as Element, area)) return
      // Immediately: a frame and the `Screen` that it draws listen on the same element.
      event.stopImmediatePropagation()
      step(clientX < start.clientX ? 1 : -1)
    })
  },
  updated: (area, { value }) => void steps.set(area, value),
}
