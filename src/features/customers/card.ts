/** What a customer's card in a list shows: `<ListCard v-bind="customerCard(row, masked)" />`. */
import { maskPhones, stateName } from '@/logic/SO/SO_KHWH/customer'
import { isNotEmptyOrUndefined, textOf, type Row } from '@/logic/values'
import type { Fact } from '@/kit'

/**
 * The row's own flag decides only when `masked` is left out or undefined; an explicit false leaves
 * the flag unread.
 */
export function customerCard(row: Row, masked = row.OQ00000536 === 'Y') {
  // The last entry is false when `DLZT` is empty, so whoever walks the list must allow for that.
  const facts: (Fact | false)[] = [
    ['销售顾问', 'KH_TXY'],
    ['跟踪状态', 'U_KHZT_ZTMC'],
    ['客户电话', () => maskPhones(row.KH_MOBILE, masked)],
    ['创建日期', 'CJRQ'],
    ['客户地址', 'KH_DZ', 'wide'],
    isNotEmptyOrUndefined(row.DLZT) && ['登录顺序', 'DLZT', 'wide'],
  ]
  return { row, title: `${textOf(row.KH_MC)}-${textOf(row.BM_MC)}`, tag: stateName(row), facts }
}
