/**
 * Client editions of the sales order: a list of its own, and retail orders with their receipts, the rows of `SO` of the kind "S".
 * The head office audits its retail orders in their view; those of the branches pass through the workflow.
 */
import { refuse, type Application, type Row } from '../../app'
import { contains, declare } from '../../declare'
import { addMenu, clientEditions } from '../../menu'
import { accountName, receiptKindName, referrerName, regionName, sourceName } from '../../names'
import { columns, isNumber, money, mustBeFilled, number, sentRows, sum, text } from '../../values'
import { defineProcess } from '../../workflow'
import * as order from '../orders'
import { headOffice, seed } from './rows'

/**
 * The kind, line handling, columns and guards of the sales orders are reused here.
 */
export const needs = ['orders']

export default function retailOrders(app: Application) {
  addMenu(
    app,
    '销售管理',
    { name: '零售订单', url: 'html/CC/CC_LSDD_NOBALU/lsddlist', icon: 'sales-order.svg', roles: ['XSJL', 'ZJL'], folder: clientEditions },
    { name: '销售列表(FAUD)', url: 'html/CC/CC_SO_FAUD/solist', icon: 'sales-stats.svg', roles: ['ZJL'], folder: clientEditions },
  )

  // Runs on each receipt that is sent. The payment kind must exist in its table and the amount
  // must be a number, while an empty fee counts as 0. `SKRQ` is added by itself because its column
  // has no `SOSKMX_` prefix.
  function receiptColumns(receipt: Row): Row {
    if (!app.find('XSSKLX', 'XSSKLX_SKLXID', receipt.JSFS)) refuse('收款明细的结算方式不允许为空！')
    if (!isNumber(receipt.SKJE) || !isNumber(receipt.SXF || 0)) refuse('实收金额和手续费必须是数字！')
    return { ...columns('SOSKMX_', 'SKXH FL JSFS YHZH PJH SKJE SXF BZ', receipt), SKRQ: text(receipt.SKRQ) }
  }

  /** What receipts of their own have paid on the order, beyond the money taken with it. */
  const bookedElsewhere = (stored?: Row): number =>
    stored ? number(stored.SO_YDKJE) - sum(orders.linesOf(stored, 'SOSKMX'), 'SOSKMX_SKJE') : 0

  // Starts from the general order kind and overrides what differs, so a change to `orderKind` also
  // reaches retail orders unless it is overridden here.
  const orders = declare(
    app,
    'CC_LSDD_NOBALU',
    {
      ...order.orderKind(app),
      title: '零售订单',
      prefix: 'LS',
      // The table holds other kinds of orders too; this keeps them out of the retail pages.
      only: ({ SO_LX }) => SO_LX === 'S',
      menu: 'html/CC/CC_LSDD_NOBALU/',
      approval: { process: 'CC_LSSO', summary: ({ U_SO_KHMC }) => U_SO_KHMC, needed: ({ SO_KJDWID }) => SO_KJDWID !== headOffice },
      lines: {
        SOMX: order.orderLines(app),
        SOSKMX: {
          table: 'SOSKMX',
          parent: 'SOSKMX_SOID',
          save: receiptColumns,
          // Adds names for display only; the stored row keeps the codes.
          show: (row) => ({
            ...row,
            XSSKLX_SKLXMC: receiptKindName(app, row.SOSKMX_JSFS),
            XM_MC: accountName(app, row.SOSKMX_YHZH),
          }),
        },
      },
      filters: { SWLX: order.inOrderScope(app), KHXX: contains('SO_KHID', 'U_SO_KHMC', 'U_SO_KHDH', 'SO_KHXXDZ') },
      show: (row) => ({
        ...order.shown(app, row),
        YHJE: order.discountOf(app, row.SO_SOID),
        KHDQ_DQMC: regionName(app, row.SO_KHDQ),
        U_XXLY_MC: sourceName(app, row.SO_XXLY),
        U_SJSWH_SJSMC: referrerName(app, row.SO_TDR),
      }),
      guard: order.mustBeOpen,
      // Checks and composes the head. `stored` is undefined for a new order, which alone gets its
      // creator here.
      save(head, members, { user }, stored) {
        mustBeFilled(head, { KJDWID: '公司', KHMC: '客户名称' })
        // Whether an order needs the workflow depends on its company, so a move across this line
        // would leave it with the wrong way of approval. A move between two branches passes.
        if (stored && (stored.SO_KJDWID === headOffice) !== (head.KJDWID === headOffice)) refuse('订单不能在总部与分公司之间转移！')
        // The paid total changes only if receipts were sent. With 5000 stored as paid and old
        // receipts of 2000, 3000 was booked elsewhere; new receipts of 2500 then make 5500. This
        // relies on the stored receipt rows still being the old ones at this point.
        return {
          ...(!stored && { SO_CJRID: user.USRID }),
          ...order.headColumns(head, 'S', stored),
          ...columns('SO_', 'KJDWID KHID KHDQ KHXXDZ BMID TXYID XXLY TDR', head),
          ...columns('U_SO_', 'KHMC KHDZ=KHXXDZ', head),
          ...(members.SOSKMX !== undefined && { SO_YDKJE: money(bookedElsewhere(stored) + sum(sentRows(members.SOSKMX), 'SKJE')) }),
        }
      },
    },
    'RUN SAVE DEL',
  )

  // Needs `orders` declared before it, because the callback at the end of the process works on
  // them.
  defineProcess(app, {
    id: 'CC_LSSO',
    name: '零售订单审批',
    view: 'CC/CC_LSDD_NOBALU/lsddview',
    steps: [
      { id: '0010', name: '填写订单' },
      { id: '0020', name: '总经理审批', roles: ['ZJL'] },
    ],
    ended: order.endApproval(app, orders),
  })
  // The branches' demo orders are created at a step of the process, so it must be defined by now.
  seed(app, orders)

  app.define({
    // The page sends `ID` where the order kind expects `SOID`, and wants the head as a list of one
    // row apart from the lines.
    CC_LSDD_NOBALU_VIEW({ ID, WFINST }, caller) {
      const { SOMX, SOSKMX, ...head } = orders.view({ SOID: ID, WFINST }, caller)
      return { SO: [head], SOMX, SOSKMX }
    },
    CC_LSDD_NOBALU_SH(members, caller) {
      const row = orders.find(members, caller)
      // A process number other than 0 means that the workflow decides, so direct auditing is
      // refused. An empty value converts to 0 and passes.
      if (Number(row.SO_WFINST)) refuse('该订单须经审批确认！')
      // Any `SHZT` other than Y withdraws the confirmation.
      order.setConfirmed(row, members.SHZT === 'Y', caller.user)
      caller.message = members.SHZT === 'Y' ? '审核成功！' : '取消审核成功！'
    },
  })
}
