// @vitest-environment node
/** Sweeps over all operations, new ones too. */
import { md5 } from 'js-md5'
import { expect, test, vi } from 'vitest'
import { isWrite } from '../src/logic/lostWrites'
import { Application, parse, type Row } from './app'
import { createApplication } from './create'
import { kindsOf } from './documents'

/**
 * The spies must be in place before the application is created, because they note what its modules
 * register during the start; the real methods still run. That is how a new operation or table gets
 * into the sweeps without being listed here.
 */
const define = vi.spyOn(Application.prototype, 'define')
const seed = vi.spyOn(Application.prototype, 'seed')
const open = vi.spyOn(Application.prototype, 'open')
const app = createApplication()
const operations = define.mock.calls.flatMap(([defined]) => Object.keys(defined))
const tables = seed.mock.calls.map(([name]) => name)
const opened = open.mock.calls.map(([TABLENAME, columns]) => ({ TABLENAME, FIELDNAME: columns.split(/[\s,]+/).join(',') }))

function replyOf(USERID: string, APINAME: string, members: Row) {
  const { token, key } = app.login(USERID, '')
  const APIPARAM = JSON.stringify([members])
  // The digest covers the key, the user, the operation and the very text of the members, so
  // `APIPARAM` is made once and sent unchanged.
  const AUTHINFO = JSON.stringify([{ USERID, TOKENID: token, MACID: md5([key, USERID, APINAME, APIPARAM].join('&')) }])
  const reply = app.answer({ AUTHINFO, APINAME, APIPARAM })
  // A refusal is a fine answer, an `ERROR` is not. The soft check lets a sweep go on and list all
  // operations that break.
  expect.soft(reply[1]?.ERRCODE, `${APINAME} for ${USERID}`).not.toBe('ERROR')
  return reply
}
/** The rows of the reply; a refusal has none. */
function call(user: string, operation: string, members: Row) {
  const [{ RESULT }, ...rows] = replyOf(user, operation, members)
  return RESULT === 'Y' ? rows : []
}

/** Requests that between them name a record of every kind; kinds whose keys have one name in requests need one each. */
function namingRecords() {
  // Reported positions are of no kind.
  const [{ USERPOS_ID: POSID, USERPOS_USERID: SBUSERID }] = app.table('USERPOS')
  const requests: Row[] = [{ POSID, SBUSERID }]
  for (const { kind, all } of kindsOf(app)) {
    const key = all()[0]?.[kind.key]
    // Takes the first request in which this member is free or already holds the same key,
    // otherwise appends a new one. If two kinds are both called `ID` in requests, the second one's
    // key goes into another request.
    const request = requests.find((members) => (members[kind.id] ?? key) === key) ?? requests[requests.push({}) - 1]
    request[kind.id] = key
  }
  // Each request is filled up with the members of the first, then sent both as plain members and
  // as the `BDO` text that saves read.
  return requests.map((own) => ({ ...requests[0], ...own })).map((keys) => ({ ...keys, TYPE: 'EDIT', BDO: JSON.stringify([keys]) }))
}

/** Empty lists, counts of nothing and the heads of nested replies say nothing. */
function saysSomething(value: unknown): boolean {
  // Some values are JSON in a text, so texts are parsed first; "[]" and "0" then count as empty,
  // like the values themselves.
  const inner = typeof value === 'string' ? (parse(value) ?? value) : value
  return inner && typeof inner === 'object' ? Object.values(inner).some(saysSomething) : !!inner && inner !== 'Y' && inner !== 'N'
}

/** What everybody who is logged in may read: the organisation, code tables, settings, news and their own messages. */
const forEverybody = `
  DLG_BM_VIEW NT_GETBMLIST NT_GETJJRBMLIST NT_GETCXKJDW NT_GETCKLIST SYS_GETUSERSLIST SYS_GETTXL NT_GETCXRYJBXX DLG_XSYXX_RUN
  NT_GETCXYXHD DLG_SELRWLX_RUN OA_GETTYSPLXLIST DLG_SELCPXL_RUN DLG_SELIMGFL_RUN NT_GETKHFLBYKHLX NT_GETKHDT SO_PFKH_SELKHFL
  SO_GZKH_SELKHFL SO_GZXM_SELKHFL CC_DJMC_RUN BS_WCBFDT_RUN SO_JJRLX_RUN
  SYS_APPUPDATE DLG_PPDLBBSLKZ_RUN BS_GETDATE
  OA_GETDZGGLIST SYS_GETTSQLIST SYS_GETMSGLX SYS_GETUNREADPUSHMSGTYPELIST SYS_GETPUSHMSGPAGELIST`.split(/\s+/)

test('the trainee gets and changes no business record, even knowing its key', { timeout: 120_000 }, () => {
  const stored = () => tables.map((table) => JSON.stringify(app.table(table)))
  const before = stored()
  const requests = [{}, ...namingRecords()]
  // `map` before `some` is needed: `some` alone would stop at the first telling reply, and the
  // remaining requests would never run, though the comparison of the tables below relies on them.
  const telling = operations.filter((name) => requests.map((members) => call('GUEST', name, members)).some(saysSomething))
  expect.soft(telling.filter((name) => !forEverybody.includes(name))).toEqual([])
  expect.soft(opened.filter((lookUp) => call('GUEST', 'SYS_DOOPENDATA', lookUp).length).map(({ TABLENAME }) => TABLENAME)).toEqual([])
  expect.soft(JSON.stringify(call('GUEST', 'SYS_GETPUSHMSGPAGELIST', {}))).not.toContain('客户“')
  const after = stored()
  // Compares table by table, so that a failure names the tables that changed.
  expect(tables.filter((_, index) => after[index] !== before[index])).toEqual([])
})

test.each([
  ['NT_GETKHLIST_SEL', {}],
  ['DLG_SELALLKHXX_RUN', { ALLKH: 'Y' }],
  ['DLG_SELKHDZ_RUN', { KHID: 'KH10002' }],
  ['NT_GETCXTDR', {}],
  ['SYS_DOOPENDATA', { TABLENAME: 'KH', FIELDNAME: 'KH_KJDWID,KH_MC,KH_YHZH' }],
  ['SYS_DOOPENDATA', { TABLENAME: 'U_SJSWH', FIELDNAME: 'U_SJSWH_KJDWID,U_SJSWH_SJSMC' }],
  ['SYS_DOOPENDATA', { TABLENAME: 'U_KHDZ', FIELDNAME: 'U_KHDZ_KHID,U_KHDZ_DZ' }],
])('a dealer is a firm of its own: %s gives nobody of another %o', (operation, members) => {
  // Each table keeps the company in a column of its own; an address has only its customer's id, so
  // the company is found through the customer.
  const companyOf = (row: Row) => row.KH_KJDWID ?? row.U_SJSWH_KJDWID ?? app.find('KH', 'KH_KHID', row.U_KHDZ_KHID)?.KH_KJDWID
  // Shows that there is something to get, as an empty reply would let the next check pass without
  // proving anything.
  expect(call('BOSS', operation, members).length).toBeGreaterThan(0)
  expect(call('SHENY', operation, members).filter((row) => companyOf(row) !== '04')).toEqual([])
})

test('no operation breaks over missing members', { timeout: 120_000 }, () => {
  // The check inside `replyOf` does the testing.
  for (const name of operations) call('BOSS', name, {})
})

/** They change something, but nothing more the second time. */
const repeatable = ['DC_SXHK_RUN', 'OA_GETDZGGVIEW', 'SYS_UPDATEPUSHMSGREADFLAG']

test('the client tells writes from questions as the server does', { timeout: 120_000 }, () => {
  const stored = () => tables.map((table) => JSON.stringify(app.table(table)))
  const requests = namingRecords()
  // Operations that begin with `CAR_` or `DP_` are asked as `CAR`, all others as `BOSS`.
  const userOf = (name: string) => (/^(CAR|DP)_/.test(name) ? 'CAR' : 'BOSS')
  const before = stored()
  // Only what the client takes for a question runs here, with every request, so any table that
  // differs afterwards was changed by an operation that `isWrite` doesn't know as a write.
  for (const name of operations.filter((name) => !isWrite(name) && !repeatable.includes(name)))
    for (const members of requests) call(userOf(name), name, members)
  const after = stored()
  expect
    .soft(
      tables.filter((_, index) => after[index] !== before[index]),
      'changed by a question',
    )
    .toEqual([])

  // Without members no write can succeed, so what does is a question.
  expect(operations.filter((name) => isWrite(name) && replyOf(userOf(name), name, {})[0].RESULT === 'Y')).toEqual([])
})
