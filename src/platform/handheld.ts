/** Handheld barcode scanners: those built into an Android device, which broadcast, and those that type like a keyboard. */
import { nextTick } from 'vue'
import { isIOS } from './device'
import type { PageWindow, Values } from './windows'

/** A native shell fires each broadcast as an event named as its action, with the extras as detail, or puts its own `register` in place. */
export const broadcasts = {
  register({ action }: { action: string; priority: number }, receive: (extras: Values) => void) {
    const hear = (event: Event) => receive((event as CustomEvent).detail ?? {})
    addEventListener(action, hear)
    return () => removeEventListener(action, hear)
  },
}
const scans = { action: 'com.example.chinaautoid', priority: 10_000 }

/** Milliseconds from one key to the next. On average nobody types as fast by hand. */
const scannerPace = 60
/** In a text box a longer pause ends the code. Shorter ones happen within it, by Bluetooth. */
const latestKey = 200
/** The same outside text boxes, where a code may also be typed by hand. */
const longestPause = 2000
const shortestCode = 3

function textBox(target: EventTarget | null) {
  const box = target as HTMLInputElement | null
  return box?.matches?.('input:not([type=checkbox]):not([type=radio]), textarea') ? box : undefined
}

/** Outside a text box, all keys up to Enter are a code. Inside, only what comes at a scanner's pace is, and the boxes get their text back. */
function hearKeys(page: PageWindow, hear: (code: string) => void) {
  /** The code so far, and the boxes that it went into, with what they held before. */
  let typed = { code: '', start: 0, time: -Infinity, boxes: new Map<HTMLInputElement, string>() }

  function key(event: KeyboardEvent) {
    const box = textBox(event.target)
    if (!event.key || event.ctrlKey || event.metaKey || event.isComposing || (box && !page.element?.contains(box))) return
    // A figure that was typed into a box doesn't begin the code that is scanned outside it soon after.
    const pause = box || typed.boxes.size ? latestKey : longestPause
    const goesOn = !!typed.code && event.timeStamp - typed.time < pause
    if (event.key.length === 1) {
      if (!goesOn) typed = { code: '', start: event.timeStamp, time: 0, boxes: new Map() }
      if (box && !typed.boxes.has(box)) typed.boxes.set(box, box.value)
      if (!event.repeat) Object.assign(typed, { code: typed.code + event.key, time: event.timeStamp })
    } else if (event.key === 'Enter' || event.key === 'Tab') {
      const { code, start, boxes } = typed
      typed.code = ''
      const byHand = boxes.size && event.timeStamp - start > scannerPace * code.length
      if (!goesOn || byHand || (box && code.length < shortestCode)) return
      // The key would also press whichever button was tapped last.
      event.preventDefault()
      event.stopPropagation()
      for (const [box, value] of boxes) Object.assign(box, { value }).dispatchEvent(new Event('input', { bubbles: true }))
      // Only once the box is drawn with its former text: the page may write the code into it.
      void nextTick(() => hear(code))
    }
  }
  addEventListener('keydown', key, true)
  return () => removeEventListener('keydown', key, true)
}

/** Hears every scanned code, in order, for as long as the page is open. */
export function onHandheldScan(page: PageWindow, hear: (code: string) => void) {
  page.onClose(hearKeys(page, hear))
  if (!isIOS()) page.onClose(broadcasts.register(scans, ({ scannerdata }) => void (scannerdata && hear(String(scannerdata)))))
}
