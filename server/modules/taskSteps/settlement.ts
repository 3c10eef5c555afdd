/** What the crews are paid: the price table, and the settlement rows of an order or of one task line. */
import { refuse, type Application, type Row } from '../../app'
import { contains, equals, list } from '../../declare'
import { systemName } from '../../names'
import { anyModule, defineFor } from '../../rights'
import { required, sentRows, text } from '../../values'
import { addPart, crewOf, dropParts, findLine, findOrder, mustBeOpen, partsOf, typeName } from '../taskOrders/order'
import { isWhole } from './changes'

export function defineSettlement(app: Application) {
  // Without a line this gives the rows of the order itself, whose line column is empty.
  const rowsOfLine = (order: Row, line = '') => partsOf(app, order, 'JSMX').filter((row) => text(row.U_GCRWDJSMX_RWDMXID) === line)

  /** With `OQ00000029` "N" an order is settled after its completion. */
  function settleable(order: Row, user: Row) {
    if (app.parameter('OQ00000225', user) !== 'Y') refuse('没有结算权限！')
    // A completed order passes here just with the parameter at "N"; in every other case
    // `mustBeOpen` decides.
    return order.U_GCRWD_ZT === '3' && app.parameter('OQ00000029', user) === 'N' ? order : mustBeOpen(order)
  }

  /** Replaces the rows of a task line, or with none those of the order; each gets the columns of `head`. */
  function replaceRows(order: Row, line: Row | undefined, sent: unknown, head: Row) {
    const rows = sentRows(sent)
    // Shares are added up within rows that agree in these three columns, not over the whole
    // settlement.
    const keyOf = (row: Row) => [row.U_GCRWDJSMX_JSBZ, row.U_GCRWDJSMX_JSLX, row.U_GCRWDJSMX_JSDX].join()
    // Two rows of 60 and 40 under one key pass, and so does a single 100 under another; a lone 50
    // makes the whole save fail. An empty list passes, and saving it clears the settlement.
    const shared = (row: Row) =>
      isWhole(
        rows.filter((other) => keyOf(other) === keyOf(row)),
        'U_GCRWDJSMX_RYJSBL',
      )
    if (!rows.every(shared)) refuse('总人员结算比例不等于100,请重新分配！')
    // Spread after the sent row, these keys override what the page sent, so a row can't end up
    // under another line or company.
    const keys = {
      U_GCRWDJSMX_KJDWID: order.U_GCRWD_KJDWID,
      U_GCRWDJSMX_RWDMXID: line?.GCRWDMX_RWDMXID ?? '',
      U_GCRWDJSMX_RWLX: line?.GCRWDMX_RWLX ?? order.U_GCRWD_RWLX,
    }
    // The old rows go after the shares have been checked, so a refused settlement keeps them.
    dropParts(app, 'JSMX', rowsOfLine(order, line?.GCRWDMX_RWDMXID))
    for (const row of rows) addPart(app, order, 'JSMX', { ...row, ...keys, ...head })
  }

  defineFor(app, anyModule, {
    NT_GETBBWH: () => app.table('BBWH'),
    // Those with `U_JSLX_SQBZ` are the types of settlement requests.
    NT_GETJSLX: () => app.table('U_JSLX').filter(({ U_JSLX_SQBZ }) => U_JSLX_SQBZ !== 'Y'),
    NT_GETCXRWJSJGB: list({
      rows: () => app.table('U_RWJSJGB'),
      filters: { JGBB: equals('U_RWJSJGB_BBID'), XMXX: contains('U_RWJSJGB_WRJSLXMC', 'U_RWJSMC_MC'), XTXX: equals('XTID') },
      // Prices without a system apply in general and are shown as 通用.
      show: (row) => ({ ...row, U_GCXTFL_NAME: systemName(app, row.XTID) || '通用' }),
    }),
  })
  app.define({
    NT_GETPGRY(members, caller) {
      const order = findOrder(app, members, caller)
      const employer = (id: string) => app.name('U_RYJBXX', 'U_RYJBXX_RYID', id, 'U_RYJBXX_KJDWID')
      // Without a task line the crew of the order itself is listed. The `_XS` columns hold the
      // order's company, the `_AZ` ones that of the person's own record.
      return crewOf(app, order, members.RWDMXID ? findLine(app, order, members.RWDMXID) : undefined).map((row) => ({
        ...row,
        RY_XS: order.U_GCRWD_KJDWID,
        RY_AZ: employer(row.U_GCRWPG_RYID),
        JL_XS: order.U_GCRWD_KJDWID,
        JL_AZ: employer(row.U_GCRWPG_JLID),
      }))
    },

    NT_UPTGCRWDJSMX(members, caller) {
      const order = settleable(findOrder(app, members, caller), caller.user)
      const [note, SN] = [text(members.WGBZ), text(members.SN)]
      // Unless completion is asked for, this is `false`, which `Object.assign` ignores. A missing
      // completion date is refused here, before any row is replaced.
      const completion = members.WG === 'Y' && {
        U_GCRWD_ZT: '3',
        WGRQ: required(members.WGRQ, '完工日期'),
        U_GCRWD_WGR: text(members.WGR),
        U_GCRWD_WGRDH: text(members.WGRDH),
      }
      // Comes before the head is written, because it may still refuse the shares; the order must
      // not count as completed then.
      replaceRows(order, undefined, members.WGJSMX, { U_GCRWDJSMX_JSSM: note, U_GCRWDJSMX_WLSN: SN })
      Object.assign(order, { U_GCRWD_WGSM: note, U_GCRWD_WLSN: SN }, completion)
    },

    DC_GCRWJS_VIEW(members, caller) {
      const order = findOrder(app, members, caller)
      const { GCRWDMX_RWDMXID, GCRWDMX_RWLX, FWRQB, FWRQE } = findLine(app, order, members.RWDMXID)
      const JSMX = rowsOfLine(order, GCRWDMX_RWDMXID)
      const period = { U_GCRWD_FWRQ: FWRQB, U_GCRWD_FWRQE: FWRQE }
      // The save gives all rows of a line the same date, so the first one speaks for them; without
      // rows it is empty.
      return { GCRWDMX_RWDMXID, GCRWDMX_RWLX, U_RWLX_NAME: typeName(app, GCRWDMX_RWLX), ...period, JSRQ: JSMX[0]?.JSRQ ?? '', JSMX }
    },
    DC_GCRWJS_SAVE(members, caller) {
      const order = settleable(findOrder(app, members, caller), caller.user)
      const { RWDMXID, JSRQ, JSSM, SN } = members.BDO ?? {}
      const line = findLine(app, order, RWDMXID)
      // `replaceRows` would drop the existing rows, so they can be replaced only by a save that
      // says "EDIT".
      if (members.TYPE !== 'EDIT' && rowsOfLine(order, line.GCRWDMX_RWDMXID).length) refuse('该任务已有结算记录，请在结算明细中编辑！')
      replaceRows(order, line, members.GCRWJS, {
        JSRQ: required(JSRQ, '结算日期'),
        U_GCRWDJSMX_JSSM: text(JSSM),
        U_GCRWDJSMX_WLSN: text(SN),
      })
    },
  })
}
