/**
 * Lists that load page by page. One load at a time: a load of the first page
 * replaces a running one, whose reply is then dropped; every later page reuses
 * the conditions of the first.
 */
import { reactive, ref, shallowRef } from 'vue'
import { toast } from '@/platform/dialogs'
import { endOfData, isYes, pack, refusal, type Shape } from '@/logic/ask'
import { request, type Reply } from '@/logic/request'
import type { Row } from '@/logic/values'
import { useForm, type Field } from '../form/form'
import { usePage } from '../page/page'

const endNotice = '没有更多数据了！'

export interface Paging {
  /** 1 for the first page. */
  index: number
  size: number
  /** The last row shown, for lists that page by key. */
  last?: Row
}

export interface ListOptions {
  operation: string
  /** The member that tells rows apart, or several with blanks between them, the record's first; the rows of a report may have none. */
  key?: string
  size?: number
  /** Fields of the pop-over "查询条件"; their values go with every request under their names. */
  query?: Field[]
  /** What the first load sends in place of the panel's start values. */
  first?: Row
  /** Further request members: fixed ones, or read anew at each first page. */
  members?: Row | (() => Row)
  /** Names of the request's members in their order, when it isn't paging first, then `members`, then the query. */
  order?: string
  /** Members go plainly, or as the JSON text `CON`. */
  shape?: Shape
  /** How a page is asked for. */
  paging?: (paging: Paging) => Row
  /** The member that the frame's tabs set. */
  tab?: string
  /** The rows of a reply, when they aren't its elements from 1 on. */
  rows?: (reply: Reply) => Row[]
  /** "重置" stands beside "查询". */
  reset?: boolean
  /** Shown at the end of the data; by default the usual notice, with "" the server's own words. */
  endText?: string
  /** Put before the text of a refusal. */
  prefix?: string
  /** The member of `refreshrecord` that names the record. */
  record?: string
  /** Hears each reply, for counts and parameters that come with the rows. */
  received?: (reply: Reply) => void
  /** Hears when a first page has replaced the rows. */
  replaced?: () => void
  /** The page loads the list itself, for instance after a parameter has come. */
  manual?: boolean
}

export type List = ReturnType<typeof useList>

const byIndex = ({ index, size }: Paging): Row => ({ PAGEINDEX: String(index), PAGESIZE: String(size) })

export function useList(options: ListOptions) {
  const { size = 10, paging = byIndex, rows: rowsOfReply = (reply: Reply) => reply.slice(1), endText = endNotice } = options
  const page = usePage()
  const keys = options.key?.split(' ')
  const keyOf = (row: Row) => keys?.map((key) => row[key]).join(' ')
  const tab: Field[] = options.tab ? [{ name: options.tab, label: '', hidden: true, value: page.extra('CX_ZT') }] : []
  // With "重置" there is one way to empty a date.
  const query = (options.query ?? []).map((field) => ({ ...field, stays: options.reset }))
  const form = useForm([...tab, ...query])
  const rows = shallowRef<Row[]>([])
  const state = ref<'loading' | 'more' | 'end' | 'refused' | 'failed'>('loading')
  const message = ref('')
  const panelOpen = ref(false)
  const loading = ref(false)

  const typed = () => form.members(form.fields.map(({ name }) => name).join(' '))
  /** The panel's values that count: as of the last "查询", or set since. */
  let asked = { ...typed(), ...options.first }
  /** What the first page was asked for, and the later ones are. */
  let conditions: Row = {}
  let index = 1
  let current = 0
  /** Rows have left since the last load, so the server's pages have moved up. */
  let moved = false

  function params(index: number, last?: Row) {
    const all: Row = { ...paging({ index, size, last }), ...conditions }
    const members = options.order ? Object.fromEntries(options.order.split(/[\s,]+/).map((name) => [name, all[name] ?? ''])) : all
    return pack(members, options.shape)
  }

  function show(reply: Reply, first: boolean) {
    if (first) {
      rows.value = []
      options.replaced?.()
    }
    if (!isYes(reply)) {
      const text = refusal(reply)
      const ended = text === endOfData
      state.value = ended ? 'end' : 'refused'
      message.value = text
      toast(ended ? endText || text : (options.prefix ?? '') + text)
      return
    }
    options.received?.(reply)
    const known = new Set(rows.value.map(keyOf))
    const came = rowsOfReply(reply)
    rows.value = [...rows.value, ...came.filter((row) => !keys || !known.has(keyOf(row)))]
    state.value = came.length < size ? 'end' : 'more'
    if (came.length) index++
    else toast(endText || endNotice)
  }

  async function load(first: boolean) {
    if (loading.value && !first) return
    const own = ++current
    loading.value = true
    if (first) {
      for (const { name, live } of form.fields) if (live) asked[name] = form.text(name)
      conditions = { ...(typeof options.members === 'function' ? options.members() : options.members), ...asked }
      index = 1
    } else if (moved && index > 1) index--
    moved = false
    const { reply } = await request(options.operation, [params(index, first ? undefined : rows.value.at(-1))])
    if (own !== current) return
    loading.value = false
    if (reply) show(reply, first)
    else if (!rows.value.length) state.value = 'failed'
  }

  /** Shows a record as it is now. Beyond the first page only its own page is asked for, so that the user keeps the place. */
  async function renew(id: unknown) {
    const isIt = (row: Row) => String(row[keys![0]]) === String(id)
    const before = Math.floor(rows.value.findIndex(isIt) / size)
    if (before < 1 || moved) return load(true)
    const own = current
    const { reply } = await request(options.operation, [params(before + 1, rows.value[before * size - 1])])
    if (own !== current || !reply) return
    const fresh = isYes(reply) ? rowsOfReply(reply) : []
    if (!fresh.some(isIt)) return load(true)
    rows.value = rows.value.map((row) => fresh.find((other) => keyOf(other) === keyOf(row)) ?? row)
  }

  const list = reactive({
    form,
    rows,
    state,
    message,
    loading,
    panelOpen,
    hasPanel: !!options.query?.length,
    hasReset: !!options.reset,
    keyOf,

    reload: () => load(true),
    more: () => load(false),
    /** Starts anew with the conditions of the panel, or with only the given ones changed, as a tab does. */
    run(changed?: Row) {
      panelOpen.value = false
      if (changed) list.set(changed)
      else asked = typed()
      rows.value = []
      return load(true)
    },
    /** Sets conditions from outside (a tab, another page's answer); they count from the next first page. */
    set(members: Row) {
      for (const [name, value] of Object.entries(members)) {
        form.set(name, value)
        asked[name] = form.text(name)
      }
    },
    remove(id: unknown) {
      const left = rows.value.filter((row) => String(row[keys![0]]) !== String(id))
      moved ||= left.length < rows.value.length
      rows.value = left
      if (!left.length && state.value !== 'end') void load(true)
    },
    sort(compare: (a: Row, b: Row) => number) {
      rows.value = [...rows.value].sort(compare)
    },
  })

  page.on('refresh refresh1', list.reload)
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
