/**
 * Opens real pages on the real kit for tests. Requests are answered by the
 * demo server's operations in the same process, so a test says only what differs.
 */
import { afterAll, expect, vi } from 'vitest'
import { createApp, nextTick, watch } from 'vue'
import { createApplication } from '../../server/create'
import type { Application, Reply, Row } from '../../server/app'
import WindowHost from '@/kit/page/WindowHost.vue'
import { network } from '@/platform/http'
import { dateQuestion, shownDialogs } from '@/platform/dialogs'
import { findWindow, openWindow, registerPages, stack, type PageWindow, type Values } from '@/platform/windows'
import { TUser, saveCurUser } from '@/logic/records'
import { missingPage, pages } from '../pages'

type Answer = Reply | Promise<Reply> | ((members: Row) => Reply | Promise<Reply> | undefined)
interface Sent {
  operation: string
  /** The first parameter object, with `CON` and `BDO` unpacked. */
  members: Row
  files: string[]
}

export const refused = (text: string): Reply => [{ RESULT: 'N' }, { ERRINFO: text, ERRCODE: '' }]
export const answered = (...rows: Row[]): Reply => [{ RESULT: 'Y' }, ...rows]
/** A reply that comes only when the test calls `arrive`. */
export function late(reply: Reply) {
  let send!: (reply: Reply) => void
  const arrival = new Promise<Reply>((resolve) => (send = resolve))
  const arrive = () => (send(reply), settle())
  return Object.assign(arrival, { arrive })
}

let server: Application
let sent: Sent[] = []
let answers: Record<string, Answer> = {}
let unread: string[] = []
let running = 0
let mounted = false

const plainJson = (text: unknown) => {
  try {
    const value = JSON.parse(String(text))
    return Array.isArray(value) && value.length === 1 ? value[0] : value
  } catch {
    return text
  }
}

network.send = async ({ body }) => {
  running++
  try {
    const entries = [...body.entries()]
    const fields = Object.fromEntries(entries.filter(([, value]) => typeof value === 'string')) as Record<string, string>
    const files = entries.flatMap(([part, value]) =>
      typeof value === 'string' ? [] : [{ part, name: (value as File).name ?? part, type: value.type, value }],
    )
    const params = plainJson(fields.APIPARAM) ?? {}
    const members = { ...params, ...(params.CON ? plainJson(params.CON) : {}), ...(params.BDO ? { BDO: plainJson(params.BDO) } : {}) }
    sent.push({ operation: fields.APINAME, members, files: files.map(({ part }) => part) })
    await Promise.resolve()
    const answer = answers[fields.APINAME]
    const given = typeof answer === 'function' ? answer(members) : answer
    // A late reply keeps nobody waiting: meanwhile the test goes on.
    if (given instanceof Promise) running--
    const own = given instanceof Promise ? await given.finally(() => running++) : given
    const uploaded = await Promise.all(
      files.map(async ({ value, ...file }) => ({ ...file, bytes: Buffer.from(await (value as Blob).arrayBuffer()) })),
    )
    return { status: 200, text: JSON.stringify(own ?? server.answer(fields, uploaded)) }
  } finally {
    running--
  }
}

network.read = async (url) => JSON.parse(String(server.fetch(new URL(url))?.bytes))

/** A hidden tab may not have been asked for yet. */
const loading = (windows: PageWindow[]): boolean =>
  windows.some(({ component, shown, children }) => (shown.value && !component.value) || loading(children))

/** Waits until pages and their libraries have loaded and drawn, and no request runs. */
export async function settle() {
  for (let quiet = 0; quiet < 3; quiet = running || loading(stack) ? 0 : quiet + 1) {
    await new Promise((resolve) => setTimeout(resolve, 1))
    await vi.dynamicImportSettled()
    await nextTick()
  }
}

function showWindows() {
  registerPages(pages, missingPage)
  const host = createApp(WindowHost)
  // A page that breaks fails the test run and leaves the other pages alone.
  host.config.errorHandler = (error) => void Promise.reject(error)
  // Vue's own form of a warning prints every window with all that hangs on it.
  host.config.warnHandler = (text, _, trace) => console.warn(`${text}\n${trace}`)
  host.mount(document.body.appendChild(document.createElement('div')))
  mounted = true
}

const closeWindows = () => [...stack].forEach((window) => window.close())
// Timers of pages must not outlive the browser that the tests run in.
afterAll(closeWindows)

/** A fresh device, logged in to a fresh server or to one on which somebody has worked already. */
export function logIn(userId = 'SALES', world = createApplication({ password: 'demo' })) {
  if (!mounted) showWindows()
  closeWindows()
  shownDialogs.toasts.splice(0)
  unread = []
  shownDialogs.dialogs.splice(0)
  localStorage.clear()
  sent = []
  answers = {}
  server = world
  localStorage.setItem('app:tavoapiip', 'test')
  localStorage.setItem('app:tavocurapp', JSON.stringify([{ apiip: 'test', apiurl: 'http://test:7500', clientid: 'device' }]))
  const row = server.find('USERS', 'USRID', userId)!
  const session = server.login(userId, 'device')
  saveCurUser(
    Object.assign(new TUser(), {
      userid: userId,
      username: row.USRNAME,
      usertokenid: session.token,
      mackey: session.key,
      usertel: row.USRMOBIL,
      kjdwid: row.KJDW,
      kjdwmc: server.name('KJDW', 'KJDW_KJDWID', row.KJDW, 'KJDW_JC'),
      bmid: row.BM,
      bmmc: server.name('BM', 'BM_BMID', row.BM, 'BM_MC'),
      wfswlx: row.WFSWLX,
      systype: row.SYSTYPE,
      checkupdate: 'N',
    }),
  )
  return server
}

/** Answers an operation in place of the server; undefined from a function lets the server answer after all. */
export const answer = (operation: string, reply: Answer) => void (answers[operation] = reply)
/** What has been sent to an operation so far. */
export const sentTo = (operation: string) => sent.filter((request) => request.operation === operation).map(({ members }) => members)
export const lastSentTo = (operation: string) => sentTo(operation).at(-1) ?? fail(`nothing was sent to ${operation}`)
export const lastSent = () => sent.at(-1)

// Toasts fade by the clock, which doesn't wait for a busy machine.
watch(
  () => shownDialogs.toasts,
  (shown) => unread.push(shown.at(-1)!.text),
  { flush: 'sync' },
)
/** The newest toast since the last look, if there was one. */
export const toasts = () => unread.splice(0).slice(-1)

/** An opened page as its user meets it. */
export class Visit {
  constructor(readonly window: PageWindow) {}
  get element() {
    return this.window.element!
  }
  get text() {
    return (this.element.textContent ?? '').replace(/\s+/g, ' ').trim()
  }
  find(selector: string) {
    return this.element.querySelector<HTMLElement>(selector) ?? fail(`nothing matches ${selector} in ${this.window.path}`)
  }
  /** The texts of all that matches. */
  texts(selector: string) {
    return [...this.element.querySelectorAll(selector)].map(({ textContent }) => textContent!.trim())
  }
  button(caption: string) {
    const buttons = [...this.element.querySelectorAll<HTMLElement>('button, a, [role=button]')]
    return (
      buttons.find((button) => button.textContent?.trim() === caption) ??
      buttons.find((button) => button.textContent?.includes(caption)) ??
      fail(`no button ${caption} in ${this.window.path}`)
    )
  }
  async tap(caption: string) {
    this.button(caption).click()
    await settle()
  }
  /** Runs an entry of the menu "操作", and gives the window that then lies on top. */
  async run(entry: string) {
    await this.tap('操作')
    await this.tap(entry)
    return top()
  }
  /** The entries of the menu "操作", which is closed again. */
  async entries() {
    await this.tap('操作')
    const captions = this.texts('.menu button')
    await this.tap('操作')
    return captions
  }
  async back() {
    await this.window.back()
    await settle()
  }
  /** Ticks the rows in these places. */
  async tick(...places: number[]) {
    for (const place of places) this.element.querySelectorAll<HTMLElement>('.tick')[place].click()
    await settle()
  }
  async tapOn(selector: string) {
    this.find(selector).click()
    await settle()
  }
  /** Moves a finger over an element, by so many pixels to the right and down. */
  async swipe(selector: string, right: number, down = 0, from = 200) {
    const element = this.find(selector)
    const steps = [
      ['pointerdown', 'touchstart', 0],
      ['pointermove', 'touchmove', 1],
      ['pointerup', 'touchend', 1],
    ] as const
    for (const [pointer, touch, share] of steps) {
      const at = { clientX: from + right * share, clientY: 400 + down * share }
      element.dispatchEvent(new PointerEvent(pointer, { ...at, buttons: 1, bubbles: true }))
      element.dispatchEvent(Object.assign(new Event(touch, { bubbles: true }), { touches: [at], changedTouches: [at] }))
    }
    await settle()
  }
  pullUp = () => this.swipe('.pull-area', 0, -150)
  pullDown = () => this.swipe('.pull-area', 0, 150)
  /** Types into a field of a form, by its name. */
  type(field: string, text: string) {
    return this.typeInto(`[data-field="${field}"] :is(input, textarea, select)`, text)
  }
  async typeInto(selector: string, text: string) {
    const input = this.find(selector) as HTMLInputElement
    input.value = text
    input.dispatchEvent(new Event(input.tagName === 'SELECT' ? 'change' : 'input', { bubbles: true }))
    await settle()
  }
  async fill(texts: Record<string, string>) {
    for (const [field, text] of Object.entries(texts)) await this.type(field, text)
  }
  value(field: string) {
    const row = this.find(`[data-field="${field}"]`)
    return (
      row.querySelector<HTMLInputElement>('input, textarea, select')?.value ?? row.querySelector('.field-value')?.textContent?.trim() ?? ''
    )
  }
}
function fail(text: string): never {
  throw new Error(text)
}

export async function visit(path: string, extras: Values = {}) {
  const window = openWindow(path, extras)!
  await settle()
  return new Visit(window)
}

/** The window that lies on top, once everything has settled. */
export async function top() {
  await settle()
  return new Visit(stack.at(-1)!)
}
export const childOf = (visit: Visit, index = 0) => new Visit(visit.window.children[index])

/** Opens a list and taps "新增". */
export async function addIn(path: string) {
  const frame = await visit(path)
  await frame.tap('新增')
  return { frame, list: childOf(frame), editor: await top() }
}

export const openPaths = () => stack.map(({ path }) => path)
export const windowOf = (id: string) => findWindow(id)

/** Answers in place of the picker on top, and gives its window. */
export async function answerPicker(choice: object) {
  const { window } = await top()
  window.answer(choice)
  await settle()
  return window
}

/** Taps a picked field and answers in the picker's place; gives the picker's window. */
export async function pick(page: Visit, field: string, choice: object) {
  await page.tapOn(`[data-field=${field}] button`)
  return answerPicker(choice)
}

/** Taps a date field and answers at once, before the wheels are loaded: a failed load would withdraw the question. */
export async function pickDate(page: Visit, field: string, date: string) {
  page.find(`[data-field=${field}] .field-value`).click()
  dateQuestion.value!.answer(date)
  await settle()
}

/** Opens a picker as a page does, runs what the user does in it, and gives its answer. */
export async function pickFrom(path: string, extras: Values, act: (picker: Visit) => Promise<unknown>) {
  const window = openWindow(path, extras)!
  const answer = window.answered()
  await settle()
  await act(new Visit(window))
  window.close()
  return answer
}

/** Taps a button of the dialog on top. */
export async function choose(caption: string) {
  const dialog = shownDialogs.dialogs.at(-1) ?? fail('no dialog is open')
  const place = dialog.buttons.indexOf(caption)
  if (place < 0 && caption !== dialog.cancel) fail(`no button ${caption} among ${dialog.buttons}`)
  dialog.choose(place)
  await settle()
}

/** Leaves the dialog on top without a button, as the back key does. */
export async function dismiss() {
  shownDialogs.dialogs.at(-1)!.choose(-1)
  await settle()
}

/** Answers the prompt on top. */
export async function typeAnswer(text: string) {
  shownDialogs.dialogs.at(-1)!.input!.value = text
  await choose('确定')
}

/** Taps "保存" and expects this refusal. */
export async function refusedWith(editor: Visit, text: string) {
  await editor.tap('保存')
  expect(toasts()).toEqual([text])
}
