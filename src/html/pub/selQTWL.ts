/*
 * Searches business parties by company, text and whether they are disabled. The opener's `KJDWID`
 * bounds the companies that can be picked but isn't preset as a condition.
 */
import { definePicker } from '@/kit'
import { companies } from '@/logic/choices'

/** Business parties that are neither suppliers nor customers. */
export default definePicker(({ extra }) => ({
  title: '选择其他往来',
  type: 'QTWL',
  operation: 'SYS_GETQTWLLIST',
  order: 'PAGEINDEX PAGESIZE KJDWID QTWLXX QTWLTYZT',
  query: [
    { name: 'KJDWID', label: '公司', pick: companies(extra('KJDWID')) },
    { name: 'QTWLXX', label: '往来信息' },
    {
      name: 'QTWLTYZT',
      label: '停用状态',
      kind: 'select',
      options: [
        ['', '所有'],
        ['N', '未停用'],
        ['Y', '已停用'],
      ],
    },
  ],
  key: 'QTWL_ID',
  text: 'QTWL_MC',
  facts: [
    ['编码', 'QTWL_ID'],
    ['公司', 'KJDW_JC'],
  ],
  // Hands the opener's `LX` back unchanged.
  answer: () => ({ LX: extra('LX') }),
}))
