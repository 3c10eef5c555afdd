/** Completion settlements: what is due for a task order that has been handed in. A task order has at most one. */
import { refuse, type Application, type Row } from '../../app'
import { contains, declare, nested, type Documents } from '../../declare'
import { byScope } from '../../rights'
import { idsOf } from '../../rows'
import { columns, money, number, sum, yesNo } from '../../values'
import { knownMaterial } from '../materials'
import { crewOf, taskOrders } from '../taskOrders/order'
import { completionMenu } from './prices'
import { byCustomer, customerOf, defineApproval, mustBeFigures, namedOrder } from './shared'
import { orderFacts, stepNameOf, withMaterial } from './shared'

export function defineCompletions(app: Application) {
  defineApproval(app, {
    id: 'CC_VFJSD',
    name: '完工结算单审批',
    view: 'CC/CC_WGJSD/wgjsdview',
    // completions is declared further down, which works because this runs only when an approval
    // ends. If no settlement belongs to the instance, the result is written to a throwaway object
    // and nothing changes.
    ended: (instance, approved) => void Object.assign(completions.byInstance(instance) ?? {}, { VFJSD_JSZT: yesNo(approved) }),
  })
  // The empty row lets the filters below read a missing task order as having no type, instead of
  // failing.
  const orderOf = ({ VFJSD_RWDID }: Row) => taskOrders(app).byKey(VFJSD_RWDID) ?? {}
  // Based on the quantity to be settled, not on the ordered or actual one: 3 at 12.50 gives 37.50.
  // Each line is rounded before the total is summed.
  const due = ({ VFJSDMX_YJSSL, VFJSDMX_JSJG }: Row) => money(number(VFJSDMX_YJSSL) * number(VFJSDMX_JSJG))

  const completions: Documents = declare(
    app,
    'CC_WGJSD',
    {
      title: '完工结算单',
      table: 'VFJSD',
      key: 'VFJSD_ID',
      id: 'ID',
      prefix: 'WG',
      menu: completionMenu,
      company: 'VFJSD_KJDWID',
      approval: { process: 'CC_VFJSD', columns: ['VFJSD_OFID', 'VFJSD_OFINST'], summary: (row) => customerOf(app, row.VFJSD_RWDID) },
      filters: {
        SWLX: byScope(app, 'VFJSD_OFINST'),
        RWDID: contains('VFJSD_RWDID'),
        KHXX: byCustomer(app, 'VFJSD_RWDID'),
        RWLX: (row, wanted) => idsOf(wanted).includes(orderOf(row).U_GCRWD_RWLX),
        // One matching crew member is enough, and several people can be asked for at once.
        FWRY: (row, wanted) => crewOf(app, orderOf(row)).some(({ U_GCRWPG_RYID }) => idsOf(wanted).includes(U_GCRWPG_RYID)),
      },
      lines: {
        VFJSDMX: {
          table: 'VFJSDMX',
          parent: 'VFJSDMX_JSDID',
          save(line) {
            knownMaterial(app, line.WLID)
            mustBeFigures({ 应结算数量: line.YJSSL })
            return columns('VFJSDMX_', 'XH WLID JSJG DDSL YJSSL SJSSL GQ BZ', line)
          },
          show: withMaterial(app, 'VFJSDMX_WLID'),
          as: nested,
        },
      },
      // The total is worked out from the lines at each showing, so it cannot drift from them.
      show: (row) => ({
        ...row,
        ...orderFacts(app, row.VFJSD_RWDID),
        YJSZJE: money(sum(completions.linesOf(row), due)),
        OFP_NAME: stepNameOf(app, row.VFJSD_OFINST),
      }),
      view: (row) => ({ VFJSD: nested([{ ...row, VFHZD_ID: app.name('VFHZD', 'VFHZD_RWDID', row.VFJSD_RWDID, 'VFHZD_ID') }]) }),
      save(head, _, caller, stored) {
        // A stored settlement keeps its own task order, whatever number the head brings. That is
        // why the two checks below, on the order's state and on an existing settlement, concern
        // new ones only.
        const order = namedOrder(app, stored?.VFJSD_RWDID ?? head.RWDID, caller)
        if (!stored && order.U_GCRWD_ZT !== '3') refuse('未交单，不允许操作！')
        if (!stored && app.find('VFJSD', 'VFJSD_RWDID', order.U_GCRWD_ID)) refuse('该任务单已有完工结算单！')
        // These keys are spread last and come from the order and the stored row. The settled mark
        // is not taken from the head: it starts as 'N' and is changed by the end of the approval.
        const keys = { VFJSD_RWDID: order.U_GCRWD_ID, VFJSD_KJDWID: order.U_GCRWD_KJDWID, VFJSD_JSZT: stored?.VFJSD_JSZT ?? 'N' }
        return { ...columns('', 'VFJSD_SOID=SOID JSRQ', head), ...keys }
      },
    },
    'RUN VIEW SAVE',
  )
  return completions
}
