import { expect, test } from 'vitest'
import { createApplication } from '../../create'

function orderDesk(userId = 'SALES') {
  const app = createApplication()
  const caller = { user: app.find('USERS', 'USRID', userId)!, clientId: '', files: [] }
  return { app, run: (operation: string, members = {}) => app.run(operation, members, caller) }
}

test('a refused save leaves nothing behind', () => {
  const { app, run } = orderDesk()
  const before = structuredClone([app.table('SO'), app.table('SOMX'), app.table('WFTASK')])
  const [{ U_KHYXDJ_ID: LLDID }] = app.table('U_KHYXDJ')
  const line = { WLID: 'BG.HN01', XQSL: '1', JG: '10' }
  const stored = app.table('SO').find(({ SO_TXYID, SO_ZT }) => SO_TXYID === 'SALES' && SO_ZT === 'I')!
  for (const SOID of ['', stored.SO_SOID])
    for (const [changed, text] of [
      [{ WLID: 'gone' }, '物料 gone 不存在！'],
      [{ XQSL: '' }, '数量和单价必须是数字！'],
    ] as const) {
      const members = { TYPE: SOID ? 'EDIT' : 'ADD', BDO: { SOID, LLDID }, SOMX: JSON.stringify([line, { ...line, ...changed }]) }
      expect(() => run('SO_SO_SAVE', members)).toThrow(text)
    }
  expect([app.table('SO'), app.table('SOMX'), app.table('WFTASK')]).toEqual(before)
})

test.each([
  ['to the cent', { JE: '10000', QZ: 'N', QWFS: '' }],
  ['in rounded amounts', { JE: '10000', QZ: 'Y', QWFS: '1' }],
  ['in cut amounts', { JE: '10000', QZ: 'Y', QWFS: '2' }],
])('a quoted amount becomes the total of the order, %s', (_, members) => {
  const { app, run } = orderDesk()
  const { SO_SOID: SOID } = app.table('SO')[2]
  run('SO_PUB_JEFT', { SOID, YJ: '1', WLZL: '1,2,3,4,5', ...members })
  const [{ SO_ZJE, SOMX }] = run('SO_SO_VIEW', { SOID })
  expect(SO_ZJE).toBe('10000.00')
  if (members.QZ === 'Y') for (const { SOMX_JE } of SOMX) expect(SOMX_JE).toMatch(/\.00$/)
})
