/*
 * Drives one small three-step process through the workflow engine and checks who awaits the task
 * after an action. Each test calls `begin` for an application of its own, so no state passes
 * between them. The engine changes the task object in place, so the one held here shows the state
 * after every `run`, and the order of the runs matters.
 */
import { expect, test } from 'vitest'
import type { Application, Row } from './app'
import { createApplication } from './create'
import { act, defineProcess, rightsOf, startProcess, taskOf, type Action, type Task } from './workflow'

/** A document with its writer CAILI; MANAGER and TANGL approve, FINANCE and KONGY countersign. */
function begin() {
  const app = createApplication()
  const ended: unknown[][] = []
  defineProcess(app, {
    id: 'T',
    name: '测试流程',
    steps: [
      { id: '1', name: '填写' },
      { id: '2', name: '审批', roles: ['XSJL'] },
      { id: '3', name: '会签', roles: ['CW'], all: true },
    ],
    // Keeps the arguments of the call as one entry, so comparing the whole list also proves that
    // the process ended just once.
    ended: (...outcome) => ended.push(outcome),
  })
  const user = (id: string) => app.user(id)
  const task = taskOf(app, startProcess(app, 'T', user('CAILI'), { title: '单据' }))
  // Splitting an empty `chosen` gives one empty text, which the filter drops, leaving nobody
  // chosen.
  const run = (id: string, action: Action, to = '', chosen = '', opinion = '') =>
    act(app, task, user(id), action, { to, chosen: chosen.split(' ').filter(Boolean), opinion })
  return { app, task, user, run, ended }
}
const granted = (app: Application, task: Task, user: Row) =>
  Object.entries(rightsOf(app, task, user))
    .filter(([, right]) => right)
    .map(([name]) => name)

test('every countersigner has to submit, and the last one ends the process', () => {
  const { task, run, ended } = begin()
  run('CAILI', 'submit', '2', 'MANAGER')
  run('MANAGER', 'submit', '3', 'FINANCE KONGY')
  run('FINANCE', 'submit', 'ZZZZ')
  expect(task).toMatchObject({ step: '3', awaiters: ['KONGY'] })
  run('FINANCE', 'pullback', '3')
  // The pullback leads to the step the task is still in, so KONGY stays and FINANCE is added
  // behind.
  expect(task.awaiters).toEqual(['KONGY', 'FINANCE'])
  run('FINANCE', 'submit', 'ZZZZ')
  run('KONGY', 'submit', 'ZZZZ', '', '同意')
  expect(task).toMatchObject({ step: 'ZZZZ', awaiters: [] })
  expect(ended).toEqual([[task.instance, true, '同意']])
})

test('a task that several await can be taken over, set aside and handed on; a rejection ends it', () => {
  const { app, task, user, run, ended } = begin()
  run('CAILI', 'submit', '2', 'MANAGER TANGL')
  // The names come in the order in which `rightsOf` lists them; CanSuspend is missing until
  // someone has taken the task over.
  expect(granted(app, task, user('TANGL'))).toEqual(['CanSubmit', 'CanTrace', 'CanHandle', 'CanReturn', 'CanReject', 'CanDeliver'])
  run('TANGL', 'myhande')
  expect(task.awaiters).toEqual(['TANGL'])
  run('TANGL', 'suspend')
  expect(task.awaiters).toEqual(['MANAGER', 'TANGL'])
  run('TANGL', 'deliver', '2', 'BOSS')
  // Handing on replaces only TANGL, since the step stays the same.
  expect(task.awaiters).toEqual(['MANAGER', 'BOSS'])
  run('BOSS', 'reject', '', '', '预算不足')
  expect(ended).toEqual([[task.instance, false, '预算不足']])
  expect(granted(app, task, user('CAILI'))).toEqual(['CanTrace'])
})

test('what the process does not allow is refused, and changes nothing', () => {
  const { task, run } = begin()
  run('CAILI', 'submit', '2', 'MANAGER')
  // A deep copy, because `passed` is extended in place and a shallow one would change along with
  // it.
  const before = structuredClone(task)
  const cases: [() => void, string][] = [
    [() => run('TANGL', 'submit', '3', 'FINANCE'), '当前用户没有此操作权限！'],
    [() => run('MANAGER', 'submit', 'ZZZZ'), '流程状态已改变，请重新打开！'],
    [() => run('MANAGER', 'submit', '3', 'STORE'), '请选择待处理人！'],
    [() => run('MANAGER', 'return', '1', 'CAILI', ' '), '要求填写处理意见！'],
  ]
  for (const [refused, text] of cases) expect(refused).toThrow(text)
  expect(task).toEqual(before)
})
