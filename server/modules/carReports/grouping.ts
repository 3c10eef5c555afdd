/** Every figure is made by grouping the car edition's own rows, so the rows of a level add up to the row above. */
import type { Application, Operation, Row } from '../../app'
import { list, type Filter } from '../../declare'
import { mustHaveModule } from '../../rights'
import { money, sum, text } from '../../values'

/** What rows are grouped by: a group's key, and the members that name the group. */
export type Grouping = [key: (row: Row) => string, named: (key: string) => Row]

/** Groups by a column that holds the id of a code table's row; the reply has that whole row. */
export const byCode = (app: Application, column: string, table: string, id: string): Grouping => [
  (row) => row[column],
  (key) => ({ [column]: key, ...app.find(table, id, key) }),
]
export const byStore = (app: Application, column: string) => byCode(app, column, 'CAR_KJDW', 'KJDW_KJDWID')
export const byBrand = (app: Application) => byCode(app, 'PIID', 'CAR_PL', 'PL_PIID')
export const bySeries = (app: Application) => byCode(app, 'CXID', 'CAR_PL', 'PL_PIID')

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
export const admits = (ids: unknown, id: string) => !text(ids) || text(ids).split(',').includes(id)
/** `PIID` names a brand or a series. */
export const ofLine = (row: Row, PIID: unknown) => row.PIID === PIID || row.CXID === PIID

/** Makes the operations of reports, for those who have one of these pages in their menu. */
export const reportsFor =
  (app: Application, ...menu: string[]) =>
  (rows: (members: Row) => Row[], filters?: Record<string, Filter>, show?: (row: Row) => Row): Operation => {
    const paged = list({ rows, filters, show })
    return (members, caller) => {
      mustHaveModule(app, caller.user, menu)
      return paged(members.PAGEINDEX ? { PAGESIZE: '15', ...members } : members, caller)
    }
  }
