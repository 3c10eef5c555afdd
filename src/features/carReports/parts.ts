/** What the car reports' levels are made of: query fields, figures and totals. */
import { formatCurrency, monthOf, monthStart, numberOf, percentOf, sum, today, type Row } from '@/logic/values'
import { where } from '@/logic/conditions'
import type { Fact, Field, Level, Page } from '@/kit'

export const month = (name: string, label: string, value = ''): Field => ({ name, label, kind: 'month', value, stays: true })
/** A date that starts empty may be emptied again. */
export const date = (name: string, label: string, value = ''): Field => ({ name, label, kind: 'date', value, stays: !!value })
export const typed = (name: string, label: string): Field => ({ name, label, untrimmed: true })

export const months = (first = monthOf(), last = monthOf()) => [month('YFS', '月份（起）', first), month('YFE', '月份（止）', last)]
export const handedMonths = ({ extra }: Page) => months(extra('xYFS'), extra('xYFE'))
export const monthsDown = ({ YFS, YFE }: Row) => ({ sYFS: YFS, sYFE: YFE })

/** The members `name` + "S" and "E", from the first of this month until today. */
export const monthSoFar = (name: string, first: string, last: string) => [
  date(`${name}S`, first, monthStart()),
  date(`${name}E`, last, today()),
]
/** The members `name` + "S" and "E" as a filter, empty unless the page has received them. */
export const dates = (name: string, label: string, page?: Page) => [
  date(`${name}S`, `${label}(起)`, page?.extra(`x${name}S`)),
  date(`${name}E`, `${label}(止)`, page?.extra(`x${name}E`)),
]

export const permittedStores = (name: string, label: string): Field => ({
  name,
  label,
  pick: ['html/car/pub/SelKJDW', { sWHERE: where({ KJDW_KJDWID: 'ZWTU026' }) }],
})
/** A store that was handed down holds, and there is none to choose. */
export function storesUnlessHanded(label: string, { extra }: Page): Field {
  const store = extra('xKJDWID')
  return { name: 'KJDWID', label, value: store, hidden: !!store, pick: ['html/car/pub/SelKJDW', { sKJDWID: store }] }
}
export const modelsOf = (label: string, sPIID: string): Field => ({
  name: 'CLXX',
  label,
  pick: () => (sPIID ? ['html/car/pub/SelCLXX', { sPIID }] : undefined),
})

/** A measure stands out among a row's facts. */
export const measure = (caption: string, value: Fact[1]): Fact => [caption, value, 'red']

export const whole = (value: unknown) => Math.trunc(numberOf(value))
/** The sum of a row's members, each without its fraction. */
export const added =
  (...members: string[]) =>
  (row: Row) =>
    sum(members.map((member) => whole(row[member])))
/** The sum of these members over all rows, each without its fraction. */
export const total =
  (...members: string[]) =>
  (rows: Row[]) =>
    sum(rows.map(added(...members)))
export const currencyTotal = (member: string) => (rows: Row[]) => formatCurrency(total(member)(rows))

/** Gives each row its `share` of the level's total. */
export const withShares =
  (member: string, totalOf = total(member)): Level['rows'] =>
  (rows) => {
    const all = totalOf(rows)
    return rows.map((row) => ({ ...row, share: `${percentOf(row[member], all).toFixed(1)}%` }))
  }

/** The repair type that insurers pay for. */
export const isInsured = (row: Row) => Number(row.WXLX_LXID) === 3
