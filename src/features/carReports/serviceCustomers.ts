/** The workshops' customers in their three classes: by store, by brand and by the age of the car. */
import { monthOf } from '@/logic/values'
import { defineReport, defineReportFrame } from '@/kit'
import { handedMonths, measure, months, monthsDown, total } from './parts'

/**
 * Counts customers in classes A, B and C on three levels, from the stores through the brands of a
 * store to the years of a brand. The range of months starts a year back and is handed down with
 * each click, together with the store.
 */
const title = '售后基盘统计'
/**
 * The members are passed in because their names differ: the first two levels have `ASL`, the years
 * `SLA`.
 */
const classes = (a: string, b: string, c: string) => ({ facts: [measure('A类', a), measure('B类', b), measure('C类', c)] })
/**
 * Replaces just the leading digits, so 2024-05 becomes 2023-05. Up to the current month, the range
 * then covers 13 months, both ends included.
 */
const aYearAgo = () => monthOf().replace(/^\d+/, (year) => String(Number(year) - 1))

export const serviceCustomers = {
  top: defineReportFrame({ title }),
  stores: defineReport(() => ({
    operation: 'CAR_SHJPTJ_RUN',
    query: months(aYearAgo()),
    totals: [['总数', total('ASL', 'BSL', 'CSL')]],
    heading: 'KJDW_JC',
    ...classes('ASL', 'BSL', 'CSL'),
    next: (row, asked) => ['shjptjview', { sKJDWID: row.WXGD_KJDWID, sKJDWJC: row.KJDW_JC, ...monthsDown(asked) }],
  })),

  store: defineReportFrame({ named: 'sKJDWJC', title, hands: 'sKJDWID sKJDWJC sYFS sYFE' }),
  brands: defineReport((page) => ({
    operation: 'CAR_SHJPTJ_VIEW',
    members: { KJDWID: page.extra('xKJDWID') },
    query: handedMonths(page),
    heading: 'PPTOVIN_PPMC',
    ...classes('ASL', 'BSL', 'CSL'),
    // A brand is known by its name here, not by an id. The store's name arrives as `xKJDWJC` but
    // leaves as `sKJDWMC`, the name under which the next frame looks for it.
    next: (row, asked) => [
      'shjptjnf',
      { sCXMC: row.PPTOVIN_PPMC, sKJDWID: page.extra('xKJDWID'), sKJDWMC: page.extra('xKJDWJC'), ...monthsDown(asked) },
    ],
  })),

  brand: defineReportFrame({ named: 'sKJDWMC sCXMC', title, hands: 'sCXMC sKJDWID sKJDWMC sYFS sYFE' }),
  years: defineReport((page) => ({
    operation: 'CAR_SHJPTJ_NF',
    members: { KJDWID: page.extra('xKJDWID'), CXMC: page.extra('xCXMC') },
    query: handedMonths(page),
    heading: 'N1',
    ...classes('SLA', 'SLB', 'SLC'),
    arrow: () => true,
  })),
}
