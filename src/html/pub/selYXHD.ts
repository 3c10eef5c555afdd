/*
 * Searches campaigns by company and text, with the opener's `DDRQ` as a fixed member that the user
 * can't change. The opener's company only bounds the company condition.
 */
import { definePicker } from '@/kit'
import { companies } from '@/logic/choices'

/** Marketing campaigns valid on the document's date `DDRQ`. */
export default definePicker(({ extra }) => ({
  title: '选择营销活动',
  type: 'YXHD',
  operation: 'NT_GETCXYXHD',
  order: 'PAGEINDEX PAGESIZE KJDWID DDRQ YXHDXX',
  members: { DDRQ: extra('DDRQ') },
  query: [
    { name: 'KJDWID', label: '公司', pick: companies(extra('KJDWID')) },
    { name: 'YXHDXX', label: '活动信息' },
  ],
  key: 'U_SCHDSQ_HDBM',
  text: '营销活动：U_SCHDSQ_HDMC',
  facts: [
    ['活动有效期', 'HDRQ', 'wide'],
    ['所属公司', 'KJDW_JC', 'wide'],
  ],
  answer: ([row]) => ({ MSG: row.U_SCHDSQ_HDMC }),
}))
