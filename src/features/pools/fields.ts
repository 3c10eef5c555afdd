/** What prospects, brokers and maintenance customers share: who looks after them. A new one starts with the user. */
import { company, companyDepartment, ownCompany, ownDepartment, ownUser } from '@/logic/choices'
import { departmentsInUse } from '@/logic/conditions'
import type { Field, Source } from '@/kit'

/** `department` names the field of the company's department. */
export function companyField(from: Source, department: string): Field {
  return { name: 'KJDWID', label: '公司', star: true, from, value: ownCompany(), pick: company, empties: department }
}
export function departmentField(name: string, from: Source): Field {
  return { name, label: '销售部门', star: true, from, value: ownDepartment(), pick: companyDepartment(departmentsInUse.all) }
}
/** Without `pick` the adviser can't be changed. */
export function adviserField(name: string, from: Source, pick?: Field['pick']): Field {
  return { name, label: '销售顾问', kind: 'read', star: true, from, value: ownUser(), pick }
}
