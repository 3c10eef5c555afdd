/** Allocation binds a vehicle, in stock or on its way, to an approved order of its model. */
import { refuse, type Application, type Row } from '../../app'
import { day } from '../../dates'
import { contains, equals, list, type Documents } from '../../declare'
import { defineFor } from '../../rights'
import { sum } from '../../values'
import { approvalOf, lineName, storeName } from './world'

export function allocation(app: Application, orders: Documents) {
  const vehicles = () => app.table('CAR_POMX')
  // Read anew at each call, so a vehicle leaves both lists as soon as it has been allocated.
  const unallocated = () => vehicles().filter(({ POMX_SOID }) => !POMX_SOID)
  const isApproved = (order: Row) => approvalOf(app, order.SO_WFINST).approved

  defineFor(app, 'html/car/qcso/clfp/', {
    CAR_CLFP_RUN: list({
      rows() {
        const free = unallocated()
        // The brands come from the free vehicles themselves, so a brand with none left has no row.
        return [...new Set(free.map(({ PIID }) => PIID))].sort().map((brand) => {
          const own = free.filter(({ PIID }) => PIID === brand)
          const arrived = own.filter(({ RKRQ }) => RKRQ).length
          // Figures go out as strings: five free vehicles of which three have arrived give '3' and
          // '2'.
          const counts = { RKSL: String(arrived), ZTSL: String(own.length - arrived), KCJE: sum(own, 'POMX_JE').toFixed(0) }
          return { PL_PIID: brand, PL_MC: lineName(app, brand), ...counts }
        })
      },
    }),
    CAR_CLFPCX_RUN: list({
      rows: unallocated,
      filters: { PIID: equals('PIID'), CLXX: contains('POMX_VIN', 'WL_MC'), CSYS: contains('POMX_CSYS') },
      show: (car) => ({
        ...car,
        KJDW_JC: storeName(app, car.POMX_KJDWID),
        ZT: car.RKRQ ? '入库' : '在途',
        CKBH: car.CLXX_CKID,
        KWXX: car.KWXX_KWMC,
      }),
    }),
    CAR_CLFPSO_RUN: list({
      // The conditions here are checked again on allocation, since the list may be out of date by
      // the time a choice is sent.
      rows: (_, caller) => orders.visible(caller).filter((order) => !order.SOMX_VIN && isApproved(order)),
      filters: { WLID: equals('WL_WLID'), KHMC: contains('U_SO_KHMC'), SOTXY: contains('SO_TXY'), CSYS: contains('SOMX_CLYS') },
      show: (order) => ({ ...order, SO_DDRQ: order.DDRQ }),
    }),

    // Every check comes before the first write, and `refuse` throws, so a refused request leaves
    // both vehicle and order as they were. A missing `BDO` matches no vehicle and is refused too.
    CAR_CLFP_UPTCLFP(members, caller) {
      const { SOXH, VIN, POID, POXH } = members.BDO ?? {}
      // All three values must match the same vehicle; a VIN alone is not enough.
      const isMeant = ({ POMX_VIN, POMX_POID, POMX_POXH }: Row) => POMX_VIN === VIN && POMX_POID === POID && POMX_POXH === POXH
      const car = vehicles().find(isMeant) ?? refuse('车辆不存在！')
      const order = orders.find(members, caller)
      if (order.SOMX_SOXH !== SOXH) refuse('订单明细不存在！')
      if (car.POMX_SOID) refuse('该车辆已分配，不能重复分配！')
      if (order.SOMX_VIN) refuse('该订单已分配车辆！')
      if (!isApproved(order)) refuse('订单未通过审批，不能分配车辆！')
      if (order.WL_WLID !== car.POMX_WLID) refuse('车辆与订单的车型不一致！')
      // The link is kept on both sides, the order's id on the vehicle and the VIN on the order.
      // The lists and the checks above read one or the other, so both must change together.
      Object.assign(car, { POMX_SOID: order.SO_SOID, POMX_CLFPRQ: day(), POMX_CLFPLX: 'SO' })
      order.SOMX_VIN = VIN
    },
  })
}
