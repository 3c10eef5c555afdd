/*
 * Lists the changes of the order given by the caller, searched by customer text that is sent
 * untrimmed.
 */
import { definePicker } from '@/kit'
import { captioned } from '@/logic/formats'

/** The changes of one sales order. */
export default definePicker(({ extra }) => ({
  title: '选择订单变更',
  type: 'SOBG',
  operation: 'DLG_SOBG_RUN',
  shape: 'con',
  order: 'PAGEINDEX PAGESIZE KHXX SOID WHERE',
  members: { SOID: extra('SOID'), WHERE: extra('WHERE') },
  query: [{ name: 'KHXX', label: '客户信息', untrimmed: true }],
  key: 'U_SOBG_ID',
  text: captioned('变更单号', 'U_SOBG_ID'),
  facts: [
    ['变更日期', 'CJRQ'],
    ['变更类型', 'SOBGLX_MC'],
  ],
  // The caller receives only the number of the change.
  answer: ([{ U_SOBG_ID }]) => ({ MSG: U_SOBG_ID }),
}))
