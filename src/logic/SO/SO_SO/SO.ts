/** The sales order: pricing of picked materials, what a user may see of a line, and how lines travel. */
import { amountOf, priceOf, type Line } from '../../lines'
import { difference, fixed, listHolds, numberOf, plain, sum, textOf, type Row } from '../../values'

/** Parameters that come with an order and shape what its screens show. */
export interface OrderRights {
  /** Line fields hidden from the user, as a comma list. */
  OQ00000064: string
  /** "N" hides the price limit. */
  OQ00000141: string
  /** "Y" shows the latest purchase price. */
  ZWTU013: string
}
/** Two of them keep what was `known` where a reply leaves them empty. */
export const rightsOf = (row: Row, known?: OrderRights): OrderRights => ({
  OQ00000064: textOf(row.OQ00000064),
  OQ00000141: textOf(row.OQ00000141, known?.OQ00000141 ?? 'Y'),
  ZWTU013: textOf(row.ZWTU013, known?.ZWTU013 ?? 'N'),
})

/** A line's value as the user may see it: 0 where it is hidden. */
export function visible(rights: OrderRights, field: string, value: unknown) {
  const hidden =
    listHolds(rights.OQ00000064, field) ||
    (field === 'SOMX_XSXJ' && rights.OQ00000141 === 'N') ||
    (field === 'SOMX_YSCB' && rights.ZWTU013 !== 'Y')
  return hidden ? '0' : textOf(value)
}

/** A stored amount stands until its line is edited: after an allocation it is a fen or more off quantity × price. */
export const storedAmount = ({ SOMX_JE, SOMX_XQSL, SOMX_JG }: Row) => (numberOf(SOMX_JE) ? fixed(SOMX_JE, 2) : amountOf(SOMX_XQSL, SOMX_JG))

/** A line as the editor keeps it. Stored and freshly priced rows spell three of their columns differently. */
export const keptLine = (row: Row, rights: OrderRights): Line => ({
  XH: textOf(row.SOMX_SOXH),
  WLID: textOf(row.SOMX_WLID),
  WLMC: textOf(row.WL_MC),
  WLGG: textOf(row.WL_GG),
  XSSL: textOf(row.SOMX_XQSL),
  XSJG: textOf(row.SOMX_JG),
  XSJE: textOf(row.SOMX_JE),
  KMSL: textOf(row.U_SOMX_KMSL ?? row.SOMX_KMSL),
  KYKCSL: textOf(row.SOMX_KYKCSL),
  JGBJG: textOf(row.SOMX_JGBJG),
  XSXJ: rights.OQ00000141 === 'N' ? '0' : textOf(row.U_SOMX_XSXJ ?? row.SOMX_XSXJ),
  YSCB: textOf(row.SOMX_YSCB),
  TC: textOf(row.SOMX_TC),
  TCWLID: textOf(row.SOMX_TCWLID),
  ZPBZ: textOf(row.SOMX_ZPBZ, 'N'),
  MDZT: textOf(row.SOMX_MDZT, 'N'),
  ZBQ: textOf(row.SOMX_ZBQ ?? row.ZBQ),
})

/** A new line from the server's priced row and the picked quantities; a package's members share its quantity. */
export function pricedLine(row: Row, quantities: Record<string, string>, rights: OrderRights): Line {
  const packages = quantities[row.SOMX_TCWLID]
  const single = packages === undefined
  const quantity = single ? numberOf(quantities[row.SOMX_WLID]) : numberOf(packages) * numberOf(row.SOMX_XQSL)
  const [XSJG, XSJE] = single
    ? [fixed(row.SOMX_JG, 4), amountOf(quantity, row.SOMX_JG)]
    : [priceOf(numberOf(packages) * numberOf(row.SOMX_JE), quantity), amountOf(packages, row.SOMX_JE)]
  return { ...keptLine(row, rights), XSSL: fixed(quantity, 3), XSJG, XSJE, ZPBZ: 'N', MDZT: 'N' }
}

export function savedLine({ WLID, XSSL, XSJG, XH, TC, TCWLID, ZPBZ, MDZT, ZBQ }: Line) {
  return { WLID, XQSL: XSSL, JG: XSJG, SOXH: XH, TC, TCWLID, ZPBZ, MDZT, ZBQ }
}

/** What the line editor gives back; the amount follows from quantity and price. */
export function takeLine(line: Line, { XSSL, XSJG, ZPBZ, MDZT, ZBQ }: Row) {
  Object.assign(line, { XSSL, XSJG, ZPBZ, MDZT, ZBQ, XSJE: amountOf(XSSL, XSJG) })
}

/** What installing one unit adds to its price. */
export const fees = ['JJF', 'CLF', 'RGF', 'YF', 'SHFY']

/** What a line gives off its reference price with the fees; `of` reads a value by its short name. */
export const lineDiscount = (of: (name: string) => unknown) =>
  plain(difference(sum(['JGBJG', ...fees].map(of)), of('JG')) * numberOf(of('XQSL')))
