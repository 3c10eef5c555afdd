import { definePicker } from '@/kit'
import { captioned } from '@/logic/formats'
import { textOf } from '@/logic/values'

/** The payment terms of one sales order, with what is due and what has been collected on each. */
export default definePicker(({ extra }) => ({
  title: '选择收款类型',
  type: 'SelSOSKTJ',
  operation: 'DLG_SELSOSKTJ_RUN',
  shape: 'con',
  members: { SOID: extra('SOID') },
  query: [
    { name: 'SKXH', label: '收款序号', live: true },
    { name: 'SKLX', label: '收款类型', live: true },
  ],
  key: 'SOSKTJ_SKXH',
  text: captioned('收款类型', 'SKTJ_MC'),
  facts: [
    ['应收金额', 'SOSKTJ_YSJE', 'strong'],
    ['预计回款日期', 'YJSKRQ'],
    ['已回款金额', 'SOSKTJ_HKJE'],
  ],
  answer: ([row]) => ({ MSG: textOf(row.SKTJ_MC), YSJE: textOf(row.SOSKTJ_YSJE), HKJE: textOf(row.SOSKTJ_HKJE) }),
}))
