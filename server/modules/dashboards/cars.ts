/** The car dashboard, for the whole group. A vehicle is sold on the day of its invoice; amounts are in ten thousand yuan. */
import type { Application, Row } from '../../app'
import { day, daysAfter, daysSince, month, thisYear } from '../../dates'
import { count, counted, grouped, groupsOf, highestFirst, tenThousands, within } from '../../grouping'
import { money, number, sum } from '../../values'
import { byCode, reportsFor } from '../carReports/grouping'

/**
 * One decimal below a million yuan and none from there on: 456,000 gives "45.6" and 1,234,567
 * gives "123". The result is text.
 */
const shortAmount = (yuan: number) => (yuan / 10_000).toFixed(yuan < 1_000_000 ? 1 : 0)

export function carMeasures(app: Application) {
  const measure = reportsFor(app, 'html/car/')
  // `last` is worked out at each call, so "today" moves on while the server runs. The trends pass
  // one month as both bounds and count on `within` to take it as the whole month.
  const sold = (first: string, last = day()) => app.table('CAR_SO').filter(({ FPRQ }) => within(FPRQ, first, last))
  const repaired = (first: string, last = day()) => app.table('CAR_WXGD').filter(({ WXGD_RQ }) => within(WXGD_RQ, first, last))

  /** What the stores should have reached by tonight, counted from the start of a month. */
  const due = (target: string, since: string) => (sum(app.table('CAR_MB'), target) * 12 * (daysSince(`${since}-01`) + 1)) / 365
  // `since` is a function so that the start is found anew for each request. The quarter gauge
  // steps back by the month's place in its quarter: in May, 4 % 3 = 1 leads to April. On 31 March
  // of a common year the yearly maximum is 90 days' worth, 12 × 90 / 365, or about 2.96 monthly
  // targets.
  const volume = (since: () => string) => measure(() => [{ SL: count(sold(since())), MAX: due('MB_XSL', since()).toFixed(0) }])

  /** The last six months, each with its last day so far. */
  const trend = (figures: (of: string, end: string, age: number) => Row) =>
    measure(() =>
      [5, 4, 3, 2, 1, 0].map((age) => {
        // `age` counts months back. A past month ends the day before the next one begins, which
        // spares any table of month lengths; the current one ends today.
        const of = month(-age)
        return { RQ: `${Number(of.slice(5))}月`, ...figures(of, age ? daysAfter(`${month(1 - age)}-01`, -1) : day(), age) }
      }),
    )
  // What had come in by `end` and had not gone out by then. A vehicle that left later still counts
  // for the earlier month.
  const stockAt = (end: string) => app.table('CAR_POMX').filter(({ RKRQ, CKRQ }) => within(RKRQ, '', end) && !within(CKRQ, '', end))
  // Parts are kept as one figure a month, so unlike vehicles their value does not depend on the
  // day.
  const partsAt = (age: number) => number(app.name('CAR_PJKC', 'PJKC_YF', month(-age), 'PJKC_JE'))
  // Both ends count, hence 29 and not 30. `as const` makes it a pair, which can be spread into the
  // two arguments of `sold` and `repaired`.
  const thirtyDaysTo = (end: string) => [daysAfter(end, -29), end] as const

  const income = (column: string) => measure(() => [{ TS: tenThousands(sold(month()), column) }])
  const penetration = (column: string) =>
    measure(() => {
      const orders = sold(month())
      // Share of this month's orders with an amount in that column: 3 of 8 give "37.5". Without
      // orders the divisor is 1 and the result "0.0", not NaN; the two stock ratios below guard
      // themselves in the same way.
      return [{ TS: ((100 * orders.filter((order) => number(order[column])).length) / (orders.length || 1)).toFixed(1) }]
    })

  app.define({
    DP_JTZXLND_RUN: volume(() => `${thisYear()}-01`),
    DP_JTZXL_RUN: volume(() => month(-(new Date().getMonth() % 3))),
    DP_JTXSZS_RUN: trend((of) => ({ TS: count(sold(of, of)), JE: shortAmount(sum(sold(of, of), 'SOMX_JE')) })),
    DP_ZCXSYYSR_RUN: trend((of) => ({ XSYYSR: shortAmount(sum(sold(of, of), 'SOMX_JE')) })),
    DP_JTKCZS_RUN: trend((_, end, age) => ({ WXJE: shortAmount(partsAt(age)), XSJE: shortAmount(sum(stockAt(end), 'POMX_JE')) })),
    DP_JTKXB_RUN: trend((_, end, age) => ({
      SHKXB: money(partsAt(age) / (sum(repaired(...thirtyDaysTo(end)), 'CBJE') || 1)),
      XSKXB: money(stockAt(end).length / (sold(...thirtyDaysTo(end)).length || 1)),
    })),

    DP_JPSR_RUN: income('SO_JPJE'),
    DP_AJZXFWFSR_RUN: income('SO_DKSXF'),
    DP_SPZXFWFSR_RUN: income('SO_SPF'),
    DP_YBFWSR_RUN: income('SO_YBJE'),
    DP_AJXDSTL_RUN: penetration('SO_DKJE'),
    DP_SPSTL_RUN: penetration('SO_SPF'),
    DP_TBSTL_RUN: penetration('SO_BXJE'),
    DP_YBSTL_RUN: penetration('SO_YBJE'),

    DP_WXZCZ_RUN: measure(() => [{ SL: shortAmount(sum(repaired(month()), 'HJJE')), MAX: shortAmount(due('MB_CZ', month())) }]),
    DP_JCTC_RUN: measure(() => [{ SL: count(repaired(month())), MAX: due('MB_TC', month()).toFixed(0) }]),
    // The chart begins with the last row.
    DP_BXGSSXB_RUN: measure(() => {
      // Starts from the insurers, so one without any business this month still has a row, with
      // "0.0" in both columns.
      const insurers = app.table('CAR_BXGS').map(({ U_BXGS_GSID, U_BXGS_GSMC }) => {
        const itsOwn = (row: Row) => row.U_BXGS_GSID === U_BXGS_GSID
        const [premiums, repairs] = [sum(sold(month()).filter(itsOwn), 'SO_BXJE'), sum(repaired(month()).filter(itsOwn), 'HJJE')]
        return { U_BXGS_GSMC, BXJE: shortAmount(premiums), WXJE: shortAmount(repairs) }
      })
      // Turned round after sorting, which puts the insurer with the highest premiums at the top of
      // the chart.
      return highestFirst(insurers, 'BXJE').reverse()
    }),
    DP_JPKHZB_RUN: measure(() => {
      // Each group is one customer and its length the number of repair orders, so the chart counts
      // customers and not visits. Four or more make an A, two or three a B, a single one a C.
      const customers = groupsOf(repaired(month(-12)), (row) => row.WXGD_KHID).map(([, { length }]) => ({ visits: length }))
      return grouped(
        customers,
        [({ visits }) => (visits > 3 ? 'A' : visits > 1 ? 'B' : 'C'), (letter) => ({ MC: `${letter}类客户` })],
        counted,
      )
    }),
    DP_SHTCZB_RUN: measure(() =>
      grouped(repaired(month()), byCode(app, 'GDLX_LXID', 'CAR_GDLX', 'GDLX_LXID'), counted).map((row) => ({
        MC: row.GDLX_LXMC,
        SL: row.SL,
      })),
    ),
  })
}
