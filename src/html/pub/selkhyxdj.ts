/*
 * Lets a user search the customer intentions of the company that the opener names, by number,
 * customer or sales department, and pick one of them.
 */
import { definePicker } from '@/kit'
import { departments } from '@/logic/choices'

/** Customer intentions of a company. */
export default definePicker(({ extra }) => ({
  title: '选择客户意向',
  type: 'KHYXDJ',
  operation: 'NT_GETCXKHYXDJ',
  size: 5,
  order: 'PAGEINDEX PAGESIZE LLDID KHID KHXX BMID KJDWID',
  members: { KJDWID: extra('KJDWID') },
  query: [
    { name: 'LLDID', label: '意向单号' },
    { name: 'KHID', label: '客户编码' },
    { name: 'KHXX', label: '客户信息' },
    { name: 'BMID', label: '销售部门', pick: departments(), live: true },
  ],
  key: 'U_KHYXDJ_ID',
  text: 'KH_MC-U_KHYXDJ_KHDZ',
  facts: [
    ['意向单号', 'U_KHYXDJ_ID'],
    ['客户编码', 'U_KHYXDJ_KHID'],
    ['销售部门', 'BM_MC'],
    ['制单日期', 'CJRQ'],
    ['信息来源', 'U_XXLY_MC', 'wide'],
  ],
  // MSG carries the number of the intention, not the customer name and address that `text` shows
  // on the page.
  answer: ([{ U_KHYXDJ_ID }]) => ({ MSG: U_KHYXDJ_ID }),
}))
