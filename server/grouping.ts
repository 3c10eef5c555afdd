/** What reports and dashboards are made of: rows in groups, with their counts and sums. */
import type { Row } from './app'
import { money, sum, text } from './values'

/** What rows are grouped by: a group's key, and the members that name the group. */
export type Grouping = [key: (row: Row) => string, named: (key: string) => Row]

export function groupsOf(rows: Row[], keyOf: Grouping[0]) {
  const groups = new Map<string, Row[]>()
  for (const row of rows) {
    const key = keyOf(row)
    if (!groups.has(key)) groups.set(key, [])
    groups.get(key)!.push(row)
  }
  return [...groups].sort(([a], [b]) => (a < b ? -1 : 1))
}

/** One row for each group, in the order of the keys. */
export const grouped = (rows: Row[], [keyOf, named]: Grouping, figures: (rows: Row[], key: string) => Row) =>
  groupsOf(rows, keyOf).map(([key, group]) => ({ ...named(key), ...figures(group, key) }))

export const highestFirst = (rows: Row[], member = 'SL') => rows.sort((a, b) => b[member] - a[member])
export const count = (rows: Row[], fits: (row: Row) => unknown = () => true) => String(rows.filter(fits).length)
export const counted = (rows: Row[]) => ({ SL: count(rows) })
export const tenThousands = (rows: Row[], column: string) => money(sum(rows, column) / 10_000)

/** Whether a date lies within two days or two months; an empty end is open. */
export const within = (date: string, first: unknown, last: unknown) =>
  !!date && date >= text(first) && date.slice(0, text(last).length) <= text(last)
/** Whether a comma list of ids admits one; an empty list admits all. */
export const admits = (ids: unknown, id: string) => !text(ids) || `,${text(ids)},`.includes(`,${id},`)
