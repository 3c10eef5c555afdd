/** Crews: rows of the order itself in the head form, of a task line in the line form. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { columns, isNumber, nextPlace, number, required, sentRows, sum, text, yesNo } from '../../values'
import { addPart, announce, crewOf, dropParts, findLine, findOpenOrder, findOrder, followCrew, typeName } from '../taskOrders/order'

/** A site is measured by one person, who gets the whole pay. */
const measuring = '30'

/**
 * Turns one sent row into the columns of a crew row, which may name a worker, a supervisor or
 * both.
 */
function crewColumns(sent: Row): Row {
  if (!text(sent.RYID) && !text(sent.JLID)) refuse('请选择项目人员或工程监理！')
  // A share without a person counts as 0: an empty `RYID` with a typed 100 gives "0", so it takes
  // nothing from the others. Typed text that is no number is refused even then.
  const share = (id: unknown, typed: unknown) => {
    if (text(typed) && !isNumber(typed)) refuse('结算比例非数值型数据！')
    return String(text(id) ? number(typed) : 0)
  }
  return {
    ...columns('U_GCRWPG_', 'XH RYID RYMC RYDH JLID JLMC JLDH', sent),
    U_GCRWPG_RYJSBL: share(sent.RYID, sent.RYJSBL),
    U_GCRWPG_JLJSBL: share(sent.JLID, sent.JLJSBL),
  }
}

export function defineDispatch(app: Application) {
  // The order must be open and within the caller's reach first; after that just the value "N" of
  // the parameter forbids dispatching.
  function dispatchable(members: Row, caller: Caller) {
    const order = findOpenOrder(app, members, caller)
    return app.parameter('OQ00000206', caller.user) === 'N' ? refuse('没有派工权限，不能操作！') : order
  }
  // An empty `line` marks a crew row of the order itself. The company is copied from the order,
  // whatever was sent.
  const addCrew = (order: Row, row: Row, line = '') =>
    addPart(app, order, 'GCPG', { ...row, U_GCRWPG_KJDWID: order.U_GCRWD_KJDWID, U_GCRWPG_RWDMXID: line })

  /** Writes a task line, `stored` or a new one, and replaces its crew. */
  function saveLine(order: Row, head: Row, sent: Row[], stored?: Row) {
    // The crew and the required fields are checked before the first write, so a refusal leaves
    // line and crew as they were.
    const crew = sent.map(crewColumns)
    const values = {
      ...columns('GCRWDMX_', 'TSKGD FWNR JGXT BZ', head),
      GCRWDMX_RWLX: required(head.RWLX, '任务类型'),
      FWRQB: required(head.FWRQB, '服务日期(起)'),
      FWRQE: required(head.FWRQE, '服务日期(止)'),
    }
    // These flags are for a new line; a stored one keeps its progress and completion.
    const untouched = { GCRWDMX_JDBZ: 'N', GCRWDMX_TPSC: 'N', GCRWDMX_RWWGBZ: 'N', GCRWDMXWG_WGBZ: 'N', GCRWDMXWG_BZ: '' }
    const line = Object.assign(stored ?? addPart(app, order, 'GCMX', { GCRWDMX_RWDMXID: app.next('GCRWDMX'), ...untouched }), values)
    // Must be read before the rows are dropped, because the comparison for the announcement needs
    // the former crew.
    const before = crewOf(app, order, line)
    dropParts(app, 'GCPG', before)
    for (const row of crew) addCrew(order, row, line.GCRWDMX_RWDMXID)
    followCrew(app, order)
    // People are compared by `U_GCRWPG_RYID`: if A and B become A and C, the announcement covers C
    // alone.
    const newcomers = crew.filter((row) => !before.some(({ U_GCRWPG_RYID }) => U_GCRWPG_RYID === row.U_GCRWPG_RYID))
    announce(app, order, newcomers)
  }

  app.define({
    /** A new line starts with whole shares; a further row of the head form gets what the others have left. */
    NT_SETJSBLBYPG(members, caller) {
      const order = findOrder(app, members, caller)
      // A sent task type means a new line, which has no crew yet, so both shares come out as 100.
      const crew = members.RWLX ? [] : crewOf(app, order)
      // If the others hold 60 and 25.5, the rest is "14.5"; if they hold more than 100, it is "0".
      // Rounding to six places removes the noise of binary fractions.
      const rest = (share: string) => String(Math.max(0, Number((100 - sum(crew, share)).toFixed(6))))
      return { READONLY: yesNo(members.RWLX === measuring), RYJSBL: rest('U_GCRWPG_RYJSBL'), JLJSBL: rest('U_GCRWPG_JLJSBL') }
    },
    NT_ADDGCRWPG(members, caller) {
      const order = dispatchable(members, caller)
      // The place is worked out here and overrides a sent one.
      const XH = nextPlace(crewOf(app, order), 'U_GCRWPG_XH')
      const row = addCrew(order, { ...crewColumns({ ...members, XH }), U_GCRWPG_BZ: text(members.BZ) })
      followCrew(app, order)
      announce(app, order, [row])
    },

    DC_GCRWPG_VIEW(members, caller) {
      const order = findOrder(app, members, caller)
      const line = findLine(app, order, members.RWDMXID)
      return { ...line, U_RWLX_NAME: typeName(app, line.GCRWDMX_RWLX), GCRWPG: crewOf(app, order, line) }
    },
    DC_GCRWPG_SAVE(members, caller) {
      const order = dispatchable(members, caller)
      // Without "EDIT" nothing is looked up, and `saveLine` then adds a new line.
      const stored = members.TYPE === 'EDIT' ? findLine(app, order, members.BDO?.RWDMXID) : undefined
      if (stored?.GCRWDMX_RWWGBZ === 'Y') refuse('该任务已完工，不允许操作！')
      saveLine(order, members.BDO ?? {}, sentRows(members.GCRWPG), stored)
    },
    // This form is flat: `BDO` is both the head of a new line and its single crew row, and its
    // start date arrives as `FWRQS`.
    DC_GCDNEW_GCRWPG: (members, caller) =>
      saveLine(dispatchable(members, caller), { ...members.BDO, FWRQB: members.BDO?.FWRQS }, [{ ...members.BDO, XH: '1' }]),
  })
}
