/*
 * Searches communities within the opener's `WHERE` and answers the name with its region's code.
 */
import { definePicker } from '@/kit'
import { textOf } from '@/logic/values'

/** Residential communities with their regions. */
export default definePicker(({ extra }) => ({
  title: '选择小区',
  type: 'XQWH',
  operation: 'SO_XQWH_RUN',
  shape: 'con',
  order: 'PAGEINDEX PAGESIZE XQXX WHERE',
  members: { WHERE: extra('WHERE') },
  query: [{ name: 'XQXX', label: '小区信息' }],
  key: 'U_XQWH_ID',
  text: 'KHDQ_DQMC  -  U_XQWH_MC',
  // A blank address yields false in place of 'wide', hence a function of the row.
  facts: (row) => [['小区地址', 'U_XQWH_DZ', textOf(row.U_XQWH_DZ) ? 'wide' : false]],
  answer: ([row]) => ({ MSG: row.U_XQWH_MC, KHDQ: row.U_XQWH_KHDQ }),
}))
