import { definePicker } from '@/kit'

/** Expense-claim types of a company. */
export default definePicker(({ extra }) => ({
  title: '选择报销单类型',
  type: 'BXDDY',
  many: extra('Multi') !== 'Y',
  operation: 'DLG_BXDDY_RUN',
  shape: 'con',
  order: 'PAGEINDEX PAGESIZE KJDWID MC ID',
  members: { KJDWID: extra('KJDWID') },
  query: [
    { name: 'ID', label: '类型编码' },
    { name: 'MC', label: '类型名称' },
  ],
  key: 'BXDDY_BXDID',
  text: 'BXDDY_BXDMC',
  facts: [['报销单类型编码', 'BXDDY_BXDID', 'wide']],
}))
