/*
 * Defines a picker over delivery notes: the query fields narrow the list, and the one chosen row
 * is cut down to the answer for the opener. Whether goods have left is derived from SOTH_SJRQ,
 * where non-empty text counts as shipped.
 */
import { definePicker } from '@/kit'
import { departments } from '@/logic/choices'
import { captioned } from '@/logic/formats'
import { textOf } from '@/logic/values'

/** Delivery notes, and whether their goods have left the warehouse. */
export default definePicker(() => ({
  title: '选择发货单',
  type: 'SelSOTH',
  operation: 'DLG_SELSOTH_RUN',
  shape: 'con',
  query: [
    { name: 'THDID', label: '发货单号' },
    { name: 'BMID', label: '销售部门', pick: departments({ sMulti: 'N' }) },
    { name: 'KHXX', label: '客户信息' },
    { name: 'TDRQS', label: '开单日期(起)', kind: 'date' },
    { name: 'TDRQE', label: '开单日期(止)', kind: 'date' },
    { name: 'SOID', label: '销售订单号' },
  ],
  key: 'SOTH_THDID',
  text: captioned('发货单号', 'SOTH_THDID'),
  facts: [
    ['客户名称', 'KH_MC', 'brief'],
    ['送货地点', 'SOTH_SHDD', 'wide'],
    ['开单日期', 'TDRQ'],
    ['销售部门', 'BM_MC'],
    ['销售顾问', 'SOTH_TXY'],
    ['出库状态', ({ SOTH_SJRQ }) => (textOf(SOTH_SJRQ) ? '已出库' : '未出库')],
  ],
  // Takes the first chosen row alone and passes its number on unconverted.
  answer: ([{ SOTH_THDID }]) => ({ MSG: SOTH_THDID }),
}))
