/** The installer's lists of head-form orders, in the standard form and the client editions. */
import { daysBack } from '../taskOrders/lists'
import { live, useList, type Field } from '@/kit'
import { scopeField } from '../workflow/scopes'

export const acceptedField = (name: string): Field => ({
  name,
  label: '接单',
  kind: 'select',
  blank: '全部',
  options: Object.entries({ Y: '已接单', N: '未接单' }),
})
export const stateField = (label: string): Field => ({
  name: 'ZT',
  label,
  kind: 'select',
  blank: '全部',
  options: Object.entries({ 2: '施工', 3: '完工' }),
})

export const workList = { shape: 'con', key: 'U_GCRWD_ID', nested: 'GCRWD', tab: 'JDZT' } as const
export const workerAndDate: [string, string][] = [
  ['服务人', 'U_GCRWD_DQFWR'],
  ['服务日期', 'FWRQ'],
]

/** `sent` names the members that end the request. An edition's own conditions stand before and after the dates, and need no "查询". */
export function useWorkList(operation: string, sent: string, before: Field[], after: Field[]) {
  return useList({
    ...workList,
    operation,
    order: `PAGEINDEX PAGESIZE SWLX KHID KHXX RWDID FWRQS FWRQE ZT JDZT ${sent}`,
    first: { SWLX: 'W' },
    query: [
      scopeField(),
      { name: 'KHID', label: '客户编码' },
      { name: 'KHXX', label: '客户信息' },
      { name: 'RWDID', label: '任务单号' },
      stateField('施工状态'),
      ...live([acceptedField('JDBZ'), ...before]),
      { name: 'FWRQS', label: '服务日期(起)', kind: 'date', stays: true, value: daysBack(180) },
      { name: 'FWRQE', label: '服务日期(止)', kind: 'date', stays: true },
      ...live(after),
    ],
    sort: [['小区', 'KHDQ_DQMC'], ...workerAndDate],
  })
}
