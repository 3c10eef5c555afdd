/*
 * Defines the dialog for choosing a settlement standard, five to a page. Price version, person and
 * company come from the caller; both service dates are read from the second element of RWDXX, with
 * optional chaining so that a missing order does not throw. System and item can be narrowed in the
 * panel.
 */
import { definePicker } from '@/kit'
import { rate } from '@/logic/formats'
import { textOf } from '@/logic/values'

/** Settlement standards of one price version, as they hold for a person on the service days of the order in `RWDXX`. */
export default definePicker(({ extra, extras }) => ({
  title: '选择结算标准',
  type: 'SelRWJSJGB',
  operation: 'NT_GETCXRWJSJGB',
  size: 5,
  order: 'PAGEINDEX PAGESIZE JGBB XMXX XTXX FWRQ FWRQE RYID KJDWID',
  members: {
    JGBB: extra('JGBB'),
    FWRQ: textOf(extras.RWDXX?.[1]?.U_GCRWD_FWRQ),
    FWRQE: textOf(extras.RWDXX?.[1]?.U_GCRWD_FWRQE),
    RYID: extra('RYID'),
    KJDWID: extra('RYKJDWID'),
  },
  query: [
    { name: 'XTXX', label: '所属系统', pick: ['html/pub/selxtxx', { sMulti: 'N' }] },
    { name: 'XMXX', label: '结算项目' },
  ],
  key: 'U_RWJSJGB_XH',
  text: 'U_RWJSJGB_WRJSLXMC',
  facts: [
    ['标准编码', 'U_RWJSJGB_XH', 'wide'],
    ['结算价格', 'U_RWJSJGB_RWJSJG', 'money'],
    ['结算类别', 'U_RWJSMC_MC'],
    ['所属系统', 'U_GCXTFL_NAME'],
    ['任务结算状态', 'U_JSLX_MC'],
    ['计提比例', rate('U_RWJSJGB_JCBL')],
    ['一次发放比例', rate('U_RWJSJGB_YCFFBL')],
  ],
  // Only name and price are returned, both as text; the code that identifies the row stays in the
  // dialog.
  answer: ([row]) => ({ MC: textOf(row.U_RWJSJGB_WRJSLXMC), JG: textOf(row.U_RWJSJGB_RWJSJG) }),
}))
