/*
 * Defines the dialog for choosing a purchase order by number, department, supplier, dates or
 * receipt. An amount is displayed only if its own flag in the row reads 1 and is otherwise given
 * as 0, so a 0 can also mean hidden.
 */
import { definePicker } from '@/kit'
import { departments } from '@/logic/choices'
import { captioned } from '@/logic/formats'
import { textOf } from '@/logic/values'

/** Purchase orders. Each row says whether the user may see its amounts. */
export default definePicker(() => ({
  title: '选择采购订单',
  type: 'SelPO',
  operation: 'DLG_SELPO_RUN',
  shape: 'con',
  query: [
    { name: 'POID', label: '采购订单号' },
    { name: 'BMID', label: '采购部门', pick: departments() },
    { name: 'GYSXX', label: '供应商信息' },
    { name: 'PORQS', label: '订单日期(起)', kind: 'date' },
    { name: 'PORQE', label: '订单日期(止)', kind: 'date' },
    { name: 'SHDID', label: '收货单号' },
  ],
  key: 'PO_POID',
  text: captioned('采购订单号', 'PO_POID'),
  facts: [
    ['供应商', 'GYS_MC', 'brief'],
    ['订单日期', 'PORQ'],
    ['采购部门', 'BM_MC'],
    ['采购员', 'PO_CGY', 'brief'],
    ['订单总金额', (row) => (textOf(row.FLAG_ZJE) === '1' ? row.PO_ZJE : 0)],
    ['已付款金额', (row) => (textOf(row.FLAG_YFKJE) === '1' ? row.PO_YFKJE : 0)],
  ],
  // Only the number is returned, so no amount reaches the caller.
  answer: ([{ PO_POID }]) => ({ MSG: PO_POID }),
}))
