/*
 * Checks the order operations as a user would meet them: each test builds an application through
 * `orderDesk`, runs named operations with request members, and compares the answers or refusals
 * with the tables. Preparation and checks also go straight to `app.table`, whose rows are live, so
 * a test can change an order without an operation and then ask an operation about it. Refusals are
 * matched by a part of their message, so rewording one in a module can break a test here.
 */
import { expect, test } from 'vitest'
import type { Row } from '../../app'
import { createApplication } from '../../create'
import { inScope } from '../../workflow'
import { linesOf, total } from './order'

/**
 * Binds one user as the caller of everything that goes through `run`. Which order a test gets
 * depends on the seeded rows, since `inHand` takes the first that fits.
 */
function orderDesk(userId = 'SALES') {
  const app = createApplication()
  const caller = { user: app.user(userId), clientId: '', files: [] }
  /** An open sales order that awaits this user, or others. */
  const inHand = (own: boolean) =>
    app.table('SO').find(({ SO_LX, SO_ZT, SO_WFINST, SO_KJDWID }) => {
      return SO_LX === 'L' && SO_ZT === 'I' && SO_KJDWID === '01' && inScope(app, SO_WFINST, 'W', caller.user) === own
    })!
  return { app, inHand, run: (operation: string, members = {}) => app.run(operation, members, caller) }
}

test('a refused save leaves nothing behind', () => {
  const { app, run } = orderDesk()
  // The tables are changed in place, so without a deep copy the last comparison would hold them
  // against themselves and could not fail.
  const before = structuredClone([app.table('SO'), app.table('SOMX'), app.table('WFTASK')])
  const [{ U_KHYXDJ_ID: LLDID }] = app.table('U_KHYXDJ')
  const line = { WLID: 'BG.HN01', XQSL: '1', JG: '10' }
  const stored = app.table('SO').find(({ SO_TXYID, SO_ZT }) => SO_TXYID === 'SALES' && SO_ZT === 'I')!
  // The empty id runs the case as a new order, the stored id as an edit.
  for (const SOID of ['', stored.SO_SOID])
    for (const [changed, text] of [
      [{ WLID: 'gone' }, '物料 gone 不存在！'],
      [{ XQSL: '' }, '数量和单价必须是数字！'],
    ] as const) {
      // The valid line comes first and the wrong one second, so a save that wrote lines as it
      // checked them would be caught with one already stored.
      const members = { TYPE: SOID ? 'EDIT' : 'ADD', BDO: { SOID, LLDID }, SOMX: JSON.stringify([line, { ...line, ...changed }]) }
      expect(() => run('SO_SO_SAVE', members)).toThrow(text)
    }
  expect([app.table('SO'), app.table('SOMX'), app.table('WFTASK')]).toEqual(before)
})

// In `spread`, QZ 'N' rounds shares to two decimals. With QZ 'Y', QWFS '2' cuts them to whole
// amounts and '1' rounds them.
test.each([
  ['to the cent', { JE: '10000', QZ: 'N', QWFS: '' }],
  ['in rounded amounts', { JE: '10000', QZ: 'Y', QWFS: '1' }],
  ['in cut amounts', { JE: '10000', QZ: 'Y', QWFS: '2' }],
])('a quoted amount becomes the total of the order, %s', (_, members) => {
  const { inHand, run } = orderDesk()
  const { SO_SOID: SOID } = inHand(true)
  run('SO_PUB_JEFT', { SOID, YJ: '1', WLZL: '1,2,3,4,5', ...members })
  const [{ SO_ZJE, SOMX }] = run('SO_SO_VIEW', { SOID })
  // The last line takes all that is left, so the total is exact in whole amounts too: three equal
  // lines sharing 10000 get 3333, 3334 and 3333.
  expect(SO_ZJE).toBe('10000.00')
  if (members.QZ === 'Y') for (const { SOMX_JE } of SOMX) expect(SOMX_JE).toMatch(/\.00$/)
})

test.each([
  ['SALES', 'SO_PUB_JEFT', { JE: '10000', YJ: '1', WLZL: '1,2,3,4,5' }, '没有编辑权限！'],
  ['SALES', 'SO_PUB_FDJETZ', { FDJE: '100' }, '没有编辑权限！'],
  // Sales managers adjust rebates at any time.
  ['MANAGER', 'SO_PUB_FDJETZ', { FDJE: '100' }, undefined],
])('while others decide on an order, %s asks %s %o and hears "%s"', (user, operation, members, refusal) => {
  const { inHand, run } = orderDesk(user)
  const change = () => run(operation, { SOID: inHand(false).SO_SOID, ...members })
  // Without an expected refusal the call itself is the check, because anything thrown fails the
  // test.
  if (refusal) expect(change).toThrow(refusal)
  else change()
})

test('an unchanged save moves no amount and keeps what the editor does not send; a package costs its price, and half a fen counts as one', () => {
  const { app, inHand, run } = orderDesk()
  const { SO_SOID: SOID, U_SO_LLDID: LLDID } = inHand(true)
  // Turns stored columns into the names a save reads. Columns left out here, such as the warranty,
  // have to survive through `before` in `lineColumns`.
  const sent = ({ SOMX_WLID: WLID, SOMX_XQSL: XQSL, SOMX_JG: JG, SOMX_SOXH: SOXH, SOMX_TCWLID: TCWLID = '' }: Row) => ({
    WLID,
    XQSL,
    JG,
    SOXH,
    TCWLID,
  })
  const save = (lines: Row[]) => run('SO_SO_SAVE', { TYPE: 'EDIT', BDO: { SOID, LLDID }, SOMX: JSON.stringify(lines) })
  // A price of four decimals can be off by 0.00005, which 950 units turn into 0.0475. Multiplying
  // again could therefore move an amount by several cents, unless `amountOf` keeps the stored one.
  for (const line of linesOf(app, SOID)) line.SOMX_XQSL = '950'
  run('SO_PUB_JEFT', { SOID, JE: '178705.37', YJ: '1', WLZL: '1,2,3,4,5' })
  const before = structuredClone(linesOf(app, SOID))
  save(before.map(sent))
  expect(linesOf(app, SOID)).toEqual(before)

  const [members] = run('SO_SO_SELWL', { SOID, WLIDLIST: 'TC01', ISQYTC: 'Y' })
  // The same four decimals by which `amountOf` recognises a package member's price; it then
  // calculates from the package's amount instead of the rounded price.
  const price = (line: Row) => (line.SOMX_JE / line.SOMX_XQSL).toFixed(4)
  save(members.map((line: Row, index: number) => ({ ...sent(line), JG: price(line), SOXH: index + 1 })))
  expect(total(app, SOID)).toBe(members.reduce((sum: number, { SOMX_JE }: Row) => sum + Number(SOMX_JE), 0).toFixed(2))

  // 2.5 × 10.01 is 25.025, which must round up to 25.03. The total also shows that lines missing
  // from the request are gone after the save.
  save([{ WLID: 'BG.HN01', XQSL: '2.5', JG: '10.01', SOXH: '9' }])
  expect(total(app, SOID)).toBe('25.03')
})

test('only who has the sales orders moves their dates, though others may pick one', () => {
  const { app, run } = orderDesk('CAR')
  const { SO_SOID: SOID } = app.find('SO', 'SO_KJDWID', '01')!
  // The successful read shows that the order can be found, so the refusal below is about the right
  // to change it.
  expect(run('NT_GETCXSOBYID', { SOID })).toHaveLength(1)
  expect(() => run('SO_PUB_YJPSRQTZ', { SOID, YJPSRQ: '2030-01-01', YJAZRQ: '2030-01-02' })).toThrow('权限')
})

test('the trainee reaches no order and none of their attachments', () => {
  const { app, run } = orderDesk('GUEST')
  // This process is the one `orderKind` names for approval, so the attachment's instance leads to
  // a sales order.
  const { WFID, WFINST } = app.table('FJ').find(({ WFID }) => WFID === 'ZWT_SOSQ')!
  const { SO_SOID: SOID } = app.find('SO', 'SO_WFINST', WFINST)!
  // The list answers with no rows, whereas the operations below refuse.
  expect(run('SO_SO_RUN', { SWLX: 'A' })).toEqual([])
  const operations = 'SO_SO_VIEW SO_SO_ADD SO_SO_DEL SO_SO_SELWL SO_PUB_JEFT SO_PUB_FDJETZ SO_PUB_YJPSRQTZ SO_XLTJ_RUN NT_GETCXSOBYID'
  // All operations get the same members, whether they need them or not. The second argument of
  // `expect` names the operation that failed.
  for (const operation of `${operations} DLG_FJ_VIEW DLG_FJ_DEL SAVEFJ`.split(' '))
    expect(() => run(operation, { SOID, WFID, WFINST, FJXH: '1' }), operation).toThrow('权限')
})

test('nobody reprices a signed order or deletes the attachment of another', () => {
  const { app, run } = orderDesk('BOSS')
  const { SO_SOID: SOID } = app.find('SO', 'SO_ZT', 'F')!
  expect(() => run('SO_PUB_JEFT', { SOID, JE: '1', YJ: '1', WLZL: '1,2,3,4,5' })).toThrow('当前订单已签订')
  const { WFID, WFINST, XH: FJXH } = app.table('FJ').find(({ WFID }) => WFID === 'ZWT_SOSQ')!
  expect(() => run('DLG_FJ_DEL', { WFID, WFINST, FJXH })).toThrow('只能删除自己上传的附件！')
})

test.each([
  ['a receipt', 'XSSK', 'XSSK_SOID', '该订单已有收款单，不允许删除！'],
  ['a task order', 'U_GCRWD', 'U_GCRWD_BJLLID', '该订单已有工程任务单，不允许删除！'],
])('an unsigned order stays as long as %s refers to it', (_, table, column, text) => {
  const { app, run } = orderDesk()
  // A save refuses an unknown intention, so the new order needs an existing one.
  const BDO = { LLDID: app.find('U_KHYXDJ', 'U_KHYXDJ_TXYID', 'SALES')!.U_KHYXDJ_ID }
  const [{ SOID }] = run('SO_SO_SAVE', { TYPE: 'ADD', BDO, SOMX: JSON.stringify([{ WLID: 'BG.HN01', XQSL: '1', JG: '10' }]) })
  // `inUse` looks for nothing but this column, so a row without any others is enough to block the
  // deletion.
  app.table(table).push({ [column]: SOID })
  expect(() => run('SO_SO_DEL', { SOID })).toThrow(text)
  expect(run('SO_SO_VIEW', { SOID })[0].SOMX).toHaveLength(1)
  // With the reference gone the same deletion must pass, which proves that nothing else stood in
  // its way.
  app.table(table).pop()
  run('SO_SO_DEL', { SOID })
  expect(app.find('SO', 'SO_SOID', SOID)).toBeUndefined()
})

test('other modules read the collected share of an order', () => {
  const { app, run } = orderDesk('INSTALL')
  const order = app.find('SO', 'SO_KJDWID', '01')!
  // A quarter of the total is collected, hence the 25 percent expected below.
  order.SO_YDKJE = Number(total(app, order.SO_SOID)) / 4
  expect(run('NT_GETCXSOBYID', { SOID: order.SO_SOID })).toMatchObject([{ HKBL: 25, SO_AZDZ: order.U_SO_KHDZ }])
})

test('whatever tells a stock tells the same one', () => {
  const { app, run } = orderDesk('BOSS')
  const { SOMX_SOID: SOID, SOMX_WLID: WLID } = app.table('SOMX').find(({ SOMX_YFSL }) => Number(SOMX_YFSL))!
  // Some requests name the warehouse and others just the company, so `warehouseOf` must lead from
  // '01' to 'SH01' for the figures to agree.
  const [KJDWID, CKID] = ['01', 'SH01']
  const [{ KYKCSL }] = run('RF_CXWLKC_RUN', { CKID, WLID })
  expect({
    order: run('SO_SO_VIEW', { SOID })[0].SOMX.find((line: Row) => line.SOMX_WLID === WLID).SOMX_KYKCSL,
    newLine: run('SO_SO_SELWL', { KJDWID, WLIDLIST: WLID })[0][0].SOMX_KYKCSL,
    wholesale: run('NT_SOMXWLIDCHANGE', { KJDWID, WLIDLIST: WLID })[0][0].SOMX_KYKCSL,
    quotation: run('DLG_SELTCWL_RUN', { WLID })[0].SL,
    purchase: run('PO_PLCGSQ_SELWL', { KJDWID, WLID })[0].KYKCSL,
    delivery: run('SD_FCSOTH_SELWL', { CKID, WLID })[0].YFSL,
  }).toEqual({ order: KYKCSL, newLine: KYKCSL, wholesale: KYKCSL, quotation: KYKCSL, purchase: KYKCSL, delivery: KYKCSL })
})
