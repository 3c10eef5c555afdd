import { toast } from '@/platform/dialogs'
import type { PageWindow } from '@/platform/windows'

/** Pages that have just said so. Some servers' replies differ each time, so whoever then acts again goes on. */
const told = new WeakSet<PageWindow>()

/** Whoever approves decides on what he has seen: reads the page's document anew, and says so when others have changed it. */
export async function isAsSeen(window: PageWindow) {
  if (told.delete(window) || !window.unchanged) return true
  const unchanged = await window.unchanged()
  if (unchanged !== false) return !!unchanged && window.inView
  told.add(window)
  toast('单据内容已改变，请核对后再操作！')
  return false
}
