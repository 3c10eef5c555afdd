/** What an operation is given and what it answers. */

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
export const noData = '未查询到数据！'
export const endOfData = '没有更多数据！'

export function parse(text: unknown): any {
  try {
    return JSON.parse(String(text))
  } catch {
    return undefined
  }
}
/** Only an object has members. A long text, taken for one, would become a million of them. */
const objectOf = (value: unknown) => (value && typeof value === 'object' ? (value as Row) : undefined)
/** Many operations pack their members into a one-element list, or its JSON text. */
export function unpack(sent: unknown): Row {
  const params = { ...objectOf(sent) }
  const packed = Array.isArray(params.CON) ? params.CON : parse(params.CON)
  const members = Array.isArray(packed) ? { ...params, CON: undefined, ...objectOf(packed[0]) } : params
  if (typeof members.BDO === 'string') {
    const head = parse(members.BDO)
    members.BDO = Array.isArray(head) ? objectOf(head[0]) : undefined
  }
  return members
}
