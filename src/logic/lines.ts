import { numberOf, onPaper, textOf, type Row } from './values'

/** A document's line; its number stays its own while an editor is open. */
export interface Line extends Row {
  XH: string
}

/** Numbers a document's lines on from `start`; those of deleted lines are not given again. */
export function lineNumbers(start = 1) {
  let highest = start
  return {
    /** Stored lines with their numbers; one without a number, or with another line's, gets a free one. */
    kept(stored: Row[]): Line[] {
      highest = Math.max(highest, ...stored.map(({ XH }) => numberOf(XH)))
      const taken = new Set([''])
      return stored.map((line) => {
        const XH = taken.has(textOf(line.XH)) ? String(++highest) : textOf(line.XH)
        taken.add(XH)
        return { ...line, XH }
      })
    },
    next: (line: Row): Line => ({ ...line, XH: String(++highest) }),
  }
}

/** The named members of a line as texts, in this order; a stored row has them behind its table's prefix. "MEMBER=COLUMN" renames. */
export function membersOf(line: Row, names: string, prefix = ''): Row {
  const pairs = names.split(/\s+/).map((name) => name.split('='))
  return Object.fromEntries(pairs.map(([member, column = member]) => [member, textOf(line[prefix + column])]))
}

/** Lines as they travel; none are the empty text. */
export function linesText(lines: (Row | false)[]) {
  const sent = lines.filter(Boolean)
  return sent.length ? JSON.stringify(sent) : ''
}

/** Amounts keep 2 decimals, prices 4; without a quantity there is no price. */
export const amountOf = (quantity: unknown, price: unknown) => onPaper(numberOf(quantity) * numberOf(price), 2)
export const priceOf = (amount: unknown, quantity: unknown) => onPaper(numberOf(quantity) ? numberOf(amount) / numberOf(quantity) : 0, 4)
