/** What the views do to an order by themselves: claims, completion, approval of steps, the remark, and taking rows away. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { userName } from '../../names'
import { anyModule, companiesOf, mustHaveModule } from '../../rights'
import { idsOf } from '../../rows'
import { columns, number, required, text } from '../../values'
import { linesOf, shownLine } from '../orders/order'
import { collectedShare } from './heads'
import { crewOf, dropParts, findLine, findOpenOrder, findOrder, followCrew, hasPhotos, mustBeOpen, partsOf, taskOrders } from './order'

/** A save that only orders or withdraws a rectification: it is for those who approve the work, at any step of the process. */
export function rectify(app: Application, members: Row, caller: Caller) {
  const order = findOrder(app, members, caller)
  if (app.parameter('OQ00000313', caller.user) !== 'Y') refuse('没有审核权限！')
  // `ZGRQ` is stored without the prefix of the other two, hence the second call.
  Object.assign(order, columns('U_GCRWD_', 'ZG ZGSM', members.BDO), columns('', 'ZGRQ', members.BDO))
}

/**
 * The members change stored rows in place and nothing is rolled back, so their refusals stand
 * before the first assignment or removal. Keep that order when adding a check.
 */
export function defineActions(app: Application) {
  /** The business number is that of a sales order, or of the contract that rests on one. */
  const saleOf = (id: unknown) =>
    (text(id) && (app.find('SO', 'SO_SOID', id) ?? app.find('SO', 'SO_HTBH', id))) || refuse('该任务单没有对应的销售订单！')
  // A line of 12 boxes of tile reads "tile × 12box", and lines are joined by "；". A sale without
  // lines gives an empty text.
  const quotation = ({ SO_SOID }: Row) =>
    linesOf(app, SO_SOID)
      .map((line) => shownLine(app, line))
      .map(({ WL_MC, SOMX_XQSL, WL_JLDW }) => `${WL_MC} × ${number(SOMX_XQSL)}${WL_JLDW}`)
      .join('；')

  /** A line whose dispatch may still change, with its order. */
  function dispatched(members: Row, caller: Caller) {
    const order = findOpenOrder(app, members, caller)
    // Only "N" refuses here, so a parameter with another value allows dispatch. The approval
    // parameter works the other way round: only "Y" allows.
    if (app.parameter('OQ00000206', caller.user) === 'N') refuse('没有派工权限，不能操作！')
    const line = findLine(app, order, members.BDO?.RWDMXID)
    return line.GCRWDMX_RWWGBZ === 'Y' ? refuse('该任务已完工，不允许操作！') : { order, line }
  }

  app.define({
    DC_GCD_GETSOMXINF({ SOID }, { user }) {
      mustHaveModule(app, user, anyModule)
      const sale = saleOf(SOID)
      // `saleOf` looks the number up without regard to the caller, so the company has to be
      // compared here. The members below reach their sale through an order found for the caller.
      return companiesOf(app, user).includes(sale.SO_KJDWID) ? { INFO: quotation(sale) } : refuse('没有此销售订单的权限！')
    },
    DC_GCD_UPTBZBYSOMXINF(members, caller) {
      const order = findOrder(app, members, caller)
      // With remark "A" and quotation "B", `BZ` "Y" gives "A B" and any other value gives "B". The
      // trim takes off the space left when nothing is kept.
      const kept = members.BDO?.BZ === 'Y' ? text(order.U_GCRWD_BZ) : ''
      order.U_GCRWD_BZ = `${kept} ${quotation(saleOf(order.U_GCRWD_BJLLID))}`.trim()
    },
    DC_SXHK_RUN(members, caller) {
      const order = findOrder(app, members, caller)
      // The order holds a copy of the share, worked out when its head was filled from the sale;
      // this works it out afresh.
      order.U_GCRWD_HKBL = collectedShare(app, saleOf(order.U_GCRWD_BJLLID))
      caller.message = `刷新成功，当前回款比例${order.U_GCRWD_HKBL}%`
    },

    DC_GCRNEW_UPTQD(members, caller) {
      const order = mustBeOpen(taskOrders(app).editable(members, caller))
      const [claims, claimer] = [members.BDO?.TYPE === 'Y', order.U_GCRWD_QDRID]
      // Another user's claim blocks both claiming and withdrawing. Claiming one's own order again
      // changes nothing, and withdrawing without a claim is refused.
      if (claimer && claimer !== caller.user.USRID) refuse(`该任务单已被${userName(app, claimer)}抢单！`)
      if (!claims && !claimer) refuse('该任务单还未被抢单！')
      order.U_GCRWD_QDRID = claims ? caller.user.USRID : ''
      caller.message = claims ? '抢单成功！' : '取消抢单成功！'
    },
    DC_GCRNEW_UPTZDWG(members, caller) {
      const order = findOrder(app, members, caller)
      const { TYPE, WGRQ, WGSM }: Row = members.BDO ?? {}
      // Completion needs an open order and a date, and both are checked before a column changes.
      // Any other `TYPE` reopens, which is why the order is found without asking that it be open.
      if (TYPE === 'Y') {
        const completion = { U_GCRWD_ZT: '3', WGRQ: required(WGRQ, '完工日期'), U_GCRWD_WGSM: text(WGSM) }
        return void Object.assign(mustBeOpen(order), completion)
      }
      if (order.U_GCRWD_ZT !== '3') refuse('该任务单还未整单完工，不允许操作！')
      // The state is back at "2" before `followCrew` gets the order, as `Object.assign` returns
      // the order itself.
      followCrew(app, Object.assign(order, { U_GCRWD_ZT: '2', WGRQ: '', U_GCRWD_WGSM: '' }))
    },
    DC_GCDNEW_RWDJDSH(members, caller) {
      const order = findOrder(app, members, caller)
      if (app.parameter('OQ00000313', caller.user) !== 'Y') refuse('没有审核权限！')
      // A step without photos has nothing to approve yet.
      const steps = partsOf(app, order, 'GCRWDJD').filter(
        (step) => idsOf(members.RWDJDIDLIST).includes(step.GCRWDJD_RWDJDID) && step.GCRWDJD_ZT === 'I' && hasPhotos(step),
      )
      // Listed steps that are already approved or lack photos are passed over silently: of three
      // listed with one of each, one is approved and the message says 1. Only an empty remainder
      // is refused.
      if (!steps.length) refuse('没有待审核的进度照片！')
      for (const step of steps) step.GCRWDJD_ZT = 'F'
      caller.message = `已审核${steps.length}个进度！`
    },

    NT_DELETEGCRWPG(members, caller) {
      const order = findOpenOrder(app, members, caller)
      // Crew rows that belong to a line are left out; those go with their line in `DC_GCRWPG_DEL`.
      const row = crewOf(app, order).find(({ U_GCRWPG_XH, U_GCRWPG_RWDMXID }) => !U_GCRWPG_RWDMXID && U_GCRWPG_XH === text(members.XH))
      dropParts(app, 'GCPG', [row ?? refuse('派工记录不存在！')])
      // Counted after the removal, so taking away the last crew row resets the mark.
      if (!crewOf(app, order).length) order.U_GCRWD_JDBZ = 'N'
      followCrew(app, order)
    },
    // Runs the checks of a removal without removing; the refusal is the answer.
    DC_GCRWPG_CANEDIT: (members, caller) => void dispatched(members, caller),
    DC_GCRWPG_DEL(members, caller) {
      const { order, line } = dispatched(members, caller)
      const booked = [...partsOf(app, order, 'GCSK'), ...partsOf(app, order, 'GCRWJD'), ...partsOf(app, order, 'JSMX')]
      // The three tables name their line column differently, and `??` takes the first that a row
      // has: a `GCRWJD` row lacks the first and falls through to the second.
      if (booked.some((row) => (row.U_GCRWSK_RWDMXID ?? row.U_GCRWJD_RWDMXID ?? row.U_GCRWDJSMX_RWDMXID) === line.GCRWDMX_RWDMXID))
        refuse('该任务已有收款、交单或结算记录，不允许取消派工！')
      dropParts(app, 'GCPG', crewOf(app, order, line))
      dropParts(app, 'GCMX', [line])
      followCrew(app, order)
    },
    /** A collection is named by its number alone, so that number is unique among all orders. */
    DC_GCRWSK_DEL({ BDO }, caller) {
      const row = app.find('U_GCRWSK', 'U_GCRWSK_XH', BDO?.XH) ?? refuse('收款记录不存在！')
      // Called for its refusal alone: the collection was found without regard to the caller.
      findOrder(app, { RWDID: row.U_GCRWSK_RWDID }, caller)
      dropParts(app, 'GCSK', [row])
    },
    DC_GCRWJD_DEL(members, caller) {
      const { XH, RWDMXID }: Row = members.BDO ?? {}
      const rows = partsOf(app, findOrder(app, members, caller), 'GCRWJD')
      // Number and line must both match, so a number repeated on another line doesn't hit the
      // wrong row.
      const row = rows.find(({ U_GCRWJD_XH, U_GCRWJD_RWDMXID }) => U_GCRWJD_XH === text(XH) && U_GCRWJD_RWDMXID === text(RWDMXID))
      dropParts(app, 'GCRWJD', [row ?? refuse('交单记录不存在！')])
    },
  })
}
