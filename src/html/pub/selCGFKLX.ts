import { definePicker } from '@/kit'
import { openersCompany } from '@/logic/choices'

/** Kinds of payments for purchases. */
export default definePicker(({ extra }) => ({
  title: '选择付款方式',
  type: 'CGFKLX',
  operation: 'DLG_SELCGFKLX_RUN',
  shape: 'con',
  order: 'ID MC KJDWID PAGEINDEX PAGESIZE',
  query: [{ name: 'ID', label: '方式编码', live: true }, { name: 'MC', label: '方式名称', live: true }, openersCompany(extra)],
  key: 'CGFKLX_FKLXID',
  text: 'CGFKLX_FKLXMC',
}))
