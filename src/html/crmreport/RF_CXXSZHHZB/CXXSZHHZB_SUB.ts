/** What customers owed before a range of months and after it. */
import { companies, departments } from '@/logic/choices'
import { rowsOf, textOf } from '@/logic/values'
import { defineReport } from '@/kit'

/**
 * The keys travel as the value of HZFS and the texts are only shown. Object.entries keeps this
 * order for the options, so KH stands first and is also the starting choice.
 */
const summaries = { KH: '客户', TXY: '销售顾问', TXYKH: '销售顾问＋客户', BMIDTXY: '销售部门＋销售顾问', KHDZ: '客户＋地址' }

export default defineReport(({ extras }) => {
  // The defaults are taken from the second element, index 1. When there is none, the empty object
  // leaves the company undefined instead of throwing, and the report starts without one.
  const defaults = rowsOf(extras.jSONDEF)[1] ?? {}
  const now = new Date()
  // getMonth counts from 0, so March gives 2 and is sent as "3".
  const month = String(now.getMonth() + 1)
  return {
    operation: 'RF_CXXSZHHZB_RUN',
    size: 10,
    endText: '',
    query: [
      { name: 'YEAR', label: '年度', decimal: true, value: String(now.getFullYear()) },
      { name: 'MONTHB', label: '月(起)', decimal: true, value: month },
      { name: 'MONTHE', label: '月(止)', decimal: true, value: month },
      {
        name: 'KJDWID',
        label: '公司',
        pick: companies('HJU008'),
        value: { ID: defaults.KJDWID, MSG: defaults.KJDWJC },
        empties: 'BMID KHID',
      },
      { name: 'BMID', label: '销售部门', pick: (form) => departments({ sMulti: 'N', KJDWID: form.text('KJDWID'), CON: '' }) },
      {
        name: 'KHID',
        label: '客户信息',
        // The company is read from the form on each call, so a company changed in the panel
        // reaches the customer dialog.
        pick: (form) => ['html/pub/selkh', { KJDWID: form.text('KJDWID') }],
        picked: ({ KHID, KHMC }, form) => form.set('KHID', { ID: KHID, MSG: KHMC }),
      },
      { name: 'KHDZ', label: '客户地址' },
      { name: 'TXY', label: '销售顾问' },
      { name: 'HZFS', label: '汇总方式', kind: 'select', options: Object.entries(summaries), value: 'KH' },
      { name: 'AKHTXY', label: '按客户销售顾问查询', kind: 'switch', value: 'Y', live: true },
    ],
    // The switch has to be read before form.reset, which puts it back to Y, and set again
    // afterwards; a user who chose N keeps N.
    reset(form) {
      const { AKHTXY } = form.values
      form.reset()
      form.set('AKHTXY', AKHTXY)
    },
    // The slash appears only with a second part: "A" and "B" give "A/B", "A" and an empty text
    // give "A".
    heading: ({ HZXM, FXKHMC }) => textOf(HZXM) + (textOf(FXKHMC) && `/${FXKHMC}`),
    facts: [
      ['销售顾问', 'TXY', 'brief'],
      ['客户地址', 'KHDZ', 'wide'],
      ['期初欠款金额', 'QCHJQKJE'],
      ['期末欠款金额', 'QMHJQKJE', 'money'],
    ],
  }
})
