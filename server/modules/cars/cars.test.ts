/*
 * Tests the seeded data and the operations of the car edition: the span of the history, allocation
 * of vehicles to orders, the rules for prospects, and who is let in. Each test builds its own
 * application, so what one changes doesn't reach the next. Records are picked from the seeded
 * tables by their properties, not by fixed ids.
 */
import { expect, test } from 'vitest'
import type { Row } from '../../app'
import { createApplication } from '../../create'
import { day } from '../../dates'
import { approvalOf } from './world'

function world() {
  const app = createApplication()
  const run = (operation: string, members: Row = {}, user = 'CAR') =>
    app.run(operation, members, { user: app.user(user), clientId: '', files: [] })
  return { app, run }
}

test('the history reaches from this month a year ago to today, and its orders and vehicles agree', () => {
  const { app } = world()
  // Takes last year's number, keeps the month and sets the day to the first: 17 May becomes 1 May
  // of the year before.
  const yearAgo = `${Number(day().slice(0, 4)) - 1}${day().slice(4, 8)}01`
  const dated = { CAR_SO: 'DDRQ', CAR_KLL: 'KLL_DJRQ', CAR_WXGD: 'WXGD_RQ', E_PO: 'E_PO_DDRQ' }
  for (const [table, column] of Object.entries(dated)) {
    const dates = app.table(table).map((row) => row[column])
    // `sort` works in place and runs first, so `at(-1)` is then the latest date. `map` made a new
    // array, so the table keeps its order.
    expect([dates.sort()[0] <= yearAgo, dates.at(-1)], table).toEqual([true, day()])
  }
  const vehicles = new Map(app.table('CAR_POMX').map((car) => [car.POMX_VIN, car]))
  // A repeated VIN would make the map smaller than the table.
  expect(vehicles.size).toBe(app.table('CAR_POMX').length)
  const allocated = app.table('CAR_SO').filter(({ SOMX_VIN }) => SOMX_VIN)
  expect(allocated.map(({ SOMX_VIN }) => vehicles.get(SOMX_VIN)!.POMX_SOID)).toEqual(allocated.map(({ SO_SOID }) => SO_SOID))
  // The line before follows each order to its vehicle and back; equal counts also rule out a
  // vehicle bound to an order that doesn't hold it.
  expect([...vehicles.values()].filter(({ POMX_SOID }) => POMX_SOID)).toHaveLength(allocated.length)
})

test('a vehicle goes to one approved order of its model, and an order gets one vehicle', () => {
  const { app, run } = world()
  const free = run('CAR_CLFPCX_RUN')
  const fitting = (order: Row) => free.filter(({ POMX_WLID }) => POMX_WLID === order.WL_WLID)
  // Returns a function, so that `expect` can catch the refusal; the real allocation needs the
  // second pair of brackets.
  const allocate = (order: Row, car: Row) => () =>
    run('CAR_CLFP_UPTCLFP', { BDO: { SOID: order.SO_SOID, SOXH: '1', VIN: car.POMX_VIN, POID: car.POMX_POID, POXH: car.POMX_POXH } })
  // More than one fitting vehicle is needed, as the second is tried once the first has been
  // allocated.
  const order = run('CAR_CLFPSO_RUN').find((order) => fitting(order).length > 1)!
  const [car, second] = fitting(order)
  const unapproved = app.table('CAR_SO').find((order) => !approvalOf(app, order.SO_WFINST).approved && fitting(order).length)!

  expect(allocate(unapproved, fitting(unapproved)[0])).toThrow('未通过审批')
  expect(
    allocate(
      order,
      free.find(({ POMX_WLID }) => POMX_WLID !== order.WL_WLID)!,
    ),
  ).toThrow('车型不一致')
  allocate(order, car)()
  // Both sides are taken by now, and the message is the vehicle's because that check comes first.
  // Only a free second vehicle gets as far as the order's own refusal.
  expect(allocate(order, car)).toThrow('该车辆已分配')
  expect(allocate(order, second)).toThrow('该订单已分配')
  expect(run('CAR_SOZC_VIEW', { SOID: order.SO_SOID })[0].SOMX_VIN).toBe(car.POMX_VIN)
  // Exactly one vehicle has left the free stock; the refused attempts took none.
  expect(run('CAR_CLFP_RUN').reduce((count, { RKSL, ZTSL }) => count + Number(RKSL) + Number(ZTSL), 0)).toBe(free.length - 1)
})

test.each(['CAR_EDITKHYX', 'CAR_ADDKHYXGZ', 'CAR_ADDKHYXCX', 'CAR_KHYXGD'])('%s leaves an archived prospect alone', (operation) => {
  const { run } = world()
  const [{ KHYX_YXID: YXID }] = run('CAR_KHYX_RUN', { ZT: '失败' })
  expect(() => run(operation, { YXID, ZT: '成交' })).toThrow('不在意向状态')
})

test.each(['CAR_KHYX_VIEW', 'CAR_GETKHYXGZ', 'CAR_EDITKHYX', 'CAR_ADDKHYXGZ', 'CAR_ADDKHYXCX', 'CAR_KHYXGD'])(
  '%s keeps the prospects of other stores to themselves',
  (operation) => {
    const { app, run } = world()
    // The choice of a store other than '02' rests on the user `CAR` working for that one.
    const { KHYX_YXID: YXID } = app.table('CAR_KHYX').find((row) => row.KHYX_KJDWID !== '02' && row.KHYX_ZT === '意向')!
    expect(() => run(operation, { YXID })).toThrow('没有此潜客的权限')
    expect(run('CAR_KHYX_RUN', { ZT: '意向' }).map((row) => row.KHYX_YXID)).not.toContain(YXID)
  },
)

test.each(['CAR_PUB_KJDW', 'CAR_SELVIN_RUN', 'CAR_CLFP_RUN', 'CAR_ADDKHYX'])('%s is closed to the other edition', (operation) => {
  // Called without members, so the refusal has to come before any complaint about missing values.
  expect(() => world().run(operation, {}, 'BOSS')).toThrow('没有此模块的权限')
})
