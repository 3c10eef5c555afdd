import { definePicker } from '@/kit'
import { company } from '@/logic/choices'
import { coded, joined } from '@/logic/formats'
import { orderStates } from '@/logic/SO/orderStates'
import { orderFacts, orderWithCustomer, stateCondition } from '@/features/orders/orderPicker'

/** Sales orders of one company, customer and kind, with what has been collected on them. */
export default definePicker(({ extra }) => ({
  title: '选择销售订单',
  type: 'SelSO',
  operation: 'DLG_SELSODD_RUN',
  shape: 'con',
  order: 'PAGEINDEX PAGESIZE KJDWID SOID LLDID KHID KHXX XMXX GCXT ZT KSRQ JSRQ KJDWIDPASS KHIDPASS SOLX WHERE',
  members: { KJDWIDPASS: extra('KJDWID'), KHIDPASS: extra('KHID'), SOLX: extra('SOLX'), WHERE: extra('WHERE') },
  query: [
    { name: 'KHXX', label: '客户信息' },
    { name: 'SOID', label: '销售订单号' },
    stateCondition('ZT'),
    { name: 'KSRQ', label: '创建日期(起)', kind: 'date' },
    { name: 'JSRQ', label: '创建日期(止)', kind: 'date' },
    { name: 'KJDWID', label: '公司', pick: company },
    { name: 'GCXT', label: '系统信息', pick: ['html/pub/selxtxx', { sMulti: 'Y' }] },
    { name: 'LLDID', label: '意向单号' },
    { name: 'KHID', label: '客户编码', value: extra('KHID'), locked: !!extra('KHID') },
    { name: 'XMXX', label: '项目信息' },
  ],
  first: { KHID: '' },
  key: 'SO_SOID',
  text: joined('U_SO_KHMC', 'U_SO_KHDZ'),
  facts: [
    ...orderFacts,
    ['系统信息', 'U_GCXTFL_NAME'],
    ['订单状态', coded('SO_ZT', orderStates)],
    ['订单金额', 'SO_ZJE', 'strong'],
    ['回款金额', 'HKJE', 'strong'],
  ],
  answer: orderWithCustomer,
}))
