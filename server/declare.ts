/** Declarations that make a module's list, view, defaults, save and delete. */
import { endOfData, refuse, type Application, type Caller, type Operation, type Row } from './app'
import { dropProcess, mustBeAllowed, startProcess } from './workflow'

type Filter = (row: Row, wanted: string, caller: Caller) => boolean
const text = (value: unknown) => String(value ?? '').trim()

/** Filters: what a request member asks of a row. An empty member asks nothing. */
export const equals =
  (column: string): Filter =>
  (row, wanted) =>
    text(row[column]) === wanted
export const oneOf =
  (column: string): Filter =>
  (row, wanted) =>
    wanted.split(',').includes(text(row[column]))
export const contains =
  (...columns: string[]): Filter =>
  (row, wanted) =>
    columns.some((column) => text(row[column]).toLowerCase().includes(wanted.toLowerCase()))
export const from =
  (column: string): Filter =>
  (row, wanted) =>
    text(row[column]).slice(0, 10) >= wanted
export const until =
  (column: string): Filter =>
  (row, wanted) =>
    text(row[column]).slice(0, 10) <= wanted

export interface ListDeclaration {
  rows: (members: Row, caller: Caller) => Row[]
  filters?: Record<string, Filter>
  /** What the client sees of a row. */
  show?: (row: Row, caller: Caller) => Row
}

/** The rows that fit, page by page when the request names a page; past the end the list is refused as its protocol wants. */
export function list({ rows, filters = {}, show = (row) => row }: ListDeclaration): Operation {
  return (members, caller) => {
    const asked = Object.entries(filters).filter(([member]) => text(members[member]) !== '')
    const found = rows(members, caller).filter((row) => asked.every(([member, filter]) => filter(row, text(members[member]), caller)))
    const size = Number(members.PAGESIZE) || found.length
    const start = ((Number(members.PAGEINDEX) || 1) - 1) * size
    const page = found.slice(start, start + size)
    if (!page.length && members.PAGEINDEX) refuse(endOfData)
    return page.map((row) => show(row, caller))
  }
}

export interface ModuleDeclaration extends Partial<ListDeclaration> {
  table: string
  /** The key's column, and its name in requests. */
  key: string
  id: string
  /** Defaults of a new record, with the parameters its editor needs. */
  defaults?: (caller: Caller) => Row
  /** The stored columns that a save sets; the key is given by the server. */
  save?: (head: Row, members: Row, caller: Caller, stored?: Row) => Row
  view?: (row: Row, caller: Caller) => Row
  /** Refuses what may not be changed or deleted. */
  guard?: (row: Row, caller: Caller) => void
  /** The process that each record passes through, and the columns of its id and instance. Its rights decide who may edit and delete. */
  approval?: { process: string; title: string; columns: [id: string, instance: string] }
}

/** `<name>_RUN`, `_VIEW`, `_ADD`, `_SAVE` and `_DEL` over one table. */
export function declare(app: Application, name: string, declaration: ModuleDeclaration) {
  const { table, key, id, defaults, save, view = (row) => row, guard = () => {}, approval } = declaration
  /** By key, or by workflow instance alone. */
  function record(members: Row) {
    const wanted = members.BDO?.[id] ?? members[id]
    const byInstance = approval && !wanted && Number(members.WFINST)
    const [column, value] = byInstance ? [approval.columns[1], members.WFINST] : [key, wanted]
    return app.find(table, column, value) ?? refuse('记录不存在或已删除！')
  }
  function mustBeFree(row: Row, caller: Caller, right: 'CanEdit' | 'CanDelete') {
    if (approval) mustBeAllowed(app, row[approval.columns[1]], caller.user, right)
    guard(row, caller)
  }
  app.define({
    [`${name}_RUN`]: list({ rows: () => app.table(table), ...declaration }),
    [`${name}_VIEW`]: (members, caller) => view(record(members), caller),
    [`${name}_ADD`]: (_, caller) => defaults?.(caller) ?? {},
    [`${name}_DEL`](members, caller) {
      const row = record(members)
      mustBeFree(row, caller, 'CanDelete')
      if (approval) dropProcess(app, row[approval.columns[1]])
      app.table(table).splice(app.table(table).indexOf(row), 1)
    },
  })
  if (!save) return
  app.define({
    [`${name}_SAVE`](members, caller) {
      const head: Row = members.BDO ?? refuse('缺少单据内容！')
      if (members.TYPE === 'EDIT') {
        const row = record(members)
        mustBeFree(row, caller, 'CanEdit')
        return void Object.assign(row, save(head, members, caller, row))
      }
      const saved: Row = { ...save(head, members, caller), [key]: app.next(table, 6) }
      if (approval) {
        const { process, title, columns } = approval
        const instance = startProcess(app, process, caller.user, { title: `${title} ${saved[key]}` })
        Object.assign(saved, { [columns[0]]: process, [columns[1]]: instance })
      }
      app.table(table).unshift(saved)
      return { [id]: saved[key] }
    },
  })
}
