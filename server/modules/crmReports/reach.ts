import type { Application, Caller } from '../../app'
import { companiesOf, mustHaveModule } from '../../rights'

/** A table's rows of the user's companies, for those who have the report in their menu. */
export function reported(app: Application, { user }: Caller, menu: string | string[], table: string) {
  mustHaveModule(app, user, menu)
  const companies = companiesOf(app, user)
  return app.table(table).filter((row) => companies.includes(row[`${table}_KJDWID`]))
}
