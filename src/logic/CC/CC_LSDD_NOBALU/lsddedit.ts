/** The retail order: which of its customer's details are required, and the money that is taken with it. */
import type { Line } from '../../lines'
import { difference, fixed, sum, textOf, today, type Row } from '../../values'

/** `OQ00000748` by position from 1: phone, address, region. What it doesn't name is required. */
export const isRequired = (OQ00000748: unknown, position: number) => (textOf(OQ00000748)[position - 1] ?? 'Y') === 'Y'

export const keptReceipt = (row: Row): Line => ({
  XH: textOf(row.SOSKMX_SKXH),
  ...Object.fromEntries(['FL', 'JSFS', 'YHZH', 'PJH', 'SKJE', 'SXF', 'BZ'].map((name) => [name, textOf(row[`SOSKMX_${name}`])])),
  JSFSMC: textOf(row.XSSKLX_SKLXMC),
  SKRQ: textOf(row.SKRQ),
  YHZHMC: textOf(row.XM_MC),
})

/** A new receipt proposes what is still open of the order, gifts included. */
export function newReceipt(lines: Line[], receipts: Line[]): Row {
  const open = difference(sum(lines.map(({ XSJE }) => XSJE)), sum(receipts.map(({ SKJE }) => SKJE)))
  return { FL: 'S', SKRQ: today(), SKJE: fixed(open, 2) }
}

export const savedReceipt = ({ XH, FL, JSFS, SKRQ, YHZH, PJH, SKJE, SXF, BZ }: Line) => ({
  SKXH: XH,
  FL,
  JSFS,
  SKRQ,
  YHZH,
  PJH,
  SKJE,
  SXF,
  BZ,
})
