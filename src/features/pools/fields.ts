/** What prospects, brokers and maintenance customers share: who looks after them. A new one starts with the user. */
import { company, companyDepartment, ownCompany, ownDepartment, ownUser } from '@/logic/choices'
import { departmentsInUse } from '@/logic/conditions'
import type { Field } from '@/kit'

type Stored = [id: string, text: string]

export function companyField(from: Stored): Field {
  return { name: 'KJDWID', label: '公司', star: true, from, value: ownCompany(), pick: company }
}
export function departmentField(name: string, from: Stored): Field {
  return { name, label: '销售部门', star: true, from, value: ownDepartment(), pick: companyDepartment(departmentsInUse.all) }
}
/** Without `pick` the adviser can't be changed. */
export function adviserField(name: string, from: Stored, pick?: Field['pick']): Field {
  return { name, label: '销售顾问', kind: 'read', star: true, from, value: ownUser(), pick }
}
