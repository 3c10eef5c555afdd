/** Quotations to read: quick ones, which are documents of their own, and sales orders seen as detailed ones. */
import type { Application, Caller, Row } from '../../app'
import { contains, declare, documentsOf, from, kindsOf, oneOf, until } from '../../declare'
import { addMenu, clientEditions } from '../../menu'
import { byScope } from '../../rights'
import { idsOf } from '../../rows'
import { money, number, sum, text } from '../../values'
import { defineProcess } from '../../workflow'
import { saleOfContract } from '../contracts'
import { fullLine, linesOf, orderKind, shown } from '../orders'
import { seedAlternatives, seedContractOrders, seedQuickQuotations } from './rows'

export const needs = ['changes', 'contracts']

const roles = ['XSGW', 'XSJL', 'ZJL', 'SJS']

function quickQuotations(app: Application) {
  defineProcess(app, {
    id: 'CC_KSBJ',
    name: '快速报价审批',
    view: 'CC/CC_KSBJ/ksbjview',
    steps: [
      { id: '0010', name: '填写报价' },
      { id: '0020', name: '经理审核', roles: ['XSJL', 'ZJL'] },
    ],
    // `quotations` is declared further down, which works because this runs only when a process
    // ends. An approved quotation becomes "F", a rejected one "V". If no quotation has the
    // instance, the change lands on a throwaway object.
    ended: (instance, approved) => void Object.assign(quotations.byInstance(instance) ?? {}, { KSBJ_ZT: approved ? 'F' : 'V' }),
  })
  const quotations = declare(app, 'CC_KSBJ', {
    title: '快速报价',
    table: 'KSBJ',
    key: 'KSBJ_ID',
    id: 'ID',
    prefix: 'KS',
    menu: 'html/CC/CC_KSBJ/',
    company: 'KSBJ_KJDWID',
    approval: { process: 'CC_KSBJ', columns: ['KSBJ_OFID', 'KSBJ_OFINST'], summary: ({ KH_MC, KH_DZ }) => `${KH_MC} ${KH_DZ}` },
    filters: {
      SWLX: byScope(app, 'KSBJ_OFINST'),
      ID: contains('KSBJ_ID'),
      KHXX: contains('KSBJ_KHID', 'KH_MC', 'KH_DZ'),
      ZT: oneOf('KSBJ_ZT'),
      RQS: from('RQ'),
      RQE: until('RQ'),
      GMYX: oneOf('KSBJ_XTXX'),
    },
    lines: { KSBJMX: { table: 'KSBJMX', parent: 'KSBJMX_ID' } },
  })
  // Seeding needs the declared documents, so it comes last.
  seedQuickQuotations(app, quotations)
}

/**
 * Adds to an order line what a quotation shows beside it. The shipped quantity stands before the
 * line's own columns, so a line that does hold one of these four keeps its value. Both extra
 * amounts are a price times the ordered quantity: 120 for 3 pieces gives 360.
 */
function quotedLine(app: Application, stored: Row): Row {
  const line = fullLine(app, stored)
  const amountAt = (price: unknown) => money(number(price) * number(line.SOMX_XQSL))
  const done = line.SOMX_YFHSL
  return {
    // Purchases aren't kept by order line, so what has been shipped is all that is known to have come in.
    ...{ SOMX_CGSL: done, SOMX_SHSL: done, SOMX_RKSL: done, SOMX_THDSL: done },
    ...line,
    U_SOMX_WLZL: line.U_WL_WLZL,
    U_PPWH_NAME: app.name('WL', 'WL_WLID', line.SOMX_WLID, 'U_PPWH_NAME'),
    LSJE: amountAt(line.SOMX_JGBJG),
    ZHJE: amountAt(line.U_SOMX_XSXJ),
  }
}

function quotedOrder(app: Application, order: Row): Row {
  const head = shown(app, order)
  // The lines are valued once here, and every total below is added up from them, so the head
  // agrees with the lines as shown.
  const lines = linesOf(app, order.SO_SOID).map((line) => quotedLine(app, line))
  // Adds the amounts of one sort of material and counts the rest as 0. With 500 on lines of sort
  // "1" and 80 on sort "2", `amountOf('1')` is 500.
  const amountOf = (kind: string) => money(sum(lines, (line) => (line.U_SOMX_WLZL === kind ? line.SOMX_JE : 0)))
  // Position matters: `SO_BBH` stands before the order and is only a default, while the state and
  // what follows replace the order's own columns. `JF` is one for each full hundred of the total,
  // so 1259 gives "12".
  return {
    SO_BBH: 'A1',
    ...head,
    SO_ZT: stateOf(order),
    SO_DDRQ: order.DDRQ,
    SJSMC: order.U_SO_SJS,
    HTH: order.SO_HTBH,
    SO_KSBJID: app.name('KSBJ', 'KSBJ_SOID', order.SO_SOID, 'KSBJ_ID'),
    JF: String(Math.floor(head.SO_ZJE / 100)),
    ZHJE: money(sum(lines, 'ZHJE')),
    U_SO_ZSBJE: amountOf('1'),
    U_SO_ZCJE: amountOf('2'),
    U_SO_GCFYJE: amountOf('3'),
    OFP_NAME: '销售订单审批',
  }
}
/** Quotations call a void order "C". */
const stateOf = ({ SO_ZT }: Row) => (SO_ZT === 'V' ? 'C' : SO_ZT)

/**
 * Declares a second set of documents over the sales order table. The order kind is spread first,
 * and title, menu, filters, lines and views are then replaced, so whatever isn't named here
 * follows the orders.
 */
function detailedQuotations(app: Application) {
  const quotations = declare(
    app,
    'CC_XXBJ',
    {
      ...orderKind(app),
      title: '详细报价',
      menu: ['html/CC/CC_XXBJ/', 'html/CC/CC_SOBG/'],
      only: ({ SO_LX }) => SO_LX === 'L',
      filters: {
        SWLX: byScope(app, 'SO_WFINST'),
        SOID: contains('SO_SOID'),
        KHXX: contains('SO_KHID', 'U_SO_KHMC', 'U_SO_KHDZ'),
        // Compares the state as quotations name it, so "C" finds orders that are stored as "V".
        // Several states may be asked for at once.
        ZT: (row, wanted) => idsOf(wanted).includes(stateOf(row)),
        RQS: from('DDRQ'),
        RQE: until('DDRQ'),
        HTH: contains('SO_HTBH'),
        // The quick quotation points to the order and not the other way round, so it has to be
        // looked up first. An order without one is searched as an empty row.
        KSBJDH: (row, wanted, caller) => contains('KSBJ_ID')(app.find('KSBJ', 'KSBJ_SOID', row.SO_SOID) ?? {}, wanted, caller),
        GMYX: oneOf('U_SO_XTXX'),
      },
      lines: { SOMX: { table: 'SOMX', parent: 'SOMX_SOID', show: (line) => quotedLine(app, line) } },
      show: (order) => quotedOrder(app, order),
    },
    'RUN',
  )
  // The full set of sales orders, without the `SO_LX` limit that the quotations have. The lookups
  // below use it because a task may name any order.
  const orders = documentsOf(app, 'SO')

  /** A task names its order or its contract in one column, so either may come in either member. */
  const orderNamed = (number: unknown) =>
    text(number) && (orders.byKey(number) ?? app.find('SO', 'SO_HTBH', number) ?? saleOfContract(app, number))?.SO_SOID
  /** Installers work for another company than the one that sold, and read the orders behind their tasks. */
  function behindTask(number: unknown, caller: Caller) {
    // Goes through every kind of document kept in `U_GCRWD` and takes the tasks that this caller
    // may see.
    const tasks = kindsOf(app).flatMap(({ kind, visible }) => (kind.table === 'U_GCRWD' ? visible(caller) : []))
    // Seeing a task that carries exactly this number is what opens the order, whatever its
    // company. Undefined means there is no such task, and the callers then go on to the ordinary
    // lookup with the caller's own rights.
    return tasks.some(({ U_GCRWD_BJLLID }) => U_GCRWD_BJLLID === number) ? orders.byKey(orderNamed(number)) : undefined
  }

  app.define({
    // An empty `SOID` falls through to the contract number. The order behind a task is tried
    // first; otherwise `find` gets the resolved order number, the workflow instance and the
    // caller.
    CC_XXBJ_VIEW({ SOID, HTBH, WFINST }, caller) {
      const number = SOID || HTBH
      return quotations.viewOf(behindTask(number, caller) ?? quotations.find({ SOID: orderNamed(number), WFINST }, caller), caller)
    },
    DLG_XSBJD_RUN({ SOID }, caller) {
      // The parameter names the columns that this user shouldn't see. If it holds `SOMX_JG`,
      // `JG_V` is "N" and the other flags stay "Y".
      const hidden = app.parameter('OQ00000064', caller.user)
      const flag = (field: string) => (hidden.includes(field) ? 'N' : 'Y')
      // Looks among all orders offered to the caller, but shows the result through the quotation's
      // view, so the dialog gets the same columns as the detailed page.
      const order = behindTask(SOID, caller) ?? orders.findOffered({ SOID: orderNamed(SOID) }, caller)
      return { ...quotations.viewOf(order, caller), XSXJ_V: flag('SOMX_XSXJ'), JG_V: flag('SOMX_JG'), JE_V: flag('SOMX_JE') }
    },
  })
}

/**
 * Both kinds are declared before the last two seeds run, so the added orders and alternatives find
 * everything in place.
 */
export default function quotations(app: Application) {
  addMenu(
    app,
    '销售管理',
    { name: '快速报价', url: 'html/CC/CC_KSBJ/ksbjlist', icon: 'quotation.svg', roles, folder: clientEditions },
    { name: '详细报价', url: 'html/CC/CC_XXBJ/xxbjlist', icon: 'contract.svg', roles, folder: clientEditions },
  )
  app.setParameters({ OQ00000841: 'N' })
  quickQuotations(app)
  detailedQuotations(app)
  seedContractOrders(app)
  seedAlternatives(app)
}
