/*
 * Searches customers by one condition, KHXX, and hands back the chosen row's XKHXX_KHID under the
 * name MSG.
 */
import { definePicker } from '@/kit'

/** New customers, for their service orders. */
export default definePicker(() => ({
  title: '选择新客户信息',
  type: 'XKHXX',
  operation: 'CC_XKHXXZ_RUN',
  shape: 'con',
  size: 10,
  query: [{ name: 'KHXX', label: '客户信息' }],
  key: 'XKHXX_KHID',
  text: 'XKHXX_KHMC',
  facts: [
    ['销售部门', 'BM_MC'],
    ['区域经理', 'TXYMC'],
  ],
  answer: ([row]) => ({ MSG: row.XKHXX_KHID }),
}))
