/** Values travel and are stored as texts; these read and write them. */
import { parse, refuse, type Application, type Row } from './app'

export const text = (value: unknown) => String(value ?? '').trim()
/** What is no number counts as 0; `isNumber` tells the two apart. */
export const number = (value: unknown) => Number(value) || 0
export const isNumber = (value: unknown) => text(value) !== '' && Number.isFinite(Number(value))
export const yesNo = (holds: unknown) => (holds ? 'Y' : 'N')
/** Rounded as on paper, as the client shows it: 2.5 × 10.01 is 25.03, though binary 25.025 lies below. */
export function money(value: unknown) {
  const fen = Number((Number(number(value).toFixed(10)) * 100).toPrecision(15))
  return ((Math.sign(fen) * Math.round(Math.abs(fen))) / 100).toFixed(2)
}
export const percent = (part: unknown, whole: unknown) => money(number(whole) && (number(part) / number(whole)) * 100)
export const sum = <Entry extends Row>(rows: Entry[], of: string | ((row: Entry) => unknown)) =>
  rows.reduce((total, row) => total + number(typeof of === 'string' ? row[of] : of(row)), 0)

/**
 * Members of a request as stored columns: most differ only by a prefix, and "COLUMN=MEMBER" names one that differs more.
 * A member that wasn't sent is left out, so that a partial save keeps the rest.
 */
export const columns = (prefix: string, members: string, sent: Row): Row =>
  Object.fromEntries(
    members
      .split(' ')
      .map((name) => name.split('='))
      .flatMap(([column, member = column]) => (sent[member] === undefined ? [] : [[prefix + column, String(sent[member] ?? '')]])),
  )

/** The text of a member; an empty one is refused by its caption. */
export const required = (value: unknown, caption: string) => text(value) || refuse(`${caption}不允许为空！`)
export function mustBeFilled(members: Row, captions: Record<string, string>) {
  for (const [member, caption] of Object.entries(captions)) required(members[member], caption)
}

/** The rows of a member that is a list or the JSON text of one; an empty text has none. */
export function sentRows(member: unknown): Row[] {
  const rows = Array.isArray(member) ? member : text(member) ? parse(member) : []
  return Array.isArray(rows) && rows.every((row) => row && typeof row === 'object') ? rows : refuse('明细无法识别！')
}

/** The number for a further row: one above the highest in the column. */
export const nextPlace = (rows: Row[], column: string) => String(Math.max(0, ...rows.map((row) => number(row[column]))) + 1)

/** The next number of a series of documents, such as "XS260001". It is the same in every year, so that guides can name demo documents. */
export const documentNumber = (app: Application, prefix: string) => `${prefix}26${app.next(`document-${prefix}`, 4)}`

/** Parameters as members of a reply, as they hold for the user. */
export const parametersFor = (app: Application, user: Row, ids: string): Row =>
  Object.fromEntries(ids.split(' ').map((id) => [id, app.parameter(id, user)]))
