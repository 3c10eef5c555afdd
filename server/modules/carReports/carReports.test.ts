/*
 * Checks the car reports against one another rather than against fixed numbers. The main test
 * walks down a chain of operations: each row of a level supplies the key members for the next
 * call, and the figures of the rows that come back must add up to that row. The smaller tests
 * after it cover month bounds, competing date ranges, missing keys and callers without the report.
 * They all share one application, created once for the file.
 */
import { expect, test } from 'vitest'
import type { Row } from '../../app'
import { createApplication } from '../../create'
import { day } from '../../dates'
import { sum } from '../../values'

const app = createApplication()
const run = (name: string, members: Row = {}, user = 'CAR') =>
  app.run(`CAR_${name}`, members, { user: app.user(user), clientId: '', files: [] })
/**
 * The two days lie 65 days apart, so their months differ whatever today is. The reversed period
 * further down depends on that.
 */
const [first, last] = [day(-70), day(-5)]
const months = { YFS: first.slice(0, 7), YFE: last.slice(0, 7) }

/** An operation, the members that it takes from the row above, and the rows above that lead to it. */
type Step = [operation: string, keys: Record<string, string>, leads?: (row: Row) => boolean]
const brand = { PIID: 'PL_PIID' }
const store = { KJDWID: 'KJDW_KJDWID' }
/**
 * Only rows of this kind are followed into the insurers' level; the others are skipped there and
 * need not add up.
 */
const insured = (row: Row) => row.WXLX_LXID === '3'
/**
 * Callers cut the chain to the levels their report has: the first three for `YWML`, so its empty
 * insurers' name is not run, and the last two for `JCTC`, whose top row already supplies `LXID`.
 */
const tree = (measure: string, insurers: string): Step[] => [
  [`${measure}GS_RUN`, { KJDWLX: 'KJDWLX_LXID' }],
  [`${measure}LX_RUN`, { KJDW: 'KJDW_KJDWID' }],
  [`${measure}V_RUN`, { LXID: 'GDLX_LXID' }],
  [insurers, { GDLX: 'WXGD_GDLX' }, insured],
]
/**
 * Gives two roads from the same top: through the stores to one store's series, and straight to the
 * brand's series. `single`, where given, ends both with the list of single records.
 */
const trees = (top: string, figures: string, members: Row, stores: string, series: string, ofStore: string, single?: string) => {
  const lowest: Step[] = single ? [[single, brand]] : []
  return [
    [top, figures, members, [[stores, brand], [ofStore, store], ...lowest]],
    [top, figures, members, [[series, brand], ...lowest]],
  ] as Road[]
}
type Road = [top: string, figures: string, members: Row, steps: Step[]]

/** `figures` are each added up; with "+" their sum is, and a level of single records counts its rows for it. */
test.each<Road>([
  ['FLCZPP_RUN', 'REVALUE SL', months, tree('FLCZ', 'BXLPSG_RUN')],
  ['YWMLPP_RUN', 'HJJE CBJE', months, tree('YWML', '').slice(0, 3)],
  ['JCTCLX_RUN', 'SL', months, tree('JCTC', 'TCBXLPSG_RUN').slice(2)],
  [
    'SHJPTJ_RUN',
    'ASL+SLA BSL+SLB CSL+SLC',
    months,
    [
      ['SHJPTJ_VIEW', { KJDWID: 'WXGD_KJDWID' }],
      ['SHJPTJ_NF', { CXMC: 'PPTOVIN_PPMC' }],
    ],
  ],
  ['SPYWPP_RUN', 'SL+XBSL+YBSL+HHS+BLX+CZK', months, [['SPYWLX_RUN', { KJDWLX: 'KJDWLX_LXID' }]]],
  [
    'RY_RUN',
    'SL',
    {},
    [
      ['RYV_RUN', { FLID: 'RSGWFL_FLID' }],
      ['RYLX_RUN', { KJDW: 'KJDW_KJDWID' }],
    ],
  ],
  ...trees('PPXSL_RUN', 'YSL RSL', { FPRQS: first, FPRQE: last }, 'MDXSL_RUN', 'PPCXXSL_RUN', 'CXXSL_RUN'),
  ...trees('SODD_RUN', 'DYWJ XSJE', { MONTH: months.YFE }, 'MDSO_RUN', 'CXSO_RUN', 'MDSOMX_RUN'),
  ...trees('SODD_RUN', 'WJZS+DYYJ', { MONTH: months.YFE }, 'MDSO_RUN', 'CXSO_RUN', 'MDSOMX_RUN', 'CXDD_RUN'),
  ...trees('PPKC_RUN', 'RKSL+ZTSL', {}, 'MDKC_RUN', 'CXKC_RUN', 'MDKCMX_RUN', 'KCQK_RUN'),
  ...trees('DCTJ_RUN', 'DYDCSL DYDCJE', {}, 'MDDC_RUN', 'CXDC_RUN', 'MDPPDC_RUN'),
  ...trees('JPTJ_RUN', 'DYXSL YBSL WBSL', {}, 'MDJP_RUN', 'CXJP_RUN', 'MDPPJP_RUN'),
  ['KLL_RUN', 'SC+ZC', { DJRQS: first, DJRQE: last }, [['KLL_VIEW', store]]],
  ['ESCKC_RUN', 'SL', { CJRQE: last }, [['ESCKCMX_RUN', { INDEX: 'ID' }]]],
  ['PGSPH_RUN', 'SL', { PGRQS: first, PGRQE: last }, [['PGSPHMX_RUN', { INDEX: 'E_PO_PGRID' }]]],
  ['XSYPH_RUN', 'SL', { CJRQS: first, CJRQE: last }, [['XSYPHMX_RUN', { INDEX: 'E_SO_XSGWID' }]]],
])('below %s each level adds up to the row above in %s', (top, figures, members, steps) => {
  // Collects the operations that returned rows at least once. Without it a level that is empty
  // below empty rows would pass with nothing compared.
  const reached = new Set<string>()
  function check(rows: Row[], members: Row, [step, ...further]: Step[]) {
    if (!step) return
    const [operation, keys, leads = () => true] = step
    for (const row of rows.filter(leads)) {
      // Keys taken from the row replace those handed down under the same name. Below a brand
      // `PIID` is the brand; one step below a series it is the series, while `KJDWID` from the
      // store above stays.
      const asked = { ...members, ...Object.fromEntries(Object.entries(keys).map(([name, column]) => [name, row[column]])) }
      const below = run(operation, asked)
      if (below.length) reached.add(operation)
      for (const figure of figures.split(' ')) {
        const valueOf = (one: Row) => {
          // Members that the row lacks are dropped before adding. For `RKSL+ZTSL` a row with 2 and
          // 3 gives 5, and a single car with neither gives 1.
          const values = figure.split('+').flatMap((member) => one[member] ?? [])
          return values.length ? values.reduce((all, value) => all + Number(value), 0) : 1
        }
        expect(sum(below, valueOf), `${figure} of ${operation}`).toBeCloseTo(valueOf(row))
      }
      // Hands on `asked`, not `members`, so that the keys of all levels above reach the deepest
      // one.
      check(below, asked, further)
    }
  }
  check(run(top, members), members, steps)
  expect(reached.size).toBe(steps.length)
})

test('a period holds its first and its last month whole, and nothing else', () => {
  const orders = app.table('CAR_WXGD').filter(({ WXGD_RQ }) => WXGD_RQ.startsWith(months.YFS))
  const rows = run('FLCZPP_RUN', { YFS: months.YFS, YFE: months.YFS })
  expect([sum(rows, 'SL'), sum(rows, 'REVALUE')]).toEqual([orders.length, sum(orders, 'HJJE')])
  // A period whose end lies before its start holds nothing; the ends are not swapped.
  expect(run('FLCZPP_RUN', { YFS: months.YFE, YFE: months.YFS })).toEqual([])
})

test('a level’s own range counts before the one handed down', () => {
  const handed = { PIID: '01', DATES: first, DATEE: last }
  // This range ends before the handed one begins, so the two results can't overlap. The second
  // assertion shows that the range matters at all, since the first would also hold if both were
  // ignored.
  const own = { FPRQS: day(-200), FPRQE: day(-100) }
  expect(run('MDXSL_RUN', { ...handed, ...own })).toEqual(run('MDXSL_RUN', { PIID: '01', DATES: own.FPRQS, DATEE: own.FPRQE }))
  expect(run('MDXSL_RUN', { ...handed, ...own })).not.toEqual(run('MDXSL_RUN', handed))
})

test.each(['FLCZGS_RUN', 'CXDD_RUN', 'KCQK_RUN', 'KLL_VIEW', 'ESCKCMX_RUN', 'PGSPHMX_RUN', 'XSYPHMX_RUN'])(
  '%s lists nothing without its key, and is refused to those without the report',
  (operation) => {
    // An empty key must match no row, rather than count as no restriction.
    expect(run(operation, { INDEX: '', PIID: '', KJDWID: '', KJDWLX: '' })).toEqual([])
    for (const user of ['LUOY', 'BOSS']) expect(() => run(operation, {}, user)).toThrow('没有此模块的权限！')
  },
)
