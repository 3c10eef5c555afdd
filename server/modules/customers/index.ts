/** Customers with their addresses, and residential communities. */
import { refuse, type Application } from '../../app'
import { contains, equals, list } from '../../declare'
import { companyName, departmentName, permitted, userName } from '../organisation'
import { seed } from './rows'

export const needs = ['materials']

const noData = '未查询到数据！'

export default function customers(app: Application) {
  seed(app)
  app.open('U_XQWH', 'U_XQWH_ID U_XQWH_MC U_XQWH_KHDQ U_XQWH_TYBZ')
  app.open('U_KHDZ', 'U_KHDZ_KHID U_KHDZ_XH U_KHDZ_DZ U_KHDZ_ZY')
  const addresses = app.table('U_KHDZ')

  const region = (id: string) => app.name('KHDQ', 'KHDQ_DQID', id, 'KHDQ_DQMC')
  /** The names from the top level down to a region. */
  function regionPath(id: unknown): string[] {
    const row = app.find('KHDQ', 'KHDQ_DQID', id)
    return row ? [...regionPath(row.KHDQ_FDQID), row.KHDQ_DQMC] : []
  }

  app.define({
    DLG_WZKHDQ_RUN: ({ DQID }) => ({ KHDQMC: regionPath(DQID).join(',') || refuse(noData) }),
    /** How many brand registrations a user may have waiting for approval, and how many are. */
    DLG_PPDLBBSLKZ_RUN: (_, { user }) => ({
      OQ00000467: app.parameter('OQ00000467', user) || refuse(noData),
      DLSL: String(app.table('PPDL').filter(({ PPDL_CJRID, PPDL_SHBZ }) => PPDL_CJRID === user.USRID && PPDL_SHBZ !== 'Y').length),
    }),
    DLG_SELALLKHXX_RUN: list({
      rows: ({ ALLKH }, { user }) =>
        app.table('KH').filter(({ KH_KJDWID }) => ALLKH === 'Y' || app.permitted('ZWTU026', user)!.includes(KH_KJDWID)),
      filters: {
        KHXX: contains('KH_KHID', 'KH_MC', 'KH_DZ', 'KH_MOBILE'),
        KJDWID: permitted(app, 'KH_KJDWID'),
        KHLX: equals('KH_KHLX'),
        FILTERTY: (row, wanted) => wanted !== 'Y' || row.KH_TYBZ !== 'Y',
      },
      show: (row) => ({
        ...row,
        KH_TXY: userName(app, row.KH_TXYID),
        KJDW_JC: companyName(app, row.KH_KJDWID),
        BM_MC: departmentName(app, row.KH_BMID),
      }),
    }),
    DLG_SELKHDZ_RUN: list({
      rows: ({ KHID }) => addresses.filter(({ U_KHDZ_KHID }) => U_KHDZ_KHID === KHID),
      filters: { DZXX: contains('U_KHDZ_DZ') },
      show: (row) => ({
        ...row,
        ...app.find('U_XQWH', 'U_XQWH_ID', row.U_KHDZ_XQ),
        KHDQ_DQMC: region(row.U_KHDZ_QY),
        U_FWHX_NAME: app.name('U_FWHX', 'U_FWHX_ID', row.U_KHDZ_HX, 'U_FWHX_NAME'),
        U_FWMJ_NAME: app.name('U_FWMJ', 'U_FWMJ_ID', row.U_KHDZ_MJ, 'U_FWMJ_NAME'),
      }),
    }),
    SO_XQWH_RUN: list({
      rows: ({ WHERE }, { user }) => app.where('U_XQWH', WHERE, user),
      filters: { XQXX: contains('U_XQWH_ID', 'U_XQWH_MC', 'U_XQWH_DZ') },
      show: (row) => ({ ...row, KHDQ_DQMC: region(row.U_XQWH_KHDQ) }),
    }),
  })
}
