/*
 * Defines a paged customer choice that joins a live search text with limits taken from the opener.
 * The opener's four values travel as fixed members.
 */
import { definePicker } from '@/kit'
import { textOf } from '@/logic/values'

/** Customers of the kind `KHLX`: "L" retail, "F" distribution, "D" fit-out. */
export default definePicker(({ extra }) => ({
  title: '选择客户',
  type: 'selALLKHXX',
  operation: 'DLG_SELALLKHXX_RUN',
  shape: 'con',
  size: 10,
  order: 'PAGEINDEX PAGESIZE KHXX KJDWID KHLX ALLKH FILTERTY',
  members: { KJDWID: extra('KJDWID'), KHLX: extra('KHLX'), ALLKH: extra('ALLKH', 'N'), FILTERTY: extra('FILTERTY', 'N') },
  query: [{ name: 'KHXX', label: '客户信息', live: true }],
  key: 'KH_KHID',
  text: 'KH_MC',
  // A function, because the address line depends on the row: 'wide' with an address, false with a
  // blank one.
  facts: (row) => [
    ['客户地址', 'KH_DZ', textOf(row.KH_DZ) ? 'wide' : false],
    ['客户编码', 'KH_KHID'],
    ['销售顾问', 'KH_TXY'],
    ['所属公司', 'KJDW_JC'],
    ['销售部门', 'BM_MC'],
  ],
}))
