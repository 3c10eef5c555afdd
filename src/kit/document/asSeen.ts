import { toast } from '@/platform/dialogs'
import type { PageWindow } from '@/platform/windows'

/** How many attempts in a row have ended with the notice. */
const told = new WeakMap<PageWindow, number>()

/** Whoever approves decides on what he has seen: reads the page's document anew, and says so when others have changed it. */
export async function isAsSeen(window: PageWindow) {
  const unchanged = window.unchanged ? await window.unchanged() : true
  if (unchanged === undefined) return false
  const times = told.get(window) ?? 0
  told.delete(window)
  // Some servers' replies differ each time. They must not stop an approval for good.
  if (unchanged || times === 2) return window.inView
  told.set(window, times + 1)
  toast('单据内容已改变，请核对后再操作！')
  return false
}
