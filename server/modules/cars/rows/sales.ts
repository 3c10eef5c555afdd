/** New cars: the orders `CAR_SO`, each with its one vehicle line, and the vehicles `CAR_POMX`, sold or in stock. */
import type { Application, Row } from '../../../app'
import { day } from '../../../dates'
import { money, yesNo } from '../../../values'
import { end } from '../../../workflow'
import { bays, insurers, models, stores } from './catalogue'
import { consultantOf, historyDays, rowsUpTo, startNewest, stepAt, variety } from './variety'

const orderCount = historyDays * 5 + 40
/** About five a day, with good months and bad ones. */
const ageOf = (index: number) => Math.floor(index / 5 + 6 * Math.sin(index / 90))
/** An order of the demo user's own store, so that it has sold a car on the first of a month too. */
const deliveredToday = 11
const modelsOf = (store: Row) => models.filter(({ PIID }) => PIID === store.PIID)
const modelColumns = ({ WL_WLID, WL_MC, PIID, CXID }: Row) => ({ WL_WLID, WL_MC, PIID, CXID })

/** A vehicle that was ordered some days ago. It arrives after twelve; `RKRQ` is empty until then, and `CKRQ` until it is delivered. */
function vehicle(number: number, store: Row, model: Row, age: number): Row {
  const some = variety(2, number)
  const bay = age >= 12 ? some.among(bays) : undefined
  return {
    POMX_POID: `DC${260_000 + Math.floor(number / 3)}`,
    POMX_POXH: String((number % 3) + 1),
    POMX_KJDWID: store.KJDW_KJDWID,
    POMX_WLID: model.WL_WLID,
    POMX_VIN: some.vin(),
    POMX_CSYS: some.colour(),
    POMX_NSYS: some.among(['黑色', '米色', '棕色']),
    POMX_JE: money(model.PRICE * 0.88),
    POMX_BZ: some.often(10) ? '展厅样车' : '',
    PO_PORQ: day(-age),
    RKRQ: bay ? day(12 - age) : '',
    CKRQ: '',
    CLXX_CKID: bay?.CK_CKID ?? '',
    CK_MC: bay?.CK_MC ?? '',
    CLXX_CKWZ: bay?.KWXX_KWID ?? '',
    KWXX_KWMC: bay?.KWXX_KWMC ?? '',
    POMX_SOID: '',
    POMX_CLFPRQ: '',
    POMX_CLFPLX: '',
    ...modelColumns(model),
  }
}

/** An order and the vehicle that suits it. `SO_ZT` is "I" once it is delivered and invoiced (`FPRQ`), "V" before. */
function sale(index: number) {
  const some = variety(1, index)
  const age = ageOf(index)
  const store = some.favouring(stores)
  const model = some.favouring(modelsOf(store))
  const usualWait = some.often(20) ? 20 + some.below(40) : some.below(18)
  const wait = index === deliveredToday ? age : usualWait
  const approved = stepAt(index) === end
  const delivered = approved && wait <= age
  const allocated = delivered || (approved && some.often(30))
  const price = model.PRICE - 500 * some.below(Math.floor(model.PRICE / 5000))
  const [loan, plate, insured] = [some.often(55), some.often(75), some.often(85)]
  const car = vehicle(index, store, model, age + 12 + some.below(45))
  const order: Row = {
    SO_SOID: `ZC${260_000 + orderCount - index}`,
    SOMX_SOXH: '1',
    SO_KJDWID: store.KJDW_KJDWID,
    BM_MC: some.favouring(['销售一部', '销售二部', '网销部']),
    SO_TXY: consultantOf(stores.indexOf(store), some.favouring([0, 1, 2])),
    SO_KHID: `QK${100_000 + orderCount - index}`,
    U_SO_KHMC: some.person(),
    KH_MOBILE: some.mobile(),
    SO_SOLBID: some.among(['01', '01', '01', '01', '02', '03', '04', '05', '06', '07']),
    SO_ZT: delivered ? 'I' : 'V',
    DDRQ: day(-age),
    XQRQ: day(wait - age),
    FPRQ: delivered ? day(wait - age) : '',
    // Reported to the maker.
    SO_SBBZ: yesNo(delivered && (age - wait > 45 || some.often(70))),
    SOMX_VIN: allocated ? car.POMX_VIN : '',
    SOMX_CLYS: car.POMX_CSYS,
    SOMX_JE: money(price),
    SOMX_JGBJG: money(model.PRICE),
    U_SOMX_XSXJ2: money(Math.round(model.PRICE * 0.0093) * 100),
    SOMX_GSJE: money(200 * some.below(5)),
    SOMX_CLJE: money(300 * some.below(5)),
    // The loan: amount, fee, lender and months.
    SO_DKBZ: yesNo(loan),
    SO_DKJE: money(loan ? Math.floor(price * 0.0007) * 1000 : 0),
    SO_DKSXF: money(loan ? 2000 + 500 * some.below(5) : 0),
    SO_DKJG: loan ? some.favouring(['厂家金融', '建设银行', '招商银行', '平安银行']) : '',
    SO_DKQS: loan ? some.among(['12', '24', '36', '36', '60']) : '',
    // The registration: where, and its fee.
    SO_SPBZ: yesNo(plate),
    SO_SPLX: plate ? some.favouring(['沪牌', '沪C', '外地牌']) : '',
    SO_SPF: money(plate ? 800 + 400 * some.below(4) : 0),
    // The insurance: insurer and premium.
    SO_BXBZ: yesNo(insured),
    U_BXGS_GSID: insured ? some.favouring(insurers).U_BXGS_GSID : '',
    SO_BXJE: money(insured ? Math.round(price * 0.035) : 0),
    // Accessories, the extended warranty, and the fee for the hand-over.
    SO_JPJE: money(some.often(70) ? 680 * (1 + some.below(4)) : 0),
    SO_YBJE: money(some.often(25) ? 3800 : 0),
    SO_ZXFWF: money(some.often(60) ? 1500 : 0),
    SO_CLZH: yesNo(some.often(30)),
    SO_CLZG: yesNo(some.often(15)),
    SO_BZ: some.among(['', '', '客户希望周末提车，交车前一天电话确认。', '老客户转介绍，赠送首保。']),
    ...modelColumns(model),
  }
  if (allocated) Object.assign(car, { POMX_SOID: order.SO_SOID, POMX_CLFPRQ: order.DDRQ, POMX_CLFPLX: 'SO', CKRQ: order.FPRQ })
  return { order, car, age }
}

/** A vehicle that no customer has asked for, ordered so many days ago. */
export function stockVehicle(index: number) {
  const some = variety(3, index)
  const store = some.favouring(stores)
  return vehicle(orderCount + index, store, some.among(modelsOf(store)), index)
}

export function seedSales(app: Application) {
  const instanceOf = startNewest(app, 'SOZC', (index) => {
    const { order, age } = sale(index)
    return { title: `整车订单 ${order.SO_SOID}`, summary: `${order.U_SO_KHMC} ${order.WL_MC}`, daysAgo: age }
  })
  let made: ReturnType<typeof sale>[] | undefined
  const sales = () => (made ??= Array.from({ length: orderCount }, (_, index) => sale(index)))
  app.seedLater('CAR_SO', () => sales().map(({ order }, index) => Object.assign(order, { SO_WFID: 'SOZC', SO_WFINST: instanceOf(index) })))
  app.seedLater('CAR_POMX', () => [
    ...sales().flatMap(({ car }, index) => (stepAt(index) === end ? [car] : [])),
    ...rowsUpTo(130, stockVehicle),
  ])
}
