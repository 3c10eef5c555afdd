import { definePicker } from '@/kit'
import { openersCompany } from '@/logic/choices'

/** Kinds of sales receipts; `LB` tells how money comes in, "银行" through a bank account. */
export default definePicker(({ extra }) => ({
  title: '选择收款类型',
  type: 'XSSKLX',
  operation: 'DLG_SELXSSKLX_RUN',
  shape: 'con',
  order: 'ID MC KJDWID PAGEINDEX PAGESIZE',
  query: [{ name: 'ID', label: '类型编码', live: true }, { name: 'MC', label: '类型名称', live: true }, openersCompany(extra)],
  key: 'XSSKLX_SKLXID',
  text: 'XSSKLX_SKLXMC',
  answer: ([row]) => ({ LB: row.XSSKLX_LB }),
}))
