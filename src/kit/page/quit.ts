import { toast } from '@/platform/dialogs'

/** Root pages leave on a second back within a second. */
export function quitOnSecondBack(quit: () => void) {
  let last = -Infinity
  /** A browser's tab doesn't close, so the promise isn't made again. */
  let stays = false
  return () => {
    const now = Date.now()
    if (now - last <= 1000) {
      quit()
      stays = true
    } else if (!stays) toast('再按一次退出应用', 1000)
    last = now
    return false
  }
}
