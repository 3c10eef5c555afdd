/**
 * Windows: every page lives in one, and windows lie on a stack. A window knows
 * who opened it, holds its child windows, hears events and offers named
 * operations to other pages. Whatever a page starts here ends with its window.
 */
import { computed, hasInjectionContext, inject, ref, shallowReactive, shallowRef, toRaw, type Component, type InjectionKey } from 'vue'
import type { Orientation } from './device'

export type Values = Record<string, any>
export type PageLoader = () => Promise<{ default: Component }>
type Handler = (detail: any) => unknown
/** Answers false to keep the window open, and a promise when it asks the user. */
type BackHandler = () => boolean | void | Promise<boolean | void>

/** A deep copy of plain data; files and the like pass as they are. */
export function copy<T>(value: T): T {
  const raw = toRaw(value) as any
  if (Array.isArray(raw)) return raw.map(copy) as T
  if (raw === null || typeof raw !== 'object' || Object.getPrototypeOf(raw) !== Object.prototype) return raw
  return Object.fromEntries(Object.entries(raw).map(([name, member]) => [name, copy(member)])) as T
}

let lastKey = 0

export class PageWindow {
  readonly key = ++lastKey
  readonly extras: Values
  readonly children: PageWindow[] = shallowReactive([])
  readonly component = shallowRef<Component>()
  /** The page did not arrive; the window offers another try. */
  readonly broken = ref(false)
  /** Counts complete reloads; the page is mounted anew when it changes. */
  readonly revision = ref(0)
  /** True once the opening animation is over, so that windows below need no painting. */
  readonly settled = ref(false)
  readonly shown = ref(true)
  readonly title = ref('')
  /** The workflow instance whose bar stands below the page's body. */
  readonly workflow = shallowRef<{ workflow: string; instance: string; attachments: boolean; param: Values }>()
  /** Another bar, which takes that place for a while. */
  readonly bar = shallowRef<Component>()
  readonly orientation = ref<Orientation>('portrait')
  /** Asked before the user leaves unsaved work. */
  leaveText = '退出此次编辑？'
  /** What the page is about, so that news of it find the page. */
  subject = ''
  /** Reads the page's document again, and tells whether it is still what the user has seen; undefined when it can't be read. */
  unchanged?: () => Promise<boolean | undefined>
  element?: HTMLElement
  closed = false
  /** All that was entered is saved; the page only lies below the view of its document. */
  saved = false
  private mounted = false
  private waiting: (() => void)[] = []
  private handlers = new Map<string, Set<Handler>>()
  private readonly operations = shallowRef<Record<string, (...args: any[]) => unknown>>({})
  private backHandlers: BackHandler[] = []
  private leaveHandlers: (() => void)[] = []
  private cleanups: (() => void)[] = []
  /** Whoever waits for this page's choice. */
  private picking?: (answer: any) => void

  constructor(
    readonly path: string,
    extras: Values,
    readonly id = path.split('/').at(-1)!,
    readonly opener?: PageWindow,
    readonly parent?: PageWindow,
  ) {
    this.extras = copy(extras)
  }

  /** There is something to show: the page, or that it did not arrive. */
  get arrived() {
    return !!this.component.value || this.broken.value
  }

  /** The window on the stack that this one belongs to. */
  get root(): PageWindow {
    return this.parent?.root ?? this
  }

  /** The user sees it: no other page lies on top, and it is on no hidden tab. */
  get inView(): boolean {
    return this.shown.value && (this.parent ? this.parent.inView : this === topWindow.value)
  }

  /** Hears an event, or several named with blanks between them. */
  on(events: string, handler: Handler) {
    for (const event of events.split(' ')) {
      if (!this.handlers.has(event)) this.handlers.set(event, new Set())
      this.handlers.get(event)!.add(handler)
    }
  }

  /** Delivers an event once the current handler is done, or when the page is ready to hear it. */
  fire(event: string, detail?: unknown) {
    const sent = copy(detail)
    this.whenMounted(() => this.handlers.get(event)?.forEach((handler) => handler(copy(sent))))
  }

  expose(operations: Record<string, (...args: any[]) => unknown>) {
    this.operations.value = { ...this.operations.value, ...operations }
  }
  offers(operation: string) {
    return operation in this.operations.value
  }

  /** Runs an operation that the page offers; a page that doesn't offer it ignores the call. */
  call(operation: string, ...args: unknown[]) {
    this.whenMounted(() => this.operations.value[operation]?.(...copy(args)))
  }

  private whenMounted(run: () => void) {
    if (this.closed) return
    if (this.mounted) queueMicrotask(() => this.closed || run())
    else this.waiting.push(run)
  }

  /** The page is there: events and calls that came early are delivered now. */
  ready() {
    this.mounted = true
    this.waiting.splice(0).forEach((run) => this.whenMounted(run))
  }

  /** Asked when the user goes back, the newest handler first, or with `last` after all others; false keeps the window open. */
  onBack(handler: BackHandler, last = false) {
    const { root } = this
    root.backHandlers[last ? 'unshift' : 'push'](handler)
    this.onClose(() => (root.backHandlers = root.backHandlers.filter((other) => other !== handler)))
  }

  /** Runs when the user leaves the window, before it closes. */
  onLeave(handler: () => void) {
    this.leaveHandlers.push(handler)
  }

  /** What a late reply starts in a closed window ends at once. */
  onClose(cleanup: () => void) {
    if (this.closed) cleanup()
    else this.cleanups.push(cleanup)
  }

  async back() {
    const { root } = this
    for (const handler of [...root.backHandlers].reverse()) {
      const answer = handler()
      if ((await answer) === false) return
      // One question is enough.
      if (answer instanceof Promise) break
    }
    root.leaveHandlers.forEach((leave) => leave())
    root.close()
  }

  /** Mounts the page anew with the same extras, opener and place. */
  reload() {
    this.release()
    this.mounted = false
    this.bar.value = this.workflow.value = undefined
    this.revision.value++
  }

  /** Comes to the front; the windows that lay above stay open below it. */
  raise() {
    if (!this.closed) stack.push(...stack.splice(stack.indexOf(this.root), 1))
  }

  /** Hands a choice to whoever opened this window, then closes it. */
  answer(detail: unknown, event = 'reevent') {
    if (this.picking) this.picking(copy(detail))
    else this.opener?.fire(event, detail)
    this.close()
  }

  answered(): Promise<any> {
    return new Promise((resolve) => (this.picking = resolve))
  }

  close() {
    if (this.closed) return
    this.closed = true
    const place = this.parent?.children ?? stack
    place.splice(place.indexOf(this), 1)
    ;[...this.children].forEach((child) => child.close())
    this.release()
    this.picking?.(undefined)
  }

  private release() {
    this.cleanups.splice(0).forEach((cleanup) => cleanup())
    this.handlers.clear()
    this.operations.value = {}
    this.backHandlers = []
    this.leaveHandlers = []
  }
}

export const windowKey: InjectionKey<PageWindow> = Symbol('window')

export const stack: PageWindow[] = shallowReactive([])
export const topWindow = computed(() => stack.filter(({ arrived }) => arrived).at(-1) ?? stack.at(-1))

/** A page that the user waits for is still on its way. */
export const opening = computed(() => {
  const top = stack.at(-1)
  return !!top && [top, ...top.children].some(({ arrived, shown }) => shown.value && !arrived)
})

let pages: Record<string, PageLoader> = {}
let missingPage: PageLoader
/** A page that has been here opens within the tap, and its first request leaves before anything is painted. */
const loaded = new WeakMap<PageLoader, Component>()

/** `missing` is shown for paths that the server names and this version doesn't have. */
export function registerPages(loaders: Record<string, PageLoader>, missing: PageLoader) {
  pages = loaders
  missingPage = missing
}

let reportBrokenPage: (path: string, error: unknown) => void = console.error
export const onBrokenPage = (report: typeof reportBrokenPage) => void (reportBrokenPage = report)

export async function load(window: PageWindow) {
  window.broken.value = false
  try {
    const loader = Object.hasOwn(pages, window.path) ? pages[window.path] : missingPage
    if (!loaded.has(loader)) loaded.set(loader, (await loader()).default)
    window.component.value = loaded.get(loader)
  } catch (error) {
    // A part of a page, and a page that stands alone, would leave an empty place.
    if (window.opener && !window.parent) window.close()
    else window.broken.value = true
    if (window.shown.value) return reportBrokenPage(window.path, error)
    // Nobody sees that a hidden page is missing, so it is asked for again until it comes or is shown.
    console.warn(`page ${window.path} did not load:`, error)
    setTimeout(() => window.closed || window.shown.value || load(window), 10_000)
  }
}

/** The page that an address of the server's names. */
export const pathOf = (address: string) =>
  address
    .replace(/[?#].*$/, '')
    .replace(/\.html?$/, '')
    .replace(/^\/+/, '')

/** Opens a page in a new window on top; a second tap while it opens gives nothing, nor does a page that has been left. */
export function openWindow(address: string, extras: Values = {}, { id, opener }: { id?: string; opener?: PageWindow } = {}) {
  if (opener?.closed) return undefined
  const path = pathOf(address)
  if (opener && stack.some((window) => window.path === path && window.opener === opener && !window.settled.value)) return undefined
  const window = new PageWindow(path, extras, id, opener)
  stack.push(window)
  void load(window)
  return window
}

/** Makes a window within a window; `load` brings its page. */
export function openChild(parent: PageWindow, address: string, extras: Values = {}, id?: string) {
  const child = new PageWindow(pathOf(address), extras, id, parent, parent)
  parent.children.push(child)
  return child
}

/** Opens a page as the only one: every other window ends. */
export function openAlone(path: string, extras: Values = {}) {
  const others = [...stack]
  openWindow(path, extras)
  others.forEach((other) => other.close())
}

let tapped: PageWindow | undefined
/** Every window tells of taps inside it, outer windows first. */
export const noteTap = (window: PageWindow) => void (tapped = window)
/** The page that the user is acting in: the innermost tapped one, while it is on top. */
export const callingWindow = () => (tapped && !tapped.closed && tapped.root === topWindow.value ? tapped : topWindow.value)

/** The page that is being set up, which may be a hidden tab, or else the one that the user is acting in. */
export const ownWindow = () => (hasInjectionContext() ? inject(windowKey, undefined) : undefined) ?? callingWindow()

/** A callback of the calling page: it does nothing once that page has closed. */
export function whileOpen<Arguments extends unknown[]>(callback?: (...args: Arguments) => void) {
  const caller = callingWindow()
  return (...args: Arguments) => void (caller?.closed || callback?.(...args))
}

const withChildren = (window: PageWindow): PageWindow[] => [window, ...window.children.flatMap(withChildren)]

/** Looks for a window from the caller down the stack, newest first, children included. The id may be an address. */
export function findWindow(id: string, from = topWindow.value) {
  const wanted = pathOf(id)
  const below = stack.slice(0, stack.findIndex((window) => window === from?.root) + 1 || stack.length)
  return below
    .reverse()
    .flatMap(withChildren)
    .find((window) => pathOf(window.id) === wanted)
}
