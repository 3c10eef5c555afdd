/** Dates are texts: "yyyy-MM-dd", and with " HH:mm:ss" a time. */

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

/** For demo rows: a time ("HH:mm") some days ago. One that today hasn't reached yet is now, so that what users add comes after it. */
export const timeAgo = (days: number, time: string) => [`${day(-Math.max(0, days))} ${time}:00`, now()].sort()[0]
/** The day of a date or time; some reports send theirs without leading zeros. */
export const dayOf = (value: unknown) =>
  String(value ?? '')
    .trim()
    .replace(/-(\d)\b/g, '-0$1')
    .slice(0, 10)

export const dayLength = 86_400_000
/** Whole days from one date to another, or to today. */
export const daysSince = (date: string, until = day()) => Math.round((Date.parse(until) - Date.parse(date)) / dayLength)
export const daysAfter = (date: string, days: number) => new Date(Date.parse(date) + days * dayLength).toISOString().slice(0, 10)

/** The same day so many months later, or that month's last where it is shorter. */
export function monthsAfter(date: string, months: number) {
  const [year, month, dayOfMonth] = date.split('-').map(Number)
  const [same, last] = [Date.UTC(year, month - 1 + months, dayOfMonth), Date.UTC(year, month + months, 0)]
  return new Date(Math.min(same, last)).toISOString().slice(0, 10)
}
/** This month, moved by some months, as "yyyy-MM". */
export const month = (offset = 0) => monthsAfter(day(), offset).slice(0, 7)
export const thisYear = () => day().slice(0, 4)
