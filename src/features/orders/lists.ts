/** What the lists of all orders share. */
import { fixedChoice } from '@/logic/choices'
import { orderStates } from '@/logic/SO/orderStates'
import type { Fact, Field, State } from '@/kit'

export const stateChoice = (title: string) => fixedChoice(title, 'I,F,V', '初始,签单,作废')
export const orderState = (code: string): State => (code === 'F' ? [orderStates.F, 'green'] : orderStates[code])

/** The conditions that follow the scope; `states` is the member that takes the order's states. */
export const orderConditions = (states: string): Field[] => [
  { name: states, label: '订单状态', pick: stateChoice('选择订单状态'), value: { ID: 'I,F', MSG: '初始,签单' } },
  { name: 'CJRQS', label: '报价日期(起)', kind: 'date' },
  { name: 'CJRQE', label: '报价日期(止)', kind: 'date' },
  { name: 'KHID', label: '客户编码', untrimmed: true },
  { name: 'KHXX', label: '客户信息', untrimmed: true },
  { name: 'SOID', label: '销售单号', untrimmed: true },
]

/** A row of the client editions, given the columns of the end customer's name and address. */
export const editionFacts = (name: string, address: string): Fact[] => [
  ['订单金额', 'SO_ZJE', 'strong'],
  ['优惠金额', 'YHJE'],
  ['销售部门', 'BM_MC'],
  ['区域经理', 'SO_TXY'],
  ['客户名称', name],
  ['订单日期', 'DDRQ'],
  ['客户地址', address, 'wide'],
]
