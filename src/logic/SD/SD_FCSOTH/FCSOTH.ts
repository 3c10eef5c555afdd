/** A delivery note's lines as its editors keep them, and the two shapes in which a whole note arrives. */
import { membersOf, type Line } from '../../lines'
import { fixed, nestedRows, numberOf, rowsOf, textOf, type Row } from '../../values'

/** Element 1 of a view is the head with a plain list of lines, or it holds both as replies of their own. */
export const headOf = (holder: Row): Row | undefined => ('SOTH' in holder ? nestedRows(holder.SOTH)[0] : holder)
export const linesOf = (holder: Row = {}, table = 'SOTHMX') => ('SOTH' in holder ? nestedRows(holder[table]) : rowsOf(holder[table]))

export const storedLine = (row: Row, table = 'SOTHMX'): Line => ({
  WLID: textOf(row[`${table}_WLID`]),
  WLMC: textOf(row.WL_MC),
  WLGG: textOf(row.WL_GG),
  KCSL: textOf(row[`${table}_KCSL`] ?? row.U_SOTHMX_KCSL),
  ...membersOf(row, 'JLDW KLYSL YFSL SFSL YBHSJG BZ', `${table}_`),
  XH: textOf(row[`${table}_THDXH`]),
})

/** A looked-up material with the picker's quantities. The look-up's `YFSL` is what may be drawn, not what is due. */
export function pickedLine(row: Row, picked: Row): Row {
  const packages = picked[row.TCWLID]
  return {
    WLID: textOf(row.WL_WLID),
    WLMC: textOf(row.WL_MC),
    WLGG: textOf(row.WL_GG),
    KCSL: textOf(row.KCSL),
    KLYSL: textOf(row.YFSL),
    YFSL: fixed(packages === undefined ? picked[row.WL_WLID] : numberOf(packages) * numberOf(row.XQSL), 3),
    SFSL: '0',
    YBHSJG: textOf(row.WLXSJG_AZFXJG),
    BZ: textOf(row.BZ),
  }
}

/** The client's edition counts a material in its second unit where it has one. The look-up and the picker speak of the first. */
export function countedIn(row: Row, line: Row) {
  const factor = textOf(row.WL_FJLDW) && numberOf(row.WL_HSXS)
  const counted = (quantity: unknown) => fixed(numberOf(quantity) * (factor || 1), 3)
  return {
    JLDW: textOf(factor ? row.WL_FJLDW : row.WL_JLDW),
    KCSL: factor ? counted(row.KCSL) : textOf(row.KCSL),
    KLYSL: counted(row.YFSL),
    YFSL: counted(line.YFSL),
  }
}

/** A line of which nothing is due stays on the screen and isn't saved. */
export const savedLine = ({ WLID, YFSL, BZ, YBHSJG, XH }: Line, priced = false) =>
  Number(YFSL) !== 0 && { WLID, YFSL, BZ, ...(priced && { YBHSJG }), THDXH: XH }
