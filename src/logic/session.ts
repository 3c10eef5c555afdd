/** The way to the login page. There is one login window, however many requests were refused. */
import { findWindow, openAlone, openWindow, topWindow } from '@/platform/windows'
import { push } from '@/platform/push'
import { getCurUser } from './records'

const isOpen = () => topWindow.value?.path === 'login' || topWindow.value?.path === 'serverset'

/**
 * Opens the login page over the pages that are open, so that nothing typed is lost.
 * A refused token leaves time to read why; it counts only while it is still the user's.
 */
export function openLogin(refusedToken?: string) {
  const open = () => {
    if (!isOpen()) openWindow('login')
  }
  if (refusedToken === undefined) return open()
  setTimeout(() => getCurUser().usertokenid === refusedToken && open(), 2000)
}

/** After a login: back to the pages of the same user, otherwise a new main window that ends all others. */
export function enter(sameUser: boolean) {
  const login = topWindow.value
  if (sameUser && login?.path === 'login' && findWindow('main')) login.close()
  else openAlone('main')
}

/** After a logout nothing of the user stays open. */
export function leave() {
  push.disconnect()
  openAlone('login')
}
