/*
 * Checks the cart, the catalogue pages that show its contents and the form that orders it, with
 * refused, lost and late replies. Lines are put into the cart either by a direct request or by
 * tapping through the pages. Replacing answer makes the server refuse; replacing network.send
 * loses a reply, whether or not the server has acted. The ordering tests hold one rule: however
 * often the user saves, one order is stored and it is submitted.
 */
import { expect, test } from 'vitest'
import { shownDialogs } from '@/platform/dialogs'
import { network } from '@/platform/http'
import { stack } from '@/platform/windows'
import { ask, pack } from '@/logic/ask'
import { openTable } from '@/logic/choices'
import { answer, answered, choose, logIn, pick, refused, sentTo, toasts, top, visit } from '@/testing/client'
import { taskOf } from '../../../../server/workflow'

/**
 * Goes past the pages, so an open page doesn't know of the change until it reads the cart again.
 * The request still counts among those sent.
 */
const put = (WLID: string, CHANGENUM: string) => ask('CC_SFLI_SAVE', pack({ ID: '', WLID, OPERATION: 'ADD', CHANGENUM }, 'bdo'))

// A typed quantity is sent as the difference: 2 to 5 is PLUS 3, and 5.3 to 2 is MINUS 3.3. The
// amounts must come out without binary remainders, so 1.1 less 1 leaves exactly 0.1. A step that
// would go below zero, as from 0.5, deletes the line, and so does an empty entry. The same number,
// a negative one or text sends nothing.
test.each<[had: string, action: string, sent: string, left: number]>([
  ['2', '增加', 'PLUS 1', 3],
  ['1.1', '减少', 'MINUS 1', 0.1],
  ['0.5', '减少', 'DEL', 0],
  ['2', '5', 'PLUS 3', 5],
  ['5.3', '2', 'MINUS 3.3', 2],
  ['4', '', 'DEL', 0],
  ['4', '4', '', 4],
  ['4', '-1', '', 4],
  ['4', '3个', '', 4],
])('a line of %s, with "%s", sends "%s"', async (had, action, sent, left) => {
  logIn('INSTALL')
  await put('QF.HC01', had)
  const cart = await visit('html/CC/CC_SFLI/fcgwc')
  if (['增加', '减少'].includes(action)) await cart.tapOn(`[aria-label=${action}]`)
  else {
    await cart.tapOn('.goods-quantity')
    shownDialogs.dialogs[0].input!.value = action
    await choose('确定')
  }
  const changes = sentTo('CC_SFLI_SAVE').map(({ BDO }) => `${BDO.OPERATION} ${BDO.CHANGENUM}`)
  // The first save is the one that filled the cart, so it is left out.
  expect([...changes.slice(1), ...sentTo('CC_SFLI_DEL').map(() => 'DEL')].join()).toBe(sent)
  expect(cart.text).toContain(`共选择${left}件`)
})

test('the catalogue marks what the cart holds, and takes a refused change back', async () => {
  logIn('INSTALL')
  await put('PE.HN01', '4')
  await put('QF.HC01', '2')
  // Refuses only the queries whose condition contains "X"; the others still reach the server.
  answer('SYS_DOOPENDATA', ({ WHERE }) => (WHERE.includes('"X"') ? refused('未查询到数据！') : undefined))
  const shop = await visit('html/CC/CC_SFLI/sfliedit')
  // Set after the cart has been filled, or those saves would be refused as well.
  answer('CC_SFLI_SAVE', refused('库存不足'))
  await shop.tapOn('[aria-label=增加]')
  // The tapped goods return to 4, and the total stays at 4 + 2.
  expect([toasts(), shop.find('.goods-quantity').textContent!.trim()]).toEqual([['库存不足'], '4'])
  expect(shop.text).toContain('购物车(6)')
})

test.each([
  ['fcgwc', ['共选择3件', '共选择4件']],
  ['wlxx', ['购物车(3)', '购物车(4)']],
])('after a lost answer %s shows what would be ordered, and the next change needs no question', async (name, counts) => {
  logIn('INSTALL')
  await put('QF.HC01', '2')
  const cart = await visit(`html/CC/CC_SFLI/${name}`, { APPFCFLID: '301020' })
  const deliver = network.send
  // Works once: it restores the real sender first, then lets the server carry the request out and
  // loses the reply. The page can't know that the line grew, yet it must show 3 and go on to 4
  // with the next tap.
  network.send = async (...request) => {
    network.send = deliver
    await deliver(...request)
    throw new Error('lost')
  }
  for (const count of counts) {
    await cart.tapOn('[aria-label=增加]')
    expect(cart.text).toContain(count)
  }
})

test('each line of a material is its own', async () => {
  logIn('INSTALL')
  // Two lines share one material, so a page that looked lines up by material would mix them.
  const lines = Object.entries({ L1: '5', L2: '1' }).map(([FCGWC_ID, FCGWC_SL]) => ({
    FCGWC_ID,
    FCGWC_SL,
    FCGWC_WLID: 'W1',
    WL_WLID: 'W1',
  }))
  answer('CC_SFLI_RUN', answered(...lines))
  answer('CC_SFLI_DEL', answered())
  const cart = await visit('html/CC/CC_SFLI/fcgwc')
  expect([cart.texts('.goods-quantity'), cart.text.includes('共选择6件')]).toEqual([['5', '1'], true])
  // Hits the second line. Its 1 less 1 is nothing, so L2 is deleted and the 5 of L1 stays.
  await cart.tapOn('.goods + .goods [aria-label=减少]')
  expect([cart.texts('.goods-quantity'), sentTo('CC_SFLI_DEL')]).toEqual([['5'], [{ BDO: { ID: 'L2' } }]])
})

// The server words an empty cart as a refusal, so that text is swallowed. Other reasons are shown,
// though the count is 0 in both cases.
test.each([
  ['未查询到数据！', []],
  ['登录已失效', ['登录已失效']],
])('a catalogue that can\'t read the cart since "%s" says %j', async (text, said) => {
  logIn('INSTALL')
  answer('SYS_DOOPENDATA', ({ TABLENAME }) => (TABLENAME === 'FCGWC' ? refused(text) : undefined))
  const product = await visit('html/CC/CC_SFLI/wlxx', { APPFCFLID: '301020' })
  expect([product.text.includes('购物车(0)'), toasts()]).toEqual([true, said])
})

test('a cart that the server refuses to show is not called empty', async () => {
  logIn('INSTALL')
  answer('CC_SFLI_RUN', refused('稍后再试'))
  expect((await visit('html/CC/CC_SFLI/fcgwc')).text).toContain('稍后再试')
})

test('a pulled product page reads the cart anew', async () => {
  logIn('INSTALL')
  const product = await visit('html/CC/CC_SFLI/wlxx', { APPFCFLID: '301020' })
  await put('QF.HC01', '2')
  await product.pullDown()
  expect(product.text).toContain('购物车(2)')
})

test('goods that go into the cart make the catalogue read no page twice', async () => {
  logIn('INSTALL')
  // Full pages of ten, so that there is a further page to pull.
  const goods = (page: number) => Array.from({ length: 10 }, (_, place) => ({ WL_WLID: `M${page}-${place}`, WL_MC: '球阀' }))
  answer('CC_SFLI_WL', ({ PAGEINDEX }) => answered(...goods(PAGEINDEX)))
  answer('CC_SFLI_SAVE', answered())
  const product = await visit('html/CC/CC_SFLI/wlxx', { APPFCFLID: '301020' })
  for (let pulls = 0; pulls < 2; pulls++) {
    await product.tapOn('[aria-label=加入购物车]')
    await product.pullUp()
  }
  // Adding goods between the pulls must neither restart the paging nor repeat a page.
  expect(sentTo('CC_SFLI_WL').map(({ PAGEINDEX }) => PAGEINDEX)).toEqual(['1', '2', '3'])
})

test.each(['wlxx', 'sfliedit'])('whoever returns to %s from the cart finds what it holds, at the place where he was', async (name) => {
  const server = logIn('INSTALL')
  // Twenty-five materials give more than two pages of ten, so the twenty shown after one pull
  // aren't simply the whole category.
  for (const material of server.table('WL').slice(0, 25)) material.WL_APPFCFLID = '1010'
  const page = await visit(`html/CC/CC_SFLI/${name}`, { APPFCFLID: '1010' })
  await page.pullUp()
  const shown = page.texts('.goods h2')
  await page.tap('购物车')
  // Changed while the cart lies on top, so the 7 can only appear if the page reads the cart on
  // return.
  await put(server.table('WL')[0].WL_WLID, '7')
  await (await top()).back()
  expect(page.texts('.goods h2')).toEqual(shown)
  expect([shown.length, page.texts('.goods-quantity')]).toEqual([20, ['7']])
})

/**
 * Goes the user's way through catalogue, product and cart, so that those windows lie under the
 * form and their closing can be checked. The catalogue is handed back too, as the place where a
 * finished order must end.
 */
async function orderForm() {
  const shop = await visit('html/CC/CC_SFLI/sfliedit')
  await shop.tap('水路辅材')
  await shop.tap('黄铜球阀')
  const product = await top()
  await product.tapOn('[aria-label=加入购物车]')
  await product.tap('购物车(1)')
  await (await top()).tap('下单')
  const form = await top()
  await pick(form, 'SOID', { ID: 'XS260015' })
  return { shop, form }
}

test.each(['SYS_DOOPENDATA', 'WF_WFHANDLERINIT', 'WF_QRWFHANDLER'])(
  'a cart is ordered once though %s is refused at first',
  async (operation) => {
    const app = logIn('INSTALL')
    const { shop, form } = await orderForm()
    answer(operation, refused('稍后再试'))
    await form.tap('保存')
    expect(toasts()[0]).toContain('稍后再试')
    // Returning undefined lifts the refusal, and the server answers again.
    answer(operation, () => undefined)
    await form.tap('保存')

    expect(toasts()).toEqual(['下单成功！'])
    // One order request over both saves: the second goes on from where the first stopped.
    expect(sentTo('CC_SFLI_FCSOTH')).toHaveLength(1)
    expect(taskOf(app, app.table('SOTH')[0].SOTH_WFINST).awaiters).toEqual(['STORE', 'WUB'])
    // Form, cart and product are closed; only the catalogue is left.
    expect(stack).toEqual([shop.window])
    expect(shop.text).toContain('购物车(0)')
  },
)

// The client sees the same failure whether the server has acted or not, so both cases run for
// storing and for submitting.
test.each([
  ['CC_SFLI_FCSOTH', true],
  ['CC_SFLI_FCSOTH', false],
  ['WF_QRWFHANDLER', true],
  ['WF_QRWFHANDLER', false],
])('a cart is ordered and submitted once though %s gets no answer (carried out: %s)', async (operation, arrives) => {
  const app = logIn('INSTALL')
  const { shop, form } = await orderForm()
  const before = app.table('SOTH').length
  const deliver = network.send
  network.send = async (request) => {
    // Other operations pass untouched; the first request of the chosen one is lost, and the sender
    // is restored before that.
    if (request.body.get('APINAME') !== operation) return deliver(request)
    network.send = deliver
    if (arrives) await deliver(request)
    throw new Error('lost')
  }
  await form.tap('保存')
  // The form says that saving continues and locks its fields, so what is sent again can't differ
  // from what may already be stored.
  expect([form.text.includes('点击“保存”继续提交'), form.find('[data-field=BZ]').className]).toEqual([
    true,
    expect.stringContaining('locked'),
  ])
  await form.tap('保存')
  // One order more than before, whether the lost request was carried out or not.
  expect(app.table('SOTH')).toHaveLength(before + 1)
  expect(taskOf(app, app.table('SOTH')[0].SOTH_WFINST).awaiters).toEqual(['STORE', 'WUB'])
  expect(stack).toEqual([shop.window])
})

test('an order that a slow server has stored only while it was sent again is submitted by the next save', async () => {
  const app = logIn('INSTALL')
  const { shop, form } = await orderForm()
  const deliver = network.send
  let first: Parameters<typeof deliver>[0] | undefined
  // The first order request is held back and reported as lost. When the second comes, the held one
  // is delivered just before it, so the server gets both in a row. Of the three taps the first is
  // lost, the second brings this about and the third submits.
  network.send = async (request) => {
    if (request.body.get('APINAME') !== 'CC_SFLI_FCSOTH') return deliver(request)
    if (!first) {
      first = request
      throw new Error('lost')
    }
    network.send = deliver
    await deliver(first)
    return deliver(request)
  }
  for (let taps = 0; taps < 3; taps++) await form.tap('保存')
  expect(taskOf(app, app.table('SOTH')[0].SOTH_WFINST).awaiters).toEqual(['STORE', 'WUB'])
  expect(stack).toEqual([shop.window])
})

test('an order whose presets are refused can be filled in by hand, and late ones name nothing of another company', async () => {
  logIn('INSTALL')
  answer('CC_SFLI_FCSOTHADD', refused('没有默认仓库！'))
  const { form } = await orderForm()
  await pick(form, 'KJDWID', { ID: '02', MSG: '浦东分公司' })
  // The presets can be had again only after the company was changed, so the save fetches values
  // that belong to the former one. They must not fill department and warehouse.
  answer('CC_SFLI_FCSOTHADD', () => undefined)
  await form.tap('保存')
  expect(['BMID', 'CKID'].map((name) => form.value(name))).toEqual(['请选择', '请选择'])

  answer('CC_SFLI_FCSOTHADD', refused('没有默认仓库！'))
  const other = await visit('html/CC/CC_SFLI/addOrder')
  for (const [name, ID] of Object.entries({ KJDWID: '01', BMID: '1002', CKID: 'SH01', SOID: 'XS260015' }))
    await pick(other, name, { ID, MSG: ID })
  await other.tap('保存')
  // Counts both forms: the first sent no order, and the one filled in by hand needed no presets.
  expect(sentTo('CC_SFLI_FCSOTH')).toHaveLength(1)
})

test('leaving a stored order that was not submitted leaves no ordered cart on the screen', async () => {
  logIn('INSTALL')
  const { shop, form } = await orderForm()
  answer('WF_WFHANDLERINIT', refused('不允许'))
  await form.tap('保存')
  // Not awaited, because leaving waits for the answer that the next step gives.
  void form.back()
  await choose('退出')
  // The cart's page is skipped, since its lines are already ordered.
  expect((await top()).window).toBe(shop.window)
  expect(shop.text).toContain('购物车(0)')
})

test("the server keeps ordered lines and other installers' carts from changes and from view", async () => {
  const app = logIn('INSTALL')
  const [{ ID }] = (await put('QF.HC01', '1'))!
  // This line is the second installer's own, so it is protected for being ordered; the other one
  // is protected for being someone else's.
  const ordered = app.table('FCGWC').find(({ FCGWC_CJRID }) => FCGWC_CJRID === 'DINGQ')!.FCGWC_ID
  // Changes the user but keeps the server and its data.
  logIn('DINGQ', app)
  for (const line of [ID, ordered]) expect(await ask('CC_SFLI_DEL', pack({ ID: line }, 'bdo'))).toBeUndefined()
  expect(await openTable('FCGWC', 'FCGWC_ID', { FCGWC_CJRID: 'INSTALL' })).toEqual([])
})
