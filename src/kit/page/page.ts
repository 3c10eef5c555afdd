/** What a page knows of its own window, and the ways it talks to others. */
import { inject, onMounted, watch } from 'vue'
import { toast } from '@/platform/dialogs'
import { copy, findWindow, openWindow, windowKey, type PageWindow, type Values } from '@/platform/windows'
import { askReply } from '@/logic/ask'
import { isNotEmptyOrUndefined } from '@/logic/values'

export interface Choice {
  ID: string
  MSG: string
  [member: string]: any
}

export function usePage() {
  const window = inject(windowKey)!
  let extras: Values | undefined

  function open(path: string, handed: Values = {}, id?: string) {
    return openWindow(path, handed, { id, opener: window })
  }
  /** Whoever opened this page loads anew, and it closes. */
  function finish(detail: unknown = {}) {
    window.opener?.fire('refresh1', detail)
    window.root.close()
  }

  /** After a save. It is said, since the page below need not show it: its list may have been asked for other records. */
  function saved(detail?: unknown, said = '保存成功！') {
    toast(said)
    finish(detail)
  }

  return {
    window,
    /** The page's own copy. It is made when first read, since every field of a form calls `usePage`. */
    get extras() {
      return (extras ??= copy(window.extras))
    },
    /** An extra as text; what counts as empty gives the default. */
    extra: (name: string, fallback = '') => (isNotEmptyOrUndefined(window.extras[name]) ? String(window.extras[name]) : fallback),

    /** The path of a page in the same folder. */
    beside: (name: string) => window.path.replace(/[^/]+$/, name),
    open,
    /** Asks for a new document's defaults and opens its editor with them in `jSONDEF`; after a refusal nothing opens. */
    async openNew(editor: string, defaults: string, handed: Values = {}) {
      const jSONDEF = await askReply(defaults)
      if (jSONDEF) open(editor, { ...handed, jSONDEF })
    },
    /** Opens a picker and gives its answer, or undefined when it is left. */
    async pick<Answer = Choice>(path: string, handed: Values = {}, id?: string): Promise<Answer | undefined> {
      return open(path, handed, id)?.answered()
    },
    /** Answers the page that picked here, and closes. */
    answer: (detail: unknown, event?: string) => window.answer(detail, event),
    /** Fires an event on the page that opened this one. */
    tell: (event: string, detail: unknown = {}) => window.opener?.fire(event, detail),
    saved,
    /** After a save, for editors that show a new document: its view opens on top, and the editor ends with it. */
    async showSaved(view: string, handed: Values) {
      if (window.opener?.path === view) return saved()
      window.saved = true
      await open(view, handed)?.answered()
      finish()
    },
    find: (id: string) => findWindow(id, window),

    on: (event: string, handler: (detail: any) => unknown) => window.on(event, handler),
    expose: (operations: Record<string, (...args: any[]) => unknown>) => window.expose(operations),
    onBack: (handler: Parameters<PageWindow['onBack']>[0]) => window.onBack(handler),
    onLeave: (handler: () => void) => window.onLeave(handler),
    onClose: (handler: () => void) => window.onClose(handler),
    /** The page comes to the front: a tab is shown, or the application returns. */
    onShow(handler: () => void) {
      onMounted(() => {
        window.onClose(watch(window.shown, (shown) => shown && handler()))
        const resume = () => document.visibilityState === 'visible' && handler()
        document.addEventListener('visibilitychange', resume)
        window.onClose(() => document.removeEventListener('visibilitychange', resume))
      })
    },
    after(milliseconds: number, run: () => void) {
      const timer = setTimeout(run, milliseconds)
      window.onClose(() => clearTimeout(timer))
    },
    every(milliseconds: number, run: () => void) {
      const timer = setInterval(run, milliseconds)
      window.onClose(() => clearInterval(timer))
    },

    /** Leaves as the back arrow does. */
    back: () => window.back(),
    /** Closes without asking or telling anyone. */
    close: () => window.root.close(),
    reload: () => window.reload(),
  }
}
export type Page = ReturnType<typeof usePage>
