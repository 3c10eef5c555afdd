import { definePicker } from '@/kit'
import { yesNo } from '@/logic/values'

const partners: Record<string, string> = { K: '客户', G: '供应商' }

/** Expense items of a company. Items of several claim types can be chosen one query after the other. */
export default definePicker(({ extra }) => ({
  title: '选择费用项目',
  type: 'FYXM',
  many: extra('Multi') !== 'Y',
  keeps: true,
  operation: 'DLG_FYXM_RUN',
  shape: 'con',
  order: 'PAGEINDEX PAGESIZE KJDWID LXID',
  members: { KJDWID: extra('KJDWID') },
  query: [{ name: 'LXID', label: '报销单类型', pick: ['html/pub/selmultiBXDDY', { KJDWID: extra('KJDWID') }] }],
  key: 'FYXM_FYXMID',
  text: 'FYXM_FYXMMC - BXDDY_BXDMC',
  facts: [
    ['费用项目编码', 'FYXM_FYXMID'],
    ['控制到部门', ({ FYXM_SFKZBM }) => yesNo(FYXM_SFKZBM)],
    ['控制到工时登记', ({ FYXM_SFKZGZRZ }) => yesNo(FYXM_SFKZGZRZ)],
    ['控制到往来单位', ({ FYXM_SFKZWL }) => partners[FYXM_SFKZWL]],
  ],
}))
