/** Fields and checks that several steps of a task order ask for. */
import { typedNumber } from '@/logic/DC/DC_PUB/typedNumber'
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
export const servicePeriod = (first: string): Field[] => [
  { name: first, label: '服务日期(起)', kind: 'date', star: true, from: first },
  { name: 'FWRQE', label: '服务日期(止)', kind: 'date', star: true, from: 'FWRQE' },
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

/** An amount goes to the server as it was typed, once its checks have found it a number. */
export const amountField = (name: string, label: string): Field => ({ name, label, decimal: true, untrimmed: true })
export const numberCheck = (form: Form, name: string, label: string): Check => [
  () => Number.isNaN(typedNumber(form.values[name])),
  `${label}非数值型数据！`,
]
export const amountChecks = (form: Form, name: string, label: string): Check[] => [
  [name, `${label}不允许为空！`],
  numberCheck(form, name, label),
]

/** What a task line is about; a special work-start order brings its own. */
export const taskType = (picked: Field['picked']): Field => ({
  name: 'RWLX',
  label: '任务类型',
  star: true,
  from: ['GCRWDMX_RWLX', 'U_RWLX_NAME'],
  pick: ['html/pub/selRWLX', { sMulti: 'N', RWLXFL: '工程' }],
  picked,
})
export const typeCheck: Check = ['RWLX', '请选择特殊开工单或任务类型！']
export const workFields: Field[] = [
  { ...freeText('FWNR', '服务内容'), from: 'GCRWDMX_FWNR' },
  { ...freeText('JGXT', '设备安装量'), from: 'GCRWDMX_JGXT' },
]
