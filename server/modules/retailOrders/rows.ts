/** The demo's retail orders, most of them by walk-in customers. */
import type { Application } from '../../app'
import { day } from '../../dates'
import type { Documents } from '../../declare'
import { rowsFrom, turn } from '../../rows'
import { money, sum } from '../../values'
import { end } from '../../workflow'
import { demoLines, placeLast } from '../orders'

/**
 * Decides more than the demo data: orders of this company skip the approval process, and saves
 * compare with it.
 */
export const headOffice = '01'

/** The oldest first; the branches' orders have the step that they have reached. */
const sales = `
许文静|徐汇区漕溪北路737弄3号1102室|3101|SALES|F|
姜海峰|浦东新区锦绣路300弄21号602室|3104|HUANGL|F|${end}
戴春梅|静安区延平路123弄8号1501室|3102|CAILI|F|
邵俊|闵行区莘松路958弄15号303室|3103|FANGJ|V|
钱晓岚|长宁区古北路1000弄6号802室|3105|SALES|F|
龚伟民|浦东新区碧波路49弄2号401室|3104|TANGL|I|0020
尹丽华|徐汇区桂林路402弄11号205室|3101|YANGC|I|
毛建新|浦东新区芳甸路333弄9号1701室|3104|TANGL|I|0010
贺兰|静安区江场西路1366弄5号903室|3102|MANAGER|I|`

/**
 * Creates the orders through `orders`, so they pass through the same kind as those entered by
 * users.
 */
export function seed(app: Application, orders: Documents) {
  app.setParameters({ OQ00000851: 'N', 'OQ00000851@ZJL': 'Y' })
  app.seed('SOSKMX')
  // Seller and step are taken out, so what is left in `customer` holds only order columns and can
  // be spread into the head.
  for (const [index, { seller, step, ...customer }] of rowsFrom('U_SO_KHMC SO_KHXXDZ SO_KHDQ seller SO_ZT step', sales).entries()) {
    const user = app.user(seller)
    // The nine orders lie three days apart, from 25 days ago down to one.
    const daysAgo = 25 - index * 3
    const confirmed = customer.SO_ZT === 'F'
    const SOMX = demoLines(app, index + 5, { units: 1, share: 0.96 }).map((line) => ({ ...line, SOMX_ZPBZ: 'N', SOMX_MDZT: 'N' }))
    // A V order has paid nothing, a confirmed one the full sum of its lines, and an open one a
    // deposit of 2000.
    const paid = money(customer.SO_ZT === 'V' ? 0 : confirmed ? sum(SOMX, 'SOMX_JE') : 2000)
    // The fee is 0.6% of the payment, so a deposit of 2000 costs 12. The receipt is built even for
    // a payment of 0, but is then left out when the order is created.
    const receipt = {
      SOSKMX_SKXH: '1',
      SOSKMX_FL: 'S',
      SOSKMX_JSFS: '03',
      SOSKMX_YHZH: user.KJDW === headOffice ? '7001' : '7003',
      SOSKMX_PJH: `POS${80421 + index * 37}`,
      SOSKMX_SKJE: paid,
      SOSKMX_SXF: money(Number(paid) * 0.006),
      SOSKMX_BZ: confirmed ? '' : '定金',
      SKRQ: day(-daysAgo),
    }
    // These buyers have no customer record, so the id stays empty and name, phone and address
    // stand on the order itself.
    const head = {
      ...customer,
      SO_LX: 'S',
      SO_KHID: '',
      U_SO_KHDZ: customer.SO_KHXXDZ,
      U_SO_KHDH: `1592${1408836 + index * 52711}`,
      SO_KJDWID: user.KJDW,
      SO_BMID: user.BM,
      SO_TXYID: seller,
      SO_CJRID: seller,
      U_SO_YWLX: 'JZ01',
      SO_XXLY: turn(['01', '03', '05'], index),
      DDRQ: day(-daysAgo),
      XQRQ: day(7 - daysAgo),
      QRRQ: confirmed ? day(-daysAgo) : '',
      SO_QRR: confirmed ? '王建国' : '',
      SO_YDKJE: paid,
    }
    // A text amount such as '0.00' would count as true, hence the conversion before the test. An
    // empty step becomes undefined, so that no step is asked for.
    orders.create(head, user, { lines: { SOMX, SOSKMX: Number(paid) ? [receipt] : [] }, daysAgo, step: step || undefined })
  }
  placeLast(app, orders)
}
