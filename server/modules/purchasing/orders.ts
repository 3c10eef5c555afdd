/** Purchase orders, `PO`: ordinary ones, and those for a project in both editions. */
import type { Application, Caller, Row } from '../../app'
import { contains, documents, from, list, oneOf, until, type Kind } from '../../declare'
import { companyName, departmentName, supplierName, userName, warehouseName } from '../../names'
import { money, sum } from '../../values'
import { defineProcess, taskOf, type Step } from '../../workflow'
import { materialOf } from '../materials'

/**
 * The approval documents use these steps too, and the seeds write the ids out as text, so a
 * changed id must be changed in `rows.ts` as well.
 */
export const steps: Step[] = [
  { id: '0010', name: '填写单据' },
  { id: '0020', name: '财务审核', roles: ['CW'] },
  { id: '0030', name: '总经理审批', roles: ['ZJL'] },
]

export const orderLines = (app: Application, { PO_POID }: Row) => app.table('POMX').filter(({ POMX_POID }) => POMX_POID === PO_POID)
/**
 * Approval is read from the order's workflow task and not from a column of the order.
 */
export const isApproved = (app: Application, { PO_WFINST }: Row) => !!taskOf(app, PO_WFINST).approved
/**
 * Always gives the three columns, with an empty text for one that the material leaves undefined,
 * so they can be spread over a line.
 */
export function materialNames(app: Application, id: unknown) {
  const { WL_MC = '', WL_GG = '', WL_JLDW = '' } = materialOf(app, id)
  return { WL_MC, WL_GG, WL_JLDW }
}

/**
 * The total is added up from the lines on each call and laid over the stored order, so it follows
 * every change of a line. `DLG_SELPO_RUN`, the document views and the seeded payments all read
 * `PO_ZJE` from here.
 */
export function shownOrder(app: Application, order: Row): Row {
  return {
    ...order,
    KJDW_JC: companyName(app, order.PO_KJDWID),
    GYS_MC: supplierName(app, order.PO_GYSID),
    BM_MC: departmentName(app, order.PO_BMID),
    CK_MC: warehouseName(app, order.PO_CKID),
    PO_ZJE: money(sum(orderLines(app, order), 'POMX_YBHSJE')),
    PO_XQRQ: order.XQRQ,
  }
}

function shownLine(app: Application, line: Row): Row {
  // A line bought for stock names no sales order. The empty object then leaves the customer
  // columns undefined instead of failing.
  const sale = app.find('SO', 'SO_SOID', line.POMX_SOID) ?? {}
  return {
    ...line,
    ...materialNames(app, line.POMX_WLID),
    SO_TXY: userName(app, sale.SO_TXYID),
    SOBMMC: departmentName(app, sale.SO_BMID),
    U_SO_KHDZ: sale.U_SO_KHDZ,
    POMX_KHID_ZD: sale.SO_KHID,
    ZDKHMC: sale.U_SO_KHMC,
    ZDKHDZ: sale.U_SO_KHDZ,
    ZDKHMOBILE: sale.U_SO_KHDH,
  }
}

export function defineOrders(app: Application) {
  /** All three views know the workflow as `CG_POWH`, but a process leads to one view only. */
  function kind(process: string, title: string, view: string, member: string) {
    defineProcess(app, { id: process, alias: 'CG_POWH', name: `${title}审批`, view, steps })
    // The three kinds share table, key and number prefix. They differ in process, title, view and
    // in the member that carries the lines: `XMCGDDMX` for `project`, `CGDDMX` for the other two.
    const own: Kind = {
      title,
      table: 'PO',
      key: 'PO_POID',
      id: 'POID',
      prefix: 'CG',
      menu: 'html/VMS/VMS_CGRK/',
      company: 'PO_KJDWID',
      approval: { process, summary: ({ PO_GYSID }) => supplierName(app, PO_GYSID) },
      lines: { [member]: { table: 'POMX', parent: 'POMX_POID', show: (line) => shownLine(app, line) } },
      show: (order) => shownOrder(app, order),
    }
    return documents(app, own)
  }
  const ordinary = kind('CG_POWH', '采购订单', 'PO/PO_CGDD/cgddview', 'CGDDMX')
  const project = kind('CG_POWH_XM', '项目采购订单', 'PO/PO_XMCGDD/xmcgddview', 'XMCGDDMX')
  const client = kind('CG_POWH_ZWT', '项目采购订单(专版)', 'PO/PO_CGDDZWT/cgddview', 'CGDDMX')

  // Only the roles `CW` and `ZJL` get the paid amount. For others the column is left out
  // altogether and `FLAG_YFKJE` is "0", so the page can tell a withheld amount from one of zero.
  function offered(order: Row, { user }: Caller) {
    const { PO_POID, GYS_MC, PORQ, BM_MC, PO_CGY, PO_ZJE, PO_YFKJE } = order
    const paid = ['CW', 'ZJL'].includes(user.ROLEID)
    return { PO_POID, GYS_MC, PORQ, BM_MC, PO_CGY, PO_ZJE, FLAG_ZJE: '1', ...(paid ? { PO_YFKJE, FLAG_YFKJE: '1' } : { FLAG_YFKJE: '0' }) }
  }
  app.define({
    PO_CGDD_VIEW: ordinary.view,
    PO_XMCGDD_VIEW: project.view,
    DLG_SELPO_RUN: list({
      // Starts from what the caller may see, drops orders whose workflow isn't approved and fills
      // in the names before filtering, because `GYSXX` also searches `GYS_MC`. The filters read
      // `PO_BMID` and `PO_GYSID` too, which `offered` leaves out, so the cut to the offered
      // columns belongs in `show` and not here.
      rows: (_, caller) => ordinary.visible(caller).flatMap((order) => (isApproved(app, order) ? shownOrder(app, order) : [])),
      filters: {
        POID: contains('PO_POID'),
        BMID: oneOf('PO_BMID'),
        GYSXX: contains('PO_GYSID', 'GYS_MC'),
        PORQS: from('PORQ'),
        PORQE: until('PORQ'),
        SHDID: contains('PO_SHDID'),
      },
      show: offered,
    }),
  })
  return { ordinary, project, client }
}
