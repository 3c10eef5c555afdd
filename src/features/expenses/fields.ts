/** What the editors of expense claims have in common. */
import { tableChoice } from '@/logic/choices'
import type { Row } from '@/logic/values'
import type { Field, Form, PickerCall } from '@/kit'

export const payeeTypes: Record<string, string> = { RY: '人员', GYS: '供应商', KH: '客户', QT: '其他' }
export const urgencies: Record<string, string> = { Z: '正常', J: '紧急' }

export function setPayee(form: Form, { ID = '', MSG = '' }: Row = {}) {
  form.set('ZFDXID', { ID, MSG })
  form.set('ZFDXMC', MSG)
}

/**
 * Type and payee, who goes when another type is chosen, and with him the fields of his `account`. The payee is picked by its
 * type, or typed for "其他"; `ZFDXMC` always holds the name.
 */
export function payeeFields([typeLabel, label]: string[], person: PickerCall, account?: string): Field[] {
  const pickers: Record<string, PickerCall> = { RY: person, GYS: ['html/pub/selGYS'], KH: ['html/pub/selkh'] }
  const isTyped = ({ values }: Form) => values.ZFDX === 'QT'
  return [
    {
      name: 'ZFDX',
      label: typeLabel,
      star: true,
      kind: 'select',
      options: Object.entries(payeeTypes),
      value: 'RY',
      typed: (form) => setPayee(form),
      empties: account,
    },
    {
      name: 'ZFDXID',
      label,
      star: true,
      hidden: isTyped,
      pick: ({ values }) => pickers[values.ZFDX],
      picked: (payee, form) => setPayee(form, payee),
      empties: account,
    },
    { name: 'ZFDXMC', label, star: true, hidden: (form) => !isTyped(form), empties: 'ZFDXID' },
  ]
}

export const claimTypeChoice = (condition: Row) =>
  tableChoice('报销单类型', 'BXDDY', 'BXDDY_BXDID as ID, BXDDY_BXDMC as MSG', condition, 'BXDDY_BXDID')

export const hasCompany = (head: Form) => head.passes([['KJDWID', '公司不允许为空!']])

export const department = (head: Form, extras: Row = {}): PickerCall | undefined =>
  hasCompany(head) ? ['html/pub/selBM', { sMulti: 'N', KJDWID: head.text('KJDWID'), ...extras }] : undefined

export const salesOrder = (head: Form): PickerCall | undefined =>
  hasCompany(head) ? ['html/pub/SelSODD', { curKJDWID: head.text('KJDWID'), curKJDWJC: head.shown('KJDWID') }] : undefined

/** An amount is kept as it was typed; an empty one counts as 0. */
export const isNoAmount = (typed: string) => !/^([-+]?(\d+\.?\d*|\.\d+))?$/.test(typed)
