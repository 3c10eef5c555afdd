/*
 * Describes a picker for several receipt lines, which asks for the whole receipt and lists the
 * lines nested in it.
 */
import { materialConditions } from '@/features/orders/linePicker'
import { definePicker } from '@/kit'
import { nestedRows } from '@/logic/values'

/** Lines of a task order's service receipt. The answer brings every loaded line whole. */
export default definePicker(({ extra }) => ({
  title: '选择回执单明细',
  type: 'HZDMX',
  many: true,
  operation: 'CC_VFHZD_VIEW',
  shape: 'con',
  whole: true,
  silent: 'empty',
  members: { RWDID: extra('RWDID'), REMOVESOXHLIST: extra('REMOVESOXHLIST') },
  query: materialConditions,
  rows: (reply) => nestedRows(reply[1]?.VFHZDMX),
  key: 'VFHZDMX_XH',
  text: '物料名称：WL_MC',
  facts: [
    ['物料型号', 'WL_GG', 'wide'],
    ['订单数量', 'VFHZDMX_SL'],
  ],
  // Ticks and quantities play no part here; a RESULT row goes first, so the lines start at index
  // 1.
  answer: (_chosen, _quantityOf, loaded) => ({ HZDMX: [{ RESULT: 'Y' }, ...loaded] }),
}))
