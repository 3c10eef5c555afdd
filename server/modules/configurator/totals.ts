import type { Row } from '../../app'
import { money, number, sum } from '../../values'

/** Clients send no totals. Binary noise goes before the rounding, so that half a cent falls as it does on their screens. */
export const totals = (sections: Row[], lines: Row[]) => ({
  BJ_ZMJ: money(sum(sections, 'MJ').toFixed(8)),
  BJ_ZJE: money(sum(lines, ({ XQSL, JG }) => number(XQSL) * number(JG)).toFixed(8)),
})
