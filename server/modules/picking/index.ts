/** What the pickers of orders and order lines list. */
import type { Application, Caller, Row } from '../../app'
import { contains, documentsOf, equals, from, list, oneOf, until } from '../../declare'
import { fullLine, linesOf, shown } from '../orders'
import { seed } from './rows'
import { defineSalesFlowPickers } from './salesFlow'

export const needs = ['orders']

export default function picking(app: Application) {
  seed(app)
  orderPickers(app)
  defineSalesFlowPickers(app)

  app.open('ZSKFL', 'ZSKFL_ID ZSKFL_SJID ZSKFL_MJBZ ZSKFL_FL')
}

function orderPickers(app: Application) {
  // Orders are narrowed to those offered to the caller before they are dressed by shown. Both
  // order pickers start from these rows, so their filters choose within that set.
  const heads = (caller: Caller) =>
    documentsOf(app, 'SO')
      .offered(caller)
      .map((order) => shown(app, order))
  const common = {
    KJDWID: equals('SO_KJDWID'),
    SOID: contains('SO_SOID'),
    LLDID: contains('U_SO_LLDID'),
    KHID: contains('SO_KHID'),
    KHXX: contains('U_SO_KHMC', 'U_SO_KHDZ', 'U_SO_KHDH'),
    XMXX: contains('SO_XMID', 'SO_XMMC'),
  }
  // A line holds the material's code but not its category, so the category is read from the
  // material.
  const categoryOf = (row: Row) => app.name('WL', 'WL_WLID', row.SOMX_WLID, 'WL_PLID')

  app.open('SO', 'SO_SOID SO_KHID SO_XMID SO_ZT')
  app.define({
    NT_GETCXSO: list({
      rows: (_, caller) => heads(caller),
      filters: {
        ...common,
        XTXX: oneOf('U_SO_XTXX'),
        ZDKH: contains('U_SO_KHMC'),
        SOZT: oneOf('SO_ZT'),
        CJRQS: from('DDRQ'),
        CJRQE: until('DDRQ'),
        CURKJDWID: equals('SO_KJDWID'),
      },
      show: (row) => ({ ...row, SO_AZDZ: row.U_SO_KHDZ }),
    }),
    DLG_SELSODD_RUN: list({
      // Unlike NT_GETCXSO, this picker also takes a WHERE from the request; it is applied to the
      // caller's offered orders, not to the whole table.
      rows: ({ WHERE }, caller) => app.where('SO', WHERE, caller.user, heads(caller)),
      filters: {
        ...common,
        GCXT: oneOf('U_SO_XTXX'),
        ZT: oneOf('SO_ZT'),
        KSRQ: from('DDRQ'),
        JSRQ: until('DDRQ'),
        KJDWIDPASS: equals('SO_KJDWID'),
        KHIDPASS: equals('SO_KHID'),
        SOLX: equals('SO_LX'),
      },
      show: (row) => ({ ...row, HKJE: row.SO_YDKJE }),
    }),
    SO_PUB_SOMX: list({
      // The order is first looked up among those offered to the caller, and its lines are then
      // read by the stored SO_SOID, not by the value in the request.
      rows: ({ SOID }, caller) =>
        linesOf(app, documentsOf(app, 'SO').findOffered({ SOID }, caller).SO_SOID).map((line) => fullLine(app, line)),
      filters: {
        REMOVESOXHLIST: (row, wanted) => !wanted.split(',').includes(row.SOMX_SOXH),
        WLID: contains('SOMX_WLID'),
        WLMC: contains('WL_MC'),
        WLGG: contains('WL_GG'),
        WLZL: oneOf('U_WL_WLZL'),
        WLLB: (row, wanted) => wanted.split(',').includes(categoryOf(row)),
        // Drops the lines whose quantity equals the wanted number; "0" and "0.00" act alike. A
        // value that is not a number equals nothing, so it leaves the list as it is.
        YCSL: (row, wanted) => Number(row.SOMX_XQSL) !== Number(wanted),
      },
    }),
  })
}
