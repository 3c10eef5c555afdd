/** Visits to the showrooms: by store, and one by one. */
import { captioned, coded } from '@/logic/formats'
import { defineReport, defineReportFrame } from '@/kit'
import { added, date, measure, monthSoFar, total } from './parts'

/**
 * Counts visits by store and then lists those of one store. Both levels have the same two date
 * fields, `DJRQS` and `DJRQE`: the first starts with this month until today, the second with the
 * dates asked for on the first.
 */
const [firstLabel, lastLabel] = ['登记日期（始）', '登记日期（止）']
/**
 * The keys are strings with a leading zero, as the codes are; written as numbers they would become
 * "1" and no longer match "01".
 */
const channels = { '01': '店面', '02': '网络', '03': '电台', '04': '朋友介绍', '05': '店内促销活动', '06': '集团促销活动' }

export const traffic = {
  top: defineReportFrame({ title: '门店客流量' }),
  stores: defineReport(() => ({
    operation: 'CAR_KLL_RUN',
    query: monthSoFar('DJRQ', firstLabel, lastLabel),
    totals: [['客流总量', total('SC', 'ZC')]],
    heading: 'KJDW_JC',
    facts: [['流量总数', added('SC', 'ZC'), 'wide red'], measure('首次', 'SC'), measure('再次', 'ZC')],
    // The dates come from the query, so a changed range also holds for the single visits.
    next: (row, { DJRQS, DJRQE }) => ['kllview', { sKJDWID: row.KJDW_KJDWID, sKJDWJC: row.KJDW_JC, sDJRQS: DJRQS, sDJRQE: DJRQE }],
  })),

  store: defineReportFrame({ named: 'sKJDWJC', title: '客流量详情', hands: 'sKJDWID sDJRQS sDJRQE' }),
  visits: defineReport(({ extra }) => ({
    operation: 'CAR_KLL_VIEW',
    size: 10,
    members: { KJDWID: extra('xKJDWID') },
    query: [date('DJRQS', firstLabel, extra('xDJRQS')), date('DJRQE', lastLabel, extra('xDJRQE'))],
    heading: captioned('客户名称', 'KLL_KHXX'),
    facts: [
      ['性别', ({ KLL_XB }) => (KLL_XB === '01' ? '男' : '女')],
      ['同行人数', 'KLL_RS'],
      ['渠道', coded('KLL_QD', channels)],
      ['状态', ({ KLL_LDZT }) => (KLL_LDZT === 'SC' ? '首次' : '再次')],
      ['到店时间', 'KSSJ'],
      ['离开时间', 'JSSJ'],
    ],
    arrow: () => true,
  })),
}
