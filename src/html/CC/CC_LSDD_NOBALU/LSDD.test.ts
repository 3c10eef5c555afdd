/*
 * Drives the editor, view and list of this folder through a simulated client, and checks what the
 * user is told, what is sent and what the server's rows then hold. Logging in gives a server with
 * its own tables. A reply replaced by answer must be in place before the step that asks for it, so
 * several tests replace the parameters before the page opens. The customer tests follow one rule:
 * what a customer brought may be replaced or taken back, what the user entered may not.
 */
import { expect, test } from 'vitest'
import { answer, answered, childOf, choose, logIn, pick, refused, sentTo, toasts, top, visit } from '@/testing/client'
import { addMaterial } from '@/testing/orders'
import { askReply, con } from '@/logic/ask'
import { newReceipt } from '@/logic/CC/CC_LSDD_NOBALU/lsddedit'

const folder = 'html/CC/CC_LSDD_NOBALU'
/**
 * The row is the server's own, not a copy: a test that changes it changes what the pages read
 * next, and status changes made by the server show in it.
 */
const orderOf = (server: ReturnType<typeof logIn>, name: string) =>
  server.table('SO').find((row) => row.SO_LX === 'S' && row.U_SO_KHMC === name)!
/**
 * Has no phone, address, region or lines, so whether it can be saved depends on the parameters
 * alone.
 */
const bare = { SO_KJDWID: '01', XQRQ: '2026-03-05', U_SO_KHMC: '贺兰', U_SO_YWLX: 'JZ01' }
const editorWith = (head: object) => visit(`${folder}/lsddedit`, { TYPE: 'EDIT', SO: answered({ SO: [{ ...bare, ...head }] }) })

// Only the difference is proposed: 100.1 due less 50.03 received is 50.07. The receipt without an
// amount counts as zero instead of spoiling the sum.
test('a new receipt proposes what is still open', () => {
  expect(
    newReceipt(
      [{ XH: '1', XSJE: '100.1' }],
      [
        { XH: '1', SKJE: '50.03' },
        { XH: '2', SKJE: '' },
      ],
    ).SKJE,
  ).toBe('50.07')
})

// Each letter of OQ00000748 lifts one demand: the first the phone, the second the address, the
// third the region. The checks run in that order and stop at the first failure, so 'N' gets past
// the phone and ends at the address. OQ00000845 set to 'N' makes lines compulsory. The last row
// lifts all three and empties the business type in the head instead.
test.each<[values: object, message: string, head?: object]>([
  [{}, '客户电话不允许为空！'],
  [{ OQ00000748: 'N' }, '客户地址不允许为空！'],
  [{ OQ00000748: 'NN' }, '客户地区不允许为空！'],
  [{ OQ00000748: 'NNN', OQ00000845: 'N' }, '明细不允许为空！'],
  [{ OQ00000748: 'NNN' }, '业务类型不允许为空！', { U_SO_YWLX: '' }],
])('under %o a bare order is told %s', async (values, message, head = {}) => {
  logIn('BOSS')
  answer('PUB_ROLECSBYID', answered(values))
  await (await editorWith(head)).tap('保存')
  expect(toasts()).toEqual([message])
})

test('a save asks again for the parameters that say what is required', async () => {
  logIn('BOSS')
  // Refused while the editor opens and answered only before the save. The order lacks phone,
  // address and region, so it can be sent only if 'NNN' is fetched by the save itself.
  answer('PUB_ROLECSBYID', refused('忙'))
  const types = answered({ U_YWLXWH_ID: 'JZ01' }, { U_YWLXWH_ID: 'JZ02' })
  // A handler that returns undefined leaves the request to the simulated server, so only this one
  // table is replaced.
  answer('SYS_DOOPENDATA', ({ TABLENAME }) => (TABLENAME === 'U_YWLXWH' ? types : undefined))
  const editor = await editorWith({})
  answer('PUB_ROLECSBYID', answered({ OQ00000748: 'NNN' }))
  await editor.tap('保存')
  // Empty line tables travel as empty strings, not as '[]'.
  expect(sentTo('CC_LSDD_NOBALU_SAVE')).toMatchObject([{ SOMX: '', SOSKMX: '', BDO: { YWLX: 'JZ01' } }])
})

test('a region that was chosen before the customer stays, and so does what is entered before he is chosen again', async () => {
  logIn('BOSS')
  const editor = await visit(`${folder}/lsddedit`)
  // Brings an address but no region, so the region on the screen can only be the one picked
  // before.
  const customer = { ID: 'KH10001', MSG: '王芳', KHID: 'KH10001', KHMC: '王芳', KHDZ: '天钥桥路188弄', MOBILE: '138' }
  const shown = () => ['KHID', 'KHDQ', 'KHXXDZ'].map((name) => editor.value(name))
  await pick(editor, 'KHDQ', { ID: '3101', MSG: '徐汇区' })
  await pick(editor, 'KHID', customer)
  expect(shown()).toEqual(['KH10001', '徐汇区', '天钥桥路188弄'])
  // The same customer with the same address doesn't overwrite typed text. Once the field is
  // emptied, his address fills it again.
  await editor.type('KHXXDZ', '送到后门')
  await pick(editor, 'KHID', customer)
  expect(shown()).toEqual(['KH10001', '徐汇区', '送到后门'])
  await editor.type('KHXXDZ', '')
  await pick(editor, 'KHID', customer)
  expect(shown()).toEqual(['KH10001', '徐汇区', '天钥桥路188弄'])
  // A changed address in the customer's record does replace the one that came from him.
  await pick(editor, 'KHID', { ...customer, KHDZ: '虹桥路1号' })
  expect(shown()).toEqual(['KH10001', '徐汇区', '虹桥路1号'])
  // Another customer drops the region too, since it described the former one.
  await pick(editor, 'KHID', { ...customer, ID: 'KH10002', KHID: 'KH10002' })
  expect(shown()).toEqual(['KH10002', '请选择', '天钥桥路188弄'])
})

test('the customer of a stored order, chosen again, leaves the phone that has been entered', async () => {
  logIn('BOSS')
  const editor = await editorWith({ SO_KHID: 'KH10001', SO_KHXXDZ: '天钥桥路188弄' })
  await editor.type('KHDH', '139')
  // The number is the stored order's own customer, so this is no change of customer and 138 must
  // not replace 139.
  await pick(editor, 'KHID', { ID: 'KH10001', KHID: 'KH10001', KHDZ: '天钥桥路188弄', MOBILE: '138' })
  expect(editor.value('KHDH')).toBe('139')
})

test("a customer of another company doesn't bring its department into the order", async () => {
  logIn('SALES')
  const editor = await visit(`${folder}/lsddedit`)
  // Read before any customer is picked, as it is what customers of company 02 must leave or
  // restore. The third pick shows that the department brought by the second customer goes away
  // again.
  const own = editor.value('BMID')
  const departments: string[] = []
  for (const [KJDWID, BMID, BMMC] of [
    ['02', '2001', '陆家嘴门店'],
    ['01', '100102', '长宁门店'],
    ['02', '2001', '陆家嘴门店'],
  ]) {
    await pick(editor, 'KHID', { ID: `KH${KJDWID}`, KHID: `KH${KJDWID}`, KJDWID, BMID, BMMC })
    departments.push(editor.value('BMID'))
  }
  expect(departments).toEqual([own, '长宁门店', own])
})

test('once its customer is taken off again, an order is back with whoever sells it, unless another was chosen since', async () => {
  logIn('MANAGER')
  const editor = await visit(`${folder}/lsddedit`)
  const seller = () => ['BMID', 'TXYID'].map((name) => editor.value(name))
  const own = seller()
  const take = (KHID: string) => pick(editor, 'KHID', { ID: KHID, KHID, BMID: '100101', BMMC: '徐汇门店', TXYID: 'SALES', TXY: '张伟' })
  await take('KH10001')
  // Two customers in a row: what comes back on clearing must be the seller from before the first
  // one, not what the first one brought.
  await take('KH10002')
  expect(seller()).toEqual(['徐汇门店', '张伟'])
  await editor.tapOn('[aria-label=清空客户编码]')
  expect(seller()).toEqual(own)

  await take('KH10001')
  // Chosen by hand after the customer, so clearing him gives back the department but leaves this
  // salesman.
  await pick(editor, 'TXYID', { ID: 'WUB', MSG: '吴斌' })
  await editor.tapOn('[aria-label=清空客户编码]')
  expect(seller()).toEqual([own[0], '吴斌'])
})

test("an order that has moved to another company has no department once that company's customer is taken off again", async () => {
  logIn('BOSS')
  const editor = await visit(`${folder}/lsddedit`)
  const take = (KHID: string, BMID: string) => pick(editor, 'KHID', { ID: KHID, KHID, BMID, BMMC: BMID, TXYID: 'SALES', TXY: '张伟' })
  await take('KH10001', '')
  // The order changes company between the two customers. Clearing the second must bring back
  // neither his department nor one from before the move, which leaves the placeholder.
  await pick(editor, 'KJDWID', { ID: '02', MSG: '浦东' })
  await take('KH20001', '2001')
  await editor.tapOn('[aria-label=清空客户编码]')
  expect(editor.value('BMID')).toBe('请选择')
})

test("another customer of a stored order, taken off again, leaves it with the order's own seller", async () => {
  logIn('BOSS')
  // The order is opened by one user but sold by another; clearing has to return to the stored
  // seller, not to whoever is logged in.
  const editor = await editorWith({ SO_KHID: 'KH10001', SO_TXYID: 'SALES', SO_TXY: '张伟' })
  await pick(editor, 'KHID', { ID: 'KH2', KHID: 'KH2', BMID: '', TXYID: 'WUB', TXY: '吴斌' })
  await editor.tapOn('[aria-label=清空客户编码]')
  expect(editor.value('TXYID')).toBe('张伟')
})

test('an edit adds a line and a receipt over the rest; the order is then audited and no longer deleted', async () => {
  const order = orderOf(logIn('BOSS'), '贺兰')
  // Beside its deposit of 2000, a receipt of its own has paid 500.
  order.SO_YDKJE = '2500.00'
  const view = await visit(`${folder}/lsddview`, { ID: order.SO_SOID })
  await view.run('编辑')
  const editor = await top()
  await addMaterial(editor)
  expect(sentTo('SO_SO_SELWL')).toMatchObject([{ SOID: '', KJDWID: '01', BMID: '', YWLX: '', ISQYTC: 'Y' }])
  await editor.tap('收款明细')
  // Removes the deposit's receipt, so the receipt added next finds the whole total open and
  // proposes it.
  await editor.tapOn('[aria-label=删除]')
  ;[...editor.element.querySelectorAll<HTMLElement>('[aria-label=添加明细]')].at(-1)!.click()
  await top()
  await pick(editor, 'JSFS', { ID: '04', MSG: '微信支付' })
  await editor.tap('保存')

  const [, { SO, SOSKMX }] = (await askReply('CC_LSDD_NOBALU_VIEW', con({ ID: order.SO_SOID })))!
  // The new receipt is numbered 2 although number 1 is gone: numbers aren't reused.
  expect(SOSKMX).toMatchObject([{ SOSKMX_SKXH: '2', XSSKLX_SKLXMC: '微信支付', SOSKMX_SKJE: SO[0].SO_ZJE }])
  // Of the 2500 paid, 2000 went with the deleted receipt and 500 stays, so the paid sum is the new
  // total plus 500.
  expect(SO[0].SO_YDKJE).toBe((Number(SO[0].SO_ZJE) + 500).toFixed(2))
  // A colleague edits it while it is open here.
  order.SO_BZ = '改送仓库'
  // The view still shows the content from before the colleague's change, so the audit is refused
  // and the status stays I. The second try needs no step in between.
  await view.run('审核')
  expect([toasts()[0], order.SO_ZT]).toEqual(['单据内容已改变，请核对后再操作！', 'I'])
  await view.run('审核')
  expect(toasts()).toEqual(['审核成功！'])
  await view.run('删除')
  await choose('删除')
  // The request goes out, but the audited order survives it, as cancelling the audit afterwards
  // still finds it.
  expect(sentTo('CC_LSDD_NOBALU_DEL')).toEqual([{ BDO: { SOID: order.SO_SOID } }])
  await view.run('取消审核')
  expect(order.SO_ZT).toBe('I')
})

test("a branch's order has no audit, and is deleted through its instance", async () => {
  const order = orderOf(logIn('TANGL'), '毛建新')
  const view = await visit(`${folder}/lsddview`, { ID: order.SO_SOID })
  await view.tap('操作')
  expect(view.find('.menu').textContent).toBe('编辑删除')
  await view.tap('删除')
  await choose('删除')
  // The instance number travels with the deletion; here it has to equal the one in the order's
  // row.
  expect([sentTo('CC_LSDD_NOBALU_DEL')[0].WFINST, toasts()[0]]).toEqual([order.SO_WFINST, '删除成功!'])
})

test('a list whose parameters the server won’t tell can be queried', async () => {
  logIn('BOSS')
  answer('PUB_ROLECSBYID', refused('没有权限'))
  const list = childOf(await visit(`${folder}/lsddlist`))
  // Without the parameters the list asks for nothing on its own; the user's query must work all
  // the same.
  expect(sentTo('CC_LSDD_NOBALU_RUN')).toEqual([])
  await list.tapOn('.panel .main')
  expect(list.element.querySelector('.card')).toBeTruthy()
})

// With 'A,W' the first load asks for W and the query from the panel for A. With OQ00000750 at 'N'
// both go out without a scope.
test.each([
  [{ OQ00000750: 'Y', OQ00000695: 'A,W' }, ['W', 'A']],
  [{ OQ00000750: 'N' }, ['', '']],
])('under %o the first load and a query ask for the scopes %j', async (values, scopes) => {
  logIn('BOSS')
  answer('PUB_ROLECSBYID', answered(values))
  const list = childOf(await visit(`${folder}/lsddlist`))
  await list.tap('查询')
  await list.tapOn('.panel .main')
  expect(sentTo('CC_LSDD_NOBALU_RUN').map(({ SWLX }) => SWLX)).toEqual(scopes)
})
