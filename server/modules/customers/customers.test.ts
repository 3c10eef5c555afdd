/*
 * Runs operations on a complete application and compares their answers or refusals with the demo
 * data. One application serves all the tests, so whatever a test changes remains for those after
 * it. `run` acts as the user SALES and gives the first part of the answer, while `as` takes any
 * user and puts the call off so that a refusal can be caught.
 */
import { expect, test, vi } from 'vitest'
import type { Row } from '../../app'
import { createApplication } from '../../create'
import { sum } from '../../values'

const app = createApplication()
const run = (operation: string, members = {}) => app.run(operation, members, { user: app.user('SALES'), clientId: '', files: [] })[0]

test('a region is named by its whole path', () => {
  expect(run('DLG_WZKHDQ_RUN', { DQID: '320502' })).toEqual({ KHDQMC: '江苏省,苏州市,工业园区' })
  expect(() => run('DLG_WZKHDQ_RUN', { DQID: '99' })).toThrow('未查询到数据！')
})

test("only the user's own unapproved brand registrations count against the quota", () => {
  expect(run('DLG_PPDLBBSLKZ_RUN')).toEqual({ OQ00000467: '3', DLSL: '1' })
  // The empty quota stays for the rest of the file, so the registration saved in the last test
  // isn't held up by one.
  app.parameters.OQ00000467 = ''
  expect(() => run('DLG_PPDLBBSLKZ_RUN')).toThrow('未查询到数据！')
})

/**
 * Returns a function, because `toThrow` has to make the call itself.
 */
const as = (user: string, operation: string, members: Row) => () =>
  app.run(operation, members, { user: app.user(user), clientId: '', files: [] })

// The two deletions tell the checks apart: KH10002 fails on its status, KH10004 passes that and
// fails on its documents.
test.each<[string, string, Row, string]>([
  ['INSTALL', 'SO_KHWH_UPTKHGDZT', { KHID: 'KH10001', KHZT: '失败' }, '没有此客户的权限！'],
  ['SALES', 'SO_KHWH_VIEW', { KHID: 'KH10007' }, '没有此客户的权限！'],
  ['SALES', 'SO_KHFP_RUN', { KHID: 'KH10002', XXSGWID: 'SALES' }, '不能分配'],
  ['SALES', 'SO_KHWH_DEL', { BDO: { KHID: 'KH10002' } }, '只有初步意向的客户才能删除！'],
  ['SALES', 'SO_KHWH_DEL', { BDO: { KHID: 'KH10004' } }, '该客户已有业务单据，不允许删除！'],
  ['SALES', 'SO_KHWH_UPTKHGZ', { KHID: 'KH10001', TYPE: 'DEL', XH: '99' }, '跟踪记录不存在！'],
])('%s is refused %s %j', (user, operation, members, refusal) => {
  expect(as(user, operation, members)).toThrow(refusal)
})

test('an address repeats by its parts, and never its own customer', () => {
  // The text differs on purpose. Community and room are filled, so only the parts are compared,
  // here "XQ01|1||101".
  const KHDZ = JSON.stringify([{ DZ: '另一种写法', XQ: 'XQ01', NO: '1', UNIT: '', ROOM: '101' }])
  expect(run('SO_KHWH_KHCFQK', { KHID: '', KHDZ, KHDH: '[{"TEL":""}]' })).toEqual({ CFLX: 'KHDZ', KH_TXY: '张伟' })
  expect(() => run('SO_KHWH_KHCFQK', { KHID: 'KH10001', KHDZ })).toThrow('未查询到数据！')
})

test('every region that can be picked has a community', () => {
  // Disabled communities don't count, as they can't make a region usable.
  const inhabited = app.table('U_XQWH').flatMap((row) => (row.U_XQWH_TYBZ === 'N' ? [row.U_XQWH_KHDQ] : []))
  expect(app.table('KHDQ').filter((row) => row.KHDQ_MJBZ === 'Y' && !inhabited.includes(row.KHDQ_DQID))).toEqual([])
})

test("the tabs show the customer's documents, and the receipts add up to what the order has received", () => {
  const { KHSO, KHSK, KHFH, KHGC } = run('SO_KHWH_VIEW', { KHID: 'KH10019' })
  // Each column must be filled in at least one row, so a misspelt column that is empty throughout
  // fails the test.
  const filled = (rows: Row[]) => rows.length > 0 && Object.keys(rows[0]).every((column) => rows.some((row) => row[column]))
  expect([KHSO, KHSK, KHFH, KHGC].map(filled)).toEqual([true, true, true, true])
  // Receipts without an order amount count as 0, since they aren't part of what the orders have
  // received.
  expect(sum(KHSK, ({ SOZJE, XSSK_SKJE }) => (SOZJE ? XSSK_SKJE : 0))).toBe(sum(KHSO, 'SO_YDKJE'))
})

test('a brand registration is approved after a while', () => {
  // The clock must be replaced before the save, or the approval would wait on the real one for its
  // 90 seconds.
  vi.useFakeTimers()
  const state = () => run('SO_KHWH_VIEW', { KHID: 'KH10073' }).PPDLZTXX
  run('DLG_PPDL_SAVE', { TYPE: 'ADD', BDO: { KHID: 'KH10073', PPID: 'HN' } })
  const before = state()
  vi.runAllTimers()
  // Restored before the comparison, so that a failure there doesn't leave the false clock running.
  vi.useRealTimers()
  expect([before, state()]).toEqual(['N,恒暖', 'Y,恒暖'])
})
