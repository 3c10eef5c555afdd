/*
 * Runs the installers' operations against the demo data and checks what they list, refuse and
 * change. Every call goes through `run`, which acts as a named demo user without uploaded files.
 * Orders are named either by a fixed id or by `idOf`, which searches the table by properties, so
 * the tests depend on what the seeding creates and in which order.
 */
import { expect, test } from 'vitest'
import { parse, type Row } from '../../app'
import { createApplication } from '../../create'

/**
 * All tests share this one application, so a change made by one is seen by those after it.
 */
const app = createApplication()
const run = (userId: string, operation: string, members: Row) =>
  app.run(operation, members, { user: app.user(userId), clientId: '', files: [] })

test.each(['DC_MYWORKNEW_RUN', 'DC_MYWORK_RUN', 'CC_MYWORK_RUM', 'CC_MYWORK2_RUN'])(
  "%s has the installer's own work in every tab",
  (operation) => {
    // The list comes back under `GCD` for the line form and under `GCRWD` elsewhere. Its first
    // element is skipped below and not checked as a task.
    const [{ ZTXX, GCD, GCRWD }] = run('INSTALL', operation, { SWLX: 'W' })
    // A tab without tasks would let the loop below pass without checking much, hence no count may
    // be zero.
    expect(Object.values(parse(ZTXX)[0])).not.toContain('0')
    for (const row of parse(GCD ?? GCRWD).slice(1)) expect(row.GCRWDMX_DQFWR ?? row.U_GCRWD_DQFWR).toContain('陈刚')
  },
)

/**
 * The search runs while the file loads, so a missing sample order fails every test here, not just
 * one.
 */
const idOf = (fits: (order: Row) => unknown) => app.table('U_GCRWD').find((order) => order.U_GCRWD_ZT === '2' && fits(order))!.U_GCRWD_ID
const briefing = idOf(({ U_GCRWD_RWLX, cartridges }) => U_GCRWD_RWLX === '0101' && !cartridges)
const photographed = idOf(({ cartridges, U_GCRWD_JDZT, U_GCRWD_TYPE }) => cartridges && U_GCRWD_JDZT && U_GCRWD_TYPE === 'X')
const unarranged = idOf(({ cartridges, U_GCRWD_JDZT }) => cartridges && !U_GCRWD_JDZT)

test.each([
  ['JIANGT', 'DC_MYWORK_VIEW', { RWDID: 'RW260001' }, '该任务未派给当前用户！'],
  ['SALES', 'DC_MYWORK_UPTJDBZ', { BDO: { ID: 'RW260001', JDBZ: 'N' } }, '没有此模块的权限！'],
  ['INSTALL', 'NT_UPTGCJD', { RWDID: 'RW260005', RWLX: '9001', JDZT: '1', RQ: '2026-01-01' }, '该任务单已完工或者已作废，不能操作！'],
  ['INSTALL', 'CC_MYWORK_PGZD', { RWDID: 'RW260034', FWRYID: 'MAJ' }, '已经接单，不允许操作！'],
  ['INSTALL', 'CC_MYWORK_PGZD', { RWDID: briefing, FWRYID: 'MAJ' }, '存在交底属性任务类型，不允许操作！'],
  ['INSTALL', 'CC_MYWORK_WGJD', { BDO: { ID: briefing } }, '图纸或照片未上传，不允许交单！'],
  ['INSTALL', 'CC_MYWORK_WGJD', { BDO: { ID: 'RW260039' } }, '质检文员不允许为空！'],
  ['INSTALL', 'ADDGCDNEWTWO', { RWDID: unarranged, ZPFL: '安装' }, '未接单已安排，不允许上传照片！'],
  ['INSTALL', 'CC_MYWORK2_JD', { BDO: { ID: photographed, JDZT: '2' } }, '照片已上传，不允许接单！'],
  ['INSTALL', 'CC_PJSO_SAVE', { BDO: { RWDID: photographed }, SOMX: '' }, '该任务不允许编辑配件明细！'],
  ['INSTALL', 'DC_GCD_SAVE', { TYPE: 'EDIT', BDO: { ID: photographed, ZG: 'N' } }, '没有审核权限！'],
])('%s is refused %s with %j', (user, operation, members, text) => {
  expect(() => run(user, operation, members)).toThrow(text)
})

test("an accepted order of the head form moves on in the manager's tabs", () => {
  const waiting: Row[] = parse(run('INSTALL', 'DC_MYWORK_RUN', { JDZT: '1' })[0].GCRWD)
  const RWDID = waiting.find(({ U_GCRWD_TYPE }) => U_GCRWD_TYPE === 'X')!.U_GCRWD_ID
  const counts = () => parse(run('MANAGER', 'DC_GCD_RUN', { SWLX: 'A', RWDID })[0].ZTXX)[0]
  expect(counts()).toMatchObject({ ZT1: '1', ZT2: '0' })
  // This is the one lasting change the tests make: the count moves from `ZT1` to `ZT2` for the
  // same order.
  run('INSTALL', 'DC_MYWORK_UPTJDBZ', { BDO: { ID: RWDID, JDBZ: 'Y' } })
  expect(counts()).toMatchObject({ ZT1: '0', ZT2: '1' })
})
