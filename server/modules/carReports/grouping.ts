/** Every figure is made by grouping the car edition's own rows, so the rows of a level add up to the row above. */
import type { Application, Operation, Row } from '../../app'
import { list, type Filter } from '../../declare'
import type { Grouping } from '../../grouping'
import { mustHaveModule } from '../../rights'

/** Groups by a column that holds the id of a code table's row; the reply has that whole row. */
export const byCode = (app: Application, column: string, table: string, id: string): Grouping => [
  (row) => row[column],
  (key) => ({ [column]: key, ...app.find(table, id, key) }),
]
export const byStore = (app: Application, column: string) => byCode(app, column, 'CAR_KJDW', 'KJDW_KJDWID')
export const byBrand = (app: Application) => byCode(app, 'PIID', 'CAR_PL', 'PL_PIID')
export const bySeries = (app: Application) => byCode(app, 'CXID', 'CAR_PL', 'PL_PIID')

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
