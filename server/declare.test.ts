/*
 * Declares small kinds of documents on a fresh demo application and drives their operations as
 * different demo users, comparing replies, refusals and the tables left behind. The approval test
 * follows one record and its task from the first save to removal; the tests of saving and of reach
 * share a trip document whose declaration they vary. Paging, tabs and long conditions need no
 * application: they call the operation that list() returns on plain rows.
 */
import { expect, test } from 'vitest'
import type { Row } from './app'
import { createApplication } from './create'
import { contains, declare, list, nested, oneOf, type Kind } from './declare'
import { anyModule } from './rights'
import { columns } from './values'
import { defineProcess, tasks } from './workflow'

test('a record under approval is found by its instance, and its process decides who may change it', () => {
  const app = createApplication()
  const steps = [{ id: '1', name: '填写' }]
  defineProcess(app, { id: 'LEAVE', name: '请假审批', steps })
  // The two columns hold the process and the instance, as the view below shows with WFID and
  // WFINST. The cast is needed because TypeScript would infer string[] and not a pair.
  const approval = { process: 'LEAVE', columns: ['WFID', 'WFINST'] as [string, string], summary: ({ DAYS }: Row) => `${DAYS}天` }
  declare(app, 'LEAVE', { table: 'LEAVE', key: 'NO', id: 'NO', menu: anyModule, approval, save: ({ DAYS }) => ({ DAYS }) })
  const as = (user: string) => ({ user: app.user(user), clientId: '', files: [] })

  const [{ NO }] = app.run('LEAVE_SAVE', { TYPE: 'ADD', BDO: { DAYS: '2' } }, as('SALES'))
  // The save has started the approval. This object is kept to the end: the edit has to change its
  // summary in place, and the removal has to take this very object off the list.
  const task = tasks(app).find(({ process }) => process === 'LEAVE')!
  // NO is empty, so the record can only be found by the instance.
  expect(app.run('LEAVE_VIEW', { NO: '', WFINST: task.instance }, as('BOSS'))).toMatchObject([{ NO, DAYS: '2', WFID: 'LEAVE' }])

  const edit = { TYPE: 'EDIT', BDO: { NO, DAYS: '3' } }
  expect(() => app.run('LEAVE_SAVE', edit, as('BOSS'))).toThrow('没有编辑权限！')
  expect(() => app.run('LEAVE_DEL', { BDO: { NO } }, as('BOSS'))).toThrow('没有删除权限！')
  app.run('LEAVE_SAVE', edit, as('SALES'))
  expect(app.table('LEAVE')).toMatchObject([{ DAYS: '3', WFINST: task.instance }])
  expect(task.summary).toBe('3天')
  app.run('LEAVE_DEL', { BDO: { NO } }, as('SALES'))
  expect([app.table('LEAVE'), tasks(app).includes(task)]).toEqual([[], false])
})

/**
 * Changes replace whole members of the kind, since they are spread last and not merged in depth.
 */
function trips(changes: Partial<Kind> = {}) {
  const app = createApplication()
  const user = (id: string) => app.user(id)
  const pieces = declare(app, 'TRIP', {
    table: 'TRIP',
    key: 'T_ID',
    id: 'ID',
    prefix: 'CC',
    menu: 'html/SO/SO_SO/',
    company: 'T_KJDW',
    lines: { STOPS: { table: 'STOP', parent: 'S_ID', sent: 'MX', save: (line) => columns('S_', 'TOWN', line), as: nested } },
    save: (head) => columns('T_', 'KJDW NOTE=BZ', head),
    ...changes,
  })
  const run = (id: string, ending: string, members: Row) => app.run(`TRIP_${ending}`, members, { user: user(id), clientId: '', files: [] })
  return { app, user, pieces, run }
}

test('a save changes what it sends, and lines go with their document', () => {
  const { app, run } = trips({ owner: 'T_USER' })
  const [{ ID }] = run('SALES', 'SAVE', { BDO: { KJDW: '01', BZ: 'first' }, MX: '[{"TOWN":"苏州"}]' })
  expect(ID).toBe('CC260001')
  // A second document with a line of its own, which has to outlast the removal of the first. Lines
  // may come as an array, as here, or as JSON text, as above.
  run('SALES', 'SAVE', { BDO: {}, MX: [{ TOWN: '杭州' }] })
  // Neither KJDW nor MX is sent, so the company "01" and the stop in 苏州 have to remain.
  run('SALES', 'SAVE', { TYPE: 'EDIT', BDO: { ID, BZ: 'second' } })
  expect(run('BOSS', 'VIEW', { ID })).toMatchObject([{ T_KJDW: '01', T_NOTE: 'second', STOPS: [{ RESULT: 'Y' }, { S_TOWN: '苏州' }] }])
  expect(() => run('SALES', 'SAVE', { TYPE: 'EDIT', BDO: { ID }, MX: '[{' })).toThrow('明细无法识别！')
  expect(() => run('SALES', 'SAVE', { TYPE: 'EDIT', BDO: { ID, KJDW: '03' } })).toThrow('没有此公司的权限！')
  expect(() => run('BOSS', 'DEL', { ID })).toThrow('没有删除权限！')
  run('SALES', 'DEL', { ID })
  expect(app.table('STOP')).toMatchObject([{ S_TOWN: '杭州' }])
})

test.each([
  ['SALES', 'html/SO/SO_SO/', ['01']],
  ['FINANCE', 'html/SO/SO_SO/', ['03', '01']],
  ['MANAGER', 'html/SO/SO_SO/', ['03', '01']],
  ['MANAGER', 'html/elsewhere/', ['03']],
  ['FINANCE', 'html/elsewhere/', []],
  ['GUEST', anyModule, []],
])('%s reaches through "%s" and their tasks the companies %j', (id, menu, companies) => {
  const { user, pieces, run } = trips({ menu, approval: { process: 'ZWT_SOSQ' } })
  // The creators are none of the users asked about, so nobody reaches a document for having
  // created it. The second starts at step 0020, and MANAGER reaches it even where the menu gives
  // nothing.
  pieces.create({ T_KJDW: '01' }, user('CAILI'))
  pieces.create({ T_KJDW: '03' }, user('PANX'), { step: '0020' })
  expect(run(id, 'RUN', {}).map(({ T_KJDW }) => T_KJDW)).toEqual(companies)
  // What the list leaves out must not open by its ID either.
  for (const { T_ID: ID, T_KJDW } of pieces.all())
    if (!companies.includes(T_KJDW)) expect(() => run(id, 'VIEW', { ID })).toThrow('没有此记录的权限！')
})

/**
 * The keys are unsorted, and as texts 9 would come after 12, so paging has to order them as
 * numbers.
 */
const rows = [9, 12, 8, 11, 7].map((ID) => ({ ID, NAME: ID > 7 ? 'a' : 'b' }))
const nobody = { user: {}, clientId: '', files: [] }

// Keys run downwards: BOTTOM goes on below STARTID and TOP looks above it. Below 11 come 9 and 8,
// with 7 still to follow, hence "Y". The key 10 doesn't exist, yet it marks the same place.
test.each([
  ['TOP', -1, 'Y', [12, 11]],
  ['BOTTOM', '11', 'Y', [9, 8]],
  ['BOTTOM', '10', 'Y', [9, 8]],
  ['BOTTOM', '9', 'N', [8, 7]],
  ['TOP', '11', 'N', [12]],
])('paging by key: %s of %s', (GETLX, STARTID, MOREDATA, ids) => {
  const reply = list({ rows: () => rows, key: 'ID' })({ GETLX, STARTID, GETCOUNT: 2 }, nobody)
  expect(reply).toMatchObject([{ MOREDATA }, ...ids.map((ID) => ({ ID }))])
})

test('tabs are counted under the filters, and the end of one is refused within the reply', () => {
  const codes = { 0: ({ ID }: Row) => ID < 9, 1: ({ ID }: Row) => ID >= 9 }
  const operation = list({ rows: () => rows, filters: { NAME: contains('NAME') }, tabs: { member: 'ZT', inner: 'GCD', codes } })
  // Each member of the reply is a JSON text of its own.
  const page = (PAGEINDEX: number) =>
    Object.values(operation({ ZT: '1', NAME: 'a', PAGEINDEX, PAGESIZE: 2 }, nobody) as Row).map((member) => JSON.parse(member))
  // NAME "a" leaves 9, 12, 8 and 11: one below 9 and three from 9 up. Page 2 of those three holds
  // just the last, 11, and page 3 is past the end but still brings the counts.
  const counts = [{ ZT0: '1', ZT1: '3' }]
  expect(page(2)).toEqual([counts, [{ RESULT: 'Y' }, { ID: 11, NAME: 'a' }]])
  expect(page(3)).toEqual([counts, [{ RESULT: 'N' }, { ERRINFO: '没有更多数据！' }]])
})

test('a condition without end is refused at once, whatever the list', () => {
  const rows = Array.from({ length: 5000 }, () => ({ ID: 'x' }))
  const find = list({ rows: () => rows, filters: { IDS: oneOf('ID') } })
  const caller = { user: {}, clientId: '', files: [] }
  // The short list shows that the filter works on these rows, so the refusal below is due to
  // length alone.
  expect(find({ IDS: 'a,x' }, caller)).toHaveLength(5000)
  expect(() => find({ IDS: 'a,'.repeat(500_000) }, caller)).toThrow('查询条件过长！')
})
