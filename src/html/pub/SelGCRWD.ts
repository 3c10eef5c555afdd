/*
 * Builds a task order picker on the shared head conditions and adds the caller's company and
 * source document to each request.
 */
import { headConditions, headMembers } from '@/features/taskOrders/lists'
import { definePicker } from '@/kit'
import { textOf } from '@/logic/values'

/** Task orders in every state, perhaps of one company and one source document. */
export default definePicker(({ extra }) => ({
  title: '选择工程任务单',
  type: 'GCRWD',
  operation: 'DC_GCD_RUN',
  nested: 'GCD',
  order: `${headMembers} KJDWID BJLLID`,
  paging: ({ index, size }) => ({ PAGEINDEX: index, PAGESIZE: size }),
  members: { SWLX: 'ALL', TYPE: 'X', FIRST: 'N', KJDWID: extra('curKJDWID'), BJLLID: extra('BJLLID') },
  query: headConditions(),
  key: 'U_GCRWD_ID',
  text: 'U_GCRWD_KHMC-U_GCRWD_KHDZ',
  facts: [['任务单号', 'U_GCRWD_ID', 'wide']],
  // Only the first chosen row is used; its company passes through textOf, so the caller gets text.
  answer: ([{ U_GCRWD_ID, U_GCRWD_KJDWID }]) => ({ MSG: U_GCRWD_ID, KJDWID: textOf(U_GCRWD_KJDWID) }),
}))
