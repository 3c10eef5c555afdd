/** The distribution order: lines whose price holds the fees of an installation, and the contacts on site. */
import { amountOf, type Line } from '../../lines'
import { fees, storedAmount } from '../../SO/SO_SO/SO'
import { sum, textOf, type Row } from '../../values'

/** Members and labels of the three contacts. */
export const siteContacts = [1, 2, 3].flatMap((place) => [
  [`XCLXR${place}`, `现场联系人${place}`],
  [`XCLXRDH${place}`, `现场联系方式${place}`],
  [`XCLXRSF${place}`, `现场联系人身份${place}`],
])

const feesOf = (read: (fee: string) => unknown) => Object.fromEntries(fees.map((fee) => [fee, textOf(read(fee))]))

export const keptLine = (row: Row): Line => ({
  XH: textOf(row.SOMX_SOXH),
  WLID: textOf(row.SOMX_WLID),
  WLMC: textOf(row.WL_MC),
  WLGG: textOf(row.WL_GG),
  XQSL: textOf(row.SOMX_XQSL),
  JG: textOf(row.SOMX_JG),
  JGBJG: textOf(row.SOMX_JGBJG),
  JE: storedAmount(row),
  ...feesOf((fee) => row[`SOMX_${fee}`]),
})

/** The reference price is the price without fees, so a new line gives nothing off. */
export function pricedLine(row: Row, quantity: string, installed: boolean): Line {
  const charged = feesOf((fee) => (installed ? row[`SOMX_${fee}`] : '0'))
  const SOMX_JG = installed ? sum([row.SOMX_JG, ...Object.values(charged)]) : row.SOMX_JG
  return { ...keptLine({ ...row, SOMX_XQSL: quantity, SOMX_JG, SOMX_JE: '', SOMX_JGBJG: row.SOMX_JG }), ...charged }
}

export const takeLine = (line: Line, { XQSL, JG }: Row) => Object.assign(line, { XQSL, JG, JE: amountOf(XQSL, JG) })
export const savedLine = (SOID: string, { XH, ...members }: Line) => ({ SOID, SOXH: XH, ...members })
