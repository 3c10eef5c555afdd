/** Conditions that several reports have. */
import { homeLayouts } from '@/logic/SO/SO_KHWH/customer'
import { retailDepartments } from '@/logic/choices'
import type { Field } from '@/kit'

export const salesDepartments: Field = {
  name: 'BMID',
  label: '销售部门',
  placeholder: '请输入',
  pick: retailDepartments,
}

export const houseType: Field = { name: 'FWHX', label: '房屋户型', blank: '', lookUp: homeLayouts }

/** The first and the last day of a range, as the members `<name>S` and `<name>E`. */
export const dateRange = (name: string, label: string, first = '', hidden?: Field['hidden']): Field[] => [
  { name: `${name}S`, label: `${label}(起)`, kind: 'date', value: first, hidden },
  { name: `${name}E`, label: `${label}(止)`, kind: 'date', hidden },
]
