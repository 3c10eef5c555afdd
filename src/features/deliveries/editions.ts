/** What tells the kinds of delivery notes apart, for their lists, views and editors. */
import { departments } from '@/logic/choices'
import type { PickerCall } from '@/kit'

export interface Department {
  label: string
  /** The permission code of its picker. */
  BMCS: string
}
export const drawingDepartment: Department = { label: '领料部门', BMCS: 'OQ00000089' }
export const salesDepartment: Department = { label: '销售部门', BMCS: 'ZWTX026' }

/** Without a chosen company, the pickers offer what belongs to any of the user's. */
export const departmentsOf = (company: string, { BMCS }: Department, more = {}) =>
  departments({ KJDWID: company || 'ZWTU026', BMCS, ...more })
export const warehousesOf = (company: string, more = {}): PickerCall => [
  'html/pub/selCK',
  { KJDWID: company || 'ZWTU026', CKCS: 'OQ00000090', ...more },
]

/** The document that a note is made out for. */
export interface Source {
  name: string
  label: string
  column: string
  pick: (company: string) => PickerCall
  /** The operation that gives its customer, and the members of the customer's code and address. */
  customer: [operation: string, id: string, address: string]
}
export const salesOrder: Source = {
  name: 'SOID',
  label: '销售订单号',
  column: 'SOTH_SOID',
  pick: (curKJDWID) => ['html/pub/SelSODD', { defZT: 'F', bReadonly: 'Y', curKJDWID }],
  customer: ['SD_FCSOTH_SELSO', 'SO_KHID', 'U_SO_KHDZ'],
}
export const taskOrder: Source = {
  name: 'RWDID',
  label: '任务单号',
  column: 'U_SOTH_RWDID',
  pick: (curKJDWID) => ['html/pub/SelGCRWD', { curKJDWID }],
  customer: ['SD_FCSOTH_SELGCRWD', 'U_GCRWD_KHID', 'U_GCRWD_KHDZ'],
}
