/** The lines of a task's parts order. A price includes labour (`RGF`) and freight (`YF`); amounts keep all their decimals. */
import type { Line } from '../../lines'
import { difference, numberOf, plain, sum, textOf, type Row } from '../../values'

export const amountOf = ({ JG, XQSL }: Row) => String(plain(numberOf(JG) * numberOf(XQSL)))
/** How far the amount lies below that at the reference price `FXJG`. */
export const discountOf = ({ FXJG, RGF, YF, XQSL, JE }: Row) => String(difference(plain(sum([FXJG, RGF, YF]) * numberOf(XQSL)), JE))

function part(row: Row, figures: Row) {
  const line = {
    WLID: row.SOMX_WLID,
    WLXX: `${textOf(row.WL_MC)}_${textOf(row.WL_GG)}`,
    PP: row.U_PPWH_NAME,
    RGF: row.SOMX_RGF,
    YF: row.SOMX_YF,
    ...figures,
  }
  return { ...line, YHJE: discountOf(line) }
}

export const storedPart = (row: Row): Line => ({
  ...part(row, { XQSL: row.SOMX_XQSL, JG: row.SOMX_JG, JE: row.SOMX_JE, FXJG: row.SOMX_FXJG }),
  XH: textOf(row.SOMX_SOXH),
})

export function pricedPart(row: Row, quantity: unknown) {
  const figures = { XQSL: numberOf(quantity), JG: sum([row.SOMX_JG, row.SOMX_RGF, row.SOMX_YF]) }
  return part(row, { ...figures, JE: amountOf(figures), FXJG: row.SOMX_JGBJG })
}

export function sentPart({ WLID, FXJG, RGF, YF, XH, ...typed }: Line, SOID: string) {
  const [JG, JE, XQSL] = [typed.JG, typed.JE, typed.XQSL].map((text) => String(numberOf(text)))
  return { WLID, JG, JE, XQSL, FXJG, RGF, YF, SOID, SOXH: XH }
}
