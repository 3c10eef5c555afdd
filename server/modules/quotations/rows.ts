/** The demo world's quotations. */
import { day, type Application } from '../../app'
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
  const model = retail.findLast(({ SO_ZT }) => SO_ZT === 'F')!
  for (const { VFHT_ID: SO_HTBH, VFHT_KHID } of app.table('VFHT')) {
    const order = retail.find(({ SO_KHID }) => SO_KHID === VFHT_KHID)
    const intention = app.find('U_KHYXDJ', 'U_KHYXDJ_KHID', VFHT_KHID)
    if (order) order.SO_HTBH ||= SO_HTBH
    else if (intention) {
      const own = {
        ...intentionColumns(intention),
        ...columns('U_SO_', 'LLDID=U_KHYXDJ_ID KHDZ=U_KHYXDJ_KHDZ KHDH=U_KHYXDJ_KHDH', intention),
      }
      const seller = app.find('USERS', 'USRID', intention.U_KHYXDJ_TXYID)!
      const creation = { lines: { SOMX: orders.linesOf(model) }, daysAgo: 130, step: end }
      orders.create({ ...model, ...own, SO_SOID: '', SO_HTBH, SO_LXR: intention.KH_MC }, seller, creation)
      app.table('SO').push(app.table('SO').shift()!)
      markSigned(app, VFHT_KHID, model.DDRQ)
    }
  }
}

/** Second schemes for some open orders, on their way through approval. */
export function seedAlternatives(app: Application) {
  const orders = documentsOf(app, 'SO')
  const open = orders.all().filter(({ SO_LX, SO_ZT, SO_KJDWID }) => SO_LX === 'L' && SO_ZT === 'I' && SO_KJDWID === '01')
  for (const [index, first] of open.slice(0, 4).entries()) {
    const head = { ...first, SO_SOID: '', SO_BBH: 'B1', SO_HTBH: '', SO_BZ: '第二套方案：按九二折报价。' }
    const SOMX = orders.linesOf(first).map((line) => {
      const SOMX_JG = (fullLine(app, line).SOMX_JGBJG * 0.92).toFixed(4)
      return { ...line, SOMX_JG, SOMX_JE: money(Number(SOMX_JG) * line.SOMX_XQSL) }
    })
    orders.create(head, app.find('USERS', 'USRID', first.SO_TXYID)!, {
      lines: { SOMX },
      daysAgo: index * 3,
      step: turn(['0020', '0030'], index),
    })
    // It is of the same day as the first, so lists show it next to that one.
    const table = app.table('SO')
    const second = table.shift()!
    table.splice(table.indexOf(first) + 1, 0, second)
  }
}

/** The first offers behind the newest orders. */
export function seedQuickQuotations(app: Application, quotations: Documents) {
  app.seed('KSBJ')
  app.seed('KSBJMX')
  const orders = documentsOf(app, 'SO')
    .all()
    .filter(({ SO_LX }) => SO_LX === 'L')

  for (const [age, stored] of [...orders.slice(0, 24).entries()].reverse()) {
    const order = shown(app, stored)
    const quoted = linesOf(app, order.SO_SOID).map((line) => fullLine(app, line))
    const lines = quoted.map((line) => ({
      ...columns('KSBJMX_', 'XH=SOMX_SOXH WLID=SOMX_WLID GQ=SOMX_GQ SL=SOMX_XQSL LSJG=SOMX_JGBJG ZHJG=U_SOMX_XSXJ ZP=SOMX_ZPBZ', line),
      ...columns('', 'WL_MC WL_GG WL_JLDW BJWLLX_MC U_WL_WLZL', line),
      U_PPWH_NAME: app.name('WL', 'WL_WLID', line.SOMX_WLID, 'U_PPWH_NAME'),
      KSBJMX_LSJE: money(line.SOMX_XQSL * line.SOMX_JGBJG),
      KSBJMX_ZHJE: money(line.SOMX_XQSL * line.U_SOMX_XSXJ),
      KSBJMX_BZ: line.U_WL_WLZL === '2' ? '按实际用量结算' : '',
    }))
    const step = order.SO_ZT === 'F' ? end : order.SO_TXYID === 'SALES' ? '0010' : turn(['0010', '0020'], age)
    const daysAgo = age * 3 + 1
    const head = {
      ...columns('KSBJ_', 'SOID=SO_SOID KJDWID=SO_KJDWID KHID=SO_KHID TXY=SO_TXY XTXX=U_SO_XTXX', order),
      ...columns('', 'KH_MC=U_SO_KHMC KH_DZ=U_SO_KHDZ KJDW_JC BM_MC U_GCXTFL_NAME SJSMC=U_SO_SJS', order),
      KSBJ_ZT: step === end ? 'F' : 'I',
      KSBJ_BBH: turn(['A1', 'A2', 'B1'], age),
      KSBJ_BZ: age % 3 ? '' : '按户型图初步估算，复尺后出详细报价。',
      RQ: day(-daysAgo),
      LSJE: money(sum(lines, 'KSBJMX_LSJE')),
      ZHJE: money(sum(lines, 'KSBJMX_ZHJE')),
      GCFYZHJE: money(sum(lines, (line) => (line.U_WL_WLZL === '3' ? line.KSBJMX_ZHJE : 0))),
      OFP_NAME: '快速报价审批',
    }
    quotations.create(head, app.find('USERS', 'USRID', order.SO_TXYID)!, { lines: { KSBJMX: lines }, daysAgo, step })
  }
}
