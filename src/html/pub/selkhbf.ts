import { definePicker } from '@/kit'
import { coded } from '@/logic/formats'
import { orderStateOptions, orderStates } from '@/logic/SO/orderStates'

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
    { name: 'SOZT', label: '订单状态', kind: 'select', options: orderStateOptions, value: extra('defZT'), locked: !!extra('bReadonly') },
    { name: 'CJRQS', label: '创建日期(起)', kind: 'date' },
    { name: 'CJRQE', label: '创建日期(止)', kind: 'date' },
  ],
  key: 'SO_SOID',
  text: 'U_SO_KHMC-U_SO_KHDZ',
  facts: [
    ['销售订单号', 'SO_SOID', 'wide'],
    ['客户编码', 'SO_KHID'],
    ['意向单号', 'U_SO_LLDID'],
    ['销售部门', 'BM_MC'],
    ['销售顾问', 'SO_TXY'],
    ['系统信息', 'U_GCXTFL_NAME'],
    ['安装地址', 'SO_AZDZ'],
    ['订单金额', 'SO_ZJE', 'strong'],
    ['订单状态', coded('SOZT', orderStates)],
  ],
}))
