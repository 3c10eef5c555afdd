/** What the line editors of all orders share; a page spreads `orderLineEditor` and adds its fields and members. */
import { amountOf, priceOf } from '@/logic/lines'
import { textOf, type Row } from '@/logic/values'
import type { Field, Form } from '@/kit'

export const orderLineEditor = {
  title: '编辑订单明细',
  heading: ({ WLID }: Row) => `物料编码：${WLID}`,
  derive: ({ WLMC, WLGG }: Row) => ({ WLXX: `${textOf(WLMC)}-${textOf(WLGG)}` }),
}

/** The material, and quantity, price and amount, which follow from each other. */
export function amountFields([quantity, price, amount] = ['XSSL', 'XSJG', 'XSJE'], labels = ['销售单价', '销售金额']) {
  const setAmount = ({ values }: Form) => (values[amount] = amountOf(values[quantity], values[price]))
  const setPrice = ({ values }: Form) => (values[price] = priceOf(values[amount], values[quantity]))
  return {
    material: { name: 'WLXX', label: '物料信息', kind: 'read' },
    quantity: { name: quantity, label: '需求数量', kind: 'number', star: true, typed: setAmount },
    price: { name: price, label: labels[0], kind: 'number', star: true, typed: setAmount },
    amount: { name: amount, label: labels[1], kind: 'number', star: true, typed: setPrice },
  } satisfies Record<string, Field>
}

/** Stock and prices to go by; `hidden` is asked with the server's names of the two prices. */
export const referenceFields = (hidden: (field: string) => boolean = () => false): Field[] => [
  { name: 'KMSL', label: '可卖数量', kind: 'read' },
  { name: 'KYKCSL', label: '可用库存', kind: 'read' },
  { name: 'JGBJG', label: '建议售价', kind: 'read', hidden: hidden('SOMX_JGBJG') },
  { name: 'XSXJ', label: '销售限价', kind: 'read', hidden: hidden('SOMX_XSXJ') },
]
export const giftFields: Field[] = [
  { name: 'ZPBZ', label: '赠品', kind: 'switch' },
  { name: 'MDZT', label: '门店自提', kind: 'switch' },
]

/** The sales order's line editor, less the prices that are hidden. */
export function salesLineEditor(hidden: (field: string) => boolean) {
  const { material, quantity, price, amount } = amountFields()
  const fields: Field[] = [
    material,
    quantity,
    { ...price, hidden: hidden('SOMX_JG') },
    { ...amount, hidden: hidden('SOMX_JE') },
    ...referenceFields(hidden),
    { name: 'ZBQ', label: '质保期' },
    ...giftFields,
  ]
  return { ...orderLineEditor, fields, members: 'WLID XSSL XSJG XH ZPBZ MDZT ZBQ' }
}
