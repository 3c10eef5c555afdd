/** Native dialogs: the state of what is shown; `DialogHost` draws it. */
import { computed, reactive, shallowRef } from 'vue'
import { addLayer } from './back'
import { opening, stack, topWindow } from './windows'

export interface Dialog {
  kind: 'box' | 'sheet'
  title?: string
  text?: string
  buttons: string[]
  cancel?: string
  input?: { value: string; placeholder?: string }
  choose: (button: number) => void
}

export const shownDialogs = reactive({
  toasts: [] as { key: number; text: string; middle?: boolean; tap: number }[],
  waiting: [] as { key: number; text: string; page?: number }[],
  dialogs: [] as Dialog[],
  /** Counts the user's taps. */
  taps: 0,
})

let lastKey = 0
const remove = (list: { key: number }[], key: number) => {
  const index = list.findIndex((entry) => entry.key === key)
  if (index >= 0) list.splice(index, 1)
}

/**
 * Replaces what earlier taps have brought. Up to three of one tap stand above each other, since the first often says
 * why the second came. The same text shows once.
 */
export function toast(text: string, duration = 2500, middle?: boolean) {
  const key = ++lastKey
  const others = shownDialogs.toasts.filter((other) => other.tap === shownDialogs.taps && other.text !== String(text))
  shownDialogs.toasts = [...others.slice(-2), { key, text: String(text), middle, tap: shownDialogs.taps }]
  setTimeout(() => remove(shownDialogs.toasts, key), duration)
}

/** Covers the page until the returned function is called or the page is left. */
export function wait(text = '请稍候...') {
  const key = ++lastKey
  shownDialogs.waiting.push({ key, text, page: topWindow.value?.key })
  return () => remove(shownDialogs.waiting, key)
}

/** What the waiting box says, if one is due; a dialog goes before it. */
export const waitingText = computed(() => {
  if (shownDialogs.dialogs.length) return undefined
  const newest = shownDialogs.waiting.filter(({ page }) => !page || stack.some(({ key }) => key === page)).at(-1)
  return newest?.text ?? (opening.value ? '正在打开...' : undefined)
})

/** Answers the index of the tapped button, or -1 for the cancel button and back. */
function show(dialog: Omit<Dialog, 'choose'>): Promise<{ button: number; input: string }> {
  return new Promise((resolve) => {
    const shown = reactive<Dialog>({
      ...dialog,
      choose(button) {
        release()
        shownDialogs.dialogs.splice(shownDialogs.dialogs.indexOf(shown), 1)
        resolve({ button, input: shown.input?.value ?? '' })
      },
    })
    const release = addLayer(() => shown.choose(-1))
    shownDialogs.dialogs.push(shown)
  })
}

export async function alert(text: string, title = '提示') {
  await show({ kind: 'box', title, text, buttons: ['确定'] })
}

export interface ConfirmOptions {
  title?: string
  ok?: string
  cancel?: string
}

export async function confirm(text: string, { title = '提示', ok = '确定', cancel = '取消' }: ConfirmOptions = {}) {
  return (await show({ kind: 'box', title, text, buttons: [ok], cancel })).button === 0
}

export const askYesOrNo = (text: string) => confirm(text, { ok: '是', cancel: '否' })

/** A question of equal answers: the tapped one, or undefined when it is left. */
export async function decide(text: string, buttons: string[]): Promise<string | undefined> {
  return buttons[(await show({ kind: 'box', title: '提示', text, buttons })).button]
}

/** The typed text, or undefined when the question is left. */
export async function prompt(
  text: string,
  { value = '', placeholder = '', ...options }: ConfirmOptions & { value?: string; placeholder?: string } = {},
) {
  const { title = '提示', ok = '确定', cancel = '取消' } = options
  const answer = await show({ kind: 'box', title, text, buttons: [ok], cancel, input: { value, placeholder } })
  return answer.button === 0 ? answer.input : undefined
}

/** An action sheet; the tapped button's caption, or undefined for "取消". */
export async function choose(buttons: string[], { title = '', cancel = '取消' } = {}) {
  return buttons[(await show({ kind: 'sheet', title, buttons, cancel })).button]
}

export interface DateOptions {
  /** Answered as "yyyy-MM-dd" (the default), "yyyy-MM-dd HH:mm" or "yyyy-MM". */
  kind?: 'date' | 'datetime' | 'month'
  title?: string
  /** "清空" is offered, which answers an empty text. */
  empties?: boolean
}
export type DateQuestion = DateOptions & { value: string; answer: (text?: string) => void }
export const dateQuestion = shallowRef<DateQuestion>()

/** The date picker, which starts at `value`: the chosen text, or undefined when it is left. */
export async function selDataTime(options: DateOptions = {}, value = ''): Promise<string | undefined> {
  if (dateQuestion.value) return undefined
  return new Promise((resolve) => {
    const answer = (text?: string) => {
      release()
      dateQuestion.value = undefined
      resolve(text)
    }
    const release = addLayer(() => answer())
    dateQuestion.value = { ...options, value, answer }
  })
}
