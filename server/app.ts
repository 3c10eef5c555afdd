/**
 * The demo application server without its transport: it checks who asks, runs
 * the named operation on tables in memory, and answers the reply array.
 */
import { randomBytes, scryptSync } from 'node:crypto'
import { md5 } from 'js-md5'
import { readCondition, type FixedCondition } from './conditions'

export type Row = Record<string, any>
export type Reply = Row[]
export interface UploadedFile {
  /** Name of the part in the post. */
  part: string
  name: string
  type: string
  bytes: Buffer
}
export interface Caller {
  user: Row
  clientId: string
  files: UploadedFile[]
  /** A text for the user that comes with success. */
  message?: string
}
/** Gives the rows of a successful reply; `refuse` ends it with a text for the user. */
export type Operation = (members: Row, caller: Caller) => Row[] | Row | void
/** Answers a plain address without a login, in place of a service of the internet. */
export type Service = (query: URLSearchParams) => { type: string; bytes: Buffer }
interface Session {
  userId: string
  key: string
  clientId: string
}
export interface Message {
  type: string
  title: string
  text?: string
  /** "N" opens the page of the content, "T" only tells of the message. */
  kind?: 'N' | 'T'
}

export class Refusal extends Error {
  constructor(
    text: string,
    readonly code = '',
  ) {
    super(text)
  }
}
export function refuse(text: string, code?: string): never {
  throw new Refusal(text, code)
}
export const endOfData = '没有更多数据！'

export function parse(text: unknown): any {
  try {
    return JSON.parse(String(text))
  } catch {
    return undefined
  }
}
/** Many operations pack their members into a one-element list, or its JSON text. */
function unpack(params: Row): Row {
  const packed = Array.isArray(params.CON) ? params.CON : parse(params.CON)
  const members = Array.isArray(packed) ? { ...params, CON: undefined, ...packed[0] } : { ...params }
  const head = parse(members.BDO)
  if (Array.isArray(head)) members.BDO = head[0]
  return members
}

const hash = (userId: string, password: string) => scryptSync(password, userId, 32, { N: 1024 }).toString('hex')
/** Passwords travel as the Base64 text of user id, "@&" and password. */
function sentPassword(userId: string, text: unknown) {
  const [id, ...rest] = Buffer.from(String(text), 'base64').toString('utf8').split('@&')
  return id === userId ? rest.join('@&') : undefined
}

/** Clients name what is looked up, so nothing may be inherited: "constructor" is no operation. */
const dictionary = <Value>(): Record<string, Value> => Object.create(null)

export class Application {
  readonly sessions = new Map<string, Session>()
  readonly files = new Map<string, { type: string; bytes: Buffer }>()
  /** Server parameters by id, or by "id@role" for one role. */
  readonly parameters = dictionary<string>()
  /** Permission codes that stand for the ids that a user may use. */
  readonly permissions = dictionary<(user: Row) => string[]>()
  private readonly tables = dictionary<Row[]>()
  private readonly lateSeeds = dictionary<() => Row[]>()
  private readonly operations = dictionary<Operation>()
  private readonly openColumns = dictionary<string[]>()
  private readonly openRows = dictionary<(row: Row, caller: Caller) => boolean>()
  private readonly fixed = dictionary<FixedCondition[]>()
  private readonly expressions = dictionary<Record<string, string>>()
  private readonly services = dictionary<Service>()
  private readonly counters = dictionary<number>()
  private readonly defined = new Set<string>()
  private readonly listeners = new Set<{ clientId: string; send: (payload: string) => void }>()

  constructor(private readonly password: string) {}

  /** Whatever modules define has one owner; a second would silently undo the first. */
  once(kind: string, name: string) {
    if (this.defined.has(`${kind} ${name}`)) throw new Error(`${kind} ${name} is defined twice`)
    this.defined.add(`${kind} ${name}`)
  }
  /** Gives a table its first rows, which only its owner does. */
  seed(name: string, rows: Row[] = []) {
    this.once('table', name)
    this.table(name).push(...rows)
    return this.table(name)
  }
  /** The same for a large table: its rows are made when it is first read. */
  seedLater(name: string, rows: () => Row[]) {
    this.once('table', name)
    this.lateSeeds[name] = rows
  }
  /** Adds demo rows to a table that is seeded already. */
  addRows(name: string, rows: Row[]) {
    if (!this.defined.has(`table ${name}`)) throw new Error(`table ${name} is not seeded yet: name its module in "needs"`)
    this.table(name).push(...rows)
  }
  setParameters(values: Record<string, string>) {
    for (const id of Object.keys(values)) this.once('parameter', id)
    Object.assign(this.parameters, values)
  }

  /** The rows of a table, to read and to change. */
  table(name: string): Row[] {
    return (this.tables[name] ??= this.lateSeeds[name]?.() ?? [])
  }
  find(table: string, key: string, value: unknown): Row | undefined {
    return this.table(table).find((row) => String(row[key]) === String(value))
  }
  /** The rows of all tables that name an id in a column whose name ends so. A table that nobody has read yet names none. */
  naming(ending: string, id: string): Row[] {
    return Object.values(this.tables)
      .flat()
      .filter((row) => Object.entries(row).some(([column, value]) => value === id && column.endsWith(ending)))
  }
  /** What a table calls an id, "" when it doesn't know it. */
  name(table: string, key: string, value: unknown, column: string): string {
    return this.find(table, key, value)?.[column] ?? ''
  }
  /** A parameter as it holds for the user, "" when nobody has set it. */
  parameter(id: string, { ROLEID }: Row) {
    return this.parameters[`${id}@${ROLEID}`] ?? this.parameters[id] ?? ''
  }
  /** The next number of a series, with leading zeros to so many digits. */
  next(series: string, digits = 1) {
    this.counters[series] = (this.counters[series] ?? 0) + 1
    return String(this.counters[series]).padStart(digits, '0')
  }
  define(operations: Record<string, Operation>) {
    for (const name of Object.keys(operations)) this.once('operation', name)
    Object.assign(this.operations, operations)
  }
  /** Services by their paths. */
  offer(services: Record<string, Service>) {
    for (const path of Object.keys(services)) this.once('service', path)
    Object.assign(this.services, services)
  }
  fetch({ pathname, searchParams }: URL): ReturnType<Service> | undefined {
    return this.services[pathname]?.(searchParams)
  }
  /** The server's timers: an error in one is logged and ends nothing else. */
  after(milliseconds: number, work: () => void) {
    const guarded = () => {
      try {
        work()
      } catch (error) {
        console.error(error)
      }
    }
    setTimeout(guarded, milliseconds).unref?.()
  }
  /** Runs an operation as one part of the server asks another. */
  run(operation: string, members: Row, caller: Caller) {
    return [this.operations[operation](members, caller) ?? []].flat()
  }

  /** Opens columns of a table to look-ups and conditions that clients send; the generic look-up gives only the rows that `mayRead` lets through. */
  open(table: string, columns: string, mayRead?: (row: Row, caller: Caller) => boolean) {
    if (mayRead) this.openRows[table] = mayRead
    this.openColumns[table] = [...(this.openColumns[table] ?? []), ...columns.split(/[\s,]+/)]
  }
  /** Opens columns that look-ups ask for by an expression; the table holds its results. */
  openAs(table: string, expressions: Record<string, string>) {
    this.open(table, Object.keys(expressions).join(' '))
    this.expressions[table] = { ...this.expressions[table], ...expressions }
  }
  /** Makes longer condition texts on a table known, each under a name that says what it keeps. */
  fixedConditions(table: string, conditions: Record<string, FixedCondition>) {
    for (const name of Object.keys(conditions)) this.once('condition', `${table}.${name}`)
    this.fixed[table] = [...(this.fixed[table] ?? []), ...Object.values(conditions)]
  }
  /** The ids that a client's text stands for; undefined when it asks for no limit. */
  permitted(value: unknown, user: Row): string[] | undefined {
    const text = String(value ?? '')
    return text === '' ? undefined : (this.permissions[text]?.(user) ?? text.split(','))
  }
  /** Rows that fit a client's condition: open columns only, compared as values. */
  where(table: string, condition: unknown, user: Row, rows = this.table(table)) {
    const fits = readCondition(condition, {
      user,
      fixed: this.fixed[table] ?? [],
      mustBeOpen: (column) => this.mustBeOpen(table, column),
      companies: (value) => this.permitted(value, user),
      invalid: () => refuse('查询条件无效！'),
    })
    return rows.filter(fits)
  }
  private mustBeOpen(table: string, column: string) {
    if (!this.openColumns[table]?.includes(column)) refuse(`不允许查询 ${column}！`)
  }
  /** The generic look-up: "COLUMN as NAME, ..." of an open table, in the wanted order. */
  lookup({ TABLENAME, FIELDNAME, WHERE, ORDER }: Row, caller: Caller): Row[] {
    const items = (list: unknown) =>
      String(list ?? '')
        .split(',')
        .map((item) => item.trim())
        .filter(Boolean)
    const known = Object.entries(this.expressions[TABLENAME] ?? {})
    const named = known.reduce((list, [column, expression]) => list.replace(expression, column), String(FIELDNAME ?? ''))
    const fields = items(named).map((field) => field.split(/\s+as\s+/i))
    const order = items(ORDER)
    for (const column of [...fields.map(([name]) => name), ...order]) this.mustBeOpen(TABLENAME, column)
    return this.where(TABLENAME, WHERE, caller.user)
      .filter((row) => this.openRows[TABLENAME]?.(row, caller) ?? true)
      .toSorted((a, b) => order.reduce((result, column) => result || String(a[column]).localeCompare(String(b[column]), 'zh'), 0))
      .map((row) => Object.fromEntries(fields.map(([name, alias = name]) => [alias, row[name] ?? ''])))
  }

  /** Answers the form fields of one request. */
  answer(fields: Record<string, string>, files: UploadedFile[] = []): Reply {
    try {
      const caller = this.authenticate(fields, files)
      const operation = this.operations[fields.APINAME] ?? refuse(`服务器没有此功能：${fields.APINAME}`)
      const rows = operation(unpack(parse(fields.APIPARAM)?.[0] ?? {}), caller)
      return JSON.parse(JSON.stringify([{ RESULT: 'Y', MSG: caller.message }, ...[rows ?? []].flat()]))
    } catch (error) {
      if (error instanceof Refusal) return [{ RESULT: 'N' }, { ERRINFO: error.message, ERRCODE: error.code }]
      console.error(fields.APINAME, error)
      return [{ RESULT: 'N' }, { ERRINFO: '服务器内部错误，请联系管理员！', ERRCODE: 'ERROR' }]
    }
  }
  private authenticate({ AUTHINFO, APINAME, APIPARAM }: Record<string, string>, files: UploadedFile[]): Caller {
    const auth: Row = parse(AUTHINFO)?.[0] ?? {}
    const clientId = String(auth.CLIENTID ?? '')
    if (APINAME === 'SYS_USERLOGIN') return { clientId, files, user: {} }
    const session = this.sessions.get(auth.TOKENID)
    if (!session || session.userId !== auth.USERID) refuse('用户未登录！', 'UNLOGIN')
    if (md5([session.key, session.userId, APINAME, APIPARAM].join('&')) !== String(auth.MACID).toLowerCase())
      refuse('签名无效！', 'MACUNVALID')
    return { clientId, files, user: this.find('USERS', 'USRID', session.userId)! }
  }

  login(userId: string, clientId: string) {
    const token = randomBytes(16).toString('hex')
    const session = { userId, clientId, key: randomBytes(16).toString('hex') }
    this.sessions.set(token, session)
    return { token, key: session.key }
  }
  /** `sent` is a password text as clients send it. */
  checkPassword(user: Row, sent: unknown) {
    const typed = sentPassword(user.USRID, sent)
    return typed !== undefined && hash(user.USRID, typed) === (user.HASH ?? hash(user.USRID, this.password))
  }
  setPassword(user: Row, sent: unknown) {
    const typed = sentPassword(user.USRID, sent)
    if (!typed?.trim()) refuse('新密码不能为空！')
    user.HASH = hash(user.USRID, typed)
  }

  /** Keeps a picture or document and gives the path under which records name its thumbnail. */
  keep(folder: string, { name, type, bytes }: Omit<UploadedFile, 'part'>) {
    const file = this.next('file', 6) + (/\.\w+$/.exec(name)?.[0] ?? '')
    this.files.set(`${folder}/img/${file}`, { type, bytes })
    this.files.set(`${folder}/thumb/${file}`, { type, bytes })
    return `${folder}/thumb/${file}`
  }

  listen(clientId: string, send: (payload: string) => void) {
    const listener = { clientId, send }
    this.listeners.add(listener)
    return () => void this.listeners.delete(listener)
  }
  /** Keeps a message for each user and pushes it to the devices where they are logged in. */
  push(userIds: string[], { type, title, text = title, kind = 'T' }: Message, content: Row = {}) {
    for (const userId of new Set(userIds)) {
      const number = this.next(`message-${type}`)
      this.table('PUSHED').unshift({
        PUSHMSG_ID: type + number.padStart(6, '0'),
        PUSHMSG_TIME: now(),
        PUSHMSG_TEXT: text,
        PUSHMSG_TRANSCNT: JSON.stringify(content),
        LXID: type,
        USRID: userId,
        READ: 'N',
      })
      const payload = JSON.stringify([{ PUSHTYPE: kind, MSGTYPE: type, MSGID: number, TITLE: title }, content])
      const devices = new Set([...this.sessions.values()].filter((session) => session.userId === userId).map(({ clientId }) => clientId))
      for (const { clientId, send } of this.listeners) if (devices.has(clientId)) send(payload)
    }
  }
}

const pad = (number: number) => String(number).padStart(2, '0')
/** Today, moved by some days, as "yyyy-MM-dd". */
export function day(offset = 0) {
  const date = new Date()
  date.setDate(date.getDate() + offset)
  return `${date.getFullYear()}-${pad(date.getMonth() + 1)}-${pad(date.getDate())}`
}
export function now() {
  const date = new Date()
  return `${day()} ${[date.getHours(), date.getMinutes(), date.getSeconds()].map(pad).join(':')}`
}
