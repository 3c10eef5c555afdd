/** Vehicles invoiced within a range of dates and today: by brand, then by store and by model. */
import { monthStart, today, type Row } from '@/logic/values'
import { defineReport, defineReportFrame, type Level, type Page } from '@/kit'
import { date, measure, total } from './parts'

/**
 * Counts invoiced vehicles in a range of dates, with today's sales beside them. `volumes` gives
 * the levels with a range their common part, together with a function that tells which range is in
 * force. The line above the rows and the links downwards both use that function, so the page below
 * starts with the range shown here. Lower levels get theirs through `below`, from `xDATES` and
 * `xDATEE`.
 */
const soldToday = measure('今日销售量', 'RSL')

/** `handed` is the range of the level above. It goes with every request, and counts until the level's own query has run. */
function volumes(firstLabel: string, first: string, last: string, handed?: Row) {
  // Each end falls back on its own. The first request of a lower level has both fields empty, so
  // the range handed down is reported; once a start has been asked for, it replaces `first`.
  const range = (asked: Row) => ({ sDATES: asked.FPRQS || first, sDATEE: asked.FPRQE || last })
  // On the top level `handed` is undefined, and so are `first` and `members`: the fields' own
  // values are sent from the start.
  const level: Omit<Level, 'operation' | 'heading'> = {
    size: 15,
    query: [date('FPRQS', firstLabel, first), date('FPRQE', '开票日期（止）', last)],
    first: handed && { FPRQS: '', FPRQE: '' },
    members: handed && { ...handed, DATES: first, DATEE: last },
    checks: [
      ['FPRQS', '开票日期（起）不允许为空，请选择'],
      ['FPRQE', '开票日期（止）不允许为空，请选择'],
    ],
    // Relies on the order of the keys in `range`. With `sDATEE` written first, the line would show
    // the end before the start.
    line: (asked) => `当前查询日期：${Object.values(range(asked)).join('~')}`,
    facts: [measure('销售总量', 'YSL'), soldToday],
  }
  // `range` is returned beside the level because `next` is written by the callers. Levels that
  // lead no further take `level` alone.
  return { level, range }
}
/**
 * A `store` adds its id to the members, next to the brand's, and narrows the level to both.
 */
const below = ({ extra }: Page, store?: Row) => volumes('开票日期', extra('xDATES'), extra('xDATEE'), { ...store, PIID: extra('xPIID') })

export const salesVolume = {
  top: defineReportFrame({ title: '品牌销售量', hands: 'sDATES' }),
  brands: defineReport(({ extra }) => {
    // A start date handed to the top page wins over the first of this month, but the end is today
    // in either case.
    const { level, range } = volumes('开票日期（起）', extra('xDATES', monthStart()), today())
    return {
      ...level,
      operation: 'CAR_PPXSL_RUN',
      totals: [
        ['销售总量', total('YSL')],
        ['今日销售总量', total('RSL')],
      ],
      heading: 'PL_MC',
      // Spreading the range adds `sDATES` and `sDATEE`, the names the brand's frame hands on.
      next: (row, asked) => ['xstjrbview', { sPIID: row.PL_PIID, sPPMC: row.PL_MC, ...range(asked) }],
    }
  }),

  brand: defineReportFrame({
    named: 'sPPMC',
    title: '销售量',
    hands: 'sPIID sDATES sDATEE',
    tabs: { xstjrbview_sub_mdxsl: '门店销售量', xstjrbview_sub_cxxsl: '车型销售量' },
  }),
  stores: defineReport((page) => {
    const { level, range } = below(page)
    return {
      ...level,
      operation: 'CAR_MDXSL_RUN',
      heading: 'KJDW_JC',
      next: (row, asked) => ['xstjrbedit', { sKJDWID: row.SO_KJDWID, sPIID: page.extra('xPIID'), sKJDWJC: row.KJDW_JC, ...range(asked) }],
    }
  }),
  models: defineReport((page) => ({ ...below(page).level, operation: 'CAR_PPCXXSL_RUN', heading: 'PL_MC' })),
  storesThisMonth: defineReport(({ extra }) => ({
    operation: 'CAR_MDXSL_RUN',
    size: 15,
    members: { PIID: extra('xPIID') },
    heading: 'KJDW_JC',
    facts: [measure('本月销售量', 'YSL'), soldToday],
    next: (row) => ['xstjrbedit', { sKJDWID: row.SO_KJDWID, sKJDWJC: row.KJDW_JC }],
  })),

  store: defineReportFrame({ named: 'sKJDWJC', title: '销售量', hands: 'sKJDWID sPIID sDATES sDATEE' }),
  modelsOfStore: defineReport((page) => ({
    ...below(page, { KJDWID: page.extra('xKJDWID') }).level,
    operation: 'CAR_CXXSL_RUN',
    heading: 'PL_MC',
  })),
}
