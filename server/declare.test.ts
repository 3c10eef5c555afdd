import { expect, test } from 'vitest'
import { createApplication } from './create'
import { declare } from './declare'
import { defineProcess, tasks } from './workflow'

test('a record under approval is found by its instance, and its process decides who may change it', () => {
  const app = createApplication()
  const steps = [{ id: '1', name: '填写' }]
  defineProcess(app, { id: 'LEAVE', name: '请假审批', steps })
  const approval = { process: 'LEAVE', title: '请假', columns: ['WFID', 'WFINST'] as [string, string] }
  declare(app, 'LEAVE', { table: 'LEAVE', key: 'NO', id: 'NO', approval, save: ({ DAYS }) => ({ DAYS }) })
  const as = (user: string) => ({ user: app.find('USERS', 'USRID', user)!, clientId: '', files: [] })

  const [{ NO }] = app.run('LEAVE_SAVE', { TYPE: 'ADD', BDO: { DAYS: '2' } }, as('SALES'))
  const task = tasks(app).find(({ process }) => process === 'LEAVE')!
  expect(app.run('LEAVE_VIEW', { NO: '', WFINST: task.instance }, as('BOSS'))).toMatchObject([{ NO, DAYS: '2', WFID: 'LEAVE' }])

  const edit = { TYPE: 'EDIT', BDO: { NO, DAYS: '3' } }
  expect(() => app.run('LEAVE_SAVE', edit, as('BOSS'))).toThrow('没有编辑权限！')
  expect(() => app.run('LEAVE_DEL', { BDO: { NO } }, as('BOSS'))).toThrow('没有删除权限！')
  app.run('LEAVE_SAVE', edit, as('SALES'))
  expect(app.table('LEAVE')).toMatchObject([{ DAYS: '3', WFINST: task.instance }])
  app.run('LEAVE_DEL', { BDO: { NO } }, as('SALES'))
  expect([app.table('LEAVE'), tasks(app).includes(task)]).toEqual([[], false])
})
