/** Rules of the installer's view of a head-form order. */
import { rounded, rowsOf, sum, textOf, type Row } from '../../values'
import { listsPhone } from '../taskOrder'

/** The work is reviewed by its designer and by a supervisor, who is known by their phone. */
export function reviewRefusal(order: Row, { userid, usertel }: { userid: string; usertel: string }) {
  const state = order.U_GCRWD_NBYSZT
  const [reviewer, designer] = [order.GCSHPZ_SHJS, order.U_GCRWD_SJS].map((id) => textOf(id))
  const supervises = listsPhone(order.U_GCRWD_DQJLRDH, usertel)
  if (!reviewer || (userid !== designer && !supervises)) return '此单据不需要当前用户审核！'
  const done = state === '验收通过' || (state === '待设计师验收' && supervises) || (state === '待监理验收' && userid === reviewer)
  return done && '此单据已审核！'
}

export const reviewNote = ({ GCYS }: Row) =>
  rowsOf(GCYS)
    .map(({ GCYS_YSSM }) => textOf(GCYS_YSSM) && `${GCYS_YSSM}。`)
    .join('')

/** What the work costs and what has been paid of it; nothing without cost rows. */
export function costsOf({ GCFY }: Row): Row {
  const rows = rowsOf(GCFY)
  if (!rows.length) return {}
  const [payable, paid] = ['SFXJ_FKJE', 'FKJE'].map((column) => rounded(sum(rows.map((row) => row[column])), 2))
  return { state: paid > 0 ? '已付款' : '未付款', payable, paid }
}
