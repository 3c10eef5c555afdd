/** A service receipt's codes and lines: what was sold at the customer's, with the labour on it. */
import { membersOf, type Line } from '../../lines'
import { difference, fixed, numberOf, plain, textOf, type Row } from '../../values'

export const costBearers: Record<string, string> = {
  1: '客户',
  2: '服务部',
  3: '工程部',
  4: '售后部',
  5: '质检调试部',
  6: '计划部',
  7: '财务部',
  8: '设计部',
  9: '其他',
}

export const discounted = (amount: unknown, discount: unknown) => (textOf(amount) ? String(difference(amount, discount)) : '')

const labourAmount = (price: unknown, quantity: unknown) => String(plain(numberOf(price) * numberOf(quantity)))

/** `chosen` are the picker's quantities by material; a package has come apart into its components. */
export function newLine(row: Row, chosen: Row) {
  const packages = textOf(chosen[row.U_CGMB_TCWLID])
  const quantity = packages ? numberOf(packages) * numberOf(row.U_CGMBMX_SL) : numberOf(chosen[row.SOBGMX_WLID])
  const price = numberOf(packages ? row.SOBGMX_BGDJ : row.SOBGMX_XSXJ)
  const [SL, LWJSJG] = [fixed(quantity, 3), textOf(row.SOBGMX_BGNWJSJG)]
  const sale = { SL, XSJG: fixed(price, 4), XSJE: fixed(quantity * price, 4) }
  return { WLID: row.SOBGMX_WLID, WLMC: row.WL_MC, WLGG: row.WL_GG, ...sale, LWJSJG, LWJSJE: labourAmount(LWJSJG, SL) }
}

/** The labour follows a changed quantity. */
export function takeEdited(line: Row, { SL, XSJG, XSJE }: Row) {
  if (numberOf(SL) !== numberOf(line.SL)) line.LWJSJE = labourAmount(line.LWJSJG, SL)
  Object.assign(line, { SL, XSJG, XSJE })
}

const members = 'WLID XH SL XSJG XSJE LWJSJG LWJSJE'
export const storedLine = (row: Row) => ({ ...membersOf(row, members, 'VFHZDMX_'), WLMC: row.WL_MC, WLGG: row.WL_GG }) as Row as Line
export const handedLine = (line: Row) => membersOf(line, 'WLID WLMC WLGG XH SL XSJG XSJE')
export const sentLine = (line: Row) => membersOf(line, members)
