/*
 * Runs order changes through their operations on a fresh application for each test. The setup pins
 * one order line of SALES to 10 at 100.00 with nothing shipped, so the expected sums do not depend
 * on the demo rows. A change is saved and read back, then submitted by SALES and decided by
 * MANAGER, and only after approval may the order differ. Further tests cover who sees recent tasks
 * and which saves and signatures are refused.
 */
import { beforeEach, expect, test } from 'vitest'
import type { Application, Row } from '../../app'
import { createApplication } from '../../create'
import { day } from '../../dates'
import { hasModule } from '../../rights'
import { act, end, taskOf } from '../../workflow'
import { linesOf, total } from '../orders'

let app: Application
let SOID: string
let line: Row
const user = (id: string) => app.user(id)
/**
 * Gives the first row of the result, or undefined for an empty list.
 */
const run = (operation: string, members: Row, id = 'SALES') => app.run(operation, members, { user: user(id), clientId: '', files: [] })[0]

beforeEach(() => {
  app = createApplication()
  SOID = app.table('SO').find(({ SO_ZT, SO_LX, SO_TXYID }) => SO_ZT === 'F' && SO_LX === 'L' && SO_TXYID === 'SALES')!.SO_SOID
  // This is the order's own row, not a copy: the tests alter it to stage a case and read approved
  // changes from it.
  line = Object.assign(linesOf(app, SOID)[0], { SOMX_XQSL: '10.000', SOMX_JG: '100.0000', SOMX_JE: '1000.00', SOMX_YFSL: '0' })
})

/**
 * By default nothing changes: 0 more at the same price of 100. Each test overrides just what it is
 * about.
 */
const changed = (own: Row) => ({ XH: '1', SOXH: line.SOMX_SOXH, WLID: line.SOMX_WLID, BGSL: '0', BGDJ: '100', ...own })
const save = (...SOBGMX: Row[]) => run('SO_SOBG_VIEW', run('SO_SOBG_SAVE', { TYPE: 'ADD', BDO: { SOID }, SOBGMX }))
/**
 * SALES has to pass the task to MANAGER first, since the decision belongs to step 0020. Both
 * outcomes go to the end and differ only in the action.
 */
function decide({ U_SOBG_WFINST }: Row, action: 'submit' | 'reject') {
  const task = taskOf(app, U_SOBG_WFINST)
  act(app, task, user('SALES'), 'submit', { to: '0020', chosen: ['MANAGER'] })
  act(app, task, user('MANAGER'), action, { to: end, opinion: '已阅' })
}

test('approved changes alter their order one upon the other, and a rejected one leaves it alone', () => {
  const before = Number(total(app, SOID))
  // The line goes from 10 × 100 to 7 × 90, which is 370 less, and the new material adds 2 × 420.10
  // = 840.20, making 470.20.
  const repriced = save(changed({ BGSL: '-3', BGDJ: '90' }), { XH: '2', SOXH: '-1', WLID: 'WK.BET01', BGSL: '2', BGDJ: '420.10' })
  const [more, rejected] = [save(changed({ BGSL: '1' })), save(changed({ BGSL: '5' }))]
  expect(repriced.BGJE).toBe('470.20')
  decide(rejected, 'reject')
  decide(repriced, 'submit')
  expect(total(app, SOID)).toBe((before + 470.2).toFixed(2))
  // This change was saved while the line still stood at 10 × 100. Approved second, it adds its 1
  // to the 7 and leaves the new price alone, hence 8 × 90 = 720.
  decide(more, 'submit')
  expect(line).toMatchObject({ SOMX_XQSL: '8.000', SOMX_JG: '90.0000', SOMX_JE: '720.00' })
})

test.each([
  ['2', ['2.000']],
  ['-2', []],
])('a change by %s leaves alone the material that has since taken the number of its line', (BGSL, added) => {
  const { SOMX_WLID } = line
  // The change is saved for the old material before the line is given another. On approval, 2 more
  // become a line of their own, while 2 fewer find nothing to reduce.
  const change = save(changed({ BGSL }))
  line.SOMX_WLID = 'WK.BET01'
  decide(change, 'submit')
  expect(line.SOMX_XQSL).toBe('10.000')
  expect(linesOf(app, SOID).flatMap((other) => (other.SOMX_WLID === SOMX_WLID ? [other.SOMX_XQSL] : []))).toEqual(added)
})

test.each([
  ['SO_SOBG_RUN', 'html/SO/SO_SOBG/'],
  ['CC_SOBGKUVF_RUN', 'html/CC/CC_SOBG/'],
  ['CC_KSBJ_RUN', 'html/CC/CC_KSBJ/'],
  ['CC_XXBJ_RUN', 'html/CC/CC_XXBJ/'],
])('%s has a recent task for everyone who has it in the menu', (operation, folder) => {
  const users = app.table('USERS').filter((user) => hasModule(app, user, folder))
  // Users whose list is empty are collected, so a failure shows who they are.
  expect(users.filter(({ USRID }) => !run(operation, { SWLX: 'W', RQS: day(-30) }, USRID))).toEqual([])
})

// The pinned line has 10: 11 fewer would give -1, and 7 fewer would leave 3 where 4 have shipped.
// The last case names the same order line twice.
test.each([
  [[{ BGSL: '-11' }], '0', '不能小于0'],
  [[{ BGSL: '-7' }], '4', '不能小于已发货数量'],
  [[{ BGDJ: '90' }], '4', '不能变更单价'],
  [[{ BGSL: 'x' }], '0', '必须是数字'],
  [[{ SOXH: '99' }], '0', '已不在订单中'],
  [[{}, { XH: '2' }], '0', '不能重复变更'],
])('lines %j of an order line with %s shipped are refused', (lines, SOMX_YFSL, text) => {
  Object.assign(line, { SOMX_YFSL })
  expect(() => save(...lines.map(changed))).toThrow(text)
})

test("the other edition's save, a stranger's signature and what is no picture are refused", () => {
  const ID = save(changed({})).U_SOBG_ID
  expect(() => run('CC_SOBGKUVF_SAVE', { TYPE: 'EDIT', BDO: { SOBGID: ID, SOID }, SOBGMX: '' })).toThrow('不存在')
  expect(() => run('CC_DZQM_VIEW', { ID, QM: 'data:image/png;base64,iVBORw0KGgoAAAA=' }, 'INSTALL')).toThrow('权限')
  // SALES sends this one, so it is the data that is refused and not the user.
  expect(() => run('CC_DZQM_VIEW', { ID, QM: 'data:text/html;base64,AAAA' })).toThrow('无法识别')
})
