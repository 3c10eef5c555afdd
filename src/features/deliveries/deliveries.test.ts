/*
 * Runs the pages for delivery notes in a test client against an in-memory server, and compares
 * what the user sees with what was sent and what the tables then hold. Each test logs in first and
 * may alter the app's tables before it opens a page. `answer` puts another reply in place of an
 * operation's usual one, and a function that returns `undefined` lets the usual one through.
 * `sentTo` lists the requests of an operation, including the one being answered, which is how some
 * tests refuse just the first.
 */
import { expect, test } from 'vitest'
import { shownDialogs } from '@/platform/dialogs'
import { askReply } from '@/logic/ask'
import { addIn, answer, answered, choose, late, logIn, openPaths, pick, refused, sentTo, toasts, top, visit } from '@/testing/client'
import { addMaterials } from '@/testing/orders'
import { issue, stockOf } from '../../../server/modules/deliveries'
import { act, end, taskOf } from '../../../server/workflow'

const [draft, issued, SOID] = ['FC260016', 'FC260006', 'XS260015']

test('an auxiliary note goes from its order and a package to the list, and the stock follows it', async () => {
  const app = logIn('INSTALL')
  const before = stockOf(app, 'QF.HC01', 'SH02')
  const { list, editor } = await addIn('html/SD/SD_FCSOTH/FCSOTHlist')
  await editor.tap('保存')
  // Company, department and warehouse stand before the order among the required fields, so this
  // sole complaint shows that the defaults have filled them.
  expect(toasts()).toEqual(['销售订单号不允许为空！'])
  // The picker's text differs from the id on purpose: `takeSource` sets the field to the id
  // itself. The contact equals the customer's name because that is the fallback for an order
  // without one.
  await pick(editor, 'SOID', { ID: SOID, MSG: '别的' })
  expect([editor.value('SOID'), editor.value('TXY'), editor.value('LXR')]).toEqual([SOID, '张伟', editor.value('KHXX')])

  await editor.tap('发货明细')
  await addMaterials(editor, { FB01: 2 })
  await editor.tapOn('[aria-label=编辑明细]')
  const lines = await top()
  await lines.type('YFSL', '0')
  await lines.tap('确定')
  expect((await pick(editor, 'CKID', { ID: 'SH02', MSG: '徐汇门店仓' })).extras.sMulti).toBe('N')
  expect(editor.text).toContain(`可领数量${before.available}应发数量4.000`)

  // Only the first save is refused; the second reaches the server with the editor still open.
  answer('SD_FCSOTH_SAVE', () => (sentTo('SD_FCSOTH_SAVE').length === 1 ? refused('不允许') : undefined))
  await editor.tap('保存')
  await editor.tap('保存')
  const [first, { BDO, SOTHMX }] = sentTo('SD_FCSOTH_SAVE')
  // A refused save must leave the lines as they were, or the second attempt would send something
  // else.
  expect(first.SOTHMX).toBe(SOTHMX)
  // Joining the keys fixes their order as well as their names. `TXYID` is absent because this is
  // not the client edition.
  expect(Object.keys(BDO).join(' ')).toBe('THDID KJDWID BMID CKID TDRQ JHRQ SOID TXY THR THRID THRDH LXR TEL YSFS SHDD BZ')
  expect(JSON.parse(SOTHMX)).toEqual([
    { WLID: 'FY.LJ01', YFSL: '50.000', BZ: '', THDXH: '3' },
    { WLID: 'QF.HC01', YFSL: '4.000', BZ: '', THDXH: '4' },
  ])
  const [note] = app.table('SOTH')
  expect(list.text).toContain(note.SOTH_THDID)
  // Saving only reserves: from 100 in stock and 100 available it becomes 100 and 96. Once the
  // workflow has ended, the stock falls to 96 too, and the available quantity must not fall a
  // second time.
  expect(stockOf(app, 'QF.HC01', 'SH02')).toEqual({ stock: before.stock, available: before.available - 4 })

  const task = taskOf(app, note.SOTH_WFINST)
  act(app, task, { USRID: 'INSTALL' }, 'submit', { to: '0020', chosen: ['STORE'] })
  act(app, task, { USRID: 'STORE' }, 'submit', { to: end })
  expect(stockOf(app, 'QF.HC01', 'SH02')).toEqual({ stock: before.stock - 4, available: before.available - 4 })
})

test('goods that leave with several notes add up in the order', () => {
  const app = logIn('STORE')
  // `Object.assign` returns the table's own row, so the last line of the test reads what `issue`
  // has written to it.
  const sold = Object.assign(app.table('SOMX')[0], { SOMX_YFSL: '1' })
  const [SOTHMX_SOID, SOTHMX_WLID] = [sold.SOMX_SOID, sold.SOMX_WLID]
  for (const SOTH_THDID of ['A', 'B']) {
    app.table('SOTHMX').push({ SOTHMX_THDID: SOTH_THDID, SOTHMX_SOID, SOTHMX_WLID, SOTHMX_YFSL: '0.5' })
    // Each note adds its 0.5 to the 1 already there: 1.5 after the first, 2 after the second.
    issue(app, { SOTH_THDID })
  }
  expect(sold.SOMX_YFSL).toBe('2')
})

test('a maintenance note starts with the task order that it is handed, and saves its prices', async () => {
  const app = logIn('INSTALL')
  const { U_GCRWD_ID: RWDID, U_GCRWD_KHID } = app.table('U_GCRWD')[0]
  const [status, defaults] = (await askReply('SD_RWDTH_ADD'))!
  // The first look-up of the task order fails, so the customer can only appear if the look-up is
  // repeated.
  answer('SD_FCSOTH_SELGCRWD', () => (sentTo('SD_FCSOTH_SELGCRWD').length === 1 ? refused('系统繁忙') : undefined))
  // The task order's id among the defaults makes `takeDefaults` choose it, as if the user had
  // picked it.
  const editor = await visit('html/SD/SD_RWDTH/RWDTHEdit', { jSONDEF: [status, { ...defaults, RWDID }] })
  expect(editor.value('KHID')).toBe(U_GCRWD_KHID)
  await editor.tap('发货明细')
  await addMaterials(editor, { 'QF.HC01': 3 })
  await editor.tapOn('.card')
  const lines = await top()
  await lines.type('YBHSJG', '40.5')
  await lines.tap('确定')
  await editor.tap('保存')
  expect(toasts()).toEqual(['保存成功！'])
  const view = await visit('html/SD/SD_RWDTH/RWDTHview', { sTHDID: app.table('SOTH')[0].SOTH_THDID })
  await view.tap('发货明细')
  // 3 pieces at 40.50 make 121.50.
  expect(view.text).toMatch(new RegExp(`${RWDID}.*含税价格40.50含税金额121.50`))
})

test("the client's edition counts in the second unit, also after a change of warehouse, and needs a quantity", async () => {
  const app = logIn('STORE')
  app.parameters.OQ00000721 = 'N'
  const { editor } = await addIn('html/CC/CC_FCSOTHPIWE/FCSOTHlist')
  await pick(editor, 'SOID', { ID: SOID })
  await pick(editor, 'KJDWID', { ID: '02', MSG: '浦东分公司' })
  // Another company empties department, warehouse and order, and with the order go its consultant
  // and customer.
  expect(['BMID', 'CKID', 'SOID', 'TXY', 'KHXX'].map((name) => editor.value(name))).toEqual(['请选择', '请选择', '请选择', '', ''])
  await pick(editor, 'BMID', { ID: '2001', MSG: '2001' })
  await pick(editor, 'CKID', { ID: 'SH01', MSG: 'SH01' })
  await editor.tap('保存')
  // The order is still empty here, yet only the quantities are complained of, since the parameter
  // 'N' lifts that requirement.
  expect(toasts()).toEqual(['明细不允许数量全为0或者为空！'])

  await editor.tap('发货明细')
  await addMaterials(editor, { 'PP.ST02': 5 })
  await pick(editor, 'CKID', { ID: 'SH03', MSG: '浦东周转仓' })
  const { stock, available } = stockOf(app, 'PP.ST02', 'SH03')
  // The new warehouse's figures must be converted like the first ones: a stock of 10 shows as
  // 2.500.
  expect(['JLDW', 'KCSL', 'KLYSL'].map((name) => editor.value(name))).toEqual(['根', (stock / 4).toFixed(3), (available / 4).toFixed(3)])
  await editor.tapOn('[aria-label=复制]')
  await addMaterials(editor, { 'QF.HC01': 1 })
  await editor.tap('保存')
  const [{ BDO, UQFCMX }] = sentTo('CC_FCSOTHPIWE_SAVE')
  expect(BDO).toMatchObject({ TXYID: '', THR: '刘洋', THRID: 'STORE' })
  // The 5 picked are saved as 5 / 4 = 1.250. The copied line is not sent, and the numbers 2 and 4
  // show that the lines sent need not be numbered without gaps.
  expect(JSON.parse(UQFCMX)).toEqual([
    { WLID: 'PP.ST02', YFSL: '1.250', BZ: '', THDXH: '2' },
    { WLID: 'QF.HC01', YFSL: '1.000', BZ: '', THDXH: '4' },
  ])
  const view = await visit('html/CC/CC_FCSOTHPIWE/FCSOTHview', { sTHDID: app.table('SOTH')[0].SOTH_THDID })
  await view.tap('发货明细')
  expect(view.text).toContain('应发数量1.25实发')
})

test('materials are added as soon as it is known that no order is needed', async () => {
  logIn('STORE')
  // This reply is held back until `arrive` is called, which stands in for a slow line.
  const parameters = late(answered({ OQ00000721: 'N' }))
  answer('PUB_ROLECSBYID', ({ CSID }) => (CSID === 'OQ00000721' ? parameters : undefined))
  const { editor } = await addIn('html/CC/CC_FCSOTHPIWE/FCSOTHlist')
  await editor.tap('发货明细')
  await editor.tapOn('[aria-label=添加明细]')
  // `add` waits for the parameter before it checks the head, so there is neither a complaint about
  // the order nor a picker yet. Afterwards the picker opens without a second tap.
  expect([toasts(), (await top()).window]).toEqual([[], editor.window])
  await parameters.arrive()
  expect((await top()).window.path).toBe('html/pub/selmultiWL')
})

test("a consultant's id goes with the name that came with it, and neither outlives its order; a lost order changes nothing", async () => {
  logIn('STORE')
  const { editor } = await addIn('html/CC/CC_FCSOTHPIWE/FCSOTHlist')
  await pick(editor, 'SOID', { ID: SOID })
  answer('SD_FCSOTH_SELSO', refused('系统繁忙'))
  await pick(editor, 'SOID', { ID: 'XS260016' })
  // `takeSource` has already set the new id when its look-up fails; its `false` must bring back
  // the old order together with its consultant.
  expect([editor.value('SOID'), editor.value('TXY')]).toEqual([SOID, '张伟'])
  answer('SD_FCSOTH_SELSO', answered({ KH_MC: '陈晨' }))
  await pick(editor, 'SOID', { ID: 'XS260016' })
  // This order names no consultant, so the former one must be gone rather than stay beside the
  // wrong order.
  expect(editor.value('TXY')).toBe('')
  answer('SD_FCSOTH_SELSO', () => undefined)
  await pick(editor, 'SOID', { ID: SOID })
  await editor.tap('发货明细')
  await addMaterials(editor, { 'QF.HC01': 1 })
  // Refused saves keep the editor open, so that both names can be tried in it.
  answer('CC_FCSOTHPIWE_SAVE', refused('系统繁忙'))
  // Changing the name and typing it back must restore the id, because `bdo` compares the text with
  // the name that the id came with.
  await editor.type('TXY', '张伟1')
  for (const name of ['张伟', '李四']) {
    await editor.type('TXY', name)
    await editor.tap('保存')
  }
  expect(sentTo('CC_FCSOTHPIWE_SAVE').map(({ BDO }) => [BDO.TXY, BDO.TXYID])).toEqual([
    ['张伟', 'SALES'],
    ['李四', ''],
  ])
})

test('the same order, chosen again, leaves another place of delivery that has been entered, and brings back one that was emptied', async () => {
  logIn('STORE')
  const { editor } = await addIn('html/SD/SD_FCSOTH/FCSOTHlist')
  const places: string[] = []
  // Each text is typed after its pick and so shows its effect in the next round: the second pick
  // keeps the entry, the third fills the emptied field, and the fourth, another order, replaces
  // the entry.
  for (const [ID, typed] of [
    [SOID, '送到后门'],
    [SOID, ''],
    [SOID, '送到后门'],
    ['XS260016', ''],
  ]) {
    await pick(editor, 'SOID', { ID })
    places.push(editor.value('SHDD'))
    await editor.type('SHDD', typed)
  }
  const stored = expect.stringContaining('号')
  expect(places).toEqual([stored, '送到后门', stored, stored])
})

test('a stored consultant keeps his id when the same order is chosen again', async () => {
  const note = logIn('INSTALL').find('SOTH', 'SOTH_THDID', draft)!
  // Name and id are set on the note itself, so an id taken anew from the order would show up in
  // the save.
  Object.assign(note, { SOTH_TXY: '李敏', SOTH_TXYID: 'MANAGER' })
  const editor = await (await visit('html/CC/CC_FCSOTHPIWE/FCSOTHview', { sTHDID: draft })).run('编辑')
  await pick(editor, 'SOID', { ID: note.SOTH_SOID })
  await editor.tap('保存')
  expect(sentTo('CC_FCSOTHPIWE_SAVE')).toMatchObject([{ BDO: { TXY: '李敏', TXYID: 'MANAGER' } }])
})

test('a phone typed for a collector who has none stays when he is chosen again, and goes with him', async () => {
  logIn('STORE')
  const { editor } = await addIn('html/CC/CC_FCSOTHPIWE/FCSOTHlist')
  const phones: string[] = []
  for (const ID of ['R1', 'R1', 'R2']) {
    // With an empty `RYDH` nothing is filled in, so only the emptying on a change of person can
    // clear the number, as it does for R2.
    await pick(editor, 'THRID', { ID, MSG: ID, RYDH: '' })
    phones.push(editor.value('THRDH'))
    await editor.type('THRDH', '13900000000')
  }
  expect(phones).toEqual(['', '13900000000', ''])
})

test('a warehouse whose quantities could not be read is not chosen', async () => {
  logIn('STORE')
  const { editor } = await addIn('html/SD/SD_FCSOTH/FCSOTHlist')
  await pick(editor, 'SOID', { ID: SOID })
  await editor.tap('发货明细')
  await addMaterials(editor, { 'QF.HC01': 1 })
  const figures = () => /库存数量[\d.]+可领数量[\d.]+/.exec(editor.text)![0]
  const before = [editor.value('CKID'), figures()]
  answer('SD_FCSOTH_SELWL', refused('系统繁忙'))
  await pick(editor, 'CKID', { ID: 'SH03', MSG: '浦东周转仓' })
  // The failed look-up makes `moved` return false, which must undo the choice; otherwise the old
  // quantities would stand beside the new warehouse.
  expect([editor.value('CKID'), figures()]).toEqual(before)
  answer('SD_FCSOTH_SELWL', answered({ WL_WLID: 'QF.HC01', KCSL: '7', YFSL: '5' }))
  await pick(editor, 'CKID', { ID: 'SH03', MSG: '浦东周转仓' })
  expect([editor.value('CKID'), figures()]).toEqual(['浦东周转仓', '库存数量7可领数量5'])
})

test.each([
  ['html/SD/SD_FCSOTH/FCSOTHview', draft],
  ['html/CC/CC_FCSOTHPIWE/FCSOTHview', draft],
  ['html/SD/SD_RWDTH/RWDTHview', 'WF260008'],
])('%s, opened by its task, edits and deletes its note', async (path, id) => {
  const app = logIn('INSTALL')
  const note = app.find('SOTH', 'SOTH_THDID', id)!
  // Lines of other notes yield an empty array, which `flatMap` drops.
  const quantities = () => app.table('SOTHMX').flatMap((line) => (line.SOTHMX_THDID === id ? line.SOTHMX_YFSL : []))
  const before = quantities()
  // Only the workflow's ids are passed, so the view has to find the note through them.
  const view = await visit(path, { WFID: note.SOTH_WFID, WFINST: note.SOTH_WFINST })
  await view.run('编辑')
  const editor = await top()
  await editor.type('YSFS', '顺路带去')
  await editor.tap('保存')
  expect(view.text).toContain('顺路带去')
  // Editing the head alone must send the quantities back unchanged, also in the edition that
  // converts units.
  expect(quantities()).toEqual(before)

  await view.run('删除')
  await choose('删除')
  // `toContain` compares by identity, so this very row must have left the table.
  expect(app.table('SOTH')).not.toContain(note)
})

test.each([
  [issued, '编辑', '该辅材发货单已出库，不允许修改！'],
  [issued, '删除', '没有删除权限'],
  ['FC260015', '编辑', '没有编辑权限！'],
])('%s refuses %s', async (sTHDID, entry, text) => {
  logIn('INSTALL')
  await (await visit('html/SD/SD_FCSOTH/FCSOTHview', { sTHDID })).run(entry)
  // No editor and no question may have opened: the refusal comes before either.
  expect([toasts(), openPaths(), shownDialogs.dialogs]).toEqual([[text], ['html/SD/SD_FCSOTH/FCSOTHview'], []])
})

test.each([
  ['html/SD/SD_RWDTH/RWDTHview', 'SD_RWDTH_DEL', 'WF260008', ['BDO'], 0],
  ['html/SD/SD_FCSOTH/FCSOTHview', 'SD_FCSOTH_DEL', draft, ['WFINST', 'BDO'], 1],
])('%s deletes a note that is in no workflow', async (path, operation, sTHDID, members, asked) => {
  logIn('INSTALL').find('SOTH', 'SOTH_THDID', sTHDID)!.SOTH_WFINST = '0'
  answer('WF_GETWFMENURIGHT', answered({ CanDelete: true }))
  await (await visit(path, { sTHDID })).run('删除')
  await choose('删除')
  // `asked` counts the requests for workflow rights: the maintenance note is deleted without one,
  // the other kind after exactly one.
  expect([Object.keys(sentTo(operation)[0]), sentTo('WF_GETWFMENURIGHT').length]).toEqual([members, asked])
})

test.each([
  ['Y', ['W', 'W', 'H']],
  ['N', ['', '', '']],
])('with approval "%s" all pages of a list have one scope, until a query takes the select', async (value, scopes) => {
  const app = logIn('BOSS')
  app.find('USERS', 'USRID', 'BOSS')!.WFSWLX = 'H,W'
  app.parameters.XSS033 = value
  // The second login uses the same app, so the client starts with the altered user and parameter.
  logIn('BOSS', app)
  const list = await visit('html/SD/SD_XSSOTH/XSSOTHlist_sub')
  await list.pullUp()
  await list.tapOn('.search')
  await list.tapOn('.panel .main')
  // The first two requests come from opening the list and pulling up, the third from the query.
  // With 'Y' the pages agree on W, and the query then sends H.
  expect(sentTo('SD_XSSOTH_RUN').map(({ SWLX }) => SWLX)).toEqual(scopes)
})
