/** The one rule of access: a user reaches records of their own companies in modules of their own menu, and those of their tasks. */
import { refuse, type Application, type Caller, type Operation, type Row } from './app'
import { menuOf } from './menu'
import { inScope, takesPart } from './workflow'

/** In place of a module's pages, for what serves every module: pickers, look-ups. Only a user without a menu is kept out. */
export const anyModule = ''

export interface Access {
  /** The pages, or their folders, by which a menu offers the module; one is enough. With none, only a task leads to a record. */
  menu: string | string[]
  /** The column of a record's company. A record without one belongs to all companies. */
  company?: string
  /** The column of a record's workflow instance. */
  instance?: string
}

export function hasModule(app: Application, user: Row, menu: Access['menu']) {
  const pages = [menu].flat()
  return menuOf(app, user).some(({ MDURL }) => pages.some((page) => MDURL.includes(page)))
}
export function mustHaveModule(app: Application, user: Row, menu: Access['menu']) {
  if (!hasModule(app, user, menu)) refuse('没有此模块的权限！')
}

/** Defines operations that are only for those who have the module. */
export function defineFor(app: Application, menu: Access['menu'], operations: Record<string, Operation>) {
  for (const [name, operation] of Object.entries(operations))
    app.define({
      [name](members, caller) {
        mustHaveModule(app, caller.user, menu)
        return operation(members, caller)
      },
    })
}

export const companiesOf = (app: Application, user: Row) => app.permitted('ZWTU026', user)!

/** For reports and pickers: the rows whose `<table>_KJDWID` is one of the user's companies. */
export function ownRows(app: Application, { user }: Caller, table: string, menu: Access['menu'] = anyModule) {
  mustHaveModule(app, user, menu)
  return app.table(table).filter(reaches(app, user, { menu, company: `${table}_KJDWID` }))
}

/** A list's filter by the scope of tasks. To a user who doesn't have the scope "A", all tasks are their own. */
export const byScope =
  (app: Application, instance: string) =>
  (row: Row, scope: string, { user }: { user: Row }) =>
    scope === 'A' && !user.WFSWLX.includes('A') ? takesPart(app, user, row[instance]) : inScope(app, row[instance], scope, user)

/** The test of the rule, made once for a whole list: `rows.filter(reaches(app, user, access))`. */
export function reaches(app: Application, user: Row, { menu, company, instance }: Access) {
  const inMenu = hasModule(app, user, menu)
  const companies = companiesOf(app, user)
  return (row: Row) =>
    (inMenu && (!company || !row[company] || companies.includes(row[company]))) || (!!instance && takesPart(app, user, row[instance]))
}
