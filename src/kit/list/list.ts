/**
 * Lists that load page by page. One load at a time: a load of the first page
 * replaces a running one, whose reply is then dropped; every later page reuses
 * the conditions of the first. A list that comes back into view after something
 * was written renews itself, and the user keeps the place.
 *
 * What a list knows, and who may change it:
 * - `form`: what stands in the query panel. The user, `set` and `reset`.
 * - `asked`: the conditions that count. `run` takes them from the panel, `set` changes single ones, and live fields count at once.
 * - `shown`: what the rows on the screen were asked for with. Only `load`, once its reply has come, so a failed load changes nothing.
 * - `rows`: what is on the screen. `load` replaces or extends them, `renew` exchanges one, `run` empties them, `sort` orders them.
 * - `state`: whether more may follow, or why nothing came. `take`, `refuse`, and `load` when no reply has come.
 * - `current`: the newest load. Each load counts it up, and drops its own reply once another has begun.
 */
import { reactive, ref, shallowRef, watch } from 'vue'
import { toast } from '@/platform/dialogs'
import { endNotice, endOfData, isYes, pack, refusal, saysNothing } from '@/logic/ask'
import { knowsEnough } from '@/logic/needs'
import { request, type Reply } from '@/logic/request'
import { rowsOf, type Row } from '@/logic/values'
import { writesSoFar } from '@/logic/writes'
import { useForm, type Field } from '../form/form'
import { usePage } from '../page/page'
import type { ListOptions, Paging } from './options'

export type List = ReturnType<typeof useList>

const byIndex = ({ index, size }: Paging): Row => ({ PAGEINDEX: String(index), PAGESIZE: String(size) })

const named = (members: Row, names: string): Row => Object.fromEntries(names.split(/[\s,]+/).map((name) => [name, members[name] ?? '']))

export function useList(options: ListOptions) {
  const {
    size = 10,
    paging = options.whole ? () => ({}) : byIndex,
    rows: rowsOfReply = (reply: Reply) => reply.slice(1),
    endText = endNotice,
  } = options
  const page = usePage()
  const keys = options.key?.split(' ')
  const keyOf = (row: Row) => keys?.map((key) => row[key]).join(' ')
  const tab: Field[] = options.tab ? [{ name: options.tab, label: '', hidden: true, value: page.extra('CX_ZT') }] : []
  // With "重置" there is one way to empty a date.
  const query = (options.query ?? []).map((field) => ({ stays: !!options.reset, ...field }))
  const form = useForm([...tab, ...query])
  const sent = options.order?.split(/[\s,]+/)
  // A condition that isn't sent would only look as if it counted. One that has `typed` may serve another.
  const unsent = query.find(({ name, typed }) => sent && !typed && !sent.includes(name))
  if (unsent) throw new Error(`order doesn't name the condition ${unsent.name}`)
  const rows = shallowRef<Row[]>([])
  /** "short" after a page that wasn't full: probably the last one, but some servers leave rows out. */
  const state = ref<'loading' | 'more' | 'short' | 'end' | 'refused' | 'failed'>('loading')
  const message = ref('')
  const panelOpen = ref(false)
  const loading = ref(false)
  const sortedBy = ref('')
  let order: (a: Row, b: Row) => number
  const further = shallowRef<Row>(options.further?.[1] ?? {})

  const typed = () => form.members(form.fields.map(({ name }) => name).join(' '))
  /** The panel's values that count: as of the last "查询", or set since. */
  const asked = ref<Row>({ ...typed(), ...options.first })
  /** What the rows on the screen were asked for with, and the page that follows them. A load that fails changes nothing here. */
  let shown = { conditions: {} as Row, further: further.value, next: 1 }
  let current = 0
  /** The row that the user has tapped last: a page that opens from it may change it. */
  let tapped: Row | undefined
  /** The list shows all that had been written by then. */
  let writesSeen = writesSoFar()

  function conditionsNow(): Row {
    for (const { name, live } of form.fields) if (live) Object.assign(asked.value, form.members(name))
    return {
      ...Object.fromEntries(Object.entries(further.value).map(([name, value]) => [name.replace(/^CX/, ''), value])),
      ...(typeof options.members === 'function' ? options.members(further.value) : options.members),
      ...asked.value,
    }
  }

  async function askPage(conditions: Row, index: number, last?: Row) {
    const all: Row = { ...paging({ index, size, last }), ...conditions }
    const members = options.order ? named(all, options.order) : all
    return (await request(options.operation, [pack(members, options.shape)])).reply
  }

  /** The list's own reply, and its rows. */
  const replyIn = (whole: Reply): Reply => (options.nested && isYes(whole) ? rowsOf(whole[1]?.[options.nested]) : whole)
  const rowsIn = (whole: Reply) => (isYes(replyIn(whole)) ? rowsOfReply(replyIn(whole)) : [])
  const isRefused = (whole: Reply) => !isYes(replyIn(whole)) && !saysNothing(replyIn(whole))

  /** The frame hears the counts even when the list's own reply is a refusal. */
  function tellCounts(whole: Reply) {
    if (options.nested && isYes(whole)) page.window.parent?.fire('ZTXX', { ZTXX: rowsOf(whole[1]?.ZTXX) })
  }

  /** The end of a list is no news to whoever looks at another page. */
  function sayEnd(text: string) {
    if (page.window.inView) toast(text)
  }

  function refuse(text: string, quiet = false) {
    state.value = text === endOfData ? 'end' : 'refused'
    message.value = options.worded?.(text) ?? text
    if (options.silent === 'always') return
    if (text !== endOfData) toast(message.value)
    else if (!quiet) sayEnd(endText || text)
  }

  /** Loads the list from its start, its next page, or once more what the user has seen of it. Gives whether that is on the screen. */
  async function load(what: 'start' | 'next' | 'seen') {
    const own = ++current
    const asking = what === 'start' ? { conditions: conditionsNow(), further: further.value } : shown
    const from = what === 'next' ? shown.next : 1
    const until = what === 'seen' ? Math.max(1, shown.next - 1) : from
    const replies: Reply[] = []
    let last = what === 'next' ? rows.value.at(-1) : undefined
    if (what !== 'next') writesSeen = writesSoFar()
    loading.value = true
    for (let index = from; index <= until && (index === from || last); index++) {
      let whole = await askPage(asking.conditions, index, last)
      // A server that is busy for a moment costs nobody the place: what it says twice counts.
      if (what === 'seen' && own === current && whole && isRefused(whole)) whole = await askPage(asking.conditions, index, last)
      if (own !== current) return false
      if (!whole) {
        loading.value = false
        if (what !== 'next') writesSeen = -1
        if (!rows.value.length) state.value = 'failed'
        return false
      }
      replies.push(whole)
      last = rowsIn(whole).at(-1)
    }
    loading.value = false
    // A refusal around the list's own reply says nothing about its rows.
    if (options.nested && !isYes(replies[0]) && refusal(replies[0]) !== endOfData) {
      refuse(refusal(replies[0]))
      return false
    }

    shown = { ...asking, next: from }
    if (what !== 'next') {
      rows.value = []
      options.replaced?.()
    }
    if (what === 'start') sortedBy.value = ''
    for (const whole of replies) take(whole, what === 'seen')
    if (what === 'seen' && sortedBy.value) rows.value = [...rows.value].sort(order)
    return true
  }

  /** After a change, what is shown is read anew first: rows may have left, and the server's pages have moved up. */
  async function loadNext() {
    if (options.deaf || writesSeen === writesSoFar() || (await load('seen'))) await load('next')
  }

  function take(whole: Reply, quiet: boolean) {
    const reply = replyIn(whole)
    tellCounts(whole)
    if (!isYes(reply)) return refuse(refusal(reply), quiet)
    options.received?.(whole)
    const came = rowsOfReply(reply)
    rows.value = [...rows.value, ...(keys && !options.whole ? notShown(came) : came)]
    state.value = options.whole || !came.length ? 'end' : came.length < size ? 'short' : 'more'
    if (came.length) shown.next++
    else if (!options.silent && !quiet) sayEnd(endText || endNotice)
  }

  /**
   * Pages overlap when others add records meanwhile. Keys may repeat, so a row counts as shown when one is that says the same,
   * but for a number that only tells the row's place.
   */
  function notShown(came: Row[]) {
    const before = (shown.next - 1) * size
    return came.filter((row, index) => {
      const saysSame = (other: Row) =>
        Object.keys(row).every(
          (name) => JSON.stringify(row[name]) === JSON.stringify(other[name]) || Number(row[name]) === before + index + 1,
        )
      return !rows.value.some((other) => keyOf(other) === keyOf(row) && saysSame(other))
    })
  }

  /** Shows what has been written elsewhere. Far down that is mostly the row that the user has opened, so its own page is enough. */
  async function renew() {
    const place = rows.value.indexOf(tapped!)
    const inPage = place % size
    const start = place - inPage
    if (start < size || !keys || options.whole || sortedBy.value || loading.value) return load(rows.value.length ? 'seen' : 'start')
    const own = ++current
    const written = writesSoFar()
    loading.value = true
    const whole = await askPage(shown.conditions, start / size + 1, rows.value[start - 1])
    if (own !== current) return
    loading.value = false
    if (!whole) return
    const fresh = rowsIn(whole)
    const others = (page: Row[]) => JSON.stringify(page.filter((_, index) => index !== inPage))
    // Where others have changed as well, rows may have come or left above.
    if (!fresh[inPage] || keyOf(fresh[inPage]) !== keyOf(tapped!) || others(fresh) !== others(rows.value.slice(start, start + size)))
      return load('seen')
    writesSeen = written
    tellCounts(whole)
    rows.value = rows.value.map((row) => (row === tapped ? fresh[inPage] : row))
  }

  const list = reactive({
    form,
    rows,
    state,
    message,
    loading,
    panelOpen,
    hasPanel: !!options.query?.length,
    checks: options.checks,
    asked,
    hasReset: !!options.reset,
    reset: () => (typeof options.reset === 'function' ? options.reset(form) : form.reset(true)),
    keyOf,
    /** What the conditions page answered last. */
    further,
    hasFurther: !!options.further,
    sortColumns: options.sort,
    sortedBy,

    reload: () => load('start'),
    /** Shows what the page has changed; the user keeps the place. */
    renew,
    /** The user acts on this row. */
    tap: (row: Row) => void (tapped = row),
    /** The named members as the next first page would send them. */
    conditions: (names: string) => named(conditionsNow(), names),
    /** Under other conditions there is no next page, only a first. */
    more: () => options.whole || loading.value || (rows.value.length && further.value === shown.further ? loadNext() : load('start')),
    async pickFurther() {
      const answer = await page.pick<Row>(options.further![0], further.value)
      if (!answer) return
      delete answer.type
      further.value = { ...further.value, ...answer }
    },
    /** Starts anew with the conditions of the panel, or with only the given ones changed, as a tab does. */
    async run(changed?: Row) {
      panelOpen.value = false
      // A condition may still wait for the parameter that presets it.
      if (!changed && !(await knowsEnough(page.window))) return
      if (changed) list.set(changed)
      else asked.value = typed()
      rows.value = []
      return load('start')
    },
    /** Sets conditions from outside (a tab, another page's answer); they count from the next first page. */
    set(members: Row) {
      for (const [name, value] of Object.entries(members)) {
        form.set(name, value)
        asked.value[name] = form.text(name)
      }
    },
    sort(column: string, compare: typeof order) {
      sortedBy.value = column
      order = compare
      rows.value = [...rows.value].sort(order)
    },
  })

  if (!options.deaf) {
    // Often the list has come into view by then, and is being renewed.
    const renewing = () => loading.value && writesSeen === writesSoFar()
    page.on('refresh refresh1', () => renewing() || load(rows.value.length ? 'seen' : 'start'))
    watch(
      () => page.window.inView,
      (inView) => inView && writesSeen !== writesSoFar() && renew(),
    )
  }
  if (options.tab) page.expose({ changeZT: (code: string) => list.run({ [options.tab!]: code }) })
  if (!options.manual) void list.reload()
  return list
}
