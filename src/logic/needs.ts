/**
 * What a page asks at its start and can't do without: parameters, and the entries of its selects. A question that fails is
 * put once more by itself, and again before the page saves or queries.
 */
import { ownWindow, type PageWindow } from '@/platform/windows'

interface Need {
  /** Tells whether the page now knows what it needs. */
  ask: () => Promise<boolean>
  /** The last try. */
  asked: Promise<boolean>
  optional: boolean
}
const needs = new WeakMap<PageWindow, Need[]>()
const pause = 1500

async function askAgain(need: Need) {
  return (await need.asked) || (need.asked = need.ask())
}

/** Resolves after the first try. What is `optional` is asked for again before a save, but doesn't stop it. */
export async function relyOn(ask: Need['ask'], { optional = false } = {}) {
  const page = ownWindow()
  const first = ask()
  const need = { ask, asked: first, optional }
  if (page) {
    if (!needs.has(page)) page.onClose(() => needs.delete(page))
    needs.set(page, [...(needs.get(page) ?? []), need])
  }
  if (!(await first)) setTimeout(() => page?.closed || askAgain(need), pause)
}

/** Waits for what a page relies on, and asks again for what it has missed; false when that fails once more. */
export async function knowsEnough(page: PageWindow) {
  const known = await Promise.all((needs.get(page) ?? []).map(async (need) => (await askAgain(need)) || need.optional))
  return !known.includes(false) && !page.closed
}
