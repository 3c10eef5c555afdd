/** The demo's dealers and what they have ordered. */
import type { Application, Row } from '../../app'
import { day } from '../../dates'
import type { Documents } from '../../declare'
import { companyOfDepartment } from '../../names'
import { rowsFrom, turn } from '../../rows'
import { money, sum, yesNo } from '../../values'
import { end } from '../../workflow'
import { demoLines, feesOf, placeLast } from '../orders'
import { dealerOrder, feesFor } from './orders'

/** The first five are among the customers already, and only get their details here. */
const dealers = `
KH20001|昆山舒适家暖通经营部|昆山市前进中路285号|320502|周建平|1006|LINF|200000.00
KH20002|嘉兴恒温机电有限公司||330102|沈国华|1006|LINF|150000.00
KH20003|南通暖家设备商行|南通市工农路88号|320501|季晓峰|1006|LINF|
KH20004|常熟美居暖通店|常熟市枫林路162号|320503|顾丽娟|3002|QIANW|80000.00
KH20005|宁波甬暖工程有限公司|宁波市鄞县大道1357号|330101|应志明|1006|LINF|300000.00
KH20101|松江冷暖之家建材行|松江区茸梅路518号|3103|陆文斌|1006|MANAGER|120000.00
KH20102|嘉定德暖机电设备有限公司|嘉定区沪宜公路3188号|3105|唐海燕|1006|LINF|1250000.00
KH20103|杭州恒温暖通有限公司|杭州市莫干山路1260号|330101|汪立新|4001|SHENY|260000.00
KH20104|南昌赣江暖通商行|南昌市红谷滩区丰和中大道912号|10030301|熊志强|1006|LINF|100000.00`

/** The provinces that the dealers' edition delivers to. */
const regions = `
100301|安徽省|N|0
10030101|合肥市|Y|100301
10030102|芜湖市|Y|100301
100303|江西省|N|0
10030301|南昌市|Y|100303
10030302|九江市|Y|100303`

/**
 * The third column holds the id of one of the cities above, so a city and its communities have to
 * change together.
 */
const communities = `
XQ31|天鹅湖畔|10030101|祁门路1777号|N|N
XQ32|伟星金悦府|10030102|弋江北路66号|N|N
XQ33|联泰香域滨江|10030301|赣江中大道1218号|N|N
XQ34|中海国际社区|10030302|长虹西大道99号|N|N`

/**
 * The addresses name the communities above in the same order; only this text and the city id tie a
 * person to a community.
 */
const endCustomers = `
方志远|合肥市政务区天鹅湖畔12栋1802室|10030101
程雅琴|芜湖市镜湖区伟星金悦府6栋901室|10030102
胡建军|南昌市红谷滩区联泰香域滨江3栋2201室|10030301
万晓敏|九江市濂溪区中海国际社区8栋503室|10030302`

/**
 * Departments must be in their table before this runs, because each dealer's company is looked up
 * through the department while the row is built; an unknown department gives an empty company.
 */
export function seedDealers(app: Application) {
  app.addRows('KHDQ', rowsFrom('KHDQ_DQID KHDQ_DQMC KHDQ_MJBZ KHDQ_FDQID', regions))
  app.addRows('U_XQWH', rowsFrom('U_XQWH_ID U_XQWH_MC U_XQWH_KHDQ U_XQWH_DZ U_XQWH_ZJFBZ U_XQWH_TYBZ', communities))
  app.addRows('U_YWLXWH', rowsFrom('U_YWLXWH_ID U_YWLXWH_MC U_YWLXWH_FXFZ', `${dealerOrder}|经销商订单|分销\nFX02|品牌专卖店|分销`))
  app.addRows('KHFL', [{ KHFL_FLID: 'FX02', KHFL_FLMC: '品牌专卖店', KHFL_TYBZ: 'N', KHFL_KHLX: 'F' }])

  for (const [index, row] of rowsFrom('KH_KHID KH_MC KH_DZ KH_DQ KH_LXR U_KH_BMID KH_TXYID KH_QFJE', dealers).entries()) {
    const since = day(-300 + index * 9)
    // The multipliers keep the made-up numbers distinct without making them longer: over nine
    // dealers the phone part runs from 6120458 to 6375714, seven digits throughout. The short name
    // is the first five characters, such as 昆山舒适家.
    const details = {
      ...row,
      KH_JC: row.KH_MC.slice(0, 5),
      KH_KJDWID: companyOfDepartment(app, row.U_KH_BMID),
      KH_MOBILE: `1377${6120458 + index * 31907}`,
      KH_FRDB: row.KH_LXR,
      KH_YH: turn(['工商银行', '建设银行', '农业银行'], index),
      KH_YHZH: `110202${4100358 + index * 7919}9000${index}`,
      KH_EMAIL: `dealer${index + 1}@example.com`,
      QYRQ: since,
    }
    const known = app.find('KH', 'KH_KHID', row.KH_KHID)
    // Only a new dealer gets these columns and a `KH_FL`. A customer that is there already keeps
    // its own, since `Object.assign` writes no more than `details` into the existing row.
    const added = { KH_KHLX: 'F', KH_TYBZ: 'N', U_KH_GDZT: '有效', KH_CJRID: row.KH_TXYID, U_KH_CJSJ: `${since} 10:00:00` }
    if (known) Object.assign(known, details)
    else app.addRows('KH', [{ ...added, KH_FL: turn(['FX01', 'FX02'], index), ...details }])
  }
}

/**
 * Must run after `seedDealers`, which adds the dealer that is looked up below by `SHENY`.
 */
export function seedOrders(app: Application, orders: Documents) {
  const inUse = app.table('KH').filter(({ KH_KHLX, KH_TYBZ }) => KH_KHLX === 'F' && KH_TYBZ !== 'Y')
  const writer = (id: string) => app.user(id)
  // All dates hang on `daysAgo`: a confirmed order of 48 days ago was confirmed 47 days ago and
  // was wanted 18 days ago.
  const headOf = (dealer: Row, daysAgo: number, confirmed: boolean): Row => ({
    SO_LX: 'P',
    SO_ZT: confirmed ? 'F' : 'I',
    SO_KHID: dealer.KH_KHID,
    U_SO_KHMC: dealer.KH_MC,
    U_SO_KHDZ: dealer.KH_DZ,
    U_SO_KHDH: dealer.KH_MOBILE,
    SO_LXR: dealer.KH_LXR,
    SO_KHDQ: dealer.KH_DQ,
    SO_KJDWID: dealer.KH_KJDWID,
    SO_BMID: dealer.U_KH_BMID,
    SO_TXYID: dealer.KH_TXYID,
    SO_CJRID: dealer.KH_TXYID,
    U_SO_YWLX: dealer.KH_FL,
    DDRQ: day(-daysAgo),
    XQRQ: day(30 - daysAgo),
    QRRQ: confirmed ? day(1 - daysAgo) : '',
    SO_QRR: confirmed ? '王建国' : '',
    SO_YDKJE: '0.00',
  })

  // Counts down so that the oldest order is created first; new documents go to the head of their
  // table, which leaves the latest in front.
  for (let index = 15; index >= 0; index--) {
    const [dealer, confirmed] = [turn(inUse, index), index > 6]
    const SOMX = demoLines(app, index, { units: 4, share: turn([0.85, 0.88, 0.9], index) })
    // Confirmed orders are paid in full, not at all or by half; an open one has no payment yet.
    const paid = confirmed ? sum(SOMX, 'SOMX_JE') * turn([1, 0, 0.5], index) : 0
    // The extra 20 days open a gap between confirmed and open orders: index 7 is 48 days old,
    // index 6 only 24.
    const head = { ...headOf(dealer, index * 4 + (confirmed ? 20 : 0), confirmed), U_SO_XTXX: turn(['1001', '2001', '30'], index) }
    orders.create({ ...head, SO_YDKJE: money(paid) }, writer(dealer.KH_TXYID), { lines: { SOMX } })
    // The seven orders made here are 44 to 26 days old, so they fill that gap and the table stays
    // in order of age.
    if (index === 7) seedDealerOrders()
  }
  placeLast(app, orders)

  function seedDealerOrders() {
    const ordering = inUse.find(({ KH_TXYID }) => KH_TXYID === 'SHENY')!
    const sites = rowsFrom('SO_ZDKHMC SO_AZDZ SO_ZDKHDQ', endCustomers)
    for (const [index, step] of [end, end, '0020', '0010', '0020', '0010', '0020'].entries()) {
      // Every third order, at index 1 and 4, comes without installation.
      const [site, daysAgo, installed] = [turn(sites, index), 44 - index * 3, index % 3 !== 1]
      const SOMX = demoLines(app, index + 3, { units: 1, share: 0.95 }).map((line) => {
        const charged = feesFor(installed ? app.find('WL', 'WL_WLID', line.SOMX_WLID)! : {})
        // The unit price takes in the fees, and the amount is worked out again from the rounded
        // price, so that price times quantity still gives the amount.
        const SOMX_JG = money(Number(line.SOMX_JG) + feesOf(charged))
        return { ...line, ...charged, SOMX_JG, SOMX_JE: money(Number(SOMX_JG) * line.SOMX_XQSL) }
      })
      const phone = `1865${5102317 + index * 40193}`
      // The dealer stays the customer of the order, while the site's columns name the end
      // customer. `U_SO_YWLX` has to follow the spread of `headOf`, which sets it to the dealer's
      // own `KH_FL`.
      const head = {
        ...headOf(ordering, daysAgo, step === end),
        ...site,
        U_SO_YWLX: dealerOrder,
        SO_BXYAZ: yesNo(installed),
        SO_ZDKHDH: phone,
        SO_XQMS: installed ? '水电改造已完成，请在吊顶前进场安装。' : '送货到小区地库，由经销商自行安装。',
        SO_XCLXR1: site.SO_ZDKHMC,
        SO_XCLXRDH1: phone,
        SO_XCLXRSF1: '业主',
      }
      orders.create(head, writer('SHENY'), { lines: { SOMX }, daysAgo, step })
    }
  }
}
