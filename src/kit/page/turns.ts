/** What the user did not ask for, such as the page of a pushed message, waits until it disturbs nothing. */
import { dateQuestion, shownDialogs } from '@/platform/dialogs'
import { holdsWork } from '@/platform/inputs'
import { stack, topWindow, type PageWindow } from '@/platform/windows'
import { loginIsOpen } from '@/logic/session'
import { usePage } from './page'

const isTyping = () => !!document.activeElement?.matches('input:not([type=checkbox]):not([type=radio]), textarea, select')
const isAsked = () => shownDialogs.dialogs.length > 0 || !!dateQuestion.value || loginIsOpen()
const isOpening = () => stack.some(({ opener, settled }) => opener && !settled.value)
const isDone = ({ closed, saved }: PageWindow) => closed || saved

/** Gives a function that runs what it is handed, one after the other. What still waits ends with the page. */
export function useTurns() {
  const page = usePage()
  const waiting: { run: () => void; wanted?: boolean }[] = []
  /** The page that was being typed in: a picker opened from it belongs to the same work. */
  let form: PageWindow | undefined

  function isBusy() {
    if (isTyping() && (!form || isDone(form))) form = topWindow.value
    const isAtWork = isTyping() || stack.some(holdsWork) || (!!form && !isDone(form) && form !== topWindow.value)
    // "提交成功！" would seem to speak of the page that opens under it.
    const isTold = shownDialogs.toasts.length > 0
    return isAsked() || isOpening() || ((isAtWork || isTold) && !waiting[0].wanted)
  }

  /** Between two fields nothing has the focus for a moment, so one calm look is not enough. */
  function look(wasCalm: boolean) {
    if (page.window.closed) return
    const calm = !isBusy()
    const runs = calm && wasCalm
    if (runs) {
      form = undefined
      waiting.shift()!.run()
    }
    if (waiting.length) setTimeout(look, 400, calm && !runs)
  }

  /** What is `wanted` comes first, and also while the user is at work on something else: he has tapped a notice of it. */
  return (run: () => void, wanted?: boolean) => void (waiting[wanted ? 'unshift' : 'push']({ run, wanted }) === 1 && look(true))
}
