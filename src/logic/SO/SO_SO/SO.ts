/** The sales order: pricing of picked materials, what a user may see of a line, and how lines travel. */
import type { Line } from '../../lines'
import { fixed, lists, numberOf, textOf, type Row } from '../../values'

/** Parameters that come with an order and shape what its screens show. */
export interface OrderRights {
  /** Line fields hidden from the user, as a comma list. */
  OQ00000064: string
  /** "N" hides the price limit. */
  OQ00000141: string
  /** "Y" shows the latest purchase price. */
  ZWTU013: string
}
export const rightsOf = (row: Row): OrderRights => ({
  OQ00000064: textOf(row.OQ00000064),
  OQ00000141: textOf(row.OQ00000141, 'Y'),
  ZWTU013: textOf(row.ZWTU013, 'N'),
})

/** A line's value as the user may see it: 0 where it is hidden. */
export function visible(rights: OrderRights, field: string, value: unknown) {
  const hidden =
    lists(rights.OQ00000064, field) ||
    (field === 'SOMX_XSXJ' && rights.OQ00000141 === 'N') ||
    (field === 'SOMX_YSCB' && rights.ZWTU013 !== 'Y')
  return hidden ? '0' : textOf(value)
}

export const yesNo = (flag: unknown) => (flag === 'Y' ? '是' : '否')
export const amountOf = (quantity: unknown, price: unknown) => fixed(numberOf(quantity) * numberOf(price), 2)
export const priceOf = (amount: unknown, quantity: unknown) => fixed(numberOf(quantity) ? numberOf(amount) / numberOf(quantity) : 0, 4)

/** Lines from the server's priced rows and the picked quantities; a package's members share its quantity. */
export function priceLines(priced: Row[], quantities: Record<string, string>, rights: OrderRights): Row[] {
  return priced.map((row) => {
    const packages = quantities[row.SOMX_TCWLID]
    const quantity = packages === undefined ? numberOf(quantities[row.SOMX_WLID]) : numberOf(packages) * numberOf(row.SOMX_XQSL)
    const amount = packages === undefined ? numberOf(row.SOMX_JG) * quantity : numberOf(packages) * numberOf(row.SOMX_JE)
    const price = packages === undefined ? numberOf(row.SOMX_JG) : quantity ? amount / quantity : 0
    return {
      WLID: row.SOMX_WLID,
      WLMC: textOf(row.WL_MC),
      WLGG: textOf(row.WL_GG),
      XSSL: fixed(quantity, 3),
      XSJG: fixed(price, 4),
      XSJE: fixed(amount, 2),
      KMSL: textOf(row.SOMX_KMSL),
      KYKCSL: textOf(row.SOMX_KYKCSL),
      JGBJG: textOf(row.SOMX_JGBJG),
      XSXJ: rights.OQ00000141 === 'N' ? '0' : textOf(row.SOMX_XSXJ),
      YSCB: textOf(row.SOMX_YSCB),
      TC: textOf(row.SOMX_TC),
      TCWLID: textOf(row.SOMX_TCWLID),
      ZPBZ: 'N',
      MDZT: 'N',
      ZBQ: textOf(row.ZBQ),
    }
  })
}

/** A stored line as the editor keeps it. */
export const storedLine =
  (rights: OrderRights) =>
  (row: Row): Line => ({
    XH: textOf(row.SOMX_SOXH),
    WLID: textOf(row.SOMX_WLID),
    WLMC: textOf(row.WL_MC),
    WLGG: textOf(row.WL_GG),
    XSSL: textOf(row.SOMX_XQSL),
    XSJG: textOf(row.SOMX_JG),
    XSJE: textOf(row.SOMX_JE),
    KMSL: textOf(row.U_SOMX_KMSL),
    KYKCSL: textOf(row.SOMX_KYKCSL),
    JGBJG: textOf(row.SOMX_JGBJG),
    XSXJ: rights.OQ00000141 === 'N' ? '0' : textOf(row.U_SOMX_XSXJ),
    YSCB: textOf(row.SOMX_YSCB),
    TC: textOf(row.SOMX_TC),
    TCWLID: textOf(row.SOMX_TCWLID),
    ZPBZ: textOf(row.SOMX_ZPBZ),
    MDZT: textOf(row.SOMX_MDZT),
    ZBQ: textOf(row.SOMX_ZBQ),
  })

export const savedLine = ({ WLID, XSSL, XSJG, XH, TC, TCWLID, ZPBZ, MDZT, ZBQ }: Line) => ({
  WLID,
  XQSL: XSSL,
  JG: XSJG,
  SOXH: XH,
  TC,
  TCWLID,
  ZPBZ,
  MDZT,
  ZBQ,
})
export const handedLine = ({ WLID, WLMC, WLGG, XSSL, XSJG, XSJE, KMSL, KYKCSL, JGBJG, XSXJ, XH, ZPBZ, MDZT, ZBQ }: Line) => ({
  WLID,
  WLMC,
  WLGG,
  XSSL,
  XSJG,
  XSJE,
  KMSL,
  KYKCSL,
  JGBJG,
  XSXJ,
  XH,
  ZPBZ,
  MDZT,
  ZBQ,
})
/** What the line editor gives back; the amount follows from quantity and price. */
export function takeLine(line: Line, { XSSL, XSJG, ZPBZ, MDZT, ZBQ }: Row) {
  Object.assign(line, { XSSL, XSJG, ZPBZ, MDZT, ZBQ, XSJE: amountOf(XSSL, XSJG) })
}
