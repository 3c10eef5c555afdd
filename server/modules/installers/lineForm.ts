/** The line form: an installer works on task lines, and reports the steps of their orders. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { anyOf, from, list, oneOf, until, whether } from '../../declare'
import { parametersFor, text, yesNo } from '../../values'
import { orderFilters } from '../taskOrders/filters'
import { findLine, hasPhotos, isClosed, isLineForm, lineView, mustBeOpen, partsOf, shown, shownLines } from '../taskOrders/order'
import { concerns, notYours, workIn } from './access'

export function defineLineForm(app: Application) {
  const work = workIn(app, '/DC_MYWORKNEW/', isLineForm)

  // Gives the order and the line a call is about. Two checks apply: `work.find` looks the order up
  // for the caller, then the line itself must concern the user, since an order can hold lines of
  // several installers. The line id is taken from `BDO` first, then from the outer members.
  function ownLine(members: Row, caller: Caller) {
    const order = work.find(members, caller)
    const line = findLine(app, order, members.BDO?.RWDMXID ?? members.RWDMXID)
    return concerns(app, caller.user, order, line) ? { order, line } : refuse(notYours)
  }
  /** The line's mark counts only while the order still has photos. */
  const isPhotographed = (order: Row, line: Row) => line.GCRWDMX_TPSC === 'Y' && partsOf(app, order, 'GCRWDJD').some(hasPhotos)
  const isAccepted = ({ GCRWDMX_JDBZ }: Row) => GCRWDMX_JDBZ === 'Y'
  const isCompleted = ({ GCRWDMX_RWWGBZ }: Row) => GCRWDMX_RWWGBZ === 'Y'
  // Works on the merged rows of the list, which hold the columns of the line and of its order: a
  // line has ended when it is completed or when its whole order is closed.
  const hasEnded = (row: Row) => isCompleted(row) || isClosed(row)
  const { KJDWID, KHXX, RWDID, CJRQS, CJRQE, GCRWDJDMC, SHZT } = orderFilters(app)

  app.define({
    DC_MYWORKNEW_RUN: list({
      // One row per line, not per order. The line's columns are spread last and win over equal
      // names of the order, and `FWRQ` becomes the line's own `FWRQB`, so that the two date
      // filters compare the line's date.
      rows: (members, caller) =>
        work.rows(members, caller).flatMap((order) =>
          shownLines(app, order)
            .filter((line) => concerns(app, caller.user, order, line))
            .map((line: Row) => ({ ...shown(app, order), ...line, FWRQ: line.FWRQB })),
        ),
      filters: {
        ...{ KJDWID, KHXX, RWDID, CJRQS, CJRQE, GCRWDJDMC, SHZT },
        // Scope `H` keeps accepted lines only; other values let every line through.
        SWLX: (line, scope) => scope !== 'H' || isAccepted(line),
        FWRQS: from('FWRQ'),
        FWRQE: until('FWRQ'),
        RWLX: oneOf('GCRWDMX_RWLX'),
        JDBZ: whether(isAccepted),
        RWWGBZ: whether(isCompleted),
        DQFWR: anyOf('GCRWDMX_DQFWRID'),
      },
      tabs: { member: 'ZT', inner: 'GCD', codes: { 1: (row) => !hasEnded(row), 2: hasEnded } },
    }),

    DC_MYWORKNEW_VIEW(members, caller) {
      const { order, line } = ownLine(members, caller)
      const view = lineView(app, order, caller)
      // `ownLine` returns the stored line, while the view holds display versions of the lines, so
      // the matching one is found again by id. `GCMX` is then cut down to it.
      const shownLine = view.GCMX.find(({ GCRWDMX_RWDMXID }: Row) => GCRWDMX_RWDMXID === line.GCRWDMX_RWDMXID)
      return {
        ...view,
        ...parametersFor(app, caller.user, 'OQ00000348 OQ00000402'),
        U_GCRWD_SJS: view.SJSMC,
        GCMX: [{ ...shownLine, GCRWDMX_TPSC: yesNo(isPhotographed(order, line)) }],
      }
    },

    DC_MYWORKNEW_UPTJDBZ(members, caller) {
      const { order, line } = ownLine(members, caller)
      // Anything but `Y` withdraws the acceptance. Accepting needs only an open order; withdrawing
      // also needs a line that is neither photographed nor completed.
      const accepts = members.BDO?.JDBZ === 'Y'
      mustBeOpen(order)
      if (!accepts && isPhotographed(order, line)) refuse('已上传照片，不允许取消接单！')
      if (!accepts && isCompleted(line)) refuse('已完工，不允许取消接单！')
      line.GCRWDMX_JDBZ = yesNo(accepts)
    },

    DC_GCRWDJD_SH(members, caller) {
      const order = work.find(members, caller)
      if (app.parameter('OQ00000313', caller.user) !== 'Y') refuse('没有审核权限！')
      // The step is sought among the parts of this order only, so the id of another order's step
      // finds nothing and is refused like a step without photos.
      const step = partsOf(app, order, 'GCRWDJD').find(({ GCRWDJD_RWDJDID }) => GCRWDJD_RWDJDID === text(members.BDO?.RWDJDID))
      if (!step || !hasPhotos(step)) return refuse('没有待审核的进度照片！')
      step.GCRWDJD_ZT = members.BDO.TYPE === 'Y' ? 'F' : 'I'
    },
  })
}
