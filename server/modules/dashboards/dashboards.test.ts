/*
 * Runs dashboard and report operations on a newly created application with its demo data. Figures
 * are compared with each other, or with sums over the tables, instead of with fixed amounts,
 * because the demo rows move with the date. The first two tests therefore fake the clock before
 * they call `world`; the other order would seed rows for the real day. The last test checks who is
 * refused.
 */
import { afterEach, expect, test, vi } from 'vitest'
import type { Row } from '../../app'
import { createApplication } from '../../create'
import { money, sum } from '../../values'

// Runs after a failed test too, so a faked date never reaches the next one.
afterEach(() => vi.useRealTimers())

/**
 * Each call creates an application of its own, so no test sees what another has changed.
 */
function world() {
  const app = createApplication()
  const run = (operation: string, members: Row = {}, user = 'BOSS'): Row[] =>
    app.run(operation, members, { user: app.user(user), clientId: '', files: [] })
  return { app, run }
}

// Days on which periods are easily empty or cut short: the first of a year, the last of a quarter
// and a leap day.
test.each(['2027-01-01', '2027-03-31', '2028-02-29'])('on %s no gauge is empty, and the figures agree with each other', (date) => {
  // Only `Date` is faked, so real timers keep running. The text has no zone and is read as local
  // time, and noon keeps it well away from midnight.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${date}T12:00`) })
  const { run } = world()
  for (const gauge of ['DP_JTZXLND_RUN', 'DP_JTZXL_RUN', 'DP_WXZCZ_RUN', 'DP_JCTC_RUN']) {
    const [{ SL, MAX }] = run(gauge, {}, 'CAR')
    expect(SL / MAX, gauge).toBeGreaterThan(0.2)
  }
  const [own] = run('RF_CXDYZB_RUN', {}, 'SALES')
  expect(Math.min(own.SOZJE, own.HKJE) / own.JHJE).toBeGreaterThan(0.01)

  const [{ SOZJE, HKJE }] = run('RF_CXDYZB_RUN')
  const signings = run('SO_XSBMQYQK_RUN', { YF: 'BY' })
  // The group's own row must match the totals of the signing and receipt reports for the same
  // month; `money` levels out rounding before the comparison.
  expect([sum(signings, 'BQJE'), sum(run('SC_XSBMSKQK_RUN', { YF: 'BY' }), 'BQJE')].map(money)).toEqual([SOZJE, HKJE])
  // What this month's report calls the previous month must equal the report asked for that month
  // itself.
  expect(money(sum(run('SO_XSBMQYQK_RUN', { YF: 'QY' }), 'BQJE'))).toBe(money(sum(signings, 'SQJE')))
  expect(sum(signings, 'TQJE')).toBeGreaterThan(0)
})

test('every kind of summary tells the same debt, and a month begins with what the one before left', () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-06-20T12:00') })
  const { app, run } = world()
  const debts = (month: string, HZFS = 'KH') => run('RF_CXXSZHHZB_RUN', { YEAR: '2027', MONTHB: month, MONTHE: month, HZFS })
  const signed = app.table('SO').filter(({ SO_ZT }) => SO_ZT === 'F')
  // Debt is worked out here from the tables: all lines of signed orders less what was paid on
  // them. Each way of grouping has to reach this one total.
  const lines = app.table('SOMX').filter(({ SOMX_SOID }) => signed.some(({ SO_SOID }) => SO_SOID === SOMX_SOID))
  for (const summary of ['KH', 'TXY', 'TXYKH', 'BMIDTXY', 'KHDZ'])
    expect(sum(debts('6', summary), 'QMHJQKJE')).toBeCloseTo(sum(lines, 'SOMX_JE') - sum(signed, 'SO_YDKJE'))
  expect(sum(debts('6'), 'QCHJQKJE')).toBeCloseTo(sum(debts('5'), 'QMHJQKJE'))
})

// "BOSS" is among them: the role that sees the group's sales reports is still refused the car
// gauge. Matching "权限" makes sure that the refusal is about rights and not some other error.
test.each([
  ['SALES', 'SO_XSBMQYQK_RUN'],
  ['SALES', 'RF_CXXSZHHZB_RUN'],
  ['INSTALL', 'RF_CXXSETOP_RUN'],
  ['INSTALL', 'RF_KHGZFX_RUN'],
  ['CAR', 'RF_CXDYZB_RUN'],
  ['BOSS', 'DP_JTZXL_RUN'],
])('%s may not ask %s', (user, operation) => expect(() => world().run(operation, {}, user)).toThrow('权限'))
