/*
 * Describes the editor for one order line of a settlement. Typing a quantity or a price recomputes
 * the line's amounts, and typing a ratio recomputes BCJE from JSJE. Parameters handed to the page
 * decide whether amounts are hidden and whether price and ratio can be typed, while a concealed
 * line keeps its quantity and SFZX locked.
 */
import { lineTitle } from '@/features/settlement/requestFacts'
import { defineLineEditor, type Field, type Form } from '@/kit'
import { isConcealed, lineAmounts, portion, showsAmounts } from '@/logic/CC/CC_UYGCJSSQ/uygcjssqedit'
import { textOf } from '@/logic/values'

const amounts = ({ values }: Form) => void Object.assign(values, lineAmounts(values))
const ratioTyped = ({ values }: Form) => void (values.BCJE = portion(values.JSJE, values.JSBL))
const carriedOver = ({ values }: Form) => isConcealed(values)

export default defineLineEditor(({ extra }) => {
  const hidden = !showsAmounts(extra('GCJSSQOPID'))
  const fields: Field[] = [
    { name: 'WLXX', label: '物料信息', kind: 'read' },
    { name: 'SFZX', label: '是否增项', kind: 'select', options: Object.entries({ N: '否', Y: '是' }), locked: carriedOver },
    { name: 'BCSL', label: '数量', kind: 'number', locked: carriedOver, typed: amounts },
    { name: 'JSJG', label: '结算价格', kind: 'number', hidden, locked: extra('CS_MXJSJG') !== 'Y', typed: amounts },
    { name: 'JSJE', label: '结算金额', kind: 'read', hidden },
    { name: 'JSBL', label: '结算比例', kind: 'number', locked: extra('CS_MXJSBL') !== 'Y', typed: ratioTyped },
    { name: 'BCJE', label: '本次结算金额', kind: 'read', hidden },
  ]
  return {
    title: '编辑订单明细',
    heading: lineTitle,
    // Whatever is not 'Y', an absent value included, becomes 'N', so the select has an option to
    // show.
    derive: ({ WLMC, WLGG, SFZX }) => ({ WLXX: `${textOf(WLMC)}-${textOf(WLGG)}`, SFZX: SFZX === 'Y' ? 'Y' : 'N' }),
    fields: fields.map((field) => ({ ...field, star: true })),
    // Gives false for a line that may be removed, otherwise the message that explains the refusal.
    locked: (line) => isConcealed(line) && '从隐蔽结算单带过来的明细不允许删除!',
    members: 'WLID XH SFZX BCSL JSJG JSJE JSBL BCJE SOID SOXH YBJSID YBJSXH',
  }
})
