/*
 * Pins the exact text of `remainder`: 0.3 less 0.1 gives '0.2', without a binary rounding tail.
 */
import { expect, test } from 'vitest'
import { remainder } from './formats'

test.each([
  ['17600.00', '5000', '12600.00'],
  [876, 20, '856'],
  ['0.3', '0.1', '0.2'],
  ['', undefined, '0'],
])('what remains of %j after %j has the decimals of the amounts beside it', (amount, less, rest) =>
  expect(remainder(amount, less)).toBe(rest),
)
