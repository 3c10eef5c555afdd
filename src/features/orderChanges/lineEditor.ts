/** What the line editors of both editions have in common. */
import { amountOf, priceOf, type Line } from '@/logic/lines'
import { quantityAfter } from '@/logic/SO/SO_SOBG/SOBG'
import type { Field, Form } from '@/kit'
import { lineNames } from './editor'

export const changeLineEditor = {
  title: '编辑订单变更明细',
  names: lineNames,
  heading: ({ WLID }: Line) => `物料编码：${WLID}`,
  partial: true,
}

/**
 * The amount follows the quantity after the change: 10 quoted and -3 changed leave 7, which at a
 * price of 8 makes 56.
 */
export const settlementAmount = ({ values }: Form) => (values.BGSPJSJ = amountOf(quantityAfter(values), values.BGSPJSJG))
/**
 * The way back: an amount of 95 for a quantity of 10 gives 9.5.
 */
const settlementPrice = ({ values }: Form) => (values.BGSPJSJG = priceOf(values.BGSPJSJ, quantityAfter(values)))

/**
 * Each field's handler writes the other field, so the figure being typed is left alone. Both share
 * one access and are hidden or locked together.
 */
export const settlementFields = (access: { hidden: boolean; locked: boolean }): Field[] => [
  { name: 'BGSPJSJG', label: '变更商品结算价格', kind: 'number', typed: settlementAmount, ...access },
  { name: 'BGSPJSJ', label: '变更商品结算价', kind: 'number', typed: settlementPrice, ...access },
]

export const quotedFields: Field[] = [
  { name: 'BJSL', label: '报价数量', kind: 'read' },
  { name: 'BJDJ', label: '报价单价', kind: 'read' },
  { name: 'BJJE', label: '报价金额', kind: 'read' },
]
