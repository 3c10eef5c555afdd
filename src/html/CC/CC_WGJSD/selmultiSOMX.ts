/*
 * Takes the shared order line picker and sets its own text and facts, with the period shown by
 * name.
 */
import { orderLinePicker } from '@/features/orders/linePicker'
import { definePicker } from '@/kit'
import { periodName } from '@/logic/CC/CC_WGJSD/wgjsdedit'

export default definePicker((page) => ({
  ...orderLinePicker(page),
  text: '物料名称：WL_MC',
  facts: [
    ['物料型号', 'WL_GG', 'wide'],
    ['订单数量', 'SOMX_XQSL'],
    ['工期', ({ SOMX_GQ }) => periodName(SOMX_GQ)],
  ],
}))
