/** Whose work a task is, and what holds for accepting one in every form. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { documentsOf, whether, type Filter } from '../../declare'
import { mustHaveModule } from '../../rights'
import { idsOf } from '../../rows'
import { parametersFor } from '../../values'
import { orderFilters } from '../taskOrders/filters'
import { crewOf, findOrder, headView, isClosed, partsOf, taskOrders } from '../taskOrders/order'

/** A task, or one line of it, concerns its workers and supervisors, and whoever may see all tasks. */
export function concerns(app: Application, { USRID, WFSWLX }: Row, order: Row, line?: Row) {
  if (idsOf(WFSWLX).includes('A')) return order.U_GCRWD_PGBZ === 'Y'
  return crewOf(app, order, line).some(({ U_GCRWPG_RYID, U_GCRWPG_JLID }) => [U_GCRWPG_RYID, U_GCRWPG_JLID].includes(USRID))
}
export const notYours = '该任务未派给当前用户！'

/** The caller's tasks in one module: `menu` is its folder, `fits` tells the orders that it shows. */
export function workIn(app: Application, menu: string, fits: (order: Row) => boolean) {
  return {
    rows(_: Row, caller: Caller) {
      mustHaveModule(app, caller.user, menu)
      const orders = taskOrders(app).visible(caller)
      return orders.filter((order) => fits(order) && concerns(app, caller.user, order))
    },
    /** Whoever has passed a task on may still look at it. */
    find(members: Row, caller: Caller, { toRead = false } = {}) {
      mustHaveModule(app, caller.user, menu)
      const order = findOrder(app, members, caller)
      const own = concerns(app, caller.user, order) || (toRead && order.passedOnBy === caller.user.USRID)
      return fits(order) && own ? order : refuse(notYours)
    },
  }
}

export const isAccepted = ({ U_GCRWD_JDBZ }: Row) => U_GCRWD_JDBZ === 'Y'

export const headTabs = {
  member: 'JDZT',
  inner: 'GCRWD',
  codes: {
    1: (order: Row) => !isClosed(order) && !isAccepted(order),
    2: (order: Row) => !isClosed(order) && isAccepted(order),
    3: (order: Row) => order.U_GCRWD_ZT === '3',
  },
}

/** Work waits for its crew, whoever has to approve the order; what they have handled is what they have accepted. */
export function headFilters(app: Application): Record<string, Filter> {
  const { KHID, KHXX, RWDID, FWRQS, FWRQE, SGZT } = orderFilters(app)
  return {
    KHID,
    KHXX,
    RWDID,
    FWRQS,
    FWRQE,
    ZT: SGZT,
    JDBZ: whether(isAccepted),
    SWLX: (order, scope) => scope !== 'H' || isAccepted(order),
  }
}

export const saleOf = (app: Application, order: Row): Row | undefined => documentsOf(app, 'SO').byKey(order.U_GCRWD_BJLLID)

export const headWork = (app: Application, order: Row, caller: Caller): Row => ({
  ...headView(app, order, caller),
  ...parametersFor(app, caller.user, 'OQ00000348 OQ00000253'),
})

export const groupsOf = (app: Application, order: Row) => partsOf(app, order, 'MIMAGE')
