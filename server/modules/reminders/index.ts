/** The checklist of construction reminders that a task order gets from a template, and that its installers tick off. */
import { refuse, type Application, type Row } from '../../app'
import { now } from '../../dates'
import { anyModule, mustHaveModule } from '../../rights'
import { columns, sentRows, text } from '../../values'
import { findOrder } from '../taskOrders/order'
import { seed, templateFor } from './rows'

/**
 * The seed reads the task orders' table, and requests find their order through that module.
 */
export const needs = ['taskOrders']

export default function reminders(app: Application) {
  seed(app)
  // Filters the table anew on each call, so a save compares with the current rows.
  const itemsOf = (order: Row) => app.table('GCTK').filter(({ GCTK_RWDID }) => GCTK_RWDID === order.U_GCRWD_ID)

  app.define({
    DC_SGTX_VIEW(members, caller) {
      // Without a task order there is no list to show yet, so the caller gets the template for the
      // systems named in `GCXT`.
      if (!text(members.RWDID)) {
        mustHaveModule(app, caller.user, anyModule)
        return templateFor(members.GCXT)
      }
      const items = itemsOf(findOrder(app, members, caller))
      return items.length ? items : refuse('该任务单没有施工提醒！')
    },
    DC_SGTX_SAVE(members, caller) {
      const order = findOrder(app, members, caller)
      const [before, sent] = [itemsOf(order), sentRows(members.GCTK)]
      if (!sent.length) refuse('施工提醒不允许为空！')
      // A first save must not replace a list that has been stored since the form was opened; only
      // an explicit edit may.
      if (members.TYPE !== 'EDIT' && before.length) refuse('该任务单已有施工提醒，请返回后重新打开！')

      // The sent rows become the whole list, so a stored item that was not sent disappears.
      const after = sent.map((entry) => {
        const item = columns('GCTK_', 'XH YJFL EJFL NR WCBZ MS', entry)
        // An item that nobody has touched keeps who maintained it last.
        const same = before.find((stored) => Object.keys(item).every((column) => stored[column] === item[column]))
        // An unchanged item is the stored row itself, with its old name and time. Ticking one item
        // of six therefore restamps only that one.
        return (
          same ?? { ...item, GCTK_RWDID: order.U_GCRWD_ID, GCTK_KJDWID: order.U_GCRWD_KJDWID, GCTK_WHR: caller.user.USRNAME, WHSJ: now() }
        )
      })
      // Unchanged rows are in both lists, so removal has to come before the push; the other way
      // round they would be lost.
      app.remove('GCTK', ...before)
      app.table('GCTK').push(...after)
    },
  })
}
