/*
 * Takes the shared picker of order lines and gives it its own text and facts, with prices left out
 * on request.
 */
import { orderLinePicker } from '@/features/orders/linePicker'
import { definePicker } from '@/kit'
import { materialKinds } from '@/logic/choices'
import { coded } from '@/logic/formats'

/** Lines of one sales order. */
export default definePicker((page) => {
  // "Y" stands in when the opener sends nothing, so prices show unless they are switched off.
  const priced = page.extra('jgdisplay', 'Y') === 'Y'
  // The shared picker is spread first, so that the text and facts below win over its own.
  return {
    ...orderLinePicker(page, { YCSL: page.extra('YCSL') }),
    text: 'WL_MC - WL_GG',
    facts: [
      ['物料编码', 'SOMX_WLID', 'wide'],
      ['物料种类', coded('U_WL_WLZL', materialKinds)],
      ['单位', 'SOMX_JLDW'],
      priced && ['含税价格', 'SOMX_JG'],
      priced && ['含税金额', 'SOMX_JE'],
      ['需求数量', 'SOMX_XQSL'],
      ['已发货数量', 'SOMX_YFHSL'],
    ],
  }
})
