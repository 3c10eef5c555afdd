/**
 * The demo application server without its transport: it checks who asks, runs
 * the named operation on tables in memory, and answers the reply array.
 */
import { randomBytes } from 'node:crypto'
import { md5 } from 'js-md5'
import { now } from './dates'
import { OpenTables } from './openTables'
import { parse, Refusal, refuse, unpack, type Caller, type Operation, type Reply, type Row, type UploadedFile } from './protocol'
import { dictionary } from './tables'

export * from './protocol'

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

export class Application extends OpenTables {
  readonly sessions = new Map<string, Session>()
  readonly files = new Map<string, { type: string; bytes: Buffer }>()
  private readonly operations = dictionary<Operation>()
  private readonly services = dictionary<Service>()
  private readonly listeners = new Set<{ clientId: string; send: (payload: string) => void }>()

  constructor(readonly demoPassword: string) {
    super()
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

  /** Answers the form fields of one request. */
  answer(fields: Record<string, string>, files: UploadedFile[] = []): Reply {
    try {
      const caller = this.authenticate(fields, files)
      const operation = this.operations[fields.APINAME] ?? refuse(`服务器没有此功能：${fields.APINAME}`)
      const rows = operation(unpack(parse(fields.APIPARAM)?.[0]), caller)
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
    return { clientId, files, user: this.user(session.userId) }
  }

  login(userId: string, clientId: string) {
    const token = randomBytes(16).toString('hex')
    const session = { userId, clientId, key: randomBytes(16).toString('hex') }
    this.sessions.set(token, session)
    return { token, key: session.key }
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
