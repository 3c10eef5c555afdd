/** What only the reports read: showroom visits `CAR_KLL` and workshop orders `CAR_WXGD`. */
import type { Application } from '../../../app'
import { day, timeAgo } from '../../../dates'
import { money } from '../../../values'
import { nameOfLine, businessTypes, insurers, repairTypes, stores } from './catalogue'
import { historyDays, rowsUpTo, variety } from './variety'

/**
 * The two daily numbers also turn a row's index into its age: visit 35 is Math.floor(35 / 16) = 2
 * days old.
 */
const [visitsADay, workshopOrdersADay, customerCount] = [16, 24, 3600]
/**
 * One date for each day, found by age, with today at 0. Rows of the same day share it instead of
 * working it out again.
 */
const pastDays = () => Array.from({ length: historyDays }, (_, age) => day(-age))

/**
 * Index 0 is the newest visit and has the highest number; the oldest ends at KL100001.
 */
function visit(index: number, date: string) {
  const some = variety(5, index)
  const hour = 10 + some.below(7)
  // Each call draws its own minutes, from 10 to 59. As `JSSJ` is given the next hour, a visit from
  // 10:59 still lasts until 11:10 at least.
  const time = (hour: number) => timeAgo(Math.floor(index / visitsADay), `${hour}:${10 + some.below(50)}`).slice(11, 16)
  return {
    KLL_DJBH: `KL${100_000 + historyDays * visitsADay - index}`,
    KLL_KJDWID: some.favouring(stores).KJDW_KJDWID,
    KLL_DJRQ: date,
    KLL_KHXX: some.person(),
    KLL_XB: some.often(60) ? '01' : '02',
    KLL_RS: String(1 + some.below(3)),
    KLL_QD: some.favouring(['01', '02', '04', '05', '06', '03']),
    KLL_LDZT: some.often(70) ? 'SC' : 'ZC',
    KSSJ: time(hour),
    JSSJ: time(hour + 1),
  }
}

/** `HJJE` is the output value and `CBJE` the cost; `XBSL` to `CZK` count what was sold beside the repair. */
function workshopOrder(index: number, date: string) {
  const some = variety(6, index)
  // The lower of two draws favours low numbers, so that some customers come back often: three in
  // four orders go to the first half of them.
  const customer = Math.min(some.below(customerCount), some.below(customerCount))
  // Seeded by customer, not by order. Store, insurer, car brand and year of purchase thus agree on
  // all orders of one customer, as long as `owner` is asked in the same sequence whatever the
  // order is.
  const owner = variety(7, customer)
  const store = owner.favouring(stores)
  const insurer = owner.favouring(insurers).U_BXGS_GSID
  const { GDLX_LXID } = some.among(businessTypes)
  // Seven in ten body and paint jobs go straight to the insurers' type, taken by its position in
  // `repairTypes`; the rest draw like other jobs and may still get it.
  const { WXLX_LXID } = GDLX_LXID === '2' && some.often(70) ? repairTypes[2] : some.favouring(repairTypes)
  // 2,400 to 5,590 for body and paint, 600 to 3,790 for other work. `CBJE` is 48 to 69 per cent of
  // this.
  const amount = (GDLX_LXID === '2' ? 2400 : 600) + 10 * some.below(320)
  const sold = (percent: number) => (some.often(percent) ? 1 : 0)
  return {
    WXGD_GDID: `WX${100_000 + historyDays * workshopOrdersADay - index}`,
    WXGD_RQ: date,
    WXGD_KJDWID: store.KJDW_KJDWID,
    KJDWLX_LXID: store.KJDWLX_LXID,
    // The customer, the brand of the car, and the year in which it was bought.
    WXGD_KHID: `SK${100_000 + customer}`,
    PPTOVIN_PPMC: nameOfLine(owner.often(88) ? store.PIID : owner.among(stores).PIID),
    WXGD_GCNF: new Date().getFullYear() - 1 - owner.below(8),
    GDLX_LXID,
    WXLX_LXID,
    U_BXGS_GSID: WXLX_LXID === '3' ? insurer : '',
    HJJE: money(amount),
    CBJE: money((amount * (48 + some.below(22))) / 100),
    XBSL: sold(14),
    // The insurer of a renewal.
    XBGSID: insurer,
    YBSL: sold(6),
    HHS: sold(9),
    BLX: sold(5),
    CZK: sold(8),
  }
}

export function seedService(app: Application) {
  // `count` has to be the daily number that the row maker itself reckons with, or numbers and
  // dates would drift apart.
  const daily = (count: number, row: typeof visit | typeof workshopOrder) => () => {
    const dates = pastDays()
    // With 24 a day, rows 0 to 23 are of today and row 24 is of yesterday.
    return rowsUpTo(historyDays * count, (index) => row(index, dates[Math.floor(index / count)]))
  }
  app.seedLater('CAR_KLL', daily(visitsADay, visit))
  app.seedLater('CAR_WXGD', daily(workshopOrdersADay, workshopOrder))
}
