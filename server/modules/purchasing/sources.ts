/** Where the lines of a purchase request come from: materials, and what sales orders still leave to be requested. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { contains, documentsOf, equals, from, list, oneOf, until } from '../../declare'
import { customerName } from '../../names'
import { defineFor } from '../../rights'
import { idsOf } from '../../rows'
import { columns, money, number, percent, sum, text, yesNo } from '../../values'
import { quantity, stockFigures, warehouseOf } from '../deliveries'
import { expand, materialOf } from '../materials'
import { linesOf as soldLines, shown as shownOrder } from '../orders/order'

/**
 * Both editions' pages. The request documents and the source calls below share this list, so a
 * page added here gets both.
 */
export const menu = ['html/PO/PO_PLCGSQ/', 'html/CC/CC_CGSQDROK/']

/**
 * The company decides which warehouse is asked, so the same material can show other figures for
 * another company.
 */
export const stock = (app: Application, material: unknown, company: unknown) => stockFigures(app, material, warehouseOf(app, company))

/** What is left of a sold line; the request `except` doesn't count. Fees aren't bought. */
export function requestable(app: Application, sold: Row, except?: string) {
  if (materialOf(app, sold.SOMX_WLID).U_WL_WLZL === '3') return 0
  // Counts lines of requests still being written or waiting as well as approved ones; only
  // rejected requests give their quantity back. With 10 sold, 4 in a waiting request and 3 in a
  // rejected one, 6 are left. Each line must have its request, since the lookup isn't checked.
  const requested = app
    .table('DLXQCGMX')
    .filter((line) => line.DLXQCGMX_SOID === sold.SOMX_SOID && line.DLXQCGMX_SOXH === text(sold.SOMX_SOXH))
    .filter(({ DLXQCGMX_ID }) => DLXQCGMX_ID !== except && !app.find('DLXQCG', 'DLXQCG_ID', DLXQCGMX_ID)!.REJECTED)
  // Requests may add up to more than was sold, and the rest is then 0 instead of negative. Callers
  // also use the result as a yes or no, where 0 drops the line.
  return Math.max(0, number(quantity(number(sold.SOMX_XQSL) - sum(requested, 'DLXQCGMX_SL'))))
}
/**
 * `SOXH` must be text: the stored number is turned into text, the argument is not.
 */
export const soldLine = (app: Application, SOID: unknown, SOXH: unknown) =>
  soldLines(app, SOID).find(({ SOMX_SOXH }) => text(SOMX_SOXH) === SOXH)

export function defineSources(app: Application) {
  // Both the list and the line call start here, so a user can only request from confirmed orders
  // that are offered to them.
  function confirmedOrders(caller: Caller) {
    return documentsOf(app, 'SO')
      .offered(caller)
      .filter(({ SO_ZT }) => SO_ZT === 'F')
  }
  function offeredOrder(order: Row): Row {
    // This is `shown` of the sales orders under another name, not the function that `orders.ts` in
    // this folder exports for purchase orders.
    const head = shownOrder(app, order)
    // An order without a project gets an empty object, which leaves the project name empty. The
    // project number may still come from `SO_BBXMBM`, and the address is filled only when the
    // order has an `SO_XMID`.
    const project = (order.SO_XMID && app.find('GCXM', 'GCXM_XMID', order.SO_XMID)) || {}
    return {
      ...columns('', 'SO_SOID SO_KJDWID SO_KHID SO_BMID SO_TXY SO_ZJE BM_MC U_GCXTFL_NAME U_SO_KHDZ SO_DDRQ=DDRQ SO_XQRQ=XQRQ', head),
      KH_MC: customerName(app, order.SO_KHID),
      HKJE: money(order.SO_YDKJE),
      HKBL: number(percent(order.SO_YDKJE, head.SO_ZJE)),
      SO_BBXMBM: text(order.SO_BBXMBM || order.SO_XMID),
      SO_BBXMMC: text(project.GCXM_XMMC),
      SO_BBXMDZ: order.SO_XMID ? text(order.U_SO_KHDZ) : '',
    }
  }
  const open = (SOID: string) => soldLines(app, SOID).filter((sold) => requestable(app, sold))

  defineFor(app, menu, {
    PO_PLCGSQSO_RUN: list({
      rows: (_, caller) => confirmedOrders(caller).map(offeredOrder),
      filters: {
        KJDWID: equals('SO_KJDWID'),
        BMID: oneOf('SO_BMID'),
        SOID: contains('SO_SOID'),
        // `HKBL` was made a number in `offeredOrder`, so this compares by size and not as text.
        // Both limits are included: 30 passes a range from 30 to 30.
        HKBLB: ({ HKBL }, least) => HKBL >= number(least),
        HKBLE: ({ HKBL }, most) => HKBL <= number(most),
        KHXX: contains('SO_KHID', 'KH_MC', 'U_SO_KHDZ'),
        DDRQB: from('SO_DDRQ'),
        DDRQE: until('SO_DDRQ'),
        XMXX: contains('SO_BBXMBM', 'SO_BBXMMC', 'SO_BBXMDZ'),
        XSGW: contains('SO_TXY'),
        XQRQB: from('SO_XQRQ'),
        XQRQE: until('SO_XQRQ'),
        // Only "Y" keeps orders with nothing left to request. For any other value the lines of
        // each order are worked out, which makes this the costly filter.
        BHYSQ: ({ SO_SOID }, wanted) => wanted === 'Y' || open(SO_SOID).length > 0,
      },
    }),
    PO_PLCGSQSOMX_RUN({ SOID, KJDWID }, caller) {
      const orders = confirmedOrders(caller)
      // Each number is looked up among the caller's own confirmed orders before its lines are
      // read. One unknown number refuses the whole selection instead of being skipped.
      const lines = idsOf(SOID).flatMap((id) => {
        const { SO_KHID } = orders.find(({ SO_SOID }) => SO_SOID === id) ?? refuse(`销售订单 ${id} 不存在或尚未确认！`)
        return open(id).map((sold) => ({
          ...columns('', 'SOMX_SOID SOMX_SOXH SOMX_WLID SOMX_TC SOMX_TCWLID SOMX_SOID_ZD=SOMX_SOID', sold),
          ...columns('', 'WL_MC WL_GG', materialOf(app, sold.SOMX_WLID)),
          ...stock(app, sold.SOMX_WLID, KJDWID),
          KSQSL: quantity(requestable(app, sold)),
          SO_KHID,
          SOMX_XSLX: text(sold.SOMX_XSLX),
        }))
      })
      // Reached when every chosen order exists but all its lines are fees or already requested; a
      // message is given in place of an empty list.
      return lines.length ? lines : refuse('所选销售订单没有可申请的明细！')
    },
    // A material that belongs to a package comes with the package's id and quantity: a cost of 50
    // and a quantity of 3 give `CGMBJE` 150. A material chosen by itself has no `part`, so
    // `TCWLID` is empty.
    PO_PLCGSQ_SELWL({ KJDWID, WLID, ISQYTC }) {
      return expand(app, WLID, ISQYTC === 'Y').map(({ material: { WL_WLID, WL_MC, WL_GG, COST }, package: part }) => ({
        ...{ WL_WLID, WL_MC, WL_GG, WLCW_BZCB: money(COST), ...stock(app, WL_WLID, KJDWID) },
        TC: yesNo(part),
        TCWLID: part?.id ?? '',
        CGMBSL: quantity(part?.quantity),
        CGMBJE: money(COST * number(part?.quantity)),
      }))
    },
  })
}
