/** List operations: filters, paging by index or by key, and tabs with their counts. */
import { endOfData, Refusal, refuse, type Application, type Caller, type Operation, type Reply, type Row } from './app'
import { dayOf } from './dates'
import { userName } from './names'
import { idsOf } from './rows'
import { number, text, yesNo } from './values'

export type Filter = (row: Row, wanted: string, caller: Caller) => boolean

/** Filters: what a request member asks of a row. An empty member asks nothing. */
export const equals =
  (column: string): Filter =>
  (row, wanted) =>
    text(row[column]) === wanted
export const oneOf =
  (column: string): Filter =>
  (row, wanted) =>
    wanted.split(',').includes(text(row[column]))
/** For columns that hold comma lists themselves. */
export const anyOf =
  (...columns: string[]): Filter =>
  (row, wanted) =>
    columns.some((column) => idsOf(row[column]).some((id) => idsOf(wanted).includes(id)))
export const contains =
  (...columns: string[]): Filter =>
  (row, wanted) =>
    columns.some((column) => text(row[column]).toLowerCase().includes(wanted.toLowerCase()))
export const whether =
  (holds: (row: Row) => unknown): Filter =>
  (row, wanted) =>
    yesNo(holds(row)) === wanted
/** A date that is still empty lies in no period. */
export const from =
  (column: string): Filter =>
  (row, wanted) =>
    dayOf(row[column]) >= dayOf(wanted)
export const until =
  (column: string): Filter =>
  (row, wanted) =>
    !!text(row[column]) && dayOf(row[column]) <= dayOf(wanted)
/** A filter that asks of the row as `show` gives it, with the names behind its ids. */
export const asShown =
  (show: (row: Row) => Row, filter: Filter): Filter =>
  (row, wanted, caller) =>
    filter(show(row), wanted, caller)
/** Part of the name of the user whose id the column holds. */
export const userNamed =
  (app: Application, column: string): Filter =>
  (row, wanted) =>
    userName(app, row[column]).includes(wanted)

/** A whole reply as the member of another: of these rows, or of what an operation gives or refuses. */
export function nested(rows: Row[] | (() => Row[])): Reply {
  try {
    return [{ RESULT: 'Y' }, ...(Array.isArray(rows) ? rows : rows())]
  } catch (error) {
    if (error instanceof Refusal) return [{ RESULT: 'N' }, { ERRINFO: error.message }]
    throw error
  }
}
export const nestedText = (rows: Row[] | (() => Row[])) => JSON.stringify(nested(rows))

export interface ListDeclaration {
  rows: (members: Row, caller: Caller) => Row[]
  filters?: Record<string, Filter>
  /** What the client sees of a row. */
  show?: (row: Row, caller: Caller) => Row
  /** The column that `STARTID` names, for requests that page by key. */
  key?: string
  /** Makes the reply one row: `ZTXX` with a count `ZT<code>` for each tab, and the asked tab's list nested in the member `inner`. */
  tabs?: {
    /** The request's member that holds the tab's code. */
    member: string
    inner: string
    codes: Record<string, (row: Row, caller: Caller) => boolean>
  }
}

/** The rows that fit all that a request asks. */
export function filtered<Entry extends Row>(rows: Entry[], filters: Record<string, Filter>, members: Row, caller: Caller) {
  const asked = Object.entries(filters).filter(([member]) => text(members[member]) !== '')
  // Every row is held against them, so a text without end would keep everybody waiting.
  if (asked.some(([member]) => text(members[member]).length > 10_000)) refuse('查询条件过长！')
  return rows.filter((row) => asked.every(([member, filter]) => filter(row, text(members[member]), caller)))
}

/** The page that a request names, all rows when it names none. */
export function pageOf<Entry>(rows: Entry[], { PAGEINDEX, PAGESIZE }: Row) {
  const size = number(PAGESIZE) || rows.length
  const start = ((number(PAGEINDEX) || 1) - 1) * size
  return rows.slice(start, start + size)
}
/** Past the end the list is refused, as its protocol wants. */
function pageByIndex(rows: Row[], members: Row) {
  const page = pageOf(rows, members)
  return !page.length && members.PAGEINDEX ? refuse(endOfData) : page
}

const keyOrder = new Intl.Collator('en', { numeric: true }).compare
/** Highest keys first: those below the start key for "BOTTOM", those above it for "TOP". The start key's own row may be gone. */
function pageByKey(rows: Row[], key: string, { STARTID, GETLX, GETCOUNT }: Row) {
  const start = text(STARTID)
  const side = GETLX === 'BOTTOM' ? -1 : 1
  const beyond = rows
    .filter((row) => ['', '0', '-1'].includes(start) || keyOrder(text(row[key]), start) * side > 0)
    .sort((a, b) => keyOrder(text(b[key]), text(a[key])))
  const page = beyond.slice(0, number(GETCOUNT) || beyond.length)
  return page.length ? { page, more: beyond.length > page.length } : refuse(endOfData)
}

/** The rows that fit, paged as the request asks: by `PAGEINDEX`, or by `STARTID` with the rows from element 2. */
export function list({ rows, filters = {}, show = (row) => row, key, tabs }: ListDeclaration): Operation {
  return (members, caller) => {
    const found = filtered(rows(members, caller), filters, members, caller)
    function paged(rows: Row[]) {
      if (!key || !members.GETLX) return pageByIndex(rows, members).map((row) => show(row, caller))
      const { page, more } = pageByKey(rows, key, members)
      return [{ MOREDATA: yesNo(more) }, ...page.map((row) => show(row, caller))]
    }
    if (!tabs) return paged(found)

    const byTab = new Map(Object.entries(tabs.codes).map(([code, fits]) => [code, found.filter((row) => fits(row, caller))]))
    const counts = Object.fromEntries([...byTab].map(([code, { length }]) => [`ZT${code}`, String(length)]))
    return { ZTXX: JSON.stringify([counts]), [tabs.inner]: nestedText(() => paged(byTab.get(text(members[tabs.member])) ?? found)) }
  }
}
