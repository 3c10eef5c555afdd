/*
 * Gathers the order, customer and project behind a cost into one flat row for display, and selects
 * the payment types that a company may use.
 */
import type { Application, Row } from '../../app'
import { departmentName, systemName, userName } from '../../names'

/** What the views of cost requests and payments tell of the customer and the sale behind them. */
export function saleOf(app: Application, SOID: unknown, KHID: unknown): Row {
  // Records that are not found become empty objects, so a request without an order still shows its
  // customer.
  const order = app.find('SO', 'SO_SOID', SOID) ?? {}
  const customer = app.find('KH', 'KH_KHID', KHID) ?? {}
  const project = (order.SO_XMID && app.find('GCXM', 'GCXM_XMID', order.SO_XMID)) || {}
  // The order's department comes first; the customer's is used only if the order has none at all,
  // not if it is an empty string.
  const BMID = order.SO_BMID ?? customer.U_KH_BMID
  return {
    BMID,
    BM_MC: departmentName(app, BMID),
    SO_TXY: userName(app, order.SO_TXYID ?? customer.KH_TXYID),
    KH_MC: customer.KH_MC,
    KH_DZ: customer.KH_DZ,
    U_GCXTFL_NAME: systemName(app, order.U_SO_XTXX),
    GCXM_XMJC: project.GCXM_XMJC,
    GCXM_XMMC: project.GCXM_XMMC,
  }
}

export const paymentTypes = (app: Application, company: unknown) =>
  app.table('SFLX').filter(({ LB, KJDWID }) => LB === 'GCFY' && (!KJDWID || KJDWID === company))
