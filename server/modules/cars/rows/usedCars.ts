/** Used cars: purchases `E_PO`, each with its vehicle and its seller, and sales `E_SO`. */
import type { Application, Row } from '../../../app'
import { day } from '../../../dates'
import { money, number, yesNo } from '../../../values'
import { end } from '../../../workflow'
import { nameOfLine, models, stores } from './catalogue'
import { consultantOf, historyDays, rowsUpTo, startNewest, stepAt, variety } from './variety'

/**
 * Two purchases a day over the whole history, index 0 being the newest.
 */
const count = historyDays * 2
/**
 * Indexes 0 and 1 are of today, 2 and 3 of yesterday.
 */
const ageOf = (index: number) => Math.floor(index / 2)
/** A sale takes the car that was bought so many purchases earlier; some cars stay for months. */
const lead = 36
/**
 * The newest 36 purchases are unsold. Of those up to 279, each with remainder 6 stays in stock
 * too: 41, 48 and so on to 279, which was bought 139 days ago. From 280 on everything is sold.
 */
const isSold = (purchase: number) => purchase >= lead && !(purchase < 280 && purchase % 7 === 6)

/**
 * The position gives the id, "P01" to "P05" here and "S01" to "S06" for the sellers. A new name
 * belongs at the end, or existing ids move to other people; a tenth would get three digits.
 */
const appraisers = ['戴志刚', '卢振华', '汪洋', '薛峰', '叶青']
const sellers = ['潘亮', '余婷', '杜海涛', '苏宁宁', '魏强', '程璐']
/** With the least that each is worth. */
const cars = Object.entries({
  '大众速腾 1.4T': 52_000,
  '丰田卡罗拉 1.6L': 48_000,
  '别克英朗 1.5L': 32_000,
  '本田CR-V 1.5T': 88_000,
  '奥迪A4L 2.0T': 125_000,
  '日产轩逸 1.6L': 42_000,
  '福特蒙迪欧 2.0T': 60_000,
})

/**
 * Builds the whole row from the index alone. The approval's title, the table `E_PO` and the sale
 * of the same car each call it anew and have to get the same purchase, so nothing here may depend
 * on who calls or when.
 */
function purchase(index: number): Row {
  const some = variety(8, index)
  const age = ageOf(index)
  // Entry into stock and the flags for inspection, payment and papers wait for the end of the
  // approval; `GHBZ` also needs more than five days.
  const done = stepAt(index) === end
  const store = some.favouring(stores)
  const appraiser = some.favouring(appraisers)
  const [car, least] = some.among(cars)
  // Up to about half as much again, in thousands: a least price of 52,000 gives 52,000 to 77,000.
  const price = least + 1000 * some.below(Math.floor(least / 2000))
  // Either false or the new car, of the store's own brand, that the seller takes in exchange.
  // False makes the spread at the end add no columns, and `E_PO_XXLY` names another source.
  const tradeIn = some.often(65) && some.among(models.filter(({ PIID }) => PIID === store.PIID))
  const consultant = consultantOf(stores.indexOf(store), some.below(3))
  return {
    E_PO_POID: `ES${260_000 + count - index}`,
    E_PO_KJDWID: store.KJDW_KJDWID,
    E_PO_XXLY: tradeIn ? '新车置换' : some.among(['上门咨询', '售后推荐', '网络平台']),
    E_PO_XSLX: some.favouring(['零售', '批发', '拍卖']),
    E_PO_PGRID: `P0${appraisers.indexOf(appraiser) + 1}`,
    E_PO_PGR: appraiser,
    E_PO_PGRQ: day(-age),
    E_PO_PGJG: money(price),
    E_PO_KHQWJG: money(price + 1000 * (2 + some.below(8))),
    E_PO_DDRQ: day(-age),
    E_PO_RKRQ: done ? day(-age) : '',
    E_PO_RKR: done ? '罗颖' : '',
    E_KH_KHMC: some.person(),
    E_KH_KHLX: '个人',
    E_KH_PHONE1: some.mobile(),
    E_KH_XSGW: consultant,
    E_CLJBXX_CLCX: car,
    E_CLJBXX_VID: some.vin(),
    E_CLJBXX_CLYS: some.colour(),
    E_CLJBXX_CPH: some.plate(),
    E_CLJBXX_FDJHM: `E${100_000 + some.below(900_000)}`,
    E_CLJBXX_SPRQ: day(-age - 1100 - some.below(2200)),
    DJBZ: 'Y',
    YSBZ: yesNo(done),
    FKBZ: yesNo(done),
    ZLBZ: yesNo(done),
    GHBZ: yesNo(done && age > 5),
    ...(tradeIn && {
      E_CLJBXX_ZHCLPP: nameOfLine(tradeIn.PIID),
      E_CLJBXX_ZHCLLX: nameOfLine(tradeIn.CXID),
      E_CLJBXX_ZHCLCX: tradeIn.WL_MC,
      E_CLJBXX_ZHCLZDJ: money(tradeIn.PRICE),
      E_CLJBXX_XSGW: consultant,
    }),
  }
}

/** Sales are numbered as the purchases whose cars are sold. */
const soldPurchases = Array.from({ length: count }, (_, index) => index).filter(isSold)
/** Three are of today, so that one is closed already on the first of a month. */
const saleAge = (index: number) => ageOf(Math.max(0, soldPurchases[index] - lead - 1))

/**
 * `index` counts sales, not purchases: sale 0 belongs to purchase 36. As 36, 37 and 38 all have
 * age 0 here and purchase 39 has age 1, a car is sold 18 or 19 days after it was bought.
 */
function sale(index: number): Row {
  const some = variety(9, index)
  // Car, store, plate and price are copied from the purchase, so `E_SO_POID` leads to a row of
  // `E_PO` that agrees with the sale.
  const bought = purchase(soldPurchases[index])
  const done = stepAt(index) === end
  const seller = some.favouring(sellers)
  // A margin of 3,000 to 11,500 over the appraised price, in steps of 500.
  const price = number(bought.E_PO_PGJG) + 500 * (6 + some.below(18))
  const fee = (percent: number, amount: number) => (some.often(percent) ? amount : 0)
  // The keys are the column names and are spread into the row as they stand. The total below adds
  // up every entry, so a fee added here is counted in `SKJE` as well.
  const fees = { E_SO_SPFY: 1200, E_SO_DKSXFY: fee(35, 2000), E_SO_YBFY: fee(25, 2800), E_SO_RZFY: fee(40, 1500), E_SO_QTFY: fee(20, 300) }
  // Only a closed sale can have one.
  const refund = done ? fee(12, 500) : 0
  // `SKJE` includes the refund, which `TKJE` shows again. With a price of 60,000, fees of 1,200
  // and 2,000 and a refund of 500, it is 63,700; less the refund, that leaves the price and the
  // fees.
  return {
    E_SO_SOID: `EX${260_000 + soldPurchases.length - index}`,
    E_SO_POID: bought.E_PO_POID,
    E_SO_KJDWID: bought.E_PO_KJDWID,
    E_CLJBXX_CLCX: bought.E_CLJBXX_CLCX,
    E_CLJBXX_VID: bought.E_CLJBXX_VID,
    E_CLJBXX_CPH: bought.E_CLJBXX_CPH,
    E_CLJBXX_CLYS: bought.E_CLJBXX_CLYS,
    E_SO_CZMC: some.person(),
    E_SO_LXFS: some.mobile(),
    E_SO_XSGWID: `S0${sellers.indexOf(seller) + 1}`,
    E_SO_XSGW: seller,
    E_SO_XSQD: bought.E_PO_XSLX,
    E_SO_DDRQ: day(-saleAge(index)),
    E_SO_QRRQ: done ? day(-saleAge(index)) : '',
    E_SO_ZJE: money(price),
    ...Object.fromEntries(Object.entries(fees).map(([column, amount]) => [column, money(amount)])),
    SKJE: money(Object.values(fees).reduce((total, amount) => total + amount, price + refund)),
    TKJE: refund ? money(refund) : '',
  }
}

/**
 * The approvals' titles are made from the same index as the rows, so each `E_PO_WFINST` and
 * `E_SO_WFINST` points to the approval that names its own document.
 */
export function seedUsedCars(app: Application) {
  const purchaseTask = startNewest(app, 'E_POWH', (index) => {
    const { E_PO_POID, E_KH_KHMC, E_CLJBXX_CLCX } = purchase(index)
    return { title: `二手车收购 ${E_PO_POID}`, summary: `${E_KH_KHMC} ${E_CLJBXX_CLCX}`, daysAgo: ageOf(index) }
  })
  const saleTask = startNewest(app, 'E_SO', (index) => {
    const { E_SO_SOID, E_SO_CZMC, E_CLJBXX_CLCX } = sale(index)
    return { title: `二手车销售 ${E_SO_SOID}`, summary: `${E_SO_CZMC} ${E_CLJBXX_CLCX}`, daysAgo: saleAge(index) }
  })
  app.seedLater('E_PO', () => rowsUpTo(count, (index) => ({ ...purchase(index), E_PO_WFINST: purchaseTask(index) })))
  // Runs over `soldPurchases`, not `count`: an index beyond its end would find no purchase for
  // `sale` to build on.
  app.seedLater('E_SO', () => rowsUpTo(soldPurchases.length, (index) => ({ ...sale(index), E_SO_WFINST: saleTask(index) })))
}
