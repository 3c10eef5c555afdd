/*
 * Runs the composing operations against a whole application, under a fake clock for sending and
 * under the real one for access. The first test moves time past the sending delay in stages and
 * counts the rows of `PUSHED`; the second calls the operations as different users.
 */
import { expect, test, vi } from 'vitest'
import { createApplication } from '../../create'

test('a written message goes out some time after its last change, unless it is taken back', () => {
  // The clock must be faked before the application exists, so that its timers and the due times
  // follow it.
  vi.useFakeTimers()
  const app = createApplication()
  const caller = { user: app.user('SALES'), clientId: '', files: [] }
  // `BOSS` is on both lists, and the exclusion wins: one message goes out, to `MANAGER`.
  const head = { LXID: '9999', USERIDLIST: 'BOSS,MANAGER', NOUSERIDLIST: 'BOSS', TITLE: '通知', TEXT: '内容' }
  const save = (TYPE: string, ID = '') => app.run('BS_PUSHMSG_SAVE', { TYPE, BDO: { ...head, ID } }, caller)[0]?.ID
  const before = app.table('PUSHED').length

  const kept = save('ADD')
  const deleted = save('ADD')
  vi.advanceTimersByTime(15_000)
  // The edit at 15 seconds moves the due time from 20 to 35. At 30 seconds nothing may have gone
  // out, neither this message nor the deleted one; at 40 exactly one has.
  save('EDIT', kept)
  app.run('BS_PUSHMSG_DEL', { BDO: { ID: deleted } }, caller)
  vi.advanceTimersByTime(15_000)
  expect(app.table('PUSHED').length).toBe(before)
  vi.advanceTimersByTime(10_000)
  expect(app.table('PUSHED').length).toBe(before + 1)
  expect(app.table('PUSHED')[0]).toMatchObject({ USRID: 'MANAGER', LXID: '9999', PUSHMSG_TEXT: '内容' })
  expect(() => save('EDIT', kept)).toThrow('该消息已发送')
  // Gives the next test the real clock back.
  vi.useRealTimers()
})

test('a message is read by its writer and those it is for, and changed by its writer alone', () => {
  const app = createApplication()
  const as = (id: string) => ({ user: app.user(id), clientId: '', files: [] })
  const head = { LXID: '9999', USERIDLIST: 'FINANCE', NOUSERIDLIST: '', TITLE: '奖金', TEXT: '内容' }
  const [{ ID }] = app.run('BS_PUSHMSG_SAVE', { TYPE: 'ADD', BDO: head }, as('BOSS'))
  // Searching the serialised answer for the title keeps the check independent of the list's
  // layout.
  const reads = (id: string) => JSON.stringify(app.run('BS_PUSHMSG_RUN', {}, as(id))).includes('奖金')
  expect(['BOSS', 'FINANCE', 'SHENY'].map(reads)).toEqual([true, true, false])
  expect(() => app.run('BS_PUSHMSG_VIEW', { ID }, as('SHENY'))).toThrow('没有此消息的权限！')
  expect(() => app.run('BS_PUSHMSG_SAVE', { TYPE: 'EDIT', BDO: { ...head, ID } }, as('FINANCE'))).toThrow('没有编辑权限！')
})
