/** What the pickers of customers, orders, order lines and expense items list. */
import type { Application, Caller, Row } from '../../app'
import { contains, equals, from, list, oneOf, until } from '../../declare'
import { rowsFrom } from '../../rows'
import { departmentName, permitted, userName } from '../organisation'

export const needs = ['orders']

export default function picking(app: Application) {
  customerPicker(app)
  orderPickers(app)
  expensePickers(app)

  app.table(
    'ZSKFL',
    rowsFrom(
      'ZSKFL_ID ZSKFL_SJID ZSKFL_MJBZ ZSKFL_FL',
      `
10|ROOT|N|安装工艺
1001|10|Y|地暖施工
1002|10|Y|空调施工
1003|10|Y|新风施工
20|ROOT|N|维修指引
2001|20|Y|壁挂炉故障代码
2002|20|Y|空调故障代码
2003|20|Y|净水设备
30|ROOT|Y|产品资料
40|ROOT|Y|销售话术`,
    ),
  )
  app.open('ZSKFL', 'ZSKFL_ID ZSKFL_SJID ZSKFL_MJBZ ZSKFL_FL')
}

function customerPicker(app: Application) {
  const states: Record<string, string> = { 意向: '意向', 跟进: '有效', 签单: '成功', 失败: '失败' }
  /** The columns that a permission code limits. */
  const limits: Record<string, string> = { ZWTU026: 'KH_KJDWID', HJU006: 'KH_BMID' }
  const ofCompany = permitted(app, 'KH_KJDWID')

  app.open('KH', 'KH_KHID KH_KJDWID KH_TXYID')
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
  const heads = (caller: Caller) => app.run('SO_SO_RUN', {}, caller)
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
      rows: ({ SOID }, caller) => app.run('SO_SO_VIEW', { SOID }, caller)[0].SOMX,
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

/** Claim type | its items | other party | work log needed */
const expenses = `
差旅费|长途交通费,住宿费,出差补贴,市内交通费||Y
业务招待费|餐费,礼品费|K|N
市场推广费|展会费,小区推广费,广告制作费|K|N
办公费|办公用品,快递费,通讯费,书报资料费||N
车辆费|燃油费,停车过路费,维修保养费,保险费||N
工程费用|外协安装费,零星材料费,垃圾清运费,现场水电费|G|Y
培训费|厂家培训费,讲师费|G|N`

function expensePickers(app: Application) {
  const types = app.table('BXDDY')
  const items = app.table('FYXM')
  for (const { KJDW_KJDWID: company } of app.table('KJDW'))
    rowsFrom('name items partner log', expenses).forEach((type, index) => {
      const id = `BX${company}${index + 1}`
      types.push({
        BXDDY_BXDID: id,
        BXDDY_BXDMC: type.name,
        BXDDY_KJDWID: company,
        BXDDY_TYBZ: 'N',
        BXDDY_SFKZWL: type.partner,
      })
      type.items.split(',').forEach((name: string, position: number) =>
        items.push({
          FYXM_FYXMID: `${company}${index + 1}${position + 1}`,
          FYXM_FYXMMC: name,
          FYXM_KJDWID: company,
          FYXM_SFKZBM: 'Y',
          FYXM_SFKZGZRZ: type.log,
          FYXM_SFKZWL: type.partner,
          BXDDY_BXDID: id,
          BXDDY_BXDMC: type.name,
        }),
      )
    })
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
