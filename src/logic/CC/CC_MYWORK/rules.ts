/** When a task of the contract edition may be accepted, passed on and handed in. */
import { holdsPhotos } from '../../DC/taskOrder'
import { dateText, localDate, rowsOf, textOf, type Row } from '../../values'

export const isHandedIn = ({ U_GCRWD_ZT }: Row) => textOf(U_GCRWD_ZT) === '3'
export const handedInRefusal = (order: Row, text = '已经交单，不允许操作！') => isHandedIn(order) && text
/** Told by the attributes of the task's type. */
export const isBriefing = (attributes: unknown) => textOf(attributes).includes('交底')

export const transferRefusals = (order: Row) => [
  order.U_GCRWD_JDBZ === 'Y' && '已经接单，不允许操作！',
  handedInRefusal(order),
  isBriefing(order.RWLXSX) && '存在交底属性任务类型，不允许操作！',
]

/** An installation needs photos of its own type; the type "04" and briefings also need drawings of certain categories. */
function isDocumented({ IMG, KHTZLX, RWLXSX, U_GCRWD_RWLX }: Row) {
  const drawings = U_GCRWD_RWLX === '04' ? ['000006'] : isBriefing(RWLXSX) ? ['000006', '000007'] : []
  const drawn = !drawings.length || drawings.some((category) => textOf(KHTZLX).includes(category))
  return drawn && rowsOf(IMG).some((group) => textOf(group.MIMAGE_RWLXID) === textOf(U_GCRWD_RWLX) && holdsPhotos(group.MIMAGE_IMAGE))
}

export function handInRefusals(order: Row) {
  const service = order.U_GCRWD_TYPE === 'W'
  return [
    handedInRefusal(order),
    order.U_GCRWD_FWZDBZ === 'Y' && '任务中断，不允许操作！',
    order.U_GCRWD_TYPE === 'X' && !isDocumented(order) && '图纸或照片未上传，不允许交单！',
    service && !textOf(order.JHSMRQ) && '计划上门日期不允许为空！',
    service && !textOf(order.U_GCRWD_JHSMSJ) && '计划上门时间不允许为空！',
    service && order.Isvfhzd === 'N' && '回执单不允许为空！',
  ]
}

const lastHours: Record<string, number> = { A: 12, B: 16, C: 20 }
/** Whether a visit on the day of `moment` comes too late for its slot. */
export const isPastSlot = (date: string, slot: string, moment: Date) =>
  date === dateText(moment) && moment.getTime() > localDate(date).setHours(lastHours[slot])
