/** Values as the server's pages understand them: texts, loose emptiness, decimals. */
export type Row = Record<string, any>

/** False for nothing, "", "null" and whatever loosely equals "" (0, false, []); "0" is a value. */
export const isNotEmptyOrUndefined = (value: unknown) => value !== undefined && value !== null && value !== 'null' && (value as any) != ''

/** The value as text, 0 included; nothing, "" and "null" give the default. */
export const textOf = (value: unknown, fallback = '') =>
  value === undefined || value === null || value === 'null' || value === '' ? fallback : String(value)

/** The leading decimal number of a text, 0 when there is none. */
export function numberOf(value: unknown): number {
  const number = Number.parseFloat(String(value))
  return Number.isFinite(number) ? number : 0
}

/** Fixed decimals; a tie goes away from zero, on the exact value. */
export function fixed(value: unknown, places: number): string {
  const text = numberOf(value).toFixed(places)
  return Number(text) === 0 ? text.replace('-', '') : text
}

/** The number without the noise that binary sums leave behind (0.1 + 0.2). */
export const plain = (value: number) => Number(value.toFixed(10))
export const sum = (values: unknown[]) => plain(values.reduce<number>((total, value) => total + numberOf(value), 0))

/** "1234567.5" as "1,234,567.5". */
export const toThousands = (value: unknown) => textOf(value, '0').replace(/^-?\d+/, (whole) => whole.replace(/\B(?=(\d{3})+$)/g, ','))

/** A share as a percentage with at most two decimals: 0.1234 gives "12.34%". */
export const percent = (share: number) => `${Number((Number(share.toFixed(4)) * 100).toFixed(2))}%`

/** Whether a comma list holds the name as a whole item. */
export const lists = (list: unknown, name: string) => textOf(list).split(',').includes(name)

/** One column of some rows as a comma list. */
export const commaList = (rows: Row[], column: string) => rows.map((row) => row[column]).join(',')

/** Parameters that pack Y/N switches into one text, read by position from 1. */
export const switchAt = (packed: unknown, position: number) => textOf(packed)[position - 1] === 'Y'

/** A flag as users read it. */
export const yesNo = (flag: unknown) => (flag === 'Y' ? '是' : '否')

/** Lists inside a reply arrive as lists or as their JSON text. */
export function rowsOf(value: unknown): Row[] {
  if (typeof value !== 'string') return Array.isArray(value) ? value : []
  try {
    const parsed = JSON.parse(value)
    return Array.isArray(parsed) ? parsed : []
  } catch {
    return []
  }
}

const twoDigits = (number: number) => String(number).padStart(2, '0')
export const dateText = (date: Date) => `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`
export const timeText = (date: Date) => [date.getHours(), date.getMinutes(), date.getSeconds()].map(twoDigits).join(':')
export const today = () => dateText(new Date())
/** Today moved by some days, as "yyyy-MM-dd". */
export function daysFromToday(days: number) {
  const date = new Date()
  date.setDate(date.getDate() + days)
  return dateText(date)
}
/** A "yyyy-MM-dd" text, with or without a time, as local date. */
export function localDate(text: string) {
  const [year, month, day] = text.trim().split(' ')[0].split('-').map(Number)
  return new Date(year, month - 1, day)
}
