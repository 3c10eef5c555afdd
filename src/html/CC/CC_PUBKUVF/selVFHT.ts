/*
 * Defines a contract picker that loads ten rows a page and starts with contract dates from thirty
 * days back. The opener's extras supply the parameter, the conditions and the company handed to
 * the further filter page.
 */
import { definePicker } from '@/kit'
import { blanks, daysFromToday } from '@/logic/values'

/**
 * Spread after CXKJDWID in the further filter's extras, so listing that name here would blank the
 * company.
 */
const unset = blanks('CXKJDWMC CXBMID CXBMMC CXTZBMID CXTZBMMC CXTXYXX CXTZRYXX CXID CXHTH CXXTXX CXXTXXMC CXDDRY CXKFRY')

/** Sales contracts of the company `GDKJDWID`. */
export default definePicker(({ extra }) => ({
  title: '选择销售合同',
  type: 'selVFHT',
  operation: 'DLG_VFHT_RUN',
  shape: 'con',
  size: 10,
  order: 'PAGEINDEX PAGESIZE KJDWID BMID TZBMID KHXX TXYXX TZRYXX ID HTH HTHMC XTXX DDRY KFRY HTRQS HTRQE parameter conditions',
  members: { parameter: extra('parameter'), conditions: extra('conditions') },
  query: [
    { name: 'HTHMC', label: '合同名称' },
    { name: 'KHXX', label: '客户信息' },
    { name: 'HTRQS', label: '合同日期(起)', kind: 'date', value: daysFromToday(-30) },
    { name: 'HTRQE', label: '合同日期(止)', kind: 'date' },
  ],
  further: ['html/CC/CC_PUBKUVF/selVFHT_gdtj', { CXKJDWID: extra('GDKJDWID'), ...unset }],
  key: 'VFHT_ID',
  text: 'KH_MC-KH_DZ',
  facts: [
    ['订单编号', 'VFHT_ID', 'wide'],
    ['拓展人员', 'TZRYMC'],
    ['销售人员', 'CJRYMC'],
    ['调度人员', 'DDRYMC'],
    ['客服人员', 'KFRYMC'],
  ],
}))
