import { defineLineEditor, type Form } from '@/kit'
import { amountOf, priceOf } from '@/logic/lines'
import { lists } from '@/logic/values'

const amount = ({ values }: Form) => (values.XSJE = amountOf(values.XSSL, values.XSJG))
const price = ({ values }: Form) => (values.XSJG = priceOf(values.XSJE, values.XSSL))

export default defineLineEditor(({ extra }) => {
  const hidden = (field: string) => lists(extra('OQ00000064'), field)
  return {
    title: '编辑订单明细',
    heading: ({ WLID }) => `物料编码：${WLID}`,
    derive: ({ WLMC, WLGG }) => ({ WLXX: `${WLMC}-${WLGG}` }),
    members: 'WLID XSSL XSJG XH ZPBZ MDZT ZBQ',
    fields: [
      { name: 'WLXX', label: '物料信息', kind: 'read' },
      { name: 'XSSL', label: '需求数量', kind: 'number', star: true, typed: amount },
      { name: 'XSJG', label: '销售单价', kind: 'number', star: true, typed: amount, hidden: hidden('SOMX_JG') },
      { name: 'XSJE', label: '销售金额', kind: 'number', star: true, typed: price, hidden: hidden('SOMX_JE') },
      { name: 'KMSL', label: '可卖数量', kind: 'read' },
      { name: 'KYKCSL', label: '可用库存', kind: 'read' },
      { name: 'JGBJG', label: '建议售价', kind: 'read', hidden: hidden('SOMX_JGBJG') },
      { name: 'XSXJ', label: '销售限价', kind: 'read', hidden: hidden('SOMX_XSXJ') },
      { name: 'ZBQ', label: '质保期' },
      { name: 'ZPBZ', label: '赠品', kind: 'switch' },
      { name: 'MDZT', label: '门店自提', kind: 'switch' },
    ],
  }
})
