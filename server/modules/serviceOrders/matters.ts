/** Agreed matters: the lines of service orders on which something was agreed with the customer, and what became of it. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { day } from '../../dates'
import { equals, from, list, nested, until, type Documents } from '../../declare'
import { columns, text } from '../../values'
import { evaluationsOf, lineOf, orderFilters, shownOrder } from './orders'

/** Stores a feedback; the line shows the latest one's state and date. */
export function feedBack(app: Application, line: Row, sent: Row, date = day()) {
  // Each feedback is a new row, so earlier ones remain as history. Order id and line number
  // together tie it to its line.
  app.table('FWDYDFK').push({
    ...columns('FWDYDFK_', 'LX ZXZT ZXGCMS', sent),
    FWDYDFK_FWDID: line.KHFWDMX_ID,
    FWDYDFK_FWDMXXH: line.KHFWDMX_XH,
    FWDYDFK_WHSJ: date,
    YDRQ: text(sent.YDRQ),
  })
  // Only state and date are copied; a newly agreed date stays in the feedback row and does not
  // change the line's own.
  Object.assign(line, { KHFWDMX_YDFKZT: sent.ZXZT, YDFKRQ: date })
}

export function defineMatters(app: Application, orders: Documents) {
  // Goes through the order first, so a line can be reached only by a caller for whom `orders.find`
  // returns its order.
  function find(ID: unknown, XH: unknown, caller: Caller) {
    const order = orders.find({ ID }, caller)
    return { order, line: lineOf(orders, order, XH) ?? refuse('约定事务不存在！') }
  }

  app.define({
    CC_FWDYDSW_RUN: list({
      // Gives one row for each line with an agreed matter: an order with three lines, two of them
      // with a matter, appears twice. Order and line are merged, so the filters can ask for
      // columns of either.
      rows: (_, caller) =>
        orders
          .visible(caller)
          .flatMap((order) => orders.linesOf(order).flatMap((line) => (text(line.KHFWDMX_YDSW) ? { ...order, ...line } : []))),
      filters: {
        ...orderFilters(app),
        ZXZT: equals('KHFWDMX_YDFKZT'),
        YDRQS: from('YDRQ'),
        YDRQE: until('YDRQ'),
      },
      // The merged row still has the order's columns, which is all that `shownOrder` reads.
      show: (row) => shownOrder(app, row),
    }),
    // Shows the history of this one line. Evaluations of the whole order are stored under '0' and
    // so do not appear.
    CC_FWDYDSW_VIEW({ ID, XH }, caller) {
      const { order, line } = find(ID, XH, caller)
      return {
        KHFWDMX: nested([line]),
        FWDYDFK: nested(orders.linesOf(order, 'FWDYDFK').filter(({ FWDYDFK_FWDMXXH }) => FWDYDFK_FWDMXXH === line.KHFWDMX_XH)),
        KHFWDPJ: nested(evaluationsOf(orders, order, line.KHFWDMX_XH)),
      }
    },
    CC_KHFWD_YDFK({ BDO }, caller) {
      // A call without `BDO` finds no line and is refused here, so the next steps can read its
      // fields directly.
      const { line } = find(BDO?.FWDID, BDO?.FWDMXXH, caller)
      if (!['已完成', '取消', '跟进中'].includes(BDO.ZXZT)) refuse('请选择达成状态！')
      // No date is passed, so the feedback counts as given today.
      feedBack(app, line, BDO)
    },
  })
}
