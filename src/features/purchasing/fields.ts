/** Fields that several pages of purchase requests have. */
import { amountOf, priceOf } from '@/logic/lines'
import { company, departments } from '@/logic/choices'
import type { Field, Form } from '@/kit'

export const requestingDepartments = (companyId: string, extras = {}) =>
  departments({ ...extras, KJDWID: companyId || 'ZWTU026', BMCS: 'OQ00000117' })

export const stateField = (name: string): Field => ({
  name,
  label: '申请状态',
  pick: ['html/pub/selOFPROC', { OFID: 'CG_CGSQ' }],
  value: { ID: 'ALL', MSG: '全部' },
})
export const companyField = (name: string): Field => ({ name, label: '公司', pick: company })

export const isFromOrders = ({ values }: Form) => values.LY === 'X'

/** Quantity, price and amount of a line, which follow from each other. A stored line of a sales order keeps its quantity. */
export function figureFields(kind: 'number' | 'stepper', prices = true): Field[] {
  const figure = (name: string, label: string, follow: (form: Form) => void): Field => ({
    name,
    label,
    kind,
    star: kind === 'number',
    typed(form) {
      if (kind === 'stepper' && !form.text(name)) form.set(name, '0')
      follow(form)
    },
  })
  const amount = (form: Form) => form.set('JE', amountOf(form.values.XQSL, form.values.JG))
  return [
    { ...figure('XQSL', '需求数量', amount), locked: (form) => isFromOrders(form) && form.values.STATE === 'EDIT' },
    { ...figure('JG', '单价', amount), hidden: !prices },
    { ...figure('JE', '金额', (form) => form.set('JG', priceOf(form.values.JE, form.values.XQSL))), hidden: !prices },
  ]
}
