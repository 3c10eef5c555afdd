/** Whom the company pays or is paid by, and how: suppliers, other parties, referrers, accounts, kinds of payments and invoices. */
import type { Application } from '../../app'
import { contains, equals, list } from '../../declare'
import { companyName, departmentName } from '../../names'
import { anyModule, companiesOf, defineFor, ownRows } from '../../rights'
import { permitted } from '../organisation'
import { seed } from './rows'

export const needs = ['catalogue']

export default function partners(app: Application) {
  seed(app)
  app.open('GYS', 'GYS_GYSID GYS_JC GYS_MC GYS_TYBZ')
  app.open('U_SJSWH', 'U_SJSWH_HYH U_SJSWH_SJSMC U_SJSWH_KJDWID U_SJSWH_XSYID U_SJSWH_TYBZ', ({ U_SJSWH_KJDWID }, { user }) =>
    companiesOf(app, user).includes(U_SJSWH_KJDWID),
  )

  /** A code table behind a picker that asks for `ID`, `MC`, a company and a class; a row without a company serves all. */
  const kinds = (table: string, id: string, name: string) =>
    list({
      rows: () => app.table(table),
      filters: { ID: contains(id), MC: contains(name), KJDWID: permitted(app, 'KJDWID'), LB: equals('LB') },
    })

  defineFor(app, anyModule, {
    DLG_SELXSSKLX_RUN: kinds('XSSKLX', 'XSSKLX_SKLXID', 'XSSKLX_SKLXMC'),
    DLG_SELCGFKLX_RUN: kinds('CGFKLX', 'CGFKLX_FKLXID', 'CGFKLX_FKLXMC'),
    DLG_SELSFLX_RUN: kinds('SFLX', 'SFLX_SFLX', 'SFLX_MC'),
    DLG_SELXM_RUN: kinds('XM', 'XM_XMID', 'XM_MC'),
    DLG_FPLB_VIEW: () => app.table('FPFL'),
    SYS_GETGYSLIST: list({
      rows: () => app.table('GYS'),
      filters: { GYSXX: contains('GYS_GYSID', 'GYS_JC', 'GYS_MC'), GYSTYZT: equals('GYS_TYBZ') },
    }),
    SYS_GETQTWLLIST: list({
      rows: () => app.table('QTWL'),
      filters: { KJDWID: equals('QTWL_KJDWID'), QTWLXX: contains('QTWL_ID', 'QTWL_MC'), QTWLTYZT: equals('QTWL_TYBZ') },
      show: (row) => ({ ...row, KJDW_JC: companyName(app, row.QTWL_KJDWID) }),
    }),
    NT_GETCXTDR: list({
      rows: ({ WHERE }, caller) => app.where('U_SJSWH', WHERE, caller.user, ownRows(app, caller, 'U_SJSWH')),
      filters: { KJDWID: permitted(app, 'U_SJSWH_KJDWID'), JJRXX: contains('U_SJSWH_HYH', 'U_SJSWH_SJSMC', 'U_SJSWH_TEL') },
      show: (row) => ({ ...row, BMMC: departmentName(app, row.U_SJSWH_BM), JJRBMMC: departmentName(app, row.U_SJSWH_JJRBM) }),
    }),
  })
}
