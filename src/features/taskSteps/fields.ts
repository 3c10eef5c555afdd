/** Fields and checks that several steps of a task order ask for. */
import { textOf } from '@/logic/values'
import type { Check, Field, Form } from '@/kit'

/** A text of several lines that is sent as typed. */
export const freeText = (name: string, label: string, lines = 4): Field => ({ name, label, kind: 'area', lines, untrimmed: true })

export const inspectionFields = ['监理结果', '合格', '不合格', '整改'].map((label, place): Field => ({
  name: `RWDBZ${place + 2}`,
  label,
  kind: 'area',
  lines: 2,
}))

export const keyCheck = (form: Form, order = 'ID'): Check => [() => !form.text(order) || !form.text('KJDWID'), '公司或任务单号不允许为空！']

/** The first and the last day of service under the names that an operation has for them, and their checks. */
export const servicePeriod = (first: string, value = ''): Field[] => [
  { name: first, label: '服务日期(起)', kind: 'date', star: true, value },
  { name: 'FWRQE', label: '服务日期(止)', kind: 'date', star: true, value },
]
export const periodChecks = (first: string): Check[] => [
  [first, '服务日期(起)不允许为空！'],
  ['FWRQE', '服务日期(止)不允许为空！'],
]

/** One of the order's task lines, shown by its task type. The form also holds that type, as `RWLX`. */
export const taskLine = (RWDID: string, KJDWID: string, picked?: Field['picked']): Field => ({
  name: 'RWDMXID',
  label: '任务类型',
  star: true,
  pick: ['html/pub/SelGCRWDMX', { RWDID, KJDWID }],
  picked(line, form) {
    form.set('RWDMXID', { ID: line.RWDMXID, MSG: line.RWLXMC })
    form.set('RWLX', textOf(line.RWLX))
    picked?.(line, form)
  },
})
export const lineCheck: Check = ['RWDMXID', '请选择任务类型！']
