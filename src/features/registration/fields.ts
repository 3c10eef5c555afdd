/** Rows and checks that the editors of registrations and referrals share. */
import { houseKinds } from '@/logic/CC/CC_KHBB/khbb'
import { answeredAs, chosenRow, departments, tableChoice } from '@/logic/choices'
import { communitiesInUse, departmentsInUse } from '@/logic/conditions'
import { regionPath } from '@/logic/SO/SO_KHWH/address'
import { homeLayouts } from '@/logic/SO/SO_KHWH/customer'
import { textOf, type Row } from '@/logic/values'
import type { Check, Field, Form, PickerCall } from '@/kit'
import { shaped } from '../customers/fields'

export const select = (entries: Record<string, string> | [string, string][], blank?: string) =>
  ({ kind: 'select', options: Array.isArray(entries) ? entries : Object.entries(entries), blank }) as const

export { customerClass } from '../customers/fields'
export const customerName: Field = { name: 'MC', label: '客户名称', star: true, from: 'KH_MC' }
export const houseKind: Field = { name: 'FWLX', label: '房屋类型', from: 'KH_FWLX', ...select(houseKinds, '') }
export const layout: Field = { name: 'HX', label: '房屋户型', from: ['U_KHDZ_HX', 'U_FWHX_NAME'], lookUp: homeLayouts }
export const systems: Field = { name: 'XTXX', label: '购买意向', from: ['KH_XTXX', 'XTMC'], pick: ['html/pub/selxtxx'] }
export const sourceNote: Field = { name: 'XXLYSM', label: '信息来源说明', from: 'KH_XXLYSM' }
export const amount: Field = { name: 'YXJE', label: '意向金额', from: 'KH_YXJE' }
export const signingDate: Field = { name: 'YJQYRQ', label: '预计签约日期', kind: 'date', from: 'YJQYRQ' }
export const remark: Field = { name: 'BZ', label: '备注', kind: 'area', from: 'KH_BZ' }

/** Building, unit or room. */
export const door = (name: 'NO' | 'UNIT' | 'ROOM', kept?: Field['kept']): Field => ({
  name,
  label: { NO: '幢', UNIT: '单元', ROOM: '室' }[name],
  star: true,
  from: `U_KHDZ_${name}`,
  kept,
})

export const retailDepartment = (KJDWID: string, LX: string) => departments({ sMulti: 'N', KJDWID, CON: departmentsInUse.retail, LX })
/** The sources at the ends of their tree. */
export const leafSources = (more = '', many = false) =>
  answeredAs(
    'XXLY',
    tableChoice(
      '信息来源',
      'U_XXLY',
      `U_XXLY_ID as ID, U_XXLY_MC as MSG${more}`,
      { U_XXLY_TYBZ: 'N', U_XXLY_MJBZ: 'Y' },
      'U_XXLY_ID',
      many,
    ),
  )

export const region: Field = {
  name: 'DQ',
  label: '地区',
  star: true,
  from: ['U_KHDZ_QY', 'KHDQ_DQMC'],
  pick: ['html/pub/seldq'],
  empties: 'XQ',
}
/** Gives the form this region under the name that `shorten` makes of its path; false when that could not be read. */
export async function nameRegion(form: Form, region: unknown, shorten: (path: string) => string) {
  const ID = textOf(region)
  const path = ID && (await regionPath(ID))
  if (path === undefined) return false
  form.set('DQ', { ID, MSG: shorten(path) })
  return true
}
export const community = (shorten: (path: string) => string): Field => ({
  name: 'XQ',
  label: '小区',
  star: true,
  from: ['U_KHDZ_XQ', 'U_XQWH_MC'],
  pick: ({ values }) => ['html/pub/selXQWH', { WHERE: communitiesInUse(values.DQ) }],
  // A community brings its region along.
  picked: ({ KHDQ }, form) => nameRegion(form, KHDQ, shorten),
})

interface Referrers {
  /** The source at the start is one whose referrers are customers. */
  fromCustomer?: boolean
  /** The picker of each kind, and the member of a customer's answer that is shown. */
  brokers?: () => PickerCall
  customers?: () => PickerCall
  shown?: string
}
/** The source of information with the referrer, whose kind and need follow from the source's columns `KHBZ` and `ZDTDR`. */
export function sourceAndReferrer(sources: PickerCall, { fromCustomer = false, brokers, customers, shown = 'KHMC' }: Referrers = {}) {
  let needed = false
  const source: Field = {
    name: 'XXLY',
    label: '信息来源',
    star: true,
    from: ['KH_XXLY', 'U_XXLY_MC'],
    pick: sources,
    picked(answer, form) {
      const { KHBZ, ZDTDR }: Row = chosenRow(answer) ?? {}
      // The stored record need not tell the kind of its source; the picker's rows do.
      const before = chosenRow({ ...answer, ID: answer.former })
      if (before) fromCustomer = before.KHBZ === 'Y'
      // Brokers and customers have keys of different registers.
      if (fromCustomer !== (KHBZ === 'Y')) form.clear('TDR')
      fromCustomer = KHBZ === 'Y'
      needed = ZDTDR === 'Y'
    },
  }
  const referrer: Field = {
    name: 'TDR',
    label: '推单人',
    from: ['KH_TDR', 'TDRMC'],
    pick: () => (fromCustomer ? (customers?.() ?? ['html/pub/selkh']) : (brokers?.() ?? ['html/pub/selTDR'])),
    picked: (answer, form) => answer.type === 'KH' && form.set('TDR', { ID: answer.KHID, MSG: textOf(answer[shown], answer.KHMC) }),
  }
  const referrerCheck = (form: Form): Check => [() => needed && !form.shown('TDR').trim(), '推单人不允许为空！', 'TDR']
  return { source, referrer, referrerCheck }
}

export const buildingChecks = (form: Form): Check[] => [
  ['NO', '幢不允许为空！'],
  shaped(form, 'NO', /^([A-Za-z]+|\d+)$/, '幢只能为全英文或者全数字！'),
]
/** What the user can't change must not keep an old record from being saved. */
export const exceptOn = (locked: (name: string) => boolean, checks: Check[]) =>
  checks.filter(([failure, , name = typeof failure === 'string' ? failure : '']) => !locked(name))
