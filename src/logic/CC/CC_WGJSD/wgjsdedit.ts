/** The lines of a completion settlement: from the stored one, from a quotation or from a service receipt, and as they are sent. */
import { amountOf, membersOf, type Line } from '../../lines'
import { phases } from '../../SO/phases'
import { fixed, sum, textOf, type Row } from '../../values'

export const stateName = (state: unknown) => (state === 'Y' ? '已结算' : '未结算')
export const periodName = (code: unknown) => phases[textOf(code)] ?? textOf(code)

export const dueAmount = ({ YJSSL, JSJG }: Row) => amountOf(YJSSL, JSJG)
export const actualAmount = ({ SJSSL, JSJG }: Row) => amountOf(SJSSL, JSJG)
/** The sum of the rounded amounts; nothing without lines. */
export const total = (lines: Row[], amount: (line: Row) => string) => (lines.length ? fixed(sum(lines.map(amount)), 2) : '')

const named = ({ WL_MC, WL_GG }: Row) => ({ WLMC: textOf(WL_MC), WLGG: textOf(WL_GG) })
const quantities = (quantity: unknown) => ({ DDSL: quantity, YJSSL: quantity, SJSSL: quantity })

export const storedLine = (row: Row): Line => ({
  XH: row.VFJSDMX_XH,
  WLID: row.VFJSDMX_WLID,
  ...named(row),
  JSJG: row.VFJSDMX_JSJG,
  DDSL: row.VFJSDMX_DDSL,
  YJSSL: row.VFJSDMX_YJSSL,
  SJSSL: row.VFJSDMX_SJSSL,
  GQ: row.VFJSDMX_GQ,
  BZ: row.VFJSDMX_BZ,
})
export const quotedLine = (row: Row) => ({
  WLID: row.SOMX_WLID,
  ...named(row),
  JSJG: row.U_SOMX_NWJSJG,
  ...quantities(row.SOMX_XQSL),
  GQ: row.SOMX_GQ,
})
export const receiptLine = (row: Row) => ({ WLID: row.VFHZDMX_WLID, ...named(row), JSJG: row.VFHZDMX_XSJG, ...quantities(row.VFHZDMX_SL) })

export const handedLine = (line: Row) => membersOf(line, 'XH WLID WLMC WLGG YJSSL GQ BZ')
export const sentLine = (JSDID: string, line: Row) => ({ JSDID, ...membersOf(line, 'XH WLID WLMC JSJG DDSL YJSSL SJSSL GQ BZ') })
