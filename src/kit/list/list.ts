/**
 * Lists that load page by page. One load at a time: a load of the first page
 * replaces a running one, whose reply is then dropped; every later page reuses
 * the conditions of the first.
 */
import { reactive, ref, shallowRef } from 'vue'
import { toast } from '@/platform/dialogs'
import { stack } from '@/platform/windows'
import { endNotice, endOfData, isYes, pack, refusal } from '@/logic/ask'
import { request, type Reply } from '@/logic/request'
import { rowsOf, type Row } from '@/logic/values'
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
  const rows = shallowRef<Row[]>([])
  const state = ref<'loading' | 'more' | 'end' | 'refused' | 'failed'>('loading')
  const message = ref('')
  const panelOpen = ref(false)
  const loading = ref(false)
  const sortedBy = ref('')
  const further = shallowRef<Row>(options.further?.[1] ?? {})

  const typed = () => form.members(form.fields.map(({ name }) => name).join(' '))
  /** The panel's values that count: as of the last "查询", or set since. */
  const asked = ref<Row>({ ...typed(), ...options.first })
  /** What the rows on the screen were asked for with, and the page that follows them. A load that fails changes nothing here. */
  let shown = { conditions: {} as Row, further: further.value, next: 1 }
  /** So many rows have left since the last page came, and the server's pages have moved up by as many. */
  let gone = 0
  let current = 0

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

  /** The list's own reply. The frame hears the counts even when that is a refusal. */
  function unwrap(reply: Reply): Reply {
    if (!options.nested || !isYes(reply)) return reply
    page.window.parent?.fire('ZTXX', { ZTXX: rowsOf(reply[1]?.ZTXX) })
    return rowsOf(reply[1]?.[options.nested])
  }

  /** The end of a list is no news to whoever looks at another page. */
  function sayEnd(text: string) {
    if (page.window.root === stack.at(-1) && page.window.element?.checkVisibility?.() !== false) toast(text)
  }

  function refuse(text: string) {
    state.value = text === endOfData ? 'end' : 'refused'
    message.value = options.worded?.(text) ?? text
    if (options.silent === 'always') return
    if (text === endOfData) sayEnd(endText || text)
    else toast(message.value)
  }

  async function load(first: boolean) {
    const own = ++current
    const goneBefore = gone
    const pagesBack = Math.ceil(gone / size)
    const again = pagesBack * size - gone
    const asking = first
      ? { conditions: conditionsNow(), further: further.value, next: 1 }
      : { ...shown, next: Math.max(1, shown.next - pagesBack) }
    loading.value = true
    const whole = await askPage(asking.conditions, asking.next, first ? undefined : rows.value.at(-1))
    if (own !== current) return
    loading.value = false
    if (!whole) return void (rows.value.length || (state.value = 'failed'))
    // A refusal around the list's own reply says nothing about its rows.
    if (options.nested && !isYes(whole) && refusal(whole) !== endOfData) return refuse(refusal(whole))

    shown = asking
    gone = first ? 0 : gone - goneBefore
    if (first) {
      rows.value = []
      sortedBy.value = ''
      options.replaced?.()
    }
    const reply = unwrap(whole)
    if (!isYes(reply)) return refuse(refusal(reply))
    options.received?.(whole)
    const came = rowsOfReply(reply)
    rows.value = [...rows.value, ...(keys && !options.whole ? notShown(came, again) : came)]
    state.value = options.whole || came.length < size ? 'end' : 'more'
    if (came.length) shown.next++
    else if (!options.silent) sayEnd(endText || endNotice)
  }

  /**
   * Pages overlap when records come or leave meanwhile. Keys may repeat, so a row counts as shown when one is that says the same,
   * but for a number that only tells the row's place. The first rows of a page that is asked for `again` have only moved up.
   * They may have changed since, so their keys tell.
   */
  function notShown(came: Row[], again: number) {
    const before = (shown.next - 1) * size
    return came.filter((row, index) => {
      const key = keyOf(row)
      const saysSame = (other: Row) =>
        Object.keys(row).every(
          (name) => JSON.stringify(row[name]) === JSON.stringify(other[name]) || Number(row[name]) === before + index + 1,
        )
      return !rows.value.some((other) => keyOf(other) === key && (index < again || saysSame(other)))
    })
  }

  /** The rows that a record's id fits: several, where numbers repeat, and nobody can say which one is meant. */
  const rowsOfRecord = (id: unknown, among = rows.value) => among.filter((row) => String(row[keys![0]]) === String(id))

  /** Shows a record as it is now. Beyond the first page only its own page is asked for, so that the user keeps the place. */
  async function renew(id: unknown) {
    const [row, twin] = rowsOfRecord(id)
    const before = Math.floor(rows.value.indexOf(row) / size)
    if (twin || before < 1 || gone || sortedBy.value || further.value !== shown.further) return load(true)
    const own = current
    const whole = await askPage(shown.conditions, before + 1, rows.value[before * size - 1])
    if (own !== current || !whole) return
    const reply = unwrap(whole)
    const fresh = isYes(reply) ? rowsOfRecord(id, rowsOfReply(reply)) : []
    if (fresh.length !== 1) return load(true)
    rows.value = rows.value.map((other) => (other === row ? fresh[0] : other))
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
    rowsOfRecord,
    /** What the conditions page answered last. */
    further,
    hasFurther: !!options.further,
    sortColumns: options.sort,
    sortedBy,

    reload: () => load(true),
    /** The named members as the next first page would send them. */
    conditions: (names: string) => named(conditionsNow(), names),
    /** Under other conditions there is no next page, only a first. */
    more: () => options.whole || loading.value || load(!rows.value.length || further.value !== shown.further),
    async pickFurther() {
      const answer = await page.pick<Row>(options.further![0], further.value)
      if (!answer) return
      delete answer.type
      further.value = { ...further.value, ...answer }
    },
    /** Starts anew with the conditions of the panel, or with only the given ones changed, as a tab does. */
    run(changed?: Row) {
      panelOpen.value = false
      if (changed) list.set(changed)
      else asked.value = typed()
      rows.value = []
      return load(true)
    },
    /** Sets conditions from outside (a tab, another page's answer); they count from the next first page. */
    set(members: Row) {
      for (const [name, value] of Object.entries(members)) {
        form.set(name, value)
        asked.value[name] = form.text(name)
      }
    },
    remove(id: unknown) {
      const leaving = rowsOfRecord(id)
      if (leaving.length > 1) return void load(true)
      gone += leaving.length
      rows.value = rows.value.filter((row) => row !== leaving[0])
      if (!rows.value.length && state.value !== 'end') void load(true)
    },
    /** A row stays on the screen, though the server may list it no more. */
    noteGone: () => void gone++,
    sort(column: string, compare: (a: Row, b: Row) => number) {
      sortedBy.value = column
      rows.value = [...rows.value].sort(compare)
    },
  })

  if (!options.deaf) page.on('refresh refresh1', list.reload)
  if (options.tab) page.expose({ changeZT: (code: string) => list.run({ [options.tab!]: code }) })
  if (options.record) {
    page.on('refreshrecord', (detail: Row) => {
      if (detail.REFRESHTYPE === 'DELETE') list.remove(detail[options.record!])
      else if (detail.REFRESHTYPE === 'EDIT') void renew(detail[options.record!])
    })
  }
  if (!options.manual) void list.reload()
  return list
}
