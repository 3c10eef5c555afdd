/** The way to the login page and back. There is one login window, however many requests were refused. */
import { restart } from '@/platform/device'
import { deleteFolder } from '@/platform/files'
import { leaveUnasked } from '@/platform/inputs'
import { push } from '@/platform/push'
import { openAlone, openWindow, stack } from '@/platform/windows'
import { getCurUser } from './records'
import { rowsOf } from './values'

export const loginIsOpen = () => stack.some(({ path }) => ['login', 'serverset'].includes(path))

/**
 * Opens the login page over the pages that are open, so that nothing typed is lost.
 * A refused token leaves time to read why; it counts only while it is still the user's.
 */
export function openLogin(refusedToken?: string) {
  const open = () => {
    if (!loginIsOpen()) openWindow('login')
  }
  if (refusedToken === undefined) return open()
  setTimeout(() => getCurUser().usertokenid === refusedToken && open(), 2000)
}

/** After a login: back to the page that the same user was on; otherwise a new main window ends all others. */
export function enter(sameUser: boolean) {
  const [below, login] = stack.slice(-2)
  // Photos and drawings are the former user's.
  if (!sameUser) deleteFolder('')
  if (sameUser && login?.path === 'login' && below.path !== 'main') login.close()
  else openAlone('main')
}

/** After a logout nothing of the user stays open. */
export function leave() {
  push.disconnect()
  deleteFolder('')
  openAlone('login')
}

/**
 * All tabs of a browser share one login. When another tab changes the user, this one starts anew: what was typed here
 * must not be sent in the name of whoever logs in there.
 */
export function followOtherTabs() {
  const userIn = (stored: string | null) => rowsOf(stored)[0]?.userid
  addEventListener('storage', ({ key, oldValue, newValue }) => {
    if (key === 'app:tavocuruser' && userIn(oldValue) !== userIn(newValue)) leaveUnasked(restart)
  })
}
