/*
 * Defines the order's line editor, where price, amount and discount follow one another and a
 * parameter can lock the first two.
 */
import { followDiscount, followPrice } from '@/logic/SO/SO_PFSO/pfsoedit'
import { parameters } from '@/logic/tavopub'
import { numberOf, rowsOf } from '@/logic/values'
import { defineLineEditor, type Field, type Form } from '@/kit'
import { amountFields, orderLineEditor, referenceFields } from '@/features/orders/lineEditor'

export default defineLineEditor(({ extras }) => {
  let pricesOpen = true
  // The lines wait for the parameters, so pricesOpen is settled before any line is offered; a
  // failed request yields none.
  const lines = parameters('XSS019').then((values) => {
    pricesOpen = values?.XSS019 !== 'N'
    return values ? rowsOf(extras.sWLXX) : []
  })
  /** A locked price still follows the discount. */
  const setsPrice = (field: Field): Field => ({
    ...field,
    locked: ({ values }) => !pricesOpen && !!numberOf(values.JGBJG),
    typed(form: Form) {
      // The shared handler must run first, since followPrice derives the discount from the price
      // it leaves.
      field.typed!(form)
      followPrice(form.values)
    },
  })
  const { material, quantity, price, amount } = amountFields()
  return {
    ...orderLineEditor,
    lines,
    members: 'WLID XSSL XSJG XH ZK',
    fields: [
      material,
      quantity,
      setsPrice(price),
      setsPrice(amount),
      { name: 'ZK', label: '折扣', kind: 'number', typed: ({ values }) => followDiscount(values) },
      ...referenceFields(),
    ],
  }
})
