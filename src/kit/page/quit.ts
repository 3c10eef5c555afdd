import { toast } from '@/platform/dialogs'

/** Root pages leave on a second back within a second. */
export function quitOnSecondBack(quit: () => void) {
  let last = -Infinity
  return () => {
    const now = Date.now()
    if (now - last <= 1000) quit()
    else toast('再按一次退出应用', 1000)
    last = now - last <= 1000 ? -Infinity : now
    return false
  }
}
