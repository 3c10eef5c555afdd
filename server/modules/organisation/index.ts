/** Companies, departments and users: the people of the demo world and what they may use. */
import { refuse, type Application, type Caller, type Operation, type Row } from '../../app'
import { contains, equals, list } from '../../declare'
import { companyName, departmentName } from '../../names'
import { yesNo } from '../../values'
import { seed } from './rows'

/** Filter for ids: the request names some, or the code of a permission that stands for them. A row without an id belongs to everybody. */
export const permitted =
  (app: Application, column: string) =>
  (row: Row, wanted: string, { user }: Caller) =>
    !row[column] || app.permitted(wanted, user)!.includes(row[column])

/** The rows found, with the branches that lead to them: only so can a tree of them be walked. */
export function withBranches(found: Row[], all: Row[], id: string, parent: string) {
  const kept = new Set(found)
  // A set also visits what is added meanwhile.
  for (const row of kept) for (const above of all) if (above[id] === row[parent]) kept.add(above)
  return all.filter((row) => kept.has(row))
}

const letter = (initials: string) => initials[0]

export default function organisation(app: Application) {
  seed(app)
  app.open('KJDW', 'KJDW_KJDWID KJDW_JC KJDW_QC KJDW_FXS')
  app.open('BM', 'BM_BMID BM_MC BM_KJDWID BM_TYBZ BM_LSBZ BM_FXBZ BM_GZBM')
  app.open('USERS', 'USRID USRNAME USRHOLDED')
  app.open('ROLE', 'ROID RONAME')

  function companiesOf({ ROLEID, KJDW }: Row) {
    if (['ZJL', 'CW'].includes(ROLEID)) return app.table('KJDW').map((row) => row.KJDW_KJDWID)
    // A dealer is a firm of its own.
    return ROLEID === 'FXS' ? [KJDW] : ['01', '02', KJDW]
  }
  for (const code of ['ZWTU026', 'ZZU001', 'HJU008']) app.permissions[code] = companiesOf
  const departmentsOf = (user: Row) => app.table('BM').flatMap((row) => (companiesOf(user).includes(row.BM_KJDWID) ? [row.BM_BMID] : []))
  for (const code of ['HJU006', 'OQ00000089', 'OQ00000117', 'OQ00000133', 'XSU004', 'ZWTX026']) app.permissions[code] = departmentsOf

  const findDepartments = list({
    rows: ({ CON }, { user }) => app.where('BM', CON, user),
    filters: { KJDWID: permitted(app, 'BM_KJDWID'), BMCS: permitted(app, 'BM_BMID'), BMID: equals('BM_BMID'), BMMC: contains('BM_MC') },
  })
  const departmentTree =
    (fits: (department: Row) => boolean): Operation =>
    (members, caller) =>
      withBranches((findDepartments(members, caller) as Row[]).filter(fits), app.table('BM'), 'BM_BMID', 'BM_SJBM')

  app.define({
    DLG_BM_VIEW: findDepartments,
    NT_GETBMLIST: departmentTree(() => true),
    NT_GETJJRBMLIST: departmentTree(({ BM_LSBZ }) => BM_LSBZ === 'Y'),
    SYS_GETUSERSLIST: list({
      rows: () => app.table('USERS'),
      filters: {
        KJDWID: permitted(app, 'KJDW'),
        USERXX: contains('USRID', 'USRNAME', 'USRZJM', 'USRMOBIL'),
        USERTYZT: equals('USRTYBZ'),
        ROCLASS: (user, wanted) => app.name('ROLE', 'ROID', user.ROLEID, 'ROCLASS') === wanted,
        ROID: equals('ROLEID'),
      },
      show: ({ USRID, USRNAME, BM, KJDW }) => ({
        USRID,
        USRNAME,
        BM_MC: departmentName(app, BM),
        KJDW_QC: app.name('KJDW', 'KJDW_KJDWID', KJDW, 'KJDW_QC'),
      }),
    }),
  })

  const card = (user: Row) => ({
    ZJM: letter(user.USRZJM),
    USRID: user.USRID,
    USRNAME: user.USRNAME,
    USRZJM: user.USRZJM,
    KJDW_JC: companyName(app, user.KJDW),
    BM_MC: departmentName(app, user.BM),
    USRMOBIL: user.USRMOBIL,
    USRMAIL: user.USRMAIL,
    USERS_TSQJYBZ: user.USERS_TSQJYBZ ?? 'N',
  })

  app.define({
    SYS_GETTXL: ({ USERID }) =>
      app
        .table('USERS')
        .filter((user) => !USERID || user.USRID === USERID)
        .sort((a, b) => letter(a.USRZJM).localeCompare(letter(b.USRZJM)))
        .map(card),
    SYS_UPDATEUSERTSQJYBZ({ USERID, TSQJYBZ }, { user }) {
      if (!['XSJL', 'ZJL'].includes(user.ROLEID)) refuse('没有禁言权限！')
      Object.assign(app.find('USERS', 'USRID', USERID) ?? refuse('用户不存在！'), { USERS_TSQJYBZ: yesNo(TSQJYBZ === 'Y') })
    },
  })
}
