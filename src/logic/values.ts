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

/**
 * A typed number in its plain form, "" for nothing, undefined for what is no number. Full-width signs and "。" are
 * understood, and commas only between thousands: no character is dropped to make another number.
 */
export function readNumber(typed: string) {
  const text = typed
    .replace(/[。｡]/g, '.')
    .replace(/[！-～]/g, (wide) => wide.normalize('NFKC'))
    .trim()
  if (!text) return ''
  const [, sign, whole, decimals = ''] = /^([-+]?)([1-9]\d{0,2}(?:,\d{3})+|\d*)(?:\.(\d*))?$/.exec(text) ?? []
  if (!whole && !decimals) return undefined
  return (sign === '-' ? '-' : '') + (whole.replace(/,|^0+/g, '') || '0') + (decimals && `.${decimals}`)
}

/** Fixed decimals; a tie goes away from zero, on the exact value. */
export function fixed(value: unknown, places: number): string {
  const text = numberOf(value).toFixed(places)
  return Number(text) === 0 ? text.replace('-', '') : text
}

/** As `fixed`, but a number, so without zeros at its end. */
export const rounded = (value: unknown, places: number) => Number(fixed(value, places))

/** A product or quotient without the noise of binary numbers (1.1 × 3). */
export const plain = (value: number) => rounded(value.toPrecision(15), 10)

/** A product or quotient with fixed decimals, rounded as on paper: 2.5 × 10.01 is 25.03, though binary 25.025 lies below. */
export function onPaper(value: number, places: number) {
  const shifted = plain(plain(value) * 10 ** places)
  return fixed(`${Math.sign(shifted) * Math.round(Math.abs(shifted))}e-${places}`, places)
}

function decimalsOf(value: number) {
  const [digits, exponent] = plain(value).toExponential().split('e')
  return (digits.split('.')[1]?.length ?? 0) - Number(exponent)
}
/** Exact as on paper: the result has no more decimals than its terms. What is no number counts 0. */
export function sum(values: unknown[]) {
  const terms = values.map(numberOf)
  const total = terms.reduce((before, term) => before + term, 0)
  return rounded(total, Math.max(0, ...terms.map(decimalsOf)))
}
export const difference = (from: unknown, less: unknown) => sum([from, -numberOf(less)])

/** "1234567.5" as "1,234,567.5": sign and decimals stay as they are, and nothing gives "0". */
export const toThousands = (value: unknown) => textOf(value, '0').replace(/^-?\d+/, (whole) => whole.replace(/\B(?=(\d{3})+$)/g, ','))

/** An amount in groups of thousands, without zeros at the end of its decimals; what is no number gives "0". */
export const formatCurrency = (value: unknown) => toThousands(rounded(value, 2))

/** A share as a percentage with at most two decimals: 0.1234 gives "12.34%". */
export const percent = (share: number) => `${Number((Number(share.toFixed(4)) * 100).toFixed(2))}%`

/** How many in a hundred, 0 without a total. A decimal half goes up: 23 of 80 are 28.8, though binary 28.75 may lie below. */
export function percentOf(part: unknown, total: unknown, places = 1) {
  if (!numberOf(total)) return 0
  const scaled = plain((numberOf(part) * 100 * 10 ** places) / numberOf(total))
  return rounded(scaled, 0) / 10 ** places
}

/** Whether a comma list holds the name as a whole item. */
export const listHolds = (list: unknown, name: string) => textOf(list).split(',').includes(name)

/** One column of some rows as a comma list. */
export const commaList = (rows: Row[], column: string) => rows.map((row) => row[column]).join(',')

/** Parameters that pack Y/N switches into one text, read by position from 1. */
export const switchAt = (packed: unknown, position: number) => textOf(packed)[position - 1] === 'Y'

/** A flag as users read it. */
export const yesNo = (flag: unknown) => (flag === 'Y' ? '是' : '否')

/** The named members, all empty. */
export const blanks = (names: string): Row => Object.fromEntries(names.split(/\s+/).map((name) => [name, '']))

const nothing = (_: string, value: unknown) => (value === null || value === 'null' ? '' : value)
/** Reads a server's JSON text: `null` and "null" are its ways to say nothing. */
export const readJson = (text: string) => (text.includes('null') ? JSON.parse(text, nothing) : JSON.parse(text))

/** Lists inside a reply arrive as lists or as their JSON text. */
export function rowsOf(value: unknown): Row[] {
  if (typeof value !== 'string') return Array.isArray(value) ? value : []
  // Most texts are none, and a failed attempt costs time.
  if (!value.trimStart().startsWith('[')) return []
  try {
    const parsed = readJson(value)
    return Array.isArray(parsed) ? parsed : []
  } catch {
    return []
  }
}

/** The rows of a reply that travels within another or in an extra; a refusal has none. */
export function nestedRows(value: unknown): Row[] {
  const [status, ...rows] = rowsOf(value)
  return status?.RESULT === 'Y' ? rows : []
}

const twoDigits = (number: number) => String(number).padStart(2, '0')
export const dateText = (date: Date) => `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`
export const timeText = (date: Date) => [date.getHours(), date.getMinutes(), date.getSeconds()].map(twoDigits).join(':')
export const today = () => dateText(new Date())
/** Year, month, day, hour and minute of a server's date, whatever separates them and as far as it has them; none of what is no date. */
export function dateFigures(value: unknown) {
  const [, ...figures] = /^(\d{4})\D(\d{1,2})(?:\D(\d{1,2})(?!\d)(?:\D+(\d{1,2}):(\d\d))?)?/.exec(textOf(value).trim()) ?? []
  return figures.filter(Boolean).map((figure) => figure.padStart(2, '0'))
}
/** A server's date as "yyyy-MM-dd", without its time; "" for nothing. */
export function datePart(value: unknown) {
  const figures = dateFigures(value)
  return figures.length > 2 ? figures.slice(0, 3).join('-') : textOf(value).trim().split(/[ T]/)[0]
}
/** A "yyyy-MM-dd" text, with or without a time, as local date. */
export function localDate(text: string) {
  const [year, month, day = 1] = datePart(text).split('-').map(Number)
  return new Date(year, month - 1, day)
}
/** A date moved by some days, as "yyyy-MM-dd". */
export function daysFrom(text: string, days: number) {
  const date = localDate(text)
  date.setDate(date.getDate() + days)
  return dateText(date)
}
export const daysFromToday = (days: number) => daysFrom(today(), days)
/** A date without leading zeros, as some operations get the ones that no user has picked. */
export const unpadded = (date: string) => date.replaceAll('-0', '-')
/** The month of a date, of today unless one is given, as "yyyy-MM". */
export const monthOf = (text = today()) => dateText(localDate(text)).slice(0, 7)
export const monthStart = (text = today()) => `${monthOf(text)}-01`
export const yearStart = (text = today()) => `${localDate(text).getFullYear()}-01-01`
