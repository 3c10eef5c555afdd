/** What the lists of all orders share. */
import { ref } from 'vue'
import { fixedChoice } from '@/logic/choices'
import { orderStates } from '@/logic/SO/orderStates'
import { taskScopes } from '@/logic/tavosys'
import { textOf, type Row } from '@/logic/values'
import type { Fact, Field, Form } from '@/kit'

export const stateChoice = (title: string) => fixedChoice(title, 'I,F,V', '初始,签单,作废')
export const stateTag = (state: string): [string, 'blue' | 'green' | 'plain'] => [
  orderStates[state],
  state === 'I' ? 'blue' : state === 'F' ? 'green' : 'plain',
]

/** The user's own scopes of tasks. */
export function scopeField(): Field {
  const options = taskScopes()
  return { name: 'SWLX', label: '事务类型', kind: 'select', options, value: options[0]?.[0] }
}

/** Scopes that a parameter names; the select is empty until `offer` is called with its value. */
export function lateScopes() {
  const scopes = ref<[string, string][]>([])
  return {
    field: { name: 'SWLX', label: '事务类型', kind: 'select', options: () => scopes.value } satisfies Field,
    offer(form: Form, codes: unknown) {
      scopes.value = taskScopes(textOf(codes) || undefined)
      form.set('SWLX', scopes.value[0]?.[0] ?? '')
    },
  }
}

/** The conditions that follow the scope; `states` is the member that takes the order's states. */
export const orderConditions = (states: string): Field[] => [
  { name: states, label: '订单状态', pick: stateChoice('选择订单状态'), value: { ID: 'I,F', MSG: '初始,签单' } },
  { name: 'CJRQS', label: '报价日期(起)', kind: 'date' },
  { name: 'CJRQE', label: '报价日期(止)', kind: 'date' },
  { name: 'KHID', label: '客户编码' },
  { name: 'KHXX', label: '客户信息' },
  { name: 'SOID', label: '销售单号' },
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

/** Some columns of a row as one headline. */
export const joined =
  (...columns: string[]) =>
  (row: Row) =>
    columns
      .map((column) => textOf(row[column]))
      .filter(Boolean)
      .join('-')
