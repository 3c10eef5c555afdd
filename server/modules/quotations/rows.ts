/** The demo world's quotations. */
import type { Application, Row } from '../../app'
import { day, daysSince } from '../../dates'
import { documentsOf, type Documents } from '../../declare'
import { turn } from '../../rows'
import { columns, money, sum } from '../../values'
import { end } from '../../workflow'
import { markSigned } from '../customers'
import { fullLine, intentionColumns, linesOf, shown } from '../orders'

/** Each contract rests on an order of its customer; one who has none gets an order like the oldest signed one. */
export function seedContractOrders(app: Application) {
  const orders = documentsOf(app, 'SO')
  const retail = orders.all().filter(({ SO_LX }) => SO_LX === 'L')
  // The table runs from the newest order to the oldest, so findLast yields the oldest signed one.
  // At least one signed order of type "L" must already exist, because the result is used without a
  // check.
  const model = retail.findLast(({ SO_ZT }) => SO_ZT === 'F')!
  for (const { VFHT_ID: SO_HTBH, VFHT_KHID } of app.table('VFHT')) {
    // `retail` was filtered before the loop, so orders created below are not found here. A
    // customer with several orders is matched by the first in table order, and `||=` keeps a
    // contract number which that order already has.
    const order = retail.find(({ SO_KHID }) => SO_KHID === VFHT_KHID)
    const intention = app.find('U_KHYXDJ', 'U_KHYXDJ_KHID', VFHT_KHID)
    if (order) order.SO_HTBH ||= SO_HTBH
    else if (intention) {
      const own = {
        ...intentionColumns(intention),
        ...columns('U_SO_', 'LLDID=U_KHYXDJ_ID KHDZ=U_KHYXDJ_KHDZ KHDH=U_KHYXDJ_KHDH', intention),
      }
      const seller = app.user(intention.U_KHYXDJ_TXYID)
      const creation = { lines: { SOMX: orders.linesOf(model) }, daysAgo: 130, step: end }
      // Later spreads win: the model gives the remaining columns, while the customer's own from
      // the intention replace the model's.
      orders.create({ ...model, ...own, SO_SOID: '', SO_HTBH, SO_LXR: intention.KH_MC }, seller, creation)
      // A created order stands at the front of the table. This one is 130 days old, so it moves to
      // the end; at the front it would count among the newest orders, from which
      // seedQuickQuotations takes its first 24.
      app.table('SO').push(app.table('SO').shift()!)
      markSigned(app, VFHT_KHID, model.DDRQ)
    }
  }
}

/** The month's open orders, each with its company's designer, who draws up a second scheme; those stand at the given steps by turns. */
function secondSchemes(app: Application, steps: string[]) {
  const open = app.table('SO').filter(({ SO_LX, SO_ZT, DDRQ }) => SO_LX === 'L' && SO_ZT === 'I' && DDRQ >= day(-28))
  return app
    .table('USERS')
    .filter(({ ROLEID }) => ROLEID === 'SJS')
    .flatMap((designer) =>
      open.filter(({ SO_KJDWID }) => SO_KJDWID === designer.KJDW).map((first, index) => ({ first, designer, step: turn(steps, index) })),
    )
}

/**
 * Gives each order from secondSchemes a second version "B1" with the same lines at 92% of
 * SOMX_JGBJG, written by the designer. The schemes are collected before the loop, so the versions
 * created here are not themselves given another.
 */
export function seedAlternatives(app: Application) {
  const orders = documentsOf(app, 'SO')
  for (const { first, designer, step } of secondSchemes(app, ['0020', '0010', '0030'])) {
    const own = { SO_SOID: '', SO_BBH: 'B1', SO_HTBH: '', U_SO_SJS: designer.USRNAME, SO_BZ: '第二套方案：按九二折报价。' }
    // The amount is derived from the price already rounded to four places, so it agrees with the
    // stored price: 100 becomes "92.0000", and a quantity of 3 gives 276.
    const SOMX = orders.linesOf(first).map((line) => {
      const SOMX_JG = (fullLine(app, line).SOMX_JGBJG * 0.92).toFixed(4)
      return { ...line, SOMX_JG, SOMX_JE: money(Number(SOMX_JG) * line.SOMX_XQSL) }
    })
    orders.create({ ...first, ...own }, designer, { lines: { SOMX }, daysAgo: daysSince(first.DDRQ), step })
    // It is of the same day as the first, so lists show it next to that one.
    const table = app.table('SO')
    // The new row must leave the front before the index of `first` is looked up; otherwise that
    // index would be one too high for the splice.
    const second = table.shift()!
    table.splice(table.indexOf(first) + 1, 0, second)
  }
}

/**
 * Expects a line already completed by fullLine. Both amounts use the same quantity: 2 pieces with
 * SOMX_JGBJG 150 and U_SOMX_XSXJ 120 give 300 and 240.
 */
const quickLine = (app: Application, line: Row): Row => ({
  ...columns('KSBJMX_', 'XH=SOMX_SOXH WLID=SOMX_WLID GQ=SOMX_GQ SL=SOMX_XQSL LSJG=SOMX_JGBJG ZHJG=U_SOMX_XSXJ ZP=SOMX_ZPBZ', line),
  ...columns('', 'WL_MC WL_GG WL_JLDW BJWLLX_MC U_WL_WLZL', line),
  U_PPWH_NAME: app.name('WL', 'WL_WLID', line.SOMX_WLID, 'U_PPWH_NAME'),
  KSBJMX_LSJE: money(line.SOMX_XQSL * line.SOMX_JGBJG),
  KSBJMX_ZHJE: money(line.SOMX_XQSL * line.U_SOMX_XSXJ),
  KSBJMX_BZ: line.U_WL_WLZL === '2' ? '按实际用量结算' : '',
})

/** The first offers behind the newest orders, and the designers' leaner ones beside them. */
export function seedQuickQuotations(app: Application, quotations: Documents) {
  app.seed('KSBJ')
  app.seed('KSBJMX')

  function add(stored: Row, quoted: Row[], writer: Row, step: string, own: Row) {
    const order = shown(app, stored)
    const lines = quoted.map((line) => quickLine(app, fullLine(app, line)))
    // The offer precedes its order by one day: an order of 5 days ago gets an offer of 6 days ago.
    // `RQ` and the creation share this number.
    const daysAgo = daysSince(order.DDRQ) + 1
    const head = {
      ...columns('KSBJ_', 'KJDWID=SO_KJDWID KHID=SO_KHID TXY=SO_TXY XTXX=U_SO_XTXX', order),
      ...columns('', 'KH_MC=U_SO_KHMC KH_DZ=U_SO_KHDZ KJDW_JC BM_MC U_GCXTFL_NAME SJSMC=U_SO_SJS', order),
      KSBJ_ZT: step === end ? 'F' : 'I',
      RQ: day(-daysAgo),
      LSJE: money(sum(lines, 'KSBJMX_LSJE')),
      ZHJE: money(sum(lines, 'KSBJMX_ZHJE')),
      GCFYZHJE: money(sum(lines, (line) => (line.U_WL_WLZL === '3' ? line.KSBJMX_ZHJE : 0))),
      OFP_NAME: '快速报价审批',
    }
    quotations.create({ ...head, ...own }, writer, { lines: { KSBJMX: lines }, daysAgo, step })
  }

  const schemes = secondSchemes(app, ['0020', '0010'])
  const newest = app.table('SO').filter(({ SO_LX }) => SO_LX === 'L')
  // Goes from the oldest of the 24 to the newest, so that the newest order's offer is created
  // last.
  for (const order of newest.slice(0, 24).reverse()) {
    const lines = linesOf(app, order.SO_SOID)
    const seller = app.user(order.SO_TXYID)
    const own = { KSBJ_SOID: order.SO_SOID, KSBJ_BBH: 'A1', KSBJ_BZ: '按户型图初步估算，复尺后出详细报价。' }
    // Signed orders and those older than 28 days have a finished offer; for a recent unsigned one
    // it still stands at the first step.
    add(order, lines, seller, order.SO_ZT === 'F' || order.DDRQ < day(-28) ? end : '0010', own)

    // Matches by object identity, so both sides must be the stored rows themselves. Without a
    // match both names are undefined, which is why `step` can be relied on once `designer` is set.
    const { designer, step } = schemes.find(({ first }) => first === order) ?? {}
    if (designer)
      add(order, lines.slice(0, -1), designer, step!, { KSBJ_BBH: 'B1', SJSMC: designer.USRNAME, KSBJ_BZ: '精简配置，供客户比选。' })
  }
}
