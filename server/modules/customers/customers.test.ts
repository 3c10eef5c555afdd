import { expect, test } from 'vitest'
import { createApplication } from '../../create'

const app = createApplication()
const run = (operation: string, members = {}) =>
  app.run(operation, members, { user: app.find('USERS', 'USRID', 'SALES')!, clientId: '', files: [] })[0]

test('a region is named by its whole path', () => {
  expect(run('DLG_WZKHDQ_RUN', { DQID: '320502' })).toEqual({ KHDQMC: '江苏省,苏州市,工业园区' })
  expect(() => run('DLG_WZKHDQ_RUN', { DQID: '99' })).toThrow('未查询到数据！')
})

test("only the user's own unapproved brand registrations count against the quota", () => {
  expect(run('DLG_PPDLBBSLKZ_RUN')).toEqual({ OQ00000467: '3', DLSL: '1' })
  app.parameters.OQ00000467 = ''
  expect(() => run('DLG_PPDLBBSLKZ_RUN')).toThrow('未查询到数据！')
})
