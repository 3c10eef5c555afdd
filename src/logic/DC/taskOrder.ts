/** Codes and rules of task orders, for all their forms and for the installers' pages. */
import { tableChoice } from '../choices'
import { listHolds, localDate, numberOf, switchAt, textOf, type Row } from '../values'

export const constructionStates: Record<string, string> = { 1: '开单', 2: '施工', 3: '完工', 4: '作废' }
export const businessSources: Record<string, string> = { B: '销售单据', T: '投诉单', K: '手工' }

/** Completed or void. */
export const isClosed = ({ U_GCRWD_ZT }: Row) => numberOf(U_GCRWD_ZT) > 2
export const closedRefusal = (order: Row, text = '该任务单已完工或者已作废，不能操作！') => isClosed(order) && text

/** Only a value of two letters, for adding and for editing, can forbid the edit. */
export const editRefusal = (OQ00000239: string) => OQ00000239.length === 2 && !switchAt(OQ00000239, 2) && '该用户没有修改权限！'

/** Whether the user may see and make the order's settlement. */
export const showsSettlement = ({ OQ00000225 }: Row) => OQ00000225 === 'Y'

/** Why an order can't be settled. `OQ00000029` "N" allows it for closed orders; `ZWTX099` lists the types that need no dispatch. */
export function settlementRefusal(order: Row) {
  const type = textOf(order.U_GCRWD_RWLX)
  const ready = order.U_GCRWD_PGBZ === 'Y' || (!!type && listHolds(order.ZWTX099, type))
  return (order.OQ00000029 !== 'N' && closedRefusal(order)) || (!ready && '还未进行派工操作！')
}

/** Whether a stored photo list holds any; one that has been emptied stays as a list without entries. */
export const holdsPhotos = (list: unknown) => !['', '{"retData":[]}'].includes(textOf(list))

/** Whether the order has a quotation to take lines from. */
export const isFromSale = (source: unknown, number: unknown) => source === 'B' && !!textOf(number)

export const timeSlots: Record<string, string> = { A: '上午', B: '下午', C: '晚上' }
const slotStarts: Record<string, number> = { A: 8, B: 13, C: 17 }
/** The hours from now until a day's slot begins; task types name their lead time in hours too. */
export const hoursUntil = (date: string, slot: string, now = Date.now()) => (localDate(date).setHours(slotStarts[slot]) - now) / 3_600_000

export const taskSource = tableChoice(
  '选择任务来源',
  'U_GCRWLY',
  'U_GCRWLY_ID as ID, U_GCRWLY_MC as MSG',
  { U_GCRWLY_TYBZ: 'N' },
  'U_GCRWLY_MC',
)
/** What an installer can report of a stage; before the first report it is "0". */
export const reportStates: Record<string, string> = { 1: '开始施工', 2: '施工中', 3: '结束施工' }
export const progressStates: Record<string, string> = { 0: '未施工', ...reportStates }

/** Whether a text of phone numbers, such as those of an order's supervisors, holds this one as a whole number. */
export const listsPhone = (phones: unknown, phone: unknown) =>
  !!textOf(phone) &&
  textOf(phones)
    .split(/[^\d+-]+/)
    .includes(textOf(phone))
