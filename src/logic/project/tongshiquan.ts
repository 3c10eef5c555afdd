/** The colleague feed: how its posts are read, and what is asked of the server about them. */
import { toast } from '@/platform/dialogs'
import { ask, isYes, refusal } from '../ask'
import { getCurUser, headAddress } from '../records'
import { request, waitingBox } from '../request'
import { textOf, type Row } from '../values'

export const longestText = 1000

export interface Person {
  id: string
  name: string
}
export interface Comment {
  XH: string
  from: Person
  /** Its id is empty in a comment on the post itself. */
  to: Person
  text: string
}
export type Post = ReturnType<typeof postOf>

function scalar(token: string) {
  // Servers leave line breaks in a text as they are.
  const written = token.replace(/[\n\r\t]/g, (sign) => JSON.stringify(sign).slice(1, -1))
  try {
    return textOf(JSON.parse(written))
  } catch {
    return token.slice(1, -1)
  }
}

/** The members of flat JSON objects as they stand. Their names are user ids: `JSON.parse` would move numeric ones and merge equal ones. */
function objectsOf(text: unknown) {
  const objects: string[][] = []
  for (const [token] of textOf(text).matchAll(/"(?:[^"\\]|\\.)*"|\{|[^\s{}:,"]+/g)) {
    if (token === '{') objects.push([])
    else objects.at(-1)?.push(scalar(token))
  }
  return objects
}

export const likesOf = (text: unknown): Person[] =>
  objectsOf(text).flatMap((parts) => parts.flatMap((id, index) => (index % 2 ? [] : [{ id, name: parts[index + 1] ?? '' }])))

export const commentsOf = (text: unknown): Comment[] =>
  objectsOf(text).map(([, XH = '', id = '', name = '', toId = '', toName = '', , text = '']) => ({
    XH,
    from: { id, name },
    to: { id: toId, name: toName },
    text,
  }))

/** `version` keeps a changed head picture from being taken from a cache; the posts of one reply share it. */
export const postOf = (row: Row, version: number) => ({
  id: textOf(row.TSQ_ID),
  /** As the server has sent it. */
  row,
  head: headAddress(textOf(row.HEADIMGURL).trim(), version),
  likes: likesOf(row.TSQ_DZRY),
  comments: commentsOf(row.PLNR),
  collected: row.SCBZ === 'Y',
  pinned: row.TSQ_ZDBZ === 'Y',
})

/** False for a muted user, who is told so. */
export async function mayPost() {
  const rows = await ask('SYS_GETTXL', { USERID: getCurUser().userid, TYBZ: 'Y' })
  const muted = rows?.[0]?.USERS_TSQJYBZ === 'Y'
  if (muted) toast('当前用户已被禁言')
  return !!rows && !muted
}

/** Gives the reply's row. A refusal and a failure are both told with the prefix. `box` is the waiting box, or its text. */
export async function change(operation: string, members: Row, prefix: string, box: boolean | string = false): Promise<Row | undefined> {
  const done = waitingBox(!!box, typeof box === 'string' ? box : undefined)
  const { reply, failure } = await request(operation, [members]).finally(done)
  if (isYes(reply)) return reply[1] ?? {}
  if (reply || failure) toast(prefix + (failure ? failure.text : refusal(reply!)))
  return undefined
}

/** The operation could write to any table; these two are its only uses. */
const remove = (TYPE: string, TABLENAME: string, FIELDVALUE: string, where: Row) =>
  change('SYS_DOEXECDATA', { TYPE, TABLENAME, FIELDVALUE, WHERE: JSON.stringify(where) }, '删除失败:', true)

export const deletePost = ({ id }: Post) => remove('EDIT', 'TSQ', JSON.stringify({ TSQ_SCBZ: 'Y' }), { TSQ_ID: id })
export const deleteComment = ({ id }: Post, { XH }: Comment) =>
  remove('DEL', 'TSQPL', '', { TSQPL_TSQID: Number(id), TSQPL_XH: Number(XH) })
