/** Vehicle sales orders: the phone only reads and approves them. */
import { refuse, type Application, type Row } from '../../app'
import { contains, declare, from, until } from '../../declare'
import { byScope } from '../../rights'
import { extrasOf } from './rows/extras'
import { seedSales } from './rows/sales'
import { approvalOf, defineApproval, storeName } from './world'

export function vehicleOrders(app: Application) {
  // The code "SOZC" must stay the same here, in `approval.process` below and in `seedSales`, which
  // starts the seeded orders' approvals under it and writes it to `SO_WFID`.
  defineApproval(app, 'SOZC', '整车订单审批', 'qcso/sozc/sozcview')
  seedSales(app)

  // Step and approver come from the approval instance in `SO_WFINST`, and are put on a copy so
  // that the stored order keeps its own columns only.
  function show(order: Row) {
    const { step, name } = approvalOf(app, order.SO_WFINST)
    return { ...order, KJDW_JC: storeName(app, order.SO_KJDWID), SO_WPID: step, OFP_NAME: name }
  }
  const orders = declare(app, 'CAR_SOZC', {
    title: '整车订单',
    table: 'CAR_SO',
    key: 'SO_SOID',
    id: 'SOID',
    menu: ['html/car/qcso/sozc/', 'html/car/qcso/clfp/', 'html/car/sobb/sodd/'],
    approval: { process: 'SOZC', columns: ['SO_WFID', 'SO_WFINST'] },
    filters: {
      SWLX: byScope(app, 'SO_WFINST'),
      KHXX: contains('U_SO_KHMC', 'KH_MOBILE'),
      SOID: contains('SO_SOID'),
      CJRQS: from('DDRQ'),
      CJRQE: until('DDRQ'),
    },
    show,
    // The extras are worked out from the order at each view; no table holds them.
    view: (order) => ({ ...show(order), ...extrasOf(order) }),
  })

  app.define({
    CAR_SODD_VIEW(members, caller) {
      const order = orders.view(members, caller)
      // An order has one line, seeded as the string "1". The comparison is strict, so a number 1
      // would be refused.
      return order.SOMX_SOXH === members.SOXH ? order : refuse('订单明细不存在！')
    },
  })
  return orders
}
