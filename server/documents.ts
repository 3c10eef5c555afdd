/** A kind of document over its tables: finding, creating, changing and deleting one, each under the user's rights. */
import { refuse, type Application, type Caller, type Operation, type Row } from './app'
import { list, type ListDeclaration } from './lists'
import { anyModule, companiesOf, mustHaveModule, reaches, type Access } from './rights'
import { documentNumber, sentRows, text } from './values'
import { dropProcess, mustBeAllowed, startProcess, taskOf } from './workflow'

export interface Lines {
  table: string
  /** The column that holds the document's key. */
  parent: string
  /** The save's member, where it isn't named as the view's. */
  sent?: string
  /** The stored columns of a sent line; may refuse. Without it a save leaves these lines alone. */
  save?: (line: Row, index: number, stored?: Row) => Row
  show?: (line: Row, caller: Caller) => Row
  /** How the view holds them when not as a plain list: `nested`, `nestedText`, `JSON.stringify`. */
  as?: (lines: Row[]) => unknown
}

export interface Kind extends Omit<Access, 'instance'>, Partial<Omit<ListDeclaration, 'rows'>> {
  /** What refusals and tasks call the document. */
  title?: string
  table: string
  /** The key's column, and its name in requests. */
  key: string
  id: string
  /** The letters that its numbers begin with; plain numbers without. */
  prefix?: string
  /** Where kinds share a table: the rows of this one. */
  only?: (row: Row) => boolean
  /** The column of the user who wrote it. Only they may edit and delete. */
  owner?: string
  /** The code `SJB` under which attachments name it. */
  attachments?: string
  /** By their member in the view. */
  lines?: Record<string, Lines>
  /** The process that each record passes through; its rights decide who may edit and delete. */
  approval?: {
    process: string
    /** The columns of process and instance, when not `<table>_WFID` and `<table>_WFINST`. */
    columns?: [process: string, instance: string]
    summary?: (row: Row) => string
    /** Where only some new records pass through it: which. The others get the instance "0", and no task limits them. */
    needed?: (row: Row) => boolean
  }
  /** Refuses what may not be edited or deleted. */
  guard?: (row: Row, caller: Caller) => void
  /** Why a record can't be deleted, when others refer to it. */
  inUse?: (row: Row) => string | undefined
  /** What a new record's editor starts with. */
  defaults?: (caller: Caller, members: Row) => Row
  /** The columns that a save sets; may refuse, and changes nothing itself. */
  save?: (head: Row, members: Row, caller: Caller, stored?: Row) => Row
  /** The head in the view; `show` without it. */
  view?: (row: Row, caller: Caller) => Row
}

interface Creation {
  lines?: Record<string, Row[]>
  /** For the demo world: when it was written, and the step that it has reached (`end` when approved). */
  daysAgo?: number
  step?: string
}

export type Documents = ReturnType<typeof build>

function build(app: Application, kind: Kind) {
  const { title = '记录', table, key, id, prefix, only = () => true, owner, company, approval, lines = {} } = kind
  const [processColumn, instanceColumn] = approval?.columns ?? [`${table}_WFID`, `${table}_WFINST`]
  const access: Access = { menu: kind.menu, company, instance: approval && instanceColumn }
  const [firstLines] = Object.keys(lines)

  const all = () => app.table(table).filter(only)
  const byKey = (value: unknown) => all().find((row) => text(row[key]) === text(value))
  const byInstance = (value: unknown) => (approval && Number(value) ? all().find((row) => row[instanceColumn] === text(value)) : undefined)
  const governed = (row: Row) => !!approval && (!approval.needed || !!Number(row[instanceColumn]))
  const visible = ({ user }: Caller) => all().filter(reaches(app, user, access))
  const mayRead = (row: Row, { user }: Pick<Caller, 'user'>) => reaches(app, user, access)(row)

  function located(members: Row, { user }: Caller, menu: Access['menu']) {
    const wanted = text(members.BDO?.[id]) || text(members[id])
    const row = (wanted ? byKey(wanted) : byInstance(members.WFINST)) ?? refuse(`${title}不存在！`)
    return reaches(app, user, { ...access, menu })(row) ? row : refuse(`没有此${title}的权限！`)
  }
  const find = (members: Row, caller: Caller) => located(members, caller, kind.menu)

  function editable(members: Row, caller: Caller, right: 'CanEdit' | 'CanDelete' = 'CanEdit') {
    const row = find(members, caller)
    if (governed(row)) mustBeAllowed(app, row[instanceColumn], caller.user, right)
    if (owner && row[owner] !== caller.user.USRID) refuse(right === 'CanEdit' ? '没有编辑权限！' : '没有删除权限！')
    kind.guard?.(row, caller)
    return row
  }

  const linesOf = (row: Row, name = firstLines) => app.table(lines[name].table).filter((line) => line[lines[name].parent] === row[key])
  function setLines(row: Row, changed: Record<string, Row[]>) {
    for (const [name, rows] of Object.entries(changed)) {
      app.remove(lines[name].table, ...linesOf(row, name))
      app.table(lines[name].table).push(...rows.map((line) => ({ ...line, [lines[name].parent]: row[key] })))
    }
  }
  /** Lines that weren't sent stay as they are. */
  function sentLines(members: Row, stored?: Row) {
    const changed: Record<string, Row[]> = {}
    for (const [name, { sent = name, save }] of Object.entries(lines))
      if (save && members[sent] !== undefined) changed[name] = sentRows(members[sent]).map((line, index) => save(line, index, stored))
    return changed
  }

  function create(values: Row, user: Row, { lines = {}, daysAgo, step }: Creation = {}) {
    if (values[key] && app.find(table, key, values[key])) refuse(`${title} ${values[key]} 已存在！`)
    const row: Row = { ...values, [key]: values[key] || (prefix ? documentNumber(app, prefix) : app.next(table, 6)) }
    if (owner) row[owner] = user.USRID
    if (approval?.needed?.(row) === false) Object.assign(row, { [processColumn]: '', [instanceColumn]: '0' })
    else if (approval) {
      const start = { title: `${title} ${row[key]}`, summary: approval.summary?.(row), daysAgo, step }
      Object.assign(row, { [processColumn]: approval.process, [instanceColumn]: startProcess(app, approval.process, user, start) })
    }
    app.table(table).unshift(row)
    setLines(row, lines)
    return row
  }

  function save(members: Row, caller: Caller): Row {
    const head: Row = members.BDO && typeof members.BDO === 'object' ? members.BDO : refuse('缺少单据内容！')
    const stored = members.TYPE === 'EDIT' ? editable(members, caller) : undefined
    if (!stored) mustHaveModule(app, caller.user, kind.menu)
    // Everything that can be refused comes before the first change.
    const changedLines = sentLines(members, stored)
    const values = (kind.save ?? refuse(`${title}不允许修改！`))(head, members, caller, stored)
    const moved = company && values[company] !== stored?.[company] && values[company]
    if (moved && !companiesOf(app, caller.user).includes(moved)) refuse('没有此公司的权限！')

    const row = stored ? Object.assign(stored, values, { [key]: stored[key] }) : create(values, caller.user)
    setLines(row, changedLines)
    // Whoever approves next reads in the task what the document says now.
    if (stored && approval?.summary && governed(row)) taskOf(app, row[instanceColumn]).summary = approval.summary(row)
    return { [id]: row[key], [key]: row[key] }
  }

  function viewOf(row: Row, caller: Caller): Row {
    const shownLines = Object.entries(lines).map(([name, { show = (line: Row) => line, as = (rows: Row[]) => rows }]) => [
      name,
      as(linesOf(row, name).map((line) => show(line, caller))),
    ])
    return { ...Object.fromEntries(shownLines), ...((kind.view ?? kind.show)?.(row, caller) ?? row) }
  }

  /** A further list of the same documents; what isn't given is as in the kind. */
  const listOf = (changes: Partial<ListDeclaration> = {}): Operation => list({ ...kind, rows: (_, caller) => visible(caller), ...changes })

  return {
    kind,
    /** These three check no rights: for seeds, and for what the server does by itself. */
    all,
    byKey,
    byInstance,
    mayRead,
    visible,
    /** The record that a request names, by key or by workflow instance alone. */
    find,
    /** The record that a request names, if the user may also edit it. */
    editable,
    /** As `visible` and `find`, for pickers and look-ups that serve other modules: the user needn't have this one. */
    offered: ({ user }: Caller) => all().filter(reaches(app, user, { ...access, menu: anyModule })),
    findOffered: (members: Row, caller: Caller) => located(members, caller, anyModule),
    linesOf,
    setLines,
    /** Stores a new record with its number, lines and task. */
    create,
    viewOf,
    list: listOf,
    view: (members: Row, caller: Caller) => viewOf(find(members, caller), caller),
    defaults(members: Row, caller: Caller) {
      mustHaveModule(app, caller.user, kind.menu)
      return kind.defaults?.(caller, members) ?? {}
    },
    save,
    remove(members: Row, caller: Caller) {
      const row = editable(members, caller, 'CanDelete')
      const reason = kind.inUse?.(row)
      if (reason) refuse(reason)
      if (governed(row)) dropProcess(app, row[instanceColumn])
      setLines(row, Object.fromEntries(Object.keys(lines).map((name) => [name, []])))
      app.remove(table, row)
    },
  }
}

const known = new WeakMap<Application, Documents[]>()
/** All kinds of an application: attachments ask them who may read. */
export const kindsOf = (app: Application) => known.get(app) ?? []
/** The pieces of a table's first kind, which is its owner's: for other modules, within their operations. */
export const documentsOf = (app: Application, table: string) => kindsOf(app).find(({ kind }) => kind.table === table)!

/** The pieces of a kind, without defining any operation. Call it once, while the module starts. */
export function documents(app: Application, kind: Kind) {
  const built = build(app, kind)
  known.set(app, [...kindsOf(app), built])
  return built
}
