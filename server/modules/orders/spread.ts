import { refuse, type Row } from '../../app'
import { isNumber, money, number, sum } from '../../values'

/** Makes the order's total the quoted amount, by changing the lines of the chosen kinds in proportion to the basis. */
export function spread(lines: [stored: Row, shown: Row][], { JE, YJ, WLZL, QZ, QWFS }: Row) {
  if (!isNumber(JE)) refuse('报价金额必须是数字！')
  const chosen = lines.filter(([, { U_WL_WLZL }]) => String(WLZL).split(',').includes(U_WL_WLZL))
  const others = sum(lines, (line) => !chosen.includes(line) && line[0].SOMX_JE)
  const basis = ([stored, { SOMX_JGBJG, SOMX_YSCB }]: [Row, Row]) =>
    number(stored.SOMX_XQSL) * number(YJ === '1' ? SOMX_JGBJG : YJ === '2' ? SOMX_YSCB : stored.SOMX_JG)
  const round = (value: number) =>
    QZ !== 'Y' ? Number(value.toFixed(2)) : QWFS === '2' ? Math.trunc(Number(value.toFixed(4))) : Math.round(value)

  let amount = number(JE) - others
  let weight = sum(chosen, basis)
  if (!weight || amount < 0) refuse('报价金额无法分摊到所选物料！')
  for (const line of chosen.filter(basis)) {
    const [stored] = line
    // Each line takes its share of what is left, so that no cent is lost to rounding.
    const share = round((amount * basis(line)) / weight)
    amount -= share
    weight -= basis(line)
    Object.assign(stored, { SOMX_JE: money(share), SOMX_JG: (share / number(stored.SOMX_XQSL)).toFixed(4) })
  }
}
