// @vitest-environment node
/** The demo world follows today's date, and is thinnest just after a month has begun. */
import { afterEach, expect, test, vi } from 'vitest'
import type { Row } from './app'
import { createApplication } from './create'
import { day, month, monthsAfter, now } from './dates'
import { extrasOf } from './modules/cars/rows/extras'

// The faked clock would otherwise stay in force for the tests that follow.
afterEach(() => vi.useRealTimers())
function worldOn(date: string) {
  // Only Date is replaced, so timers keep running. The text names no zone and is read as local
  // time, which day() and now() use too. The clock has to be set before the application is
  // created, since demo rows take their dates from it.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${date}T00:01`) })
  return createApplication()
}
const days = ['2027-01-01', '2027-03-31', '2027-06-01', '2028-02-29']

test.each(days)('just after midnight on %s nothing has happened later in the day, and the numbers of the guide hold', (date) => {
  const app = worldOn(date)
  // These rows keep date and time in separate columns; joined, they fit the pattern below.
  const visits = app.table('CAR_KLL').map(({ KLL_DJRQ, JSSJ }) => ({ JSSJ: `${KLL_DJRQ} ${JSSJ}` }))
  const paid = app.table('CAR_SO').map(extrasOf)
  // Backslashes before the quotes are allowed for, so times within JSON that is kept as text are
  // found too. A time of "00:01" without seconds sorts before the "00:01:00" of now() and doesn't
  // count as later.
  const times = JSON.stringify([app.allRows(), visits, paid]).matchAll(/(\w+)\\*":\\*"([\d-]{10} [\d:]{5,8})/g)
  // Goods are wanted at a time that is still to come.
  expect(new Set([...times].flatMap(([, column, time]) => (time > now() ? column : [])))).toEqual(new Set(['DLXQCG_TDDQR']))
  const store = { user: app.user('STORE'), clientId: '', files: [] }
  expect(JSON.stringify(app.run('VMS_CGRK_GETPOINFO', { POID: 'CG260001' }, store))).toContain('BGHN02')
  expect(JSON.stringify(app.run('VMS_XSCK_GETSOTHINFO', { THDID: 'TH260006' }, store))).toContain('XFQQ03-SH01-1')
})

test.each(days)('on %s the lists and reports that begin with this month or with today have rows', (date) => {
  const app = worldOn(date)
  // On 2027-03-31 since('DDRQ') gives DDRQS "2027-03-01" and DDRQE "2027-03-31"; on the first of a
  // month both are the same day.
  const since = (name: string) => ({ [`${name}S`]: `${month()}-01`, [`${name}E`]: day() })
  const months = { YFS: month(), YFE: month(), MONTH: month() }
  const asked: [user: string, operations: string, members: Row][] = [
    ['CAR', 'CAR_ESCSG_RUN CAR_ESCXS_RUN', { SWLX: 'W', ...since('DDRQ') }],
    [
      'CAR',
      'CAR_PPXSL_RUN CAR_XSL_RUN CAR_KLL_RUN CAR_PGSPH_RUN',
      { ...since('FPRQ'), ...since('DDRQ'), ...since('DJRQ'), ...since('PGRQ') },
    ],
    ['CAR', 'CAR_XSYPH_RUN', since('CJRQ')],
    ['CAR', 'CAR_SODD_RUN CAR_DCTJ_RUN CAR_JPTJ_RUN CAR_FLCZPP_RUN CAR_SPYWPP_RUN CAR_JDTOP_RUN', months],
    ...'XIZB XUZB DKJGSL SP ZXFWF'
      .split(' ')
      .map((kind): [string, string, Row] => ['CAR', 'CAR_XSSPYW_RUN', { ...months, LXID: `CX_${kind}` }]),
    ['SALES', 'RF_CXXSETOP_RUN SO_XLTJ_RUN', { KSRQ: day(), JSRQ: day() }],
    ['MANAGER', 'RF_CXBMXSETOP_RUN RF_CXXSZHHZB_RUN', { YEAR: date.slice(0, 4), MONTHB: date.slice(5, 7), MONTHE: date.slice(5, 7) }],
  ]
  const seller = { user: app.user('CAR'), clientId: '', files: [] }
  expect(app.run('CAR_MDXSL_RUN', { PIID: '01' }, seller).map(({ KJDW_KJDWID }) => KJDW_KJDWID)).toContain(seller.user.KJDW)
  // Soft expectations go on after a failure, so one run names each operation that found nothing.
  for (const [user, operations, members] of asked)
    for (const operation of operations.split(' '))
      expect
        .soft(app.run(operation, members, { user: app.user(user), clientId: '', files: [] }), `${operation} ${members.LXID ?? ''}`)
        .not.toEqual([])
})

// For 2027-03-31 moved by -1, February 31 would run over to March 3, so the earlier last day of
// February is taken.
test.each([
  ['2028-02-29', 12, '2029-02-28'],
  ['2027-03-31', -1, '2027-02-28'],
  ['2027-01-01', -13, '2025-12-01'],
])('%s moved by %i months is %s', (date, months, moved) => {
  expect(monthsAfter(date, months)).toBe(moved)
})
