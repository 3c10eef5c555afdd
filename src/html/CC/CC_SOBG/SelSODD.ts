/*
 * Defines a picker that searches by text, system and dates and offers 已审核 as the one status. The
 * order string names the request's members, among them the paging ones, which have no query field.
 */
import { definePicker } from '@/kit'
import { fixedChoice } from '@/logic/choices'

/** Detailed quotations. */
export default definePicker(() => ({
  title: '选择销售订单',
  type: 'SelSODD',
  operation: 'CC_XXBJ_RUN',
  shape: 'con',
  order: 'PAGEINDEX PAGESIZE SOID KHXX ZT RQS RQE HTH KSBJDH GMYX',
  query: [
    { name: 'SOID', label: '单据编号', untrimmed: true },
    { name: 'KHXX', label: '客户信息', untrimmed: true },
    { name: 'GMYX', label: '系统信息', pick: ['html/pub/selxtxx', { sMulti: 'Y' }] },
    { name: 'HTH', label: '合同号', untrimmed: true },
    { name: 'KSBJDH', label: '快速报价单号', untrimmed: true },
    { name: 'RQS', label: '日期(起)', kind: 'date' },
    { name: 'RQE', label: '日期(止)', kind: 'date' },
    { name: 'ZT', label: '状态', pick: fixedChoice('选择状态', 'F', '已审核') },
  ],
  key: 'SO_SOID',
  text: 'U_SO_KHMC-U_SO_KHDZ',
  facts: [
    ['订单编号', 'SO_SOID', 'wide'],
    ['客户编码', 'SO_KHID'],
    ['订单金额', 'SO_ZJE', 'strong'],
    ['销售顾问', 'SO_TXY'],
    ['系统信息', 'U_GCXTFL_NAME'],
  ],
  // Leaves MSG undefined in the answer, although a text of customer name and address is defined
  // above.
  answer: () => ({ MSG: undefined }),
}))
