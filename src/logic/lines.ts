import { fixed, numberOf, type Row } from './values'

/** A document's line; its number stays its own while an editor is open. */
export interface Line extends Row {
  XH: string
}

/** Amounts keep 2 decimals, prices 4; without a quantity there is no price. */
export const amountOf = (quantity: unknown, price: unknown) => fixed(numberOf(quantity) * numberOf(price), 2)
export const priceOf = (amount: unknown, quantity: unknown) => fixed(numberOf(quantity) ? numberOf(amount) / numberOf(quantity) : 0, 4)
