/*
 * Follows a distribution order through its pages: entry, the line editor with its price
 * arithmetic, the view with discount, confirmation and amount allocation, workflow, and deletion
 * from the list. Requests are inspected as they were sent, while the rows of the simulated server
 * show what really took effect. Several tests hold on to such a row and read it again after an
 * action, so they rely on it being changed in place.
 */
import { expect, test } from 'vitest'
import {
  answer,
  answered,
  childOf,
  choose,
  lastSentTo,
  logIn,
  pick,
  refused,
  sentTo,
  toasts,
  top,
  typeAnswer,
  visit,
} from '@/testing/client'
import { addMaterial } from '@/testing/orders'
import { askReply, con } from '@/logic/ask'
import { amountOf } from '@/logic/lines'
import { daysFromToday, today } from '@/logic/values'

const editor = 'html/SO/SO_PFSO/pfsoedit'
/**
 * SO_WFINST '0' marks an order outside a workflow. The brackets compare that test with inWorkflow,
 * so the default finds an order that is not in one. The closing ! assumes the server's data hold a
 * match; without one the callers fail on undefined.
 */
const openOrder = (server: ReturnType<typeof logIn>, inWorkflow = false) =>
  server.table('SO').find((row) => row.SO_LX === 'P' && row.SO_ZT === 'I' && (row.SO_WFINST !== '0') === inWorkflow)!

test('a new order takes its customer over, is priced, and survives a refused save', async () => {
  const server = logIn('MANAGER')
  const page = await visit(editor, { KHID: 'KH20001', ZWTU053: 'Y' })
  await page.type('BZ', ' "急"\\ ')
  await addMaterial(page)
  expect(sentTo('NT_SOMXWLIDCHANGE')[0]).toMatchObject({
    SOID: '',
    KJDWID: '01',
    KHID: 'KH20001',
    KHDQ: '320502',
    BMID: '1006',
    YWLX: 'FX01',
  })

  // The function runs for each request, and the current one is already counted: the first save
  // sees length 1 and is refused, the second gets undefined and so the server's usual answer.
  answer('SO_PFSO_SAVE', () => (sentTo('SO_PFSO_SAVE').length === 1 ? refused('稍后再试') : undefined))
  await page.tap('保存')
  expect(toasts()).toEqual(['稍后再试'])
  await page.tap('保存')
  expect(toasts()).toEqual(['保存成功！'])
  const { TYPE, BDO, SOMX } = sentTo('SO_PFSO_SAVE')[1]
  // Joining the keys checks their order and that none is added, which toMatchObject would let
  // pass.
  expect(Object.keys(BDO).join(' ')).toBe(
    'SOID KHID KHDZ LXR KHDH BMID CKID TXYID TXY DDRQ XQRQ YWLX XTXX PPID AZDZ BBXMBM BBXMMC BBXMDZ BZ',
  )
  // The blanks typed around the remark are gone, but its quotes and backslash must come through
  // unharmed.
  expect({ TYPE, ...BDO }).toMatchObject({ TYPE: 'ADD', TXYID: 'LINF', TXY: '林峰', DDRQ: today(), XQRQ: daysFromToday(30), BZ: '"急"\\' })
  const [line] = JSON.parse(SOMX)
  // Comparing with the line's own WLID and JG leaves the prices of the test data open, yet still
  // demands that JE equals JG, as it must for a quantity of 1. The first line is numbered 2.
  expect(line).toEqual({ WLID: line.WLID, XQSL: '1', JG: line.JG, JE: line.JG, SOXH: '2', ZK: '100' })
  expect(page.window.closed).toBe(true)
  expect(server.table('SO')[0]).toMatchObject({ SO_LX: 'P', SO_KHID: 'KH20001', SO_WFINST: '0' })
})

test('what is entered stays when the customer is chosen again, and goes with another one', async () => {
  logIn('MANAGER')
  const page = await visit(editor, { KHID: 'KH20001', ZWTU053: 'Y' })
  const shown = () => ['KHDZ', 'KHDH', 'BMID'].map((name) => page.value(name))
  // One field is overwritten and one emptied, to tell the two cases apart: choosing the same
  // customer again keeps the typed address but fills the empty telephone.
  await page.fill({ KHDZ: '工地后门', KHDH: '' })
  await pick(page, 'BMID', { ID: '1002', MSG: '工程销售部' })
  await pick(page, 'KHID', { ID: 'KH20001', MSG: '昆山舒适家暖通经营部' })
  expect(shown()).toEqual(['工地后门', '13776120458', '工程销售部'])
  await pick(page, 'KHID', { ID: 'KH20005', MSG: '宁波甬暖工程有限公司' })
  expect(shown()).toEqual(['宁波市鄞县大道1357号', expect.not.stringContaining('13776120458'), '分销部'])
})

// The rows go through the checks in turn. ZWTX107 shows that the position of the letters counts:
// NY demands the main brand, YN lets the order pass. No material is added, so the last row also
// saves an order without lines.
test.each([
  ['', {}, '客户编码不允许为空！'],
  ['KH20001', { ZWTX059: 'Y' }, '系统名称不允许为空！'],
  ['KH20001', { ZWTX107: 'NY' }, '主品牌不允许为空！'],
  ['KH20001', { ZWTX107: 'YN' }, '保存成功！'],
])('customer "%s" under %o is told %s', async (KHID, values, message) => {
  logIn('MANAGER')
  answer('PUB_ROLECSBYID', answered(values))
  await (await visit(editor, { KHID })).tap('保存')
  expect(toasts()[0]).toBe(message)
  expect(sentTo('SO_PFSO_SAVE').length).toBe(message === '保存成功！' ? 1 : 0)
})

/**
 * The line starts at 3 times 200, which is 600.00. JGBJG is the suggested price that the discount
 * is measured against; passing another XSSL leaves XSJE at 600.00.
 */
const lineEditor = (JGBJG: string, XSSL = '3') =>
  visit('html/SO/SO_PFSO/pfsoedit_wl', {
    sWLXX: JSON.stringify([{ XH: '2', WLID: 'A', XSSL, XSJG: '200', XSJE: '600.00', ZK: '100', JGBJG }]),
  })

// Typing 150 against 200 gives 75 percent, and 85 percent gives 170 and 510.00. An amount of 100
// for 3 gives 33.3333, and the discount comes from that rounded price: 16.666650, not 16.666667.
// Quantity 0 gives price 0 instead of a division by zero. Without a usable suggested price, price
// and discount leave each other alone.
test.each([
  ['200', '3', 'XSJG', '150', ['150', '450.00', '75.000000']],
  ['200', '3', 'ZK', '85', ['170.0000', '510.00', '85']],
  ['200', '3', 'XSJE', '100', ['33.3333', '100', '16.666650']],
  ['200', '0', 'XSJE', '100', ['0.0000', '100', '0.000000']],
  ['0.00', '3', 'ZK', '85', ['200', '600.00', '85']],
  ['', '3', 'XSJG', '150', ['150', '450.00', '100']],
])('suggested price "%s", quantity %s: typing %s %s gives %j', async (JGBJG, quantity, field, typed, expected) => {
  logIn()
  const page = await lineEditor(JGBJG, quantity)
  await page.type(field, typed)
  expect(['XSJG', 'XSJE', 'ZK'].map((name) => page.value(name))).toEqual(expected)
})

test('a locked price still follows the discount; without the parameter no line is offered', async () => {
  logIn()
  answer('PUB_ROLECSBYID', answered({ XSS019: 'N' }))
  // A suggested price of 0 locks nothing, even though XSS019 is N.
  expect((await lineEditor('0')).element.querySelectorAll('.locked').length).toBe(0)
  logIn()
  answer('PUB_ROLECSBYID', answered({ XSS019: 'N' }))
  const page = await lineEditor('200')
  expect([...page.element.querySelectorAll<HTMLElement>('.locked')].map(({ dataset }) => dataset.field)).toEqual(['XSJG', 'XSJE'])
  await page.type('ZK', '50')
  // Half of 200 is 100, times 3 pieces: the locked fields are closed to typing, not to the
  // discount.
  expect(page.value('XSJE')).toBe('300.00')
  logIn()
  answer('PUB_ROLECSBYID', refused('不允许'))
  expect((await lineEditor('200')).text).not.toContain('物料编码')
})

test('the view gives a discount, confirms and takes the confirmation back; the server refuses what is unsound', async () => {
  const server = logIn('MANAGER')
  const order = openOrder(server)
  const view = await visit('html/SO/SO_PFSO/pfsoview', { sSOID: order.SO_SOID })
  expect(view.window.workflow.value).toBeFalsy()
  await view.run('折扣')
  await typeAnswer('八折')
  expect(toasts()[0]).toContain('折扣必须是')
  await view.run('折扣')
  await typeAnswer('80')
  // The server is asked directly, so the check does not rest on what the view shows. The set folds
  // the lines together and equals {80} only if every line took the discount.
  const [, head] = (await askReply('SO_PFSO_VIEW', con({ SOID: order.SO_SOID })))!
  expect(new Set(JSON.parse(head.SOMX).map(({ SOMX_ZK }: any) => SOMX_ZK))).toEqual(new Set(['80']))
  expect(view.text).toContain(head.SO_ZJE)

  // A colleague edits it while it is open here.
  order.SO_BZ = '改送仓库'
  await view.run('确认')
  // The first attempt is stopped because the remark differs from what the view had loaded, and the
  // state stays I. The second goes through without the view being opened again.
  expect([toasts()[0], order.SO_ZT]).toEqual(['单据内容已改变，请核对后再操作！', 'I'])
  await view.run('确认')
  await choose('确定')
  expect(order).toMatchObject({ SO_ZT: 'F', SO_QRR: '李敏' })
  await view.run('编辑')
  // The window on top is still the view, so no editor was opened.
  expect([toasts()[0], (await top()).window]).toEqual(['订单已确认，不允许修改或删除！', view.window])
  await view.run('取消确认')
  await choose('确定')
  expect([toasts()[0], order.SO_ZT]).toEqual(['取消确认成功!', 'I'])
})

test('an allocated amount stands until its line is edited', async () => {
  const server = logIn('MANAGER')
  const { SO_SOID } = openOrder(server)
  const lines = server.table('SOMX').filter(({ SOMX_SOID }) => SOMX_SOID === SO_SOID)
  // With 950 pieces, one step of 0.0001 in the price moves the amount by 0.095. A price of four
  // decimals therefore cannot reproduce every allocated cent, and recomputing the amount from it
  // would show.
  for (const line of lines) line.SOMX_XQSL = '950'
  const view = await visit('html/SO/SO_PFSO/pfsoview', { sSOID: SO_SOID })
  const allocation = await view.run('报价金额分摊')
  await allocation.type('JE', '178705.37')
  await allocation.tap('确定')
  const editor = await view.run('编辑')
  // The refusal keeps the editor open and the order unchanged, so saved() can be called twice and
  // compared with the same amounts.
  answer('SO_PFSO_SAVE', refused('稍后再试'))
  async function saved() {
    await editor.tap('保存')
    return JSON.parse(lastSentTo('SO_PFSO_SAVE').SOMX).map(({ JE }: any) => JE)
  }
  const allocated = lines.map(({ SOMX_JE }) => SOMX_JE)
  expect(await saved()).toEqual(allocated)
  await editor.tap('订单明细')
  await editor.tapOn('.card')
  const line = await top()
  await line.type('XSSL', '1000')
  await line.tap('确定')
  // Only the edited first line is computed anew from quantity and price; the others keep their
  // allocated amounts to the cent.
  expect(await saved()).toEqual([amountOf(1000, lines[0].SOMX_JG), ...allocated.slice(1)])
})

test('an order in its workflow is found by its instance, and is neither edited nor confirmed past it', async () => {
  const order = openOrder(logIn('BOSS'), true)
  // No sSOID is passed: the instance alone has to lead to the order.
  const view = await visit('html/SO/SO_PFSO/pfsoview', { WFID: 'ZWT_PFSO', WFINST: order.SO_WFINST })
  expect(view.text).toContain(order.SO_SOID)
  await view.run('编辑')
  expect(toasts()).toEqual(['没有编辑权限！'])
  await view.run('确认')
  await choose('确定')
  expect([toasts()[0], order.SO_ZT]).toEqual(['该订单须经审批确认！', 'I'])
})

test('a deleted order leaves the list, which keeps its conditions', async () => {
  logIn('MANAGER')
  const list = childOf(await visit('html/SO/SO_PFSO/pfsolist'))
  const [number] = /PF\d+/.exec(list.text)!
  await list.tapOn('.card')
  await (await top()).run('删除')
  await choose('删除')
  expect(list.text).not.toContain(number)
  // Arrays must match in length, so there are exactly two queries, one on opening and one after
  // the deletion, both with the same conditions and page.
  expect(sentTo('SO_PFSO_RUN')).toMatchObject(Array(2).fill({ SWLX: 'W', ZT: 'I,F', PAGEINDEX: '1', PAGESIZE: '10' }))
})
