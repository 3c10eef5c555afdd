/*
 * Runs task-order operations against an application built in-process, and checks both what they
 * return and what they leave in its tables. Every test starts from a new `office()`, picks its
 * order by state and contents instead of a fixed number, and calls operations in the name of a
 * user through `as`. The picked orders are the stored rows themselves, so a test sees what an
 * operation writes to them and can set up a state by changing them directly.
 */
import { expect, test } from 'vitest'
import { parse, type Row } from '../../app'
import { createApplication } from '../../create'
import { partsOf } from './order'

function office() {
  const app = createApplication()
  const as =
    (userId: string) =>
    (operation: string, members: Row = {}) =>
      app.run(operation, members, { user: app.user(userId), clientId: '', files: [] })
  // The workflow task is looked up only for orders that already fit, so an order that fits but has
  // no task would throw here instead of being passed over.
  const awaiting = (userId: string, fits: (order: Row) => unknown) =>
    app.table('U_GCRWD').find((order) => fits(order) && app.find('WFTASK', 'instance', order.U_GCRWD_WFINST)!.awaiters.includes(userId))!
  return { app, as, awaiting }
}
const underWay = ({ U_GCRWD_WFID, U_GCRWD_ZT }: Row) => U_GCRWD_WFID === 'DC_GCD_NEW' && U_GCRWD_ZT === '2'

test.each([
  ['SALES', 'DC_GCD_RUN', '2'],
  ['MANAGER', 'DC_GCD_RUN', '2'],
  ['BOSS', 'DC_GCD_RUN', '2'],
  ['SALES', 'DC_GCDNEW_RUN', '1'],
  ['MANAGER', 'DC_GCDNEW_RUN', '1'],
  ['BOSS', 'DC_GCDNEW_RUN', '1'],
  ['BOSS', 'CC_GCDNEWQVR_RUN', '1'],
])('%s finds work waiting in the first tab of %s', (user, operation, ZT) => {
  const [{ ZTXX, GCD }] = office().as(user)(operation, { SWLX: 'W', ZT })
  // The list has one element more than the tab's count, so a count of 3 goes with a length of 4.
  expect(parse(GCD).length - 1).toBe(Number(parse(ZTXX)[0][`ZT${ZT}`]))
  // Without this an empty tab would pass as well, since 1 - 1 equals a count of 0.
  expect(parse(GCD).length).toBeGreaterThan(1)
})

test('a save changes only what it sends, and never the company', () => {
  const { as, awaiting } = office()
  const order = awaiting('SALES', ({ U_GCRWD_WFID, U_GCRWD_ZT }) => U_GCRWD_WFID === 'DC_GCD' && U_GCRWD_ZT === '2')
  // A copy is needed because the save writes to `order` itself; comparing the row with itself
  // would prove nothing.
  const before = { ...order }
  as('SALES')('DC_GCD_SAVE', { TYPE: 'EDIT', BDO: { ID: order.U_GCRWD_ID, KJDWID: '02', KHYQ: '轻拿轻放' } })
  expect(order).toEqual({ ...before, U_GCRWD_KHYQ: '轻拿轻放' })
})

test('an order has one claimer, and a closed one none', () => {
  const { app, as, awaiting } = office()
  const order = awaiting('MANAGER', (order) => underWay(order) && !order.U_GCRWD_QDRID)
  const claim = (user: string, TYPE: string) => () => as(user)('DC_GCRNEW_UPTQD', { BDO: { ID: order.U_GCRWD_ID, TYPE } })
  expect(claim('SALES', 'Y')).toThrow('没有编辑权限！')
  claim('MANAGER', 'Y')()
  // As one of the awaiters BOSS may edit, which leaves the claim already made as the ground for
  // the refusal.
  app.find('WFTASK', 'instance', order.U_GCRWD_WFINST)!.awaiters.push('BOSS')
  for (const type of ['Y', 'N']) expect(claim('BOSS', type)).toThrow('该任务单已被李敏抢单！')
  order.U_GCRWD_ZT = '3'
  expect(claim('MANAGER', 'N')).toThrow('该任务单已完工或者已作废，不能操作！')
})

test('a line goes with its crew, unless money hangs on it; an order goes with all its rows', () => {
  const { app, as, awaiting } = office()
  const order = awaiting('SALES', (order) => underWay(order) && partsOf(app, order, 'GCMX').length === 2)
  const [measured, running] = partsOf(app, order, 'GCMX')
  const cancel = (line: Row) => () => as('SALES')('DC_GCRWPG_DEL', { BDO: { RWDID: order.U_GCRWD_ID, RWDMXID: line.GCRWDMX_RWDMXID } })
  // With the completion flag cleared, the refusal can't be put down to the line being finished.
  measured.GCRWDMX_RWWGBZ = 'N'
  expect(cancel(measured)).toThrow('不允许取消派工')
  cancel(running)()
  expect(new Set(partsOf(app, order, 'GCPG').map((row) => row.U_GCRWPG_RWDMXID))).toEqual(new Set([measured.GCRWDMX_RWDMXID]))
  expect(order.U_GCRWD_RWLX).toBe(measured.GCRWDMX_RWLX)

  as('SALES')('DC_GCDNEW_DEL', { BDO: { ID: order.U_GCRWD_ID } })
  for (const part of ['GCMX', 'GCPG', 'GCSK', 'GCRWJD', 'JSMX', 'GCRWDJD'] as const) expect(partsOf(app, order, part)).toEqual([])
})

test('who has neither the module nor a task reaches nothing of an order', () => {
  const { app, as } = office()
  // The order must have a collection, because its number is read from the first `GCSK` row below.
  const order = app.table('U_GCRWD').find((order) => underWay(order) && partsOf(app, order, 'GCSK').length)!
  const RWDID = order.U_GCRWD_ID
  const members = { RWDID, ID: RWDID, BDO: { ID: RWDID, XH: partsOf(app, order, 'GCSK')[0].U_GCRWSK_XH, TYPE: 'Y', WGRQ: '2026-01-01' } }
  const operations = 'DC_GCDNEW_VIEW DC_GCRNEW_UPTZDWG DC_GCRWSK_DEL DC_GCRWJD_DEL DC_GCD_UPTBZBYSOMXINF DC_SXHK_RUN DLG_SELGCRWDMX_RUN'
  // The wordings of the refusals may differ, so just the shared word is matched; the second
  // argument of `expect` names the operation that failed.
  for (const operation of operations.split(' ')) expect(() => as('CAR')(operation, members), operation).toThrow('权限')
})

test('who lacks the scope of all tasks gets only their own by asking for it', () => {
  const [{ ZTXX }] = office().as('CAILI')('DC_GCDNEW_RUN', { SWLX: 'A', ZT: '1' })
  expect(parse(ZTXX)).toEqual([{ ZT1: '0', ZT2: '0' }])
})

test('an order from a contract learns what has been paid on the sales order behind it', () => {
  const { as, awaiting } = office()
  const order = awaiting('SALES', ({ U_GCRWD_WFID }) => U_GCRWD_WFID === 'CC_VFGCD')
  as('SALES')('DC_SXHK_RUN', { RWDID: order.U_GCRWD_ID })
  expect(order.U_GCRWD_HKBL).toMatch(/^\d/)
})
