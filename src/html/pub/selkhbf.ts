import { definePicker } from '@/kit'
import { coded } from '@/logic/formats'
import { orderStates } from '@/logic/SO/orderStates'
import { orderFacts, stateAndDates } from '@/features/orders/orderPicker'

/** Sales orders that a visit may be about. */
export default definePicker(({ extra }) => ({
  title: '选择销售订单',
  type: 'selkhbf',
  operation: 'DLG_SELBF_RUN',
  shape: 'con',
  order: 'PAGEINDEX PAGESIZE KHID SOZT SOID CJRQS CJRQE',
  query: [
    { name: 'SOID', label: '销售订单号', untrimmed: true },
    { name: 'KHID', label: '客户编码', untrimmed: true },
    ...stateAndDates(extra),
  ],
  key: 'SO_SOID',
  text: 'U_SO_KHMC-U_SO_KHDZ',
  facts: [
    ...orderFacts,
    ['系统信息', 'U_GCXTFL_NAME'],
    ['安装地址', 'SO_AZDZ'],
    ['订单金额', 'SO_ZJE', 'strong'],
    ['订单状态', coded('SOZT', orderStates)],
  ],
}))
