/** What the pickers of sales orders share. */
import { orderStates } from '@/logic/SO/orderStates'
import type { Row } from '@/logic/values'
import type { Fact, Field, Page } from '@/kit'

export const stateCondition = (name: string): Field => ({
  name,
  label: '订单状态',
  kind: 'select',
  options: [['', '全部'], ...Object.entries(orderStates)],
})

/** The state that the opener presets and may lock, and when the order was made. */
export const stateAndDates = (extra: Page['extra']): Field[] => [
  { ...stateCondition('SOZT'), value: extra('defZT'), locked: !!extra('bReadonly') },
  { name: 'CJRQS', label: '创建日期(起)', kind: 'date' },
  { name: 'CJRQE', label: '创建日期(止)', kind: 'date' },
]

/** How every row begins. */
export const orderFacts: Fact[] = [
  ['销售订单号', 'SO_SOID', 'wide'],
  ['客户编码', 'SO_KHID'],
  ['意向单号', 'U_SO_LLDID'],
  ['销售部门', 'BM_MC'],
  ['销售顾问', 'SO_TXY'],
]

export const orderWithCustomer = ([order]: Row[]) => ({
  MSG: order.SO_SOID,
  KHID: order.SO_KHID,
  KHMC: order.U_SO_KHMC,
  KHDZ: order.U_SO_KHDZ,
})
