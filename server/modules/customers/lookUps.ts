/** What pickers and editors of any module ask about customers, their addresses and their code tables. */
import { noData, refuse, type Application, type Caller, type Row } from '../../app'
import { appended } from '../../conditions'
import { contains, equals, from, list, until, userNamed } from '../../declare'
import { regionName } from '../../names'
import { anyModule, companiesOf, defineFor, ownRows } from '../../rights'
import { permitted } from '../organisation'
import { addressesOf, shownAddress, shownCustomer } from './customer'
import { withMainAddress } from './lists'

export function defineLookUps(app: Application) {
  // A missing customer is nobody's own, so an address whose customer can't be found is left out
  // instead of raising an error.
  const isOwn = (customer: Row | undefined, { user }: Caller) => !!customer && companiesOf(app, user).includes(customer.KH_KJDWID)
  // An address has no company column that is asked here; it belongs to whoever owns its customer.
  const ofOwn = ({ U_KHDZ_KHID }: Row, caller: Caller) => isOwn(app.find('KH', 'KH_KHID', U_KHDZ_KHID), caller)
  app.open('KH', 'KH_KHID KH_KJDWID KH_TXYID KH_CJRID KH_TZRYID KH_XXLY', isOwn)
  app.open('U_KHDZ', 'U_KHDZ_KHID U_KHDZ_XH U_KHDZ_DZ U_KHDZ_ZY', ofOwn)
  app.open('U_XQWH', 'U_XQWH_ID U_XQWH_MC U_XQWH_KHDQ U_XQWH_TYBZ')
  app.fixedConditions('KH', {
    signedForOneOfTwoSystems: {
      text: "EXISTS (SELECT 1 FROM SO WHERE SO_KHID = KH_KHID AND SO_KJDWID = KH_KJDWID AND U_SO_XTXX IN (?,?) AND SO_ZT = 'F')",
      // Says in code what `text` says in SQL: same customer, same company, one of the given
      // systems, state "F". Change the two together. `systems` holds the values for the two
      // question marks, and their order makes no difference.
      fits: ({ KH_KHID, KH_KJDWID }, systems) =>
        app
          .table('SO')
          .some((so) => so.SO_KHID === KH_KHID && so.SO_KJDWID === KH_KJDWID && systems.includes(so.U_SO_XTXX) && so.SO_ZT === 'F'),
    },
  })

  /** The names from the top level down to a region. */
  function regionPath(id: unknown): string[] {
    // Climbs by the parent id and puts each name after those above it, so the top level comes
    // first. An id without a row ends the climb with an empty list, which means that parents must
    // not form a loop.
    const row = app.find('KHDQ', 'KHDQ_DQID', id)
    return row ? [...regionPath(row.KHDQ_FDQID), row.KHDQ_DQMC] : []
  }
  const shownCommunity = (row: Row) => ({ ...row, KHDQ_DQMC: regionName(app, row.U_XQWH_KHDQ) })
  /** The columns that a permission code limits. */
  const limits: Record<string, string> = { ZWTU026: 'KH_KJDWID', HJU006: 'U_KH_BMID' }
  const ofCompany = permitted(app, 'KH_KJDWID')

  app.define({
    NT_GETKHFLBYKHLX: list({ rows: () => app.table('KHFL'), filters: { KHLX: equals('KHFL_KHLX') } }),
    NT_GETKHDT: list({
      rows: () => app.table('U_KHZT').filter(({ U_KHZT_TYBZ }) => U_KHZT_TYBZ === 'N'),
      filters: { ZTBM: equals('U_KHZT_ZTBM') },
    }),
    // An unknown region gives an empty path, which joins to an empty text and so becomes a
    // refusal.
    DLG_WZKHDQ_RUN: ({ DQID }) => ({ KHDQMC: regionPath(DQID).join(',') || refuse(noData) }),
  })
  defineFor(app, anyModule, {
    DLG_SELXQWH_RUN: ({ ID }) => shownCommunity(app.find('U_XQWH', 'U_XQWH_ID', ID) ?? refuse(noData)),
    SO_XQWH_RUN: list({
      rows: ({ WHERE }, { user }) => app.where('U_XQWH', WHERE, user),
      filters: { XQXX: contains('U_XQWH_ID', 'U_XQWH_MC', 'U_XQWH_DZ') },
      show: shownCommunity,
    }),
    DLG_SELKHDZ_RUN: list({
      // `KHID` comes from the caller, so each address is tested against the caller's companies
      // before it is listed.
      rows: ({ KHID }, caller) => addressesOf(app, KHID).filter((row) => ofOwn(row, caller)),
      filters: { DZXX: contains('U_KHDZ_DZ') },
      show: (row) => shownAddress(app, row),
    }),
    DLG_SELALLKHXX_RUN: list({
      rows: (_, caller) => ownRows(app, caller, 'KH'),
      filters: {
        KHXX: contains('KH_KHID', 'KH_MC', 'KH_DZ', 'KH_MOBILE'),
        KJDWID: ofCompany,
        KHLX: equals('KH_KHLX'),
        // Only "Y" has an effect and hides disabled customers; with any other value they stay in.
        FILTERTY: (row, wanted) => wanted !== 'Y' || row.KH_TYBZ !== 'Y',
      },
      show: (row) => shownCustomer(app, row),
    }),
    NT_GETKHLIST_SEL: list({
      // The condition that the caller sends is applied to the caller's own rows, so it can narrow
      // that set but not widen it.
      rows: ({ WHERE }, caller) => app.where('KH', appended(WHERE), caller.user, ownRows(app, caller, 'KH')),
      filters: {
        // "ALL" is settled here, before `ofCompany`, which would otherwise be asked about a
        // company of that name.
        KJDWID: (row, wanted, caller) => wanted === 'ALL' || ofCompany(row, wanted, caller),
        KHLX: equals('KH_KHLX'),
        XSY: userNamed(app, 'KH_TXYID'),
        KHID: contains('KH_KHID'),
        KHXX: contains('KH_MC', 'KH_DZ', 'KH_MOBILE'),
        CJRQS: from('U_KH_CJSJ'),
        CJRQE: until('U_KH_CJSJ'),
        TYBZ: equals('KH_TYBZ'),
        // Codes joined by semicolons, each of which must admit the row. A code that `limits`
        // doesn't know sets no limit: for "ZWTU026;ABC" only `KH_KJDWID` is tested. For a known
        // code `app.permitted` must give a list, since the result is used without a check.
        CSlist: (row, wanted, { user }) =>
          wanted.split(';').every((code) => !limits[code] || app.permitted(code, user)!.includes(row[limits[code]])),
        // Works the other way round from ordinary filters: the states named are left out. "失败,无效"
        // keeps every customer that is in neither state.
        bFilterGDZT: (row, wanted) => !wanted.split(',').includes(row.U_KH_GDZT),
      },
      // Documents fill in from this reply, so the main address is merged into the head, and a
      // customer without one still appears.
      show: (row) => withMainAddress(app, row),
    }),
  })
}
