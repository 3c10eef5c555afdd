/** How a record's column is shown, as the value of a fact: `['金额', yuan('SO_ZJE')]`. */
import { difference, fixed, formatCurrency, textOf, toThousands, yesNo, type Row } from './values'

export const grouped = (column: string) => (row: Row) => toThousands(row[column])
export const currency = (column: string) => (row: Row) => formatCurrency(row[column])
export const yuan = (column: string) => (row: Row) => `${toThousands(row[column])}元`
export const rate = (column: string) => (row: Row) => `${textOf(row[column])}%`
export const flag = (column: string) => (row: Row) => yesNo(row[column])
/** What remains of an amount, with as many decimals as the amounts beside it. */
export function remainder(amount: unknown, less: unknown) {
  const decimals = [amount, less].map((term) => textOf(term).split('.')[1]?.length ?? 0)
  return fixed(difference(amount, less), Math.max(...decimals))
}
const captionOf = (captions: Record<string, string>, code: string) => (Object.hasOwn(captions, code) ? captions[code] : undefined)
/** A code by its caption; an unknown one shows nothing. */
export const coded = (column: string, captions: Record<string, string>) => (row: Row) => captionOf(captions, row[column])
/** A code by its caption; an unknown one stands for itself. */
export const named = (column: string, captions: Record<string, string>) => (row: Row) =>
  captionOf(captions, row[column]) ?? textOf(row[column])

/** A headline such as "物料编码：M01". */
export const captioned = (caption: string, column: string) => (row: Row) => `${caption}：${textOf(row[column])}`
/** Some columns of a row as one headline; empty ones are left out. */
export const joined =
  (...columns: string[]) =>
  (row: Row) =>
    columns.flatMap((column) => textOf(row[column]) || []).join('-')
