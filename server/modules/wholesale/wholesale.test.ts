/*
 * Checks who may change a wholesale order and which orders a dealer reaches. Each desk creates an
 * application of its own, so no test sees the changes of another. Requests run as the desk's user,
 * but orders are picked straight from the table, so a test can also name one that the user may not
 * edit.
 */
import { expect, test } from 'vitest'
import type { Row } from '../../app'
import { createApplication } from '../../create'
import { taskOf } from '../../workflow'

function desk(userId: string) {
  const app = createApplication()
  const caller = { user: app.user(userId), clientId: '', files: [] }
  /** An open wholesale order, at this step of its workflow or in none. */
  const orderAt = (step: string, company: string) =>
    app.table('SO').find(({ SO_LX, SO_ZT, SO_KJDWID, SO_WFINST }) => {
      if (SO_LX !== 'P' || SO_ZT !== 'I' || SO_KJDWID !== company) return false
      // `taskOf` is asked only when there is an instance; an order without one counts as step "".
      return step === (Number(SO_WFINST) ? taskOf(app, SO_WFINST).step : '')
    })!
  return { app, orderAt, run: (operation: string, members: Row) => app.run(operation, members, caller) }
}

test.each([
  ['MANAGER', '', '01', undefined],
  ['SALES', '', '01', '没有此分销订单的权限！'],
  ['SHENY', '0010', '04', undefined],
  ['SHENY', '0020', '04', '没有编辑权限！'],
])('%s allocates an amount to an order at step "%s" of company %s only with the right to edit it', (user, step, company, refusal) => {
  const { orderAt, run } = desk(user)
  const { SO_SOID: SOID } = orderAt(step, company)
  const allocate = () => run('SO_PUB_JEFT', { SOID, JE: '9999', YJ: '3', WLZL: '1' })
  if (refusal) return expect(allocate).toThrow(refusal)
  allocate()
  expect(run('SO_PFSO_VIEW', { SOID })[0].SO_ZJE).toBe('9999.00')
})

test("a dealer's order that goes to another dealer takes the new address, and stays in its edition", () => {
  const { app, orderAt, run } = desk('SHENY')
  const order = orderAt('0010', '04')
  const other = app.table('KH').find(({ KH_KHLX, KH_KHID }) => KH_KHLX === 'F' && KH_KHID !== order.SO_KHID)!
  const BDO = { SOID: order.SO_SOID, KHID: other.KH_KHID, BMID: order.SO_BMID }
  run('CC_FXSO_SAVE', { TYPE: 'EDIT', BDO })
  expect(order.U_SO_KHDZ).toBe(other.KH_DZ)
  // The second save goes through the general operation and sends the other dealer's `KH_FL` as
  // type; the order must still be found by the dealers' view.
  run('SO_PFSO_SAVE', { TYPE: 'EDIT', BDO: { ...BDO, YWLX: other.KH_FL } })
  expect(run('CC_FXSO_VIEW', { ID: order.SO_SOID })).toHaveLength(1)
})

test('a dealer reaches only orders of their own firm', () => {
  const rows = desk('SHENY').run('SO_PFSO_RUN', { PAGEINDEX: '1', PAGESIZE: '50', SWLX: 'H' })
  // Comparing whole sets makes an empty list fail too.
  expect(new Set(rows.map(({ U_SO_KHMC }) => U_SO_KHMC))).toEqual(new Set(['杭州恒温暖通有限公司']))
})
