/** What further kinds of orders share: confirmation with or without a workflow, discounts, and lines for the demo. */
import { refuse, type Application, type Row } from '../../app'
import { day } from '../../dates'
import type { Documents, Filter } from '../../declare'
import { userName } from '../../names'
import { byScope } from '../../rights'
import { turn } from '../../rows'
import { money, number, sum } from '../../values'
import { taskOf } from '../../workflow'
import { lineColumns, linesOf, shownLine, warranty } from './order'

export function mustBeOpen({ SO_ZT }: Row) {
  if (SO_ZT !== 'I') refuse(SO_ZT === 'F' ? '订单已确认，不允许修改或删除！' : '订单已作废，不允许修改或删除！')
}

export function setConfirmed(order: Row, confirmed: boolean, { USRNAME }: Row) {
  if (order.SO_ZT !== (confirmed ? 'I' : 'F')) refuse('订单状态已改变，请重新打开！')
  Object.assign(order, confirmed ? { SO_ZT: 'F', QRRQ: day(), SO_QRR: USRNAME } : { SO_ZT: 'I', QRRQ: '', SO_QRR: '' })
}

/** The `ended` of an order's process: approval confirms it, rejection makes it void. */
export const endApproval = (app: Application, orders: Documents) => (instance: string, approved: boolean) => {
  const order = orders.byInstance(instance)
  const handler = taskOf(app, instance).passed.at(-1)!.user
  if (order) Object.assign(order, approved ? { SO_ZT: 'F', QRRQ: day(), SO_QRR: userName(app, handler) } : { SO_ZT: 'V' })
}

/** An order without a workflow waits until it is confirmed, and was handled by whoever wrote, sold or confirmed it. */
export const inOrderScope =
  (app: Application): Filter =>
  (order, scope, { user }) => {
    if (Number(order.SO_WFINST)) return byScope(app, 'SO_WFINST')(order, scope, { user })
    if (scope === 'W') return order.SO_ZT === 'I'
    return scope !== 'H' || [order.SO_CJRID, order.SO_TXYID].includes(user.USRID) || order.SO_QRR === user.USRNAME
  }

/** What installing one unit adds to its price. */
export const fees = ['JJF', 'CLF', 'RGF', 'YF', 'SHFY']
export const feesOf = (line: Row) => fees.reduce((all, fee) => all + number(line[`SOMX_${fee}`]), 0)

/** What an order gives off its suggested prices with the fees. */
export const discountOf = (app: Application, id: unknown) =>
  money(sum(linesOf(app, id), (line) => (number(shownLine(app, line).SOMX_JGBJG) + feesOf(line) - line.SOMX_JG) * line.SOMX_XQSL))

/** A few units of main equipment, at a share of their prices. */
export function demoLines(app: Application, index: number, { units, share }: { units: number; share: number }) {
  const equipment = app.table('WL').filter(({ TC, WL_TYBZ, U_WL_WLZL }) => TC === 'N' && WL_TYBZ === 'N' && U_WL_WLZL === '1')
  return Array.from({ length: 2 + (index % 2) }, (_, place) => {
    const material = turn(equipment, index * 5 + place * 13)
    const [XQSL, JG] = [String(units * (1 + ((index + place) % 2))), money(material.PRICE * share)]
    return lineColumns({ WLID: material.WL_WLID, SOXH: place + 1, XQSL, JG, ZBQ: warranty(material) })
  })
}

/** Pickers offer all orders in the table's order, and are mostly asked for sales orders. */
export function placeLast(app: Application, orders: Documents) {
  const own = new Set(orders.all())
  app.table('SO').sort((a, b) => Number(own.has(a)) - Number(own.has(b)))
}
