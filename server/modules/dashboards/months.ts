/** This month moved by some months, as "yyyy-MM". */
import { day } from '../../dates'
export function month(offset = 0) {
  const [year, number] = day().split('-').map(Number)
  return new Date(Date.UTC(year, number - 1 + offset)).toISOString().slice(0, 7)
}
export const thisYear = () => day().slice(0, 4)
export const lastDayOf = (of: string) => new Date(Date.UTC(Number(of.slice(0, 4)), Number(of.slice(5)), 0)).toISOString().slice(0, 10)
