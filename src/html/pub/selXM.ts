import { definePicker } from '@/kit'
import { openersCompany } from '@/logic/choices'

/** Accounts and items of the kind `LB`; "7" are bank accounts. */
export default definePicker(({ extra }) => ({
  title: extra('TITLE', '选择核算项目'),
  type: 'XM',
  operation: 'DLG_SELXM_RUN',
  shape: 'con',
  order: 'ID MC KJDWID LB PAGEINDEX PAGESIZE',
  members: { LB: extra('LB') },
  query: [{ name: 'ID', label: '编码', live: true }, { name: 'MC', label: '名称', live: true }, openersCompany(extra)],
  key: 'XM_XMID',
  text: 'XM_MC',
}))
