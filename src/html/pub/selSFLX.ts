import { definePicker } from '@/kit'

/** Kinds of receipts and payments in the category `LB`. */
export default definePicker(({ extra }) => ({
  title: extra('TITLE', '选择收付类型'),
  type: 'SFLX',
  operation: 'DLG_SELSFLX_RUN',
  shape: 'con',
  order: 'ID MC LB PAGEINDEX PAGESIZE',
  members: { LB: extra('LB') },
  query: [
    { name: 'ID', label: '类型编码', live: true },
    { name: 'MC', label: '类型名称', live: true },
  ],
  key: 'SFLX_SFLX',
  text: 'SFLX_MC',
}))
