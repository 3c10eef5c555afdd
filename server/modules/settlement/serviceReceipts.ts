/** Service receipts: what an installer found, did and sold at the customer's. A task order has at most one. */
import { refuse, type Application, type Row } from '../../app'
import { contains, declare, list, nested } from '../../declare'
import { byScope, mustHaveModule } from '../../rights'
import { idsOf } from '../../rows'
import { columns, number, text } from '../../values'
import { knownMaterial } from '../materials'
import { receiptMenu } from './prices'
import { byCustomer, customerOf, defineApproval, mustBeFigures, namedOrder, orderFacts, withMaterial } from './shared'

/**
 * Sets up the approval process of a receipt, the rules for saving its head and lines, and the view
 * that reads one back. Both `save` functions refuse bad input before they return the columns to
 * store. The view finds a receipt by its own key, its workflow instance or its task order, and the
 * order's customer facts are added when it is shown. Its lines get their material's name and
 * specification before the filters run, because two of the filters test those columns.
 */
export function defineServiceReceipts(app: Application) {
  defineApproval(app, { id: 'CC_VFHZD', name: '回执单审批', view: 'CC/CC_VFHZD/vfhzdview' })
  const ofOrder = (id: unknown) => app.find('VFHZD', 'VFHZD_RWDID', id)
  const show = (row: Row) => ({ ...row, ...orderFacts(app, row.VFHZD_RWDID) })

  const receipts = declare(
    app,
    'CC_VFHZD',
    {
      title: '回执单',
      table: 'VFHZD',
      key: 'VFHZD_ID',
      id: 'ID',
      prefix: 'HZ',
      menu: receiptMenu,
      company: 'VFHZD_KJDWID',
      approval: { process: 'CC_VFHZD', columns: ['VFHZD_OFID', 'VFHZD_OFINST'], summary: (row) => customerOf(app, row.VFHZD_RWDID) },
      filters: { SWLX: byScope(app, 'VFHZD_OFINST'), KHXX: byCustomer(app, 'VFHZD_RWDID') },
      lines: {
        VFHZDMX: {
          table: 'VFHZDMX',
          parent: 'VFHZDMX_HZDID',
          save(line) {
            knownMaterial(app, line.WLID)
            mustBeFigures({ 销售数量: line.SL, 销售单价: line.XSJG, 销售金额: line.XSJE })
            return columns('VFHZDMX_', 'XH WLID SL XSJG XSJE LWJSJG LWJSJE', line)
          },
        },
      },
      show,
      save(head, _, caller, stored) {
        // An edit takes the order from the stored row, so a different `RWDID` in the request can't
        // move a receipt. `namedOrder` also refuses edits once the order is voided.
        const order = namedOrder(app, stored?.VFHZD_RWDID ?? head.RWDID, caller)
        // Only a new receipt is tested; an edited one would find itself here.
        if (!stored && ofOrder(order.U_GCRWD_ID)) refuse('该任务单已有回执单！')
        mustBeFigures({ 优惠金额: head.YHJE })
        // A discount of 120 on sales of 100 is refused, while 100 on 100 passes.
        if (number(head.YHJE) > number(head.XSJE)) refuse('优惠金额不能大于销售金额！')
        const keys = { VFHZD_RWDID: order.U_GCRWD_ID, VFHZD_KJDWID: order.U_GCRWD_KJDWID }
        return { ...columns('VFHZD_', 'XCGZXX JJFA XSJE YHJE FYGS FKFS', head), ...keys }
      },
    },
    'RUN SAVE',
  )

  app.define({
    /** Also the list of the completion settlement's line picker. */
    CC_VFHZD_VIEW(members, caller) {
      let ID = text(members.ID)
      if (!ID && text(members.RWDID)) {
        // Asked before the look-up, so a user without the module gets the same refusal whether or
        // not the order has a receipt.
        mustHaveModule(app, caller.user, receiptMenu)
        ID = (ofOrder(members.RWDID) ?? refuse('该任务单还没有回执单！')).VFHZD_ID
      }
      // `ofOrder` searches without regard to the caller, so a key found that way still has to pass
      // `find`.
      const receipt = receipts.find({ ID, WFINST: members.WFINST }, caller)
      const lines = list({
        rows: () => receipts.linesOf(receipt).map(withMaterial(app, 'VFHZDMX_WLID')),
        filters: {
          REMOVESOXHLIST: ({ VFHZDMX_XH }, unwanted) => !idsOf(unwanted).includes(VFHZDMX_XH),
          WLID: contains('VFHZDMX_WLID'),
          WLMC: contains('WL_MC'),
          WLGG: contains('WL_GG'),
        },
      })
      return { VFHZD: nested([show(receipt)]), VFHZDMX: nested(lines(members, caller) as Row[]) }
    },
  })
  return receipts
}
