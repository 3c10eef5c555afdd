/** What comes with the sale of a car: insurance, loans, registration and fees. */
import { sum, textOf, type Row } from '@/logic/values'
import { defineReport, defineReportFrame, type Level } from '@/kit'
import { measure, months, permittedStores, total, withShares } from './parts'

/**
 * Shows one of seven measures, chosen by the code in `xLXID`, with a single operation behind them.
 * The code is used twice: it picks the layout from `measures`, which decides how the rows are
 * read, and it goes to the server as `LXID`. A new measure thus needs an entry in `measures` whose
 * layout fits the members the server returns for it.
 */
type Layout = Omit<Level, 'operation'>
/**
 * Appends the unit without converting: 12.5 becomes 12.5万元, so the amount must already be in ten
 * thousands.
 */
const inTenThousands = (amount: unknown) => `${textOf(amount, '0')}万元`
/** Fractions count: at this unit they are thousands of yuan. */
const amountOf = (member: string) => (rows: Row[]) => sum(rows.map((row) => row[member]))

const counts: Layout = {
  rows: withShares('LIVAL'),
  totals: [['总数量', total('LIVAL')]],
  heading: 'LINAME',
  facts: [measure('数量', ({ LIVAL }) => textOf(LIVAL, '0')), measure('占比', 'share')],
}
/**
 * The shares need the total with its fractions. For rows of 0.6 and 0.4 the usual total would cut
 * both to 0, whereas this one gives 1 and shares of 60.0% and 40.0%.
 */
const amounts: Layout = {
  ...counts,
  rows: withShares('LIVAL', amountOf('LIVAL')),
  totals: [['总金额', (rows) => inTenThousands(amountOf('LIVAL')(rows))]],
  facts: [measure('金额', ({ LIVAL }) => inTenThousands(LIVAL)), measure('占比', 'share')],
}
/**
 * The sum of the fees is rounded to one decimal, 12.34 to 12.3, while the single rows show theirs
 * as they come.
 */
const registrations: Layout = {
  totals: [
    ['总数量', total('LIVAL1')],
    ['总金额', (rows) => inTenThousands(Math.round(amountOf('LIVAL2')(rows) * 10) / 10)],
  ],
  heading: 'LINAME',
  facts: [measure('上牌数量', 'LIVAL1'), measure('上牌费', ({ LIVAL2 }) => inTenThousands(LIVAL2))],
}
/**
 * Stands in for a code that `measures` doesn't hold: `rows` drops whatever the answer contains, so
 * the level stays empty.
 */
const nothing: Layout = { rows: () => [], heading: 'LINAME', facts: [] }

/** By code, in the order of their buttons. */
export const measures: Record<string, [name: string, caption: string[], layout: Layout]> = {
  CX_XIZB: ['新保', ['新保', '占比'], counts],
  CX_XUZB: ['续保', ['续保', '占比'], counts],
  CX_SP: ['上牌', ['上牌'], registrations],
  CX_ZXFWF: ['交车咨询服务费', ['交车咨', '询服务费'], amounts],
  CX_DKQS: ['贷款期数', ['贷款期', '数占比'], { ...counts, heading: ({ LINAME }) => `${textOf(LINAME)}期` }],
  CX_DKJGSL: ['贷款机构数量', ['贷款机构', '数量占比'], counts],
  CX_DKJGJE: ['贷款机构金额', ['贷款机构', '金额占比'], amounts],
}

export const derivedBusiness = {
  measure: defineReportFrame({ named: 'sLXMC', title: '', hands: 'sLXID' }),
  items: defineReport(({ extra }) => ({
    ...(measures[extra('xLXID')]?.[2] ?? nothing),
    operation: 'CAR_XSSPYW_RUN',
    members: { LXID: extra('xLXID') },
    query: [permittedStores('KJDW', '公司'), ...months()],
  })),
}
