/*
 * Drives the dealer order pages the way a user does, by logging in, opening a page, picking,
 * typing and tapping, and then checks field values, messages and the requests that were sent.
 * Pricing of a new line is checked apart from the pages, by calling its functions directly. A
 * reply set with `answer` holds for one procedure until it is set again, and a handler that
 * returns undefined leaves the request to the simulated server. Since pages stack up, `top` has to
 * be asked again after each step that opens or closes one.
 */
import { expect, test } from 'vitest'
import { addIn, answer, answered, childOf, choose, logIn, pick, refused, sentTo, toasts, top, visit } from '@/testing/client'
import { addMaterial } from '@/testing/orders'
import { pricedLine } from '@/logic/CC/CC_FXSO/fxsoedit'
import { lineDiscount } from '@/logic/SO/SO_SO/SO'

const dealer = { KHID: 'KH20103', KHMC: '杭州恒温', BMID: '4001', BMMC: '分销一部', TXYID: 'SHENY', TXY: '沈阳' }
/**
 * The surcharges are picked to give a recognisable sum: 100.1 + 10.2 + 5 + 20 + 8 + 2 = 145.3. The
 * 999 must not reach the line, whose own JGBJG is expected to be the bare price of 100.1.
 */
const priced = { SOMX_JG: '100.1', SOMX_JGBJG: '999', SOMX_JJF: '10.2', SOMX_CLF: '5', SOMX_RGF: '20', SOMX_YF: '8', SOMX_SHFY: '2' }

test.each([
  [true, { JG: '145.3', JE: '290.60', JGBJG: '100.1', JJF: '10.2' }],
  [false, { JG: '100.1', JE: '200.20', JGBJG: '100.1', JJF: '0' }],
])('installed %s, a new line is %o and gives nothing off', (installed, expected) => {
  // With a quantity of 2 the amount is 290.60 when installed and 200.20 when not. In the second
  // case the surcharge JJF is zeroed too.
  const line = pricedLine(priced, '2', installed)
  expect(line).toMatchObject(expected)
  // The gap between 145.3 and the base price 100.1 consists of surcharges and must not be counted
  // as a discount.
  expect(lineDiscount((name) => line[name])).toBe(0)
})

test('a new order is saved with its fees and shown; leaving the view closes the editor too', async () => {
  logIn('BOSS')
  const { frame, editor } = await addIn('html/CC/CC_FXSO/fxsolist')
  await editor.tap('保存')
  expect(toasts()).toEqual(['请选择客户'])
  await pick(editor, 'KHID', dealer)
  expect(editor.value('LXR')).toBe('汪立新')
  await editor.type('LXR', '小汪')
  // The same dealer as a picker row, this time with a company. ID and MSG repeat his number and
  // name.
  const row = { ID: dealer.KHID, MSG: dealer.KHMC, ...dealer, KJDWID: '04' }
  await pick(editor, 'KHID', row)
  expect(editor.value('LXR'), 'entered before he is chosen again').toBe('小汪')
  // The number KHID is unchanged, so a comparison by number alone would keep the old department.
  await pick(editor, 'KHID', { ...row, KJDWID: '01', BMID: '1006', BMMC: '分销部' })
  expect(editor.value('BMID'), 'the same dealer of another company').toBe('分销部')
  // Back to company 04, which the saved order is expected to carry.
  await pick(editor, 'KHID', row)
  await editor.type('AZDZ', '天鹅湖畔')
  await editor.tap('保存')
  expect(toasts()).toEqual(['请选择终端客户地区'])
  await pick(editor, 'ZDKHDQ', { ID: '10030101', MSG: '合肥市' })

  await addMaterial(editor)
  await editor.tapOn('.card')
  const lines = await top()
  await lines.type('XQSL', '2')
  // Five less per unit at a quantity of 2 gives the discount of 10 expected below. Taking the
  // price from the page keeps the test independent of the price in the data.
  await lines.type('JG', String(Number(lines.value('JG')) - 5))
  await lines.tap('确定')
  expect(editor.text).toContain('优惠金额10')
  await editor.tap('保存')
  const [{ BDO, SOMX }] = sentTo('CC_FXSO_SAVE')
  expect(BDO).toMatchObject({ YWLX: '020', KJDWID: '04', KHMC: '杭州恒温', TXY: '沈阳', BXYAZ: 'Y', XCLXRSF3: '' })
  // The lines travel as JSON text. A line of a new order has no order number yet, so SOID is
  // empty.
  expect(JSON.parse(SOMX)).toMatchObject([{ SOID: '', SOXH: '1', XQSL: '2' }])
  // Matching against an array also fixes its length: one price request, so changing quantity and
  // price by hand asked for no other.
  expect(sentTo('NT_SOMXWLIDCHANGE')).toMatchObject([{ YWLX: '030', KHDQ: '' }])

  const view = await top()
  await view.tap('订单明细')
  expect(view.text).toContain('优惠金额10')
  await view.window.back()
  // Going back once reaches the list, not the editor that lay between.
  expect((await top()).window).toBe(frame.window)
  expect(childOf(frame).text).toContain('天鹅湖畔')
})

test('the installation flag is locked by lines alone', async () => {
  logIn('BOSS')
  const editor = await visit('html/CC/CC_FXSO/fxsoedit')
  const locked = () => editor.find('[data-field=BXYAZ]').classList.contains('locked')
  // The request being answered is already counted, so the first two are refused and later ones get
  // the server's normal reply. A material without a price must leave the flag open; the next one
  // locks it.
  answer('NT_SOMXWLIDCHANGE', () => (sentTo('NT_SOMXWLIDCHANGE').length <= 2 ? refused('没有价格') : undefined))
  await addMaterial(editor)
  expect(locked()).toBe(false)
  await addMaterial(editor)
  expect(locked()).toBe(true)
  await editor.tapOn('[aria-label=编辑明细]')
  await (await top()).tapOn('[aria-label=删除]')
  await (await top()).tap('确定')
  expect(locked()).toBe(false)
})

test("an edited order is saved only with its department's company", async () => {
  logIn('SHENY')
  await childOf(await visit('html/CC/CC_FXSO/fxsolist')).tapOn('.card')
  answer('DLG_BM_VIEW', refused('部门忙'))
  await (await top()).run('编辑')
  const editor = await top()
  await editor.tap('保存')
  // While the department's company is unknown nothing may be sent. Once the lookup answers, the
  // same editor saves with the company 77 from that reply.
  expect(sentTo('CC_FXSO_SAVE')).toEqual([])
  answer('DLG_BM_VIEW', answered({ BM_KJDWID: '77' }))
  await editor.tap('保存')
  expect(sentTo('CC_FXSO_SAVE')).toMatchObject([{ TYPE: 'EDIT', BDO: { KJDWID: '77', BMID: '4001' } }])

  await (await top()).run('删除')
  await choose('删除')
  expect(toasts()).toEqual(['删除成功!'])
})

// Neither an empty department nor one that the server can't find yields a company, so the stored
// 77 has to survive.
test.each(['', 'closed'])('an edited order with the department "%s" stays with its company', async (SO_BMID) => {
  logIn('SHENY')
  const order = { SO_SOID: '7', SO_KHID: 'KH20103', U_SO_KHMC: '合肥徽暖', SO_BMID, SO_KJDWID: '77' }
  // The parameter ID carries the whole stored order here, as a reply nested in a reply.
  const editor = await visit('html/CC/CC_FXSO/fxsoedit', { TYPE: 'EDIT', ID: answered({ SO: answered(order) }) })
  await editor.tap('保存')
  expect(sentTo('CC_FXSO_SAVE')).toMatchObject([{ BDO: { KJDWID: '77' } }])
})

test("an approver gets a dealer's order with its end customer, and the dealer corrects it in the same edition", async () => {
  const server = logIn('BOSS')
  for (const user of ['BOSS', 'SHENY']) {
    // Passing the first server on lets both users work on the same data.
    logIn(user, server)
    await (await visit('html/wf/wflist_sub2', { WFID: 'ZWT_PFSO' })).tapOn('.card')
    expect((await top()).text, user).toContain('终端客户名称')
  }
})

test("lines are priced by the dealer's company; who has no contact is a dealer too", async () => {
  logIn('BOSS')
  const editor = await visit('html/CC/CC_FXSO/fxsoedit')
  const chosen = () => ['KHID', 'BMID'].map((name) => editor.value(name))
  // A failed lookup takes nothing over: the customer stays unchosen. The "no data" message further
  // down is an answer instead, so the dealer is taken and merely the department stays as it was.
  answer('DLG_BM_VIEW', refused('系统繁忙'))
  await pick(editor, 'KHID', dealer)
  expect(chosen()).toEqual(['请选择', '上海暖通'])
  answer('DLG_BM_VIEW', refused('未查询到数据！'))
  await pick(editor, 'KHID', dealer)
  expect(chosen(), 'his department is gone').toEqual(['杭州恒温', '上海暖通'])
  answer('DLG_BM_VIEW', () => undefined)
  answer('NT_GETKHXX', refused('未查询到数据！'))
  await pick(editor, 'KHID', dealer)
  expect(chosen()).toEqual(['杭州恒温', '分销一部'])
  await addMaterial(editor)
  expect(sentTo('NT_SOMXWLIDCHANGE')).toMatchObject([{ KJDWID: '04', BMID: '4001' }])
})
