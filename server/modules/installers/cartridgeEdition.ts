/** The cartridge edition: water treatment for dealers' customers. Its orders are marked `cartridges`; parts go on orders of the type "W". */
import { refuse, type Application, type Row } from '../../app'
import { day } from '../../dates'
import { contains, documents, filtered, list, type Documents } from '../../declare'
import { photosOf } from '../../photos'
import { columns, money, number, parametersFor, required, sentRows, text, yesNo } from '../../values'
import { linesOf, orderLines, shownLine } from '../orders/order'
import { mustBeOpen, shown } from '../taskOrders/order'
import { groupsOf, headFilters, headTabs, headWork, saleOf, workIn } from './access'

/**
 * Lets installers list, open and accept the tasks marked `cartridges`, and record the parts they
 * use. Requests reach a task through `workIn`, which checks the module right and that the task
 * concerns the caller. A task and its parts order are joined by U_GCRWD_BJLLID, which `setParts`
 * fills on the first save and `goodsOf` reads for the view. How far the work has come is told by
 * the photo groups: they decide the list's flags and whether a task may still be accepted.
 */
const menu = '/CC_MYWORK2/'

export const partsOrders = (app: Application) =>
  documents(app, {
    title: '配件订单',
    table: 'SO',
    key: 'SO_SOID',
    id: 'SOID',
    prefix: 'PJ',
    menu,
    company: 'SO_KJDWID',
    // The SO table also holds sales of other types, such as the 'L' that `goodsOf` looks for.
    // `setParts` writes 'W' into the head, so its new orders belong here.
    only: ({ SO_LX }) => SO_LX === 'W',
    lines: { SOMX: orderLines(app, (line) => columns('SOMX_', 'FXJG RGF YF', line)) },
  })

/** Gives a task its parts, and with the first of them an order. */
export function setParts(orders: Documents, task: Row, user: Row, sent: Row[]) {
  const stored = orders.byKey(task.U_GCRWD_BJLLID)
  // The lines are prepared before anything is stored, and on a first save `stored` is undefined.
  // `orders` must be a kind that has SOMX lines with a `save`.
  const SOMX = sent.map((line, index) => orders.kind.lines!.SOMX.save!(line, index, stored))
  // An existing order has its lines replaced, also by an empty list; only a task without an order
  // skips the empty list below.
  if (stored) return orders.setLines(stored, { SOMX })
  if (!SOMX.length) return
  const head = {
    ...columns('SO_', 'KJDWID=U_GCRWD_KJDWID KHID=U_GCRWD_KHID BMID=U_GCRWD_BMID TXYID=U_GCRWD_XSGWID', task),
    ...columns('U_SO_', 'KHMC=U_GCRWD_KHMC KHDZ=U_GCRWD_KHDZ KHDH=U_GCRWD_KHDH XTXX=U_GCRWD_XTMC', task),
    ...{ SO_LX: 'W', SO_ZT: 'I', SO_YDKJE: '0.00', U_SO_YWLX: '060', SO_WFID: '', SO_WFINST: '0', DDRQ: day() },
  }
  // The new key goes back onto the task, so the next call finds the order and takes the branch
  // above. If `create` throws, the task is left as it was.
  Object.assign(task, { U_GCRWD_YWLX: 'B', U_GCRWD_BJLLID: orders.create(head, user, { lines: { SOMX } }).SO_SOID })
}

export function defineCartridgeEdition(app: Application, orders: Documents) {
  const work = workIn(app, menu, ({ cartridges }) => !!cartridges)

  // A group counts only when it holds at least one photo, so an empty group doesn't mark its stage
  // as reached.
  const stagesShown = (order: Row) =>
    groupsOf(app, order).flatMap(({ MIMAGE_FL, MIMAGE_IMAGE }) => (photosOf(MIMAGE_IMAGE).length ? [MIMAGE_FL] : []))
  /** What was briefed is checked again later. */
  const awaitsReview = (order: Row) => stagesShown(order).includes('交底') && !stagesShown(order).includes('复核')
  const { RWDID, ZT, FWRQS, FWRQE } = headFilters(app)

  /** The lines of the task's own order, and of what the customer has bought before. */
  function goodsOf(task: Row) {
    // The task's own order is taken whatever its type or status; other orders must be the same
    // customer's, with status F and type L.
    const bought = ({ SO_SOID, SO_KHID, SO_ZT, SO_LX }: Row) =>
      SO_SOID === task.U_GCRWD_BJLLID || (SO_KHID === task.U_GCRWD_KHID && SO_ZT === 'F' && SO_LX === 'L')
    const line = ({ SO_SOID, SO_LX }: Row, stored: Row) => {
      // SOMX_YSCB and WL_JLDW are taken out because they go on under other names. Inside this
      // function `shown` is the remaining line, not the imported function.
      const { SOMX_YSCB, WL_JLDW, ...shown } = shownLine(app, stored)
      const U_PPWH_NAME = app.name('WL', 'WL_WLID', stored.SOMX_WLID, 'U_PPWH_NAME')
      // The amount is price times quantity: 12.5 for 4 pieces gives 50.
      const settled = { TJJSMX_JSJG: SOMX_YSCB, TJJSMX_JSJE: money(SOMX_YSCB * number(stored.SOMX_XQSL)) }
      const SOMX_CKDH = app.name('SOTH', 'SOTH_SOID', SO_SOID, 'SOTH_THDID')
      return { ...shown, ...settled, SO_SOID, U_SO_LX: SO_LX, U_PPWH_NAME, SOMX_JLDW: WL_JLDW, SOMX_HWBM: stored.SOMX_WLID, SOMX_CKDH }
    }
    const sales = app.table('SO').filter(bought)
    return sales.flatMap((sale) => linesOf(app, sale.SO_SOID).map((stored) => line(sale, stored)))
  }

  app.define({
    CC_MYWORK2_RUN: list({
      rows(members, caller) {
        const own = work.rows(members, caller)
        const inPeriod = filtered(own, { FWRQS, FWRQE }, members, caller)
        // With DQWFHBZ set, tasks awaiting review stay in the list although their date lies
        // outside the period. The period is therefore applied here and left out of `filters`,
        // which would drop them again.
        return own.filter((order) => inPeriod.includes(order) || (members.DQWFHBZ === 'Y' && awaitsReview(order)))
      },
      filters: {
        RWDID,
        ZT,
        KHXX: contains('U_SO_KHMC'),
        ZDKHXX: contains('ZDKHMC', 'ZDKHAZDZ', 'ZDKHDH'),
        // A task without a stored state counts as '1'; accepting it writes '2' or '3'.
        JD: ({ U_GCRWD_JDZT }, wanted) => (U_GCRWD_JDZT || '1') === wanted,
      },
      tabs: headTabs,
      show: (order) => ({ ...shown(app, order), ZGZPBZ: yesNo(stagesShown(order).includes('整改')), DFHBZ: yesNo(awaitsReview(order)) }),
    }),

    CC_MYWORK2_VIEW(members, caller) {
      const order = work.find(members, caller)
      const { SO_LX = '', SO_YDKJE = '' } = saleOf(app, order) ?? {}
      return {
        ...headWork(app, order, caller),
        ...parametersFor(app, caller.user, 'OQ00000313'),
        U_SO_LX: SO_LX,
        SO_YDKJE,
        SO: goodsOf(order),
      }
    },

    CC_MYWORK2_JD(members, caller) {
      const order = mustBeOpen(work.find(members, caller))
      const { JDZT, JDSM, FWRQ, QSSD, JZSD }: Row = members.BDO ?? {}
      if (stagesShown(order).length) refuse('照片已上传，不允许接单！')
      if (!['2', '3'].includes(JDZT)) refuse('接单状态不允许为空！')
      // State 3 needs a date and both times. State 2 clears the times but leaves the service date
      // as it stands.
      const visit =
        JDZT === '3'
          ? {
              U_GCRWD_FWRQ: required(FWRQ, '服务日期'),
              U_GCRWD_FWRQE: FWRQ,
              U_GCRWD_QSSD: required(QSSD, '起始时段'),
              U_GCRWD_JZSD: required(JZSD, '截止时段'),
            }
          : { U_GCRWD_QSSD: '', U_GCRWD_JZSD: '' }
      // Both states count as accepted. The write comes after all the checks, so a refused request
      // changes nothing.
      Object.assign(order, visit, { U_GCRWD_JDBZ: 'Y', U_GCRWD_JDZT: JDZT, U_GCRWD_JDSM: text(JDSM) })
    },

    /** The order is the task's, whichever the request names: a repeated first save makes no second one. */
    CC_PJSO_SAVE(members, caller) {
      const task = mustBeOpen(work.find(members, caller))
      if (task.U_GCRWD_TYPE !== 'B') refuse('该任务不允许编辑配件明细！')
      setParts(orders, task, caller.user, sentRows(members.SOMX))
    },
  })
}
