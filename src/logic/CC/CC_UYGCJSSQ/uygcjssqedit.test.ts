/*
 * Checks how a settlement line's amounts round, how workers share them, and which lines a new
 * price or the quotation's picker touches.
 */
import { expect, test } from 'vitest'
import { importedLines, lineAmounts, reprice, sharedOut } from './uygcjssqedit'

// The second amount is a share of the rounded first: 0.25 × 0.5 gives 0.13, and half of that 0.07,
// where the unrounded 0.125 would give 0.06. Halves such as 0.575 must round up despite their
// binary form.
test.each([
  ['35.5', '3', '50', '106.50', '53.25'],
  ['0.25', '0.5', '100', '0.13', '0.13'],
  ['0.25', '0.5', '50', '0.13', '0.07'],
  ['35.55', '1', '50', '35.55', '17.78'],
  ['1.15', '1', '50', '1.15', '0.58'],
  ['12', '2', '', '24.00', '0.00'],
])('price %s, quantity %s and ratio "%s" give %s and %s', (JSJG, BCSL, JSBL, JSJE, BCJE) => {
  expect(lineAmounts({ JSJG, BCSL, JSBL })).toEqual({ JSJE, BCJE })
})

test.each([
  [[['106.50', '53.25']], [106.5, 53.25], ['31.95', '21.30']],
  [
    [
      ['0.10', '0.10'],
      ['0.20', '0.20'],
    ],
    [0.3, 0.3],
    ['0.18', '0.12'],
  ],
  [[], [0, 0], ['0.00', '0.00']],
])('the amounts %j are shared 60 to 40', (amounts, [JSJG, JSJE], parts) => {
  // Names shift here: a share's `JSJG` sums the lines' `JSJE`, and its `JSJE` sums their `BCJE`.
  const shares = sharedOut(
    [{ RYJSBL: '60' }, { RYJSBL: '40' }],
    amounts.map(([JSJE, BCJE]) => ({ JSJE, BCJE })),
  )
  expect(shares).toMatchObject(parts.map((RYJSJE) => ({ JSJG, JSJE, RYJSJE })))
})

test('new prices reach the lines that the table knows, each at its own ratio', () => {
  const lines = ['A', 'B'].map((WLID) => ({ WLID, BCSL: '2', JSBL: '25', JSJG: '1', JSJE: '2.00', BCJE: '0.50' }))
  // Material A is listed twice, and the first row wins: 2 × 12 at 25% gives 6.00.
  const table = ['12', '99'].map((GCJSJGMX_JGGYJSJ) => ({ GCJSJGMX_WLID: 'A', GCJSJGMX_BZGYJSJ: '10', GCJSJGMX_JGGYJSJ }))
  reprice(lines, table, 'JGGY')
  expect(lines).toMatchObject([
    { JSJG: '12', BCJE: '6.00' },
    { JSJG: '1', BCJE: '0.50' },
  ])
})

test('only lines from the quotation are kept out of its picker', () => {
  expect(importedLines([{ SOXH: '3' }, { SOXH: '-1' }, {}, { SOXH: '2' }])).toBe('3,2')
})
