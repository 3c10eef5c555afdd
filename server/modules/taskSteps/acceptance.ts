/** The acceptance of an order's work. It has passed once its designer and a supervisor have passed it, as far as it has them. */
import { refuse, type Application, type Row } from '../../app'
import { idsOf } from '../../rows'
import { columns, sentRows, text } from '../../values'
import { crewOf, findOrder } from '../taskOrders/order'

const passed = '验收通过'

export function defineAcceptance(app: Application) {
  // Reads the table afresh on every call, so `stateOf` sees rows that were pushed just before.
  const reviewOf = (order: Row) => app.table('GCYS').filter(({ GCYS_GCRWDID }) => GCYS_GCRWDID === order.U_GCRWD_ID)
  // The keys are the role names that reviews carry in `GCYS_YSJS`. An empty list means that the
  // order has nobody in that role, and then nobody is waited for.
  const reviewers = (order: Row): Record<string, string[]> => ({
    设计师: app.find('USERS', 'USRID', order.U_GCRWD_SJS) ? [order.U_GCRWD_SJS] : [],
    监理: crewOf(app, order).flatMap(({ U_GCRWPG_JLID }) => U_GCRWPG_JLID || []),
  })

  // The checks run from worst to best: one row with 整改 outweighs any number of passed ones. If the
  // designer has passed everything and a supervisor exists without rows, the result is 待监理验收.
  function stateOf(order: Row) {
    const rows = reviewOf(order)
    if (rows.some(({ GCYS_YSZT }) => GCYS_YSZT === '整改')) return '整改'
    if (rows.some(({ GCYS_YSZT }) => GCYS_YSZT !== passed)) return '未验收'
    const awaited = Object.entries(reviewers(order)).find(
      ([role, users]) => users.length && !rows.some(({ GCYS_YSJS }) => GCYS_YSJS === role),
    )
    return awaited ? `待${awaited[0]}验收` : passed
  }

  app.define({
    /** Each reviewer sees their own results. */
    DC_GCYS_VIEW(members, caller) {
      const review = reviewOf(findOrder(app, members, caller))
      const own = review.filter(({ USRID }) => USRID === caller.user.USRID)
      return app
        .table('GCYSBZ')
        .filter(({ RWLX }) => !RWLX || idsOf(members.RWLX).includes(RWLX))
        .map(({ YSBZ, YSBZMS }) => {
          // Stored names carry the prefix 验收标准：, while the table of standards doesn't. A standard
          // without a result of the caller gets empty strings.
          const { GCYS_YSZT = '', GCYS_YSSM = '' } = own.find(({ GCYS_YSBZ }) => text(GCYS_YSBZ) === `验收标准：${YSBZ}`) ?? {}
          return { YSBZ, YSBZMS, GCYS_YSID: review[0]?.GCYS_YSID ?? '', GCYS_YSZT, GCYS_YSSM }
        })
    },
    /** Its `BDO` is no JSON; the rows name the order too. */
    DC_GCYS_SAVE({ GCYS }, caller) {
      const rows = sentRows(GCYS)
      // The first row decides order and role for the whole batch.
      const { GCRWDID, YSJS } = rows[0] ?? refuse('没有可验收的标准！')
      const order = findOrder(app, { GCRWDID }, caller)
      const { USRID } = caller.user
      if (!Object.entries(reviewers(order)).some(([role, users]) => role === YSJS && users.includes(USRID))) refuse('没有验收权限！')

      const before = reviewOf(order)
      // All reviews of an order share one `GCYS_YSID`, so it is taken from the earlier rows before
      // some of them are removed.
      const keys = { GCYS_YSID: before[0]?.GCYS_YSID ?? app.next('GCYS'), GCYS_GCRWDID: order.U_GCRWD_ID, GCYS_YSJS: YSJS, USRID }
      // Replaces the results of the sent role, whoever wrote them; those of the other role stay.
      app.remove('GCYS', ...before.filter(({ GCYS_YSJS }) => GCYS_YSJS === YSJS))
      app.table('GCYS').push(...rows.map((row) => ({ ...columns('GCYS_', 'YSXH YSZT YSRQ YSBZ YSBZMS YSSM', row), ...keys })))
      order.U_GCRWD_NBYSZT = stateOf(order)
    },
  })
}
