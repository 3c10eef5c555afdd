/** The inputs of a page, whichever part has drawn them: showing one that is at fault, and keeping what was typed. */
import { nextTick } from 'vue'
import { confirm, toast } from './dialogs'
import type { PageWindow } from './windows'

/** Brings an element into view; a tab that holds it hears `reveal` and comes to the front. */
export async function reveal(element: Element) {
  element.dispatchEvent(new Event('reveal', { bubbles: true }))
  await nextTick()
  element.scrollIntoView({ block: 'center', behavior: 'smooth' })
}

export const noNumber = (label: string) => `${label}不是有效的数字！`

/** False, with a message, while a number box of the page holds what is no number. */
export function numbersAreValid(window?: PageWindow) {
  const box = window?.element?.querySelector<HTMLElement>('[data-number][aria-invalid="true"]')
  if (!box) return true
  toast(noNumber(box.dataset.number!))
  void reveal(box)
  return false
}

/** What is typed replaces what the box held when the user entered it. */
export function selectText({ target }: Event) {
  const box = target as HTMLInputElement
  box.select()
  // In Safari the end of the tap would end the selection. Later clicks place the cursor.
  box.onmouseup = (event) => event.preventDefault()
  box.onmousedown = () => (box.onmouseup = null)
}

/** Values stand at the right: the tap that enters a box beside its text would place the cursor before it, and means its end. */
export function cursorToEnd({ target }: Event) {
  const box = target as HTMLInputElement
  const place = () => {
    // Nothing is beside a text that fills its box: there the tap means the beginning.
    const beside = box.selectionEnd === 0 && box.scrollWidth <= box.clientWidth
    if (beside) box.setSelectionRange(box.value.length, box.value.length)
  }
  box.addEventListener('click', place, { once: true })
}

/** Copied from a phone's contacts, a mobile number comes in groups, with the country's code and marks that only checks see. */
export const plainCopy = (text: string) =>
  text
    .replace(/[\u200b\u200e\u200f\u202a-\u202e\u2060\u2066-\u2069\ufeff]/g, '')
    .replace(/^(?:\s*\+86)?[\s-]*(1[3-9]\d)[\s-]?(\d{4})[\s-]?(\d{4})\s*$/, '$1$2$3')

/** True when the user gives up what he has entered on the page. */
export const askToLeave = (window: PageWindow) => confirm(window.leaveText, { title: '', ok: '退出' })

const changed = new Set<PageWindow>()
export const holdsWork = (window: PageWindow) => changed.has(window) && !window.saved
const askFirst = (event: Event) => event.preventDefault()

/** The page holds work that is not saved: until it closes, it asks before the user goes back, and the browser before it reloads. */
export function noteChange(window: PageWindow) {
  if (changed.has(window) || window.closed) return
  changed.add(window)
  addEventListener('beforeunload', askFirst)
  window.onBack(() => askToLeave(window), true)
  window.onClose(() => {
    changed.delete(window)
    if (!changed.size) removeEventListener('beforeunload', askFirst)
  })
}

/** Leaves the page, or makes a phone call, which to the browser is the same, without its question about unsaved work. */
export function leaveUnasked(leave: () => void) {
  removeEventListener('beforeunload', askFirst)
  leave()
  setTimeout(() => changed.size && addEventListener('beforeunload', askFirst), 1000)
}
