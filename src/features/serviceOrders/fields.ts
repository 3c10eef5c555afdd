/** What the forms of new customers, service orders and agreed matters share. */
import { departments, ownDepartment, ownUser, retailDepartments } from '@/logic/choices'
import { departmentsInUse } from '@/logic/conditions'
import type { Field } from '@/kit'

/** The information states of a new customer, by code. */
export const informationStates: Record<string, string> = {
  1: '海量客户',
  2: '意向客户',
  3: '跟进中',
  4: '暂不跟进',
  5: '即将成交',
  6: '已签约',
}
export const informationState: Field = {
  name: 'XXZT',
  label: '信息状态',
  kind: 'select',
  star: true,
  options: Object.entries(informationStates),
  value: '1',
}

/** The fields with which the conditions pages of service orders and agreed matters begin. */
export const responsibleConditions: Field[] = [
  { name: 'CXBMID', label: '销售部门', pick: retailDepartments },
  { name: 'CXTXYXX', label: '区域经理' },
]
export const noResponsible = { CXTXYXX: '', CXBMID: '', CXBMMC: '' }

/** Who looks after the customer, in a record whose columns begin with `table`. A new record starts with the user. */
export function responsibleFields(table: string, managerLocked: Field['locked']): Field[] {
  return [
    {
      name: 'BMID',
      label: '销售部门',
      star: true,
      pick: ({ values: { KJDWID } }) => departments({ sMulti: 'N', KJDWID, CON: departmentsInUse.retail }),
      value: ownDepartment(),
      from: [`${table}_BMID`, 'BM_MC'],
    },
    {
      name: 'TXYID',
      label: '区域经理',
      star: true,
      pick: ['html/pub/selUSERS'],
      locked: managerLocked,
      value: ownUser(),
      from: [`${table}_TXYID`, 'TXYMC'],
    },
  ]
}
