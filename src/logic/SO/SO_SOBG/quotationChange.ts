/** The rules of a change that is made against a detailed quotation. */
import { amountOf, membersOf } from '../../lines'
import { difference, fixed, numberOf, sum, textOf, type Row } from '../../values'
import { fromMaterial, fromOrder, fromStored, quantityAfter, zeros, type LineRules } from './SOBG'

/** Prices that only pass through the phone. */
const settlement = 'XSJLNBJSJ XSZJNBJSJ JGBJG DLJSJG'

export const quotationLines: LineRules = {
  ordered: (row) => ({
    ...fromOrder(row),
    ...membersOf(row, `${settlement} GQ ZPBZ ZZSL=XQSL BGWLLXID=WLLXID`, 'SOMX_'),
    ...membersOf(row, 'BGWLLXMC=BJWLLX_MC'),
    ...membersOf(row, 'NWJSJ NWJSJG BGNWJSJ=NWJSJG', 'U_SOMX_'),
    XZWLBZ: 'N',
    BGFS: 'B',
  }),
  stored: (row) => ({
    ...fromStored(row),
    ...membersOf(row, `${settlement} GQ ZPBZ NWJSJ NWJSJG BGNWJSJ BGFS BGWLLXID=WLLXID`, 'U_SOBGMX_'),
    ...membersOf(row, 'BGWLLXMC=BJWLLX_MC'),
    ZZSL: String(quantityAfter(fromStored(row))),
    XZWLBZ: 'N',
  }),
  handed: (line) =>
    membersOf(
      line,
      `WLID WLMC WLGG BJSL ZZSL BJDJ BJJE YFHSL YFHBZ XSXJ BGSL BGDJ BGZJE BGJE BGSPJSJG BGSPJSJ
      BGWLLXID BGWLLXMC BZ XH SOXH GQ ZPBZ JGBJG XZWLBZ`,
    ),
  saved: (line) =>
    membersOf(
      line,
      `WLID BGSL BGDJ BGAZSL BGSPJSJG WLLXID=BGWLLXID BZ XH SOXH TC TCWLID GQ ZPBZ
      XSJLNBJSJ XSZJNBJSJ JGBJG NWJSJ NWJSJG BGNWJSJ DLJSJG BGFS`,
    ),
}

/** A material that is chosen by itself is priced at its limit. */
export function quotationMaterial(row: Row, picked: Row, GQ: string): Row {
  const [line, quantity] = fromMaterial(row, picked)
  const price = line.TC === 'Y' ? row.SOBGMX_BGDJ : row.SOBGMX_XSXJ
  const amount = amountOf(quantity, price)
  return {
    ...line,
    ...membersOf(row, `${settlement} BGNWJSJ=BGNWJSJG`, 'SOBGMX_'),
    ...zeros('NWJSJ NWJSJG'),
    BGSL: fixed(quantity, 3),
    ZZSL: fixed(quantity, 3),
    BGDJ: fixed(price, 4),
    BGZJE: amount,
    BGJE: amount,
    BGWLLXID: '',
    BGWLLXMC: '',
    GQ,
    ZPBZ: 'N',
    XZWLBZ: 'Y',
    BGFS: 'X',
  }
}

/** By `OQ00000698` the user enters the final quantity in place of the difference. */
export const entersFinalQuantity = (mode: unknown) => textOf(mode) === '2'

/** The message for the first line that may not be saved. */
export function lineFault(lines: Row[]) {
  for (const { WLID, GQ, BGFS, BGSL } of lines) {
    if (!GQ) return `物料[${WLID}]工期不允许为空！`
    if ((GQ === '1') !== (lines[0].GQ === '1')) return '一期和非一期需要分开变更！'
    if (BGFS === 'X' && !numberOf(BGSL)) return `物料[${WLID}]变更数量不允许为空！`
  }
}

/** What the two thresholds of `OQ00000699` say to the net amount of a change; one that is missing or empty says nothing. */
export function thresholdCheck(lines: Row[], thresholds: unknown): { refusal?: string; question?: string } {
  const [asks, refuses] = textOf(thresholds).split(',')
  const net = sum(lines.map(({ BGZJE, BJJE }) => difference(BGZJE, BJJE)))
  if (refuses && net > numberOf(refuses)) return { refusal: `差额大于${refuses},不允许保存！` }
  return asks && net > numberOf(asks) ? { question: `金额超过${asks},是否保存` } : {}
}
