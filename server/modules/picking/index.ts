/** What the pickers of customers, orders, order lines and expense items list. */
import type { Application, Caller, Row } from '../../app'
import { contains, documentsOf, equals, from, list, oneOf, until } from '../../declare'
import { linesOf, shown, shownLine } from '../orders'
import { departmentName, permitted, userName } from '../organisation'
import { seed } from './rows'

export const needs = ['orders']

export default function picking(app: Application) {
  seed(app)
  customerPicker(app)
  orderPickers(app)
  expensePickers(app)

  app.open('ZSKFL', 'ZSKFL_ID ZSKFL_SJID ZSKFL_MJBZ ZSKFL_FL')
}

function customerPicker(app: Application) {
  const states: Record<string, string> = { 意向: '意向', 跟进: '有效', 签单: '成功', 失败: '失败' }
  /** The columns that a permission code limits. */
  const limits: Record<string, string> = { ZWTU026: 'KH_KJDWID', HJU006: 'KH_BMID' }
  const ofCompany = permitted(app, 'KH_KJDWID')

  app.open('KH', 'KH_KHID KH_KJDWID KH_TXYID KH_CJRID KH_TZRYID KH_XXLY')
  app.define({
    NT_GETKHLIST_SEL: list({
      rows: ({ WHERE }, { user }) => app.where('KH', WHERE, user),
      filters: {
        KJDWID: (row, wanted, caller) => wanted === 'ALL' || ofCompany(row, wanted, caller),
        KHLX: equals('KH_KHLX'),
        XSY: (row, wanted) => userName(app, row.KH_TXYID).includes(wanted),
        KHID: contains('KH_KHID'),
        KHXX: contains('KH_MC', 'KH_DZ', 'KH_MOBILE'),
        CJRQS: (row, wanted) => !row.KH_CJRQ || row.KH_CJRQ >= wanted,
        CJRQE: until('KH_CJRQ'),
        TYBZ: equals('KH_TYBZ'),
        CSlist: (row, wanted, { user }) =>
          wanted.split(';').every((code) => !limits[code] || app.permitted(code, user)!.includes(row[limits[code]])),
        bFilterGDZT: (row, wanted) => !wanted.split(',').includes(states[row.KH_ZT]),
      },
      show(row) {
        const home = app.table('U_KHDZ').find(({ U_KHDZ_KHID, U_KHDZ_ZY }) => U_KHDZ_KHID === row.KH_KHID && U_KHDZ_ZY === 'Y')
        return {
          ...row,
          ...home,
          KHDQ_DQMC: app.name('KHDQ', 'KHDQ_DQID', home?.U_KHDZ_QY, 'KHDQ_DQMC'),
          U_XQWH_MC: app.name('U_XQWH', 'U_XQWH_ID', home?.U_KHDZ_XQ, 'U_XQWH_MC'),
          U_KH_BMID: row.KH_BMID,
          BM_MC: departmentName(app, row.KH_BMID),
          KH_TXY: userName(app, row.KH_TXYID),
          U_XXLY_MC: app.name('U_XXLY', 'U_XXLY_ID', row.KH_XXLY, 'U_XXLY_MC'),
          XTXX: app.name('U_GCXTFL', 'U_GCXTFL_ID', row.KH_XTXX, 'U_GCXTFL_NAME'),
          U_SJSWH_SJSMC: app.name('U_SJSWH', 'U_SJSWH_HYH', row.KH_TDR, 'U_SJSWH_SJSMC'),
          U_KH_GDZT: states[row.KH_ZT] ?? '初始',
        }
      },
    }),
  })
}

function orderPickers(app: Application) {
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
      rows: ({ SOID }, caller) =>
        linesOf(app, documentsOf(app, 'SO').findOffered({ SOID }, caller).SO_SOID).map((line) => shownLine(app, line)),
      filters: {
        REMOVESOXHLIST: (row, wanted) => !wanted.split(',').includes(row.SOMX_SOXH),
        WLID: contains('SOMX_WLID'),
        WLMC: contains('WL_MC'),
        WLGG: contains('WL_GG'),
        WLZL: oneOf('U_WL_WLZL'),
        WLLB: (row, wanted) => wanted.split(',').includes(categoryOf(row)),
        YCSL: (row, wanted) => Number(row.SOMX_XQSL) !== Number(wanted),
      },
      show: (row) => ({
        SOMX_AZSL: '0',
        SOMX_YJJG: '0',
        SOMX_YJJE: '0',
        U_SOMX_SPJSJG: row.SOMX_YSCB,
        U_SOMX_SPJSJ: (row.SOMX_YSCB * row.SOMX_XQSL).toFixed(2),
        SOMX_GCCLFL: '',
        GCCLFLMC: '',
        ...row,
        SOMX_JLDW: row.WL_JLDW,
        SOMX_YFHSL: row.SOMX_YFSL,
        YFHBZ: Number(row.SOMX_YFSL) ? 'Y' : 'N',
      }),
    }),
  })
}

function expensePickers(app: Application) {
  const types = app.table('BXDDY')
  const items = app.table('FYXM')
  app.open('BXDDY', 'BXDDY_BXDID BXDDY_BXDMC BXDDY_KJDWID BXDDY_TYBZ')

  app.define({
    DLG_BXDDY_RUN: list({
      rows: () => types,
      filters: { KJDWID: equals('BXDDY_KJDWID'), ID: contains('BXDDY_BXDID'), MC: contains('BXDDY_BXDMC') },
    }),
    DLG_FYXM_RUN: list({
      rows: () => items,
      filters: { KJDWID: equals('FYXM_KJDWID'), LXID: oneOf('BXDDY_BXDID'), FYXMLIST: oneOf('FYXM_FYXMID') },
    }),
  })
}
