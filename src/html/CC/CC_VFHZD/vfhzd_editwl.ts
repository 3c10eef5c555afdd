/*
 * Describes the receipt line editor, which keeps quantity, price and amount in step: typing the
 * quantity or the price recomputes the amount, and typing the amount recomputes the price.
 */
import { defineLineEditor, type Form } from '@/kit'
import { amountOf, priceOf } from '@/logic/lines'
import { textOf } from '@/logic/values'

const amount = ({ values }: Form) => void (values.XSJE = amountOf(values.SL, values.XSJG))
/**
 * The quantity stays as it is: an amount of 100 for 8 pieces gives a price of 12.5.
 */
const price = ({ values }: Form) => void (values.XSJG = priceOf(values.XSJE, values.SL))

export default defineLineEditor(() => ({
  title: '编辑回执单明细',
  names: ['WLXX', 'editXH', 'delXH'],
  heading: ({ WLID }) => `物料编码：${WLID}`,
  derive: ({ WLMC, WLGG }) => ({ WLXX: `${textOf(WLMC)}_${textOf(WLGG)}` }),
  fields: [
    { name: 'WLXX', label: '物料信息', kind: 'read' },
    { name: 'SL', label: '销售数量', kind: 'number', typed: amount },
    { name: 'XSJG', label: '销售单价', kind: 'number', typed: amount },
    { name: 'XSJE', label: '销售金额', kind: 'number', typed: price },
  ],
  members: 'WLID SL XSJG XSJE XH',
  numbers: 'SL XSJG XSJE',
}))
