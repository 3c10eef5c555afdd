/*
 * Drives the installers' pages of both editions through a simulated client and checks what they
 * show, send and store, next to direct tests of the rules behind them. Most page tests begin with
 * `open`, which logs in, finds a fitting task on the test server and shows its view. The task it
 * returns is the server's own row, so a test can change it to play a colleague, and can read from
 * it what a page has saved. Messages are read step by step, since each call of `toasts()` is
 * expected to give only those that came after the previous call.
 */
import { expect, test, vi } from 'vitest'
import { goBack } from '@/platform/back'
import { shownDialogs } from '@/platform/dialogs'
import { handInRefusals, isPastSlot, transferRefusals } from '@/logic/CC/CC_MYWORK/rules'
import { daysFromToday, today, type Row } from '@/logic/values'
import {
  answer,
  answered,
  answerPicker,
  childOf,
  choose,
  dismiss,
  logIn,
  pick,
  pickDate,
  refused,
  sentTo,
  toasts,
  top,
  visit,
} from '@/testing/client'
import { goodsOf } from './cartridgeFacts'

const [contracts, cartridges] = ['html/CC/CC_MYWORK', 'html/CC/CC_MYWORK2']

/** Opens the view of a task of the installer's; `act` chooses from its menu and gives the page on top. */
async function open(folder: string, fits: (order: Row) => unknown, user = 'INSTALL') {
  const server = logIn(user)
  // A cartridge task is marked by `cartridges`. The contract edition takes the unmarked ones, but
  // only those of the workflow CC_VFGCD or of the service kind.
  const ofEdition = (order: Row) =>
    folder === cartridges ? order.cartridges : !order.cartridges && (order.U_GCRWD_WFID === 'CC_VFGCD' || order.U_GCRWD_TYPE === 'W')
  // The first match is taken, so `fits` has to be narrow enough for the test. Without a match
  // `order` is undefined, and the next statement throws when it reads the key.
  const order = server
    .table('U_GCRWD')
    .find((row) => ofEdition(row) && row.U_GCRWD_ZT === '2' && row.U_GCRWD_DQFWR.includes('陈刚') && fits(row))!
  const view = await visit(`${folder}/mygcdview`, { sRWDID: order.U_GCRWD_ID, sKJDWID: '01' })
  // If the entry is refused, no page opens and `top()` gives the task's view again. Tests of
  // refusals therefore look at the messages or at the window's id.
  async function act(entry: string) {
    await view.tap('<操作>')
    await choose(entry)
    return top()
  }
  return { server, order, view, act }
}
/**
 * Picks a task of the given kind that nobody has accepted yet, which 接单 needs in the contract
 * edition.
 */
const waiting = (type: string) => (order: Row) => order.U_GCRWD_JDBZ === 'N' && order.U_GCRWD_TYPE === type && order.U_GCRWD_RWLX !== '0101'

/**
 * An installation that may be handed in: its picture group has the task's own type '04' and a
 * non-empty `retData`. The cases below change it a little at a time, so that each refusal has one
 * cause.
 */
const installation = {
  U_GCRWD_TYPE: 'X',
  U_GCRWD_RWLX: '04',
  IMG: [{ MIMAGE_RWLXID: '04', MIMAGE_IMAGE: '{"retData":[{}]}' }],
  KHTZLX: '000006',
}
/**
 * The same for a task whose RWLXSX contains 交底. It passes with KHTZLX '000006' or '000007', while
 * the plain installation is refused with '000007'.
 */
const briefing = { ...installation, U_GCRWD_RWLX: '05', IMG: [{ MIMAGE_RWLXID: '05', MIMAGE_IMAGE: 'x' }], RWLXSX: '测量,交底' }
const undocumented = '图纸或照片未上传，不允许交单！'
// Where several rules apply, their order counts: the second case is both handed in and
// interrupted, and must report the former. In the fifth, the group of type '05' has a picture, but
// the task is of type '04' and its own group is empty, so it is refused.
test.each([
  [installation, undefined],
  [{ ...installation, U_GCRWD_ZT: '3', U_GCRWD_FWZDBZ: 'Y' }, '已经交单，不允许操作！'],
  [{ ...installation, U_GCRWD_FWZDBZ: 'Y' }, '任务中断，不允许操作！'],
  [{ ...installation, KHTZLX: '000007' }, undocumented],
  [{ ...installation, IMG: [{ MIMAGE_RWLXID: '04', MIMAGE_IMAGE: '{"retData":[]}' }, ...briefing.IMG] }, undocumented],
  [{ ...briefing, KHTZLX: '000007' }, undefined],
  [{ ...briefing, KHTZLX: '01' }, undocumented],
  [{ U_GCRWD_TYPE: 'W', JHSMRQ: '2026-01-01' }, '计划上门时间不允许为空！'],
  [{ U_GCRWD_TYPE: 'W', JHSMRQ: '2026-01-01', U_GCRWD_JHSMSJ: 'A', Isvfhzd: 'N' }, '回执单不允许为空！'],
])('handing in %j: %s', (order, refusal) => {
  // The rules give a list with a falsy entry for each one that is met. The first message is what
  // the user would be told, and undefined means that nothing stands in the way.
  expect(handInRefusals(order).find(Boolean)).toBe(refusal)
})

test('a briefing is not passed on', () => {
  expect(transferRefusals(briefing).find(Boolean)).toBe('存在交底属性任务类型，不允许操作！')
})

// The end of a slot still belongs to it: 'A' is in time at 12:00:00.000 and late one millisecond
// after. On the same day 'B' is still open at 12:30. A visit on the next day is not late, however
// late the hour is now. The times carry no zone, so they are read as local time.
test.each([
  ['2026-03-09', 'A', '12:00:00.000', false],
  ['2026-03-09', 'A', '12:00:00.001', true],
  ['2026-03-09', 'B', '12:30:00', false],
  ['2026-03-09', 'C', '20:30:00', true],
  ['2026-03-10', 'A', '20:30:00', false],
])('a visit on %s %s, planned on 9 March at %s, is too late: %s', (date, slot, time, late) => {
  expect(isPastSlot(date, slot, new Date(`2026-03-09T${time}`))).toBe(late)
})

test('a service task is accepted with a visit that lies ahead', async () => {
  const { view, act } = await open(contracts, waiting('W'))
  const page = await act('接单')
  // A past day is refused as soon as it is picked, before 确定. The slot is asked for only on
  // confirming.
  await pickDate(page, 'JHSMRQ', daysFromToday(-1))
  expect(toasts()).toEqual(['不允许小于当前日期！'])
  await pickDate(page, 'JHSMRQ', daysFromToday(1))
  await page.tap('确定')
  expect(toasts()).toEqual(['计划上门时间不允许为空！'])
  await page.type('JHSMSJ', 'C')
  await page.tap('确定')
  await view.tap('详细信息')
  expect(view.text).toMatch(/已接单.*计划上门时间 ?晚上/)
  // 绘图员 is a row of installations only, so a service must not show it.
  expect(view.text).not.toContain('绘图员')
})

test('a task goes to two others, who hear of it', async () => {
  const { server, order, act } = await open(contracts, waiting('X'))
  const page = await act('转单')
  // The picker answers several people as parallel lists joined by commas: the first ID belongs to
  // the first name and the first number.
  await pick(page, 'FWRYID', { ID: 'MAJ,JIANGT', MSG: '马军,蒋涛', RYDH: '1,2' })
  await page.tap('确定')
  expect(order).toMatchObject({ U_GCRWD_DQFWR: '马军,蒋涛', U_GCRWD_DQJLR: expect.stringMatching(/./) })
  expect(server.table('PUSHED')[0]).toMatchObject({ LXID: '1080', USRID: 'JIANGT' })
  expect(toasts()).toEqual(['转单成功！'])
})

test("without a contact the customer's own number is called, and an interruption without a reason shows too", async () => {
  const { view, order } = await open(contracts, (row) => row.U_GCRWD_ID === 'RW260034')
  // The row is changed behind the view's back, so `refresh1` has to be fired before the view can
  // know of it.
  Object.assign(order, { U_GCRWD_LXR: '', U_GCRWD_FWZDBZ: 'Y', U_GCRWD_FWZDYY: '' })
  view.window.fire('refresh1')
  await top()
  await view.tapOn('[aria-label=拨打客户电话]')
  expect(shownDialogs.dialogs.at(-1)!.text).toContain(order.U_GCRWD_KHDH)
  await dismiss()
  const list = childOf(await visit(`${contracts}/mygcdlist`))
  expect(list.texts('.card').find((text) => text.includes(order.U_GCRWD_KHDZ))).toContain('中断')
})

test('an interrupted task is handed in once that is lifted, and can then be settled', async () => {
  const { order, view, act } = await open(contracts, (row) => row.U_GCRWD_ID === 'RW260034')
  // The test data may hold the task interrupted or not. Interrupting it only when needed gives the
  // same start either way.
  if (order.U_GCRWD_FWZDBZ !== 'Y') await (await act('服务中断')).tap('确定')
  await act('交单')
  expect(toasts()).toEqual(['任务中断，不允许操作！'])
  await (await act('取消服务中断')).tap('确定')

  const page = await act('交单')
  await page.tap('确定')
  expect(toasts()).toEqual(['质检文员不允许为空！'])
  await pick(page, 'ZJWYID', { ID: 'HEMIN', MSG: '何敏' })
  await page.type('WGBZ', ' 完好 ')
  await page.tap('确定')
  // The remark was typed with blanks around it and is sent trimmed. The clerk that was not chosen
  // goes as an empty string, not as a missing field.
  expect(sentTo('CC_MYWORK_WGJD')[0].BDO).toEqual({ ID: 'RW260034', KJDWID: '01', ZJWYID: 'HEMIN', CCWYID: '', WGBZ: '完好', ZT: '3' })
  expect(view.text).toContain('已交单')
  const editor = await act('完工结算单')
  expect(editor.window.extras).toEqual({
    TYPE: 'ADD',
    RWDID: 'RW260034',
    SOID: expect.stringMatching(/^XS/),
    JSRQ: today(),
  })
  await editor.tap('结算明细')
  await editor.tapOn('[aria-label=添加明细]')
  const fees = await top()
  await fees.tapOn('.tick')
  await fees.tap('确认')
  await editor.tap('保存')
  // Going back from the page that follows the saving must lead to the very window the task was
  // opened in, not to a new one or to the editor.
  await (await top()).window.back()
  expect((await top()).window).toBe(view.window)
  // The same entry opened the editor before; now that a settlement exists, it opens its view.
  expect((await act('完工结算单')).window.id).toBe('wgjsdview')
})

test.each([
  ['详细报价', 'CC_XXBJ_VIEW'],
  ['图纸', 'DLG_SELKHTZ_RUN'],
])("%s of a contract's task is the installer's to see", async (entry, operation) => {
  const page = await (await open(contracts, waiting('X'))).act(entry)
  // Exactly one request, no message and no failed loading: checked together, so that a failure
  // shows all three.
  expect([sentTo(operation).length, toasts(), page.text.includes('未能加载')]).toEqual([1, [], false])
})

// The additional fields need both the kind 'X' and the property 交底. The third case has the
// property but is a service, and asks for the remark alone.
test.each([
  [{ RWDTYPE: 'X', RWLX: '0401' }, 'WGBZ'],
  [{ RWDTYPE: 'X', RWLX: '05', RWLXSX: '交底' }, 'ZXSJSID ZXSJSDH YJXCJCSJ SFBG ZJWYID CCWYID WGBZ'],
  [{ RWDTYPE: 'W', RWLX: '05', RWLXSX: '交底' }, 'WGBZ'],
])('the hand-in of %o asks for %s', async (extras, fields) => {
  logIn('INSTALL')
  const { element } = await visit(`${contracts}/mywork_wgjd`, extras)
  expect([...element.querySelectorAll<HTMLElement>('[data-field]')].map(({ dataset }) => dataset.field).join(' ')).toBe(fields)
})

test('one picked day makes the period of the cartridge list, with the reviews that are due', async () => {
  logIn('INSTALL')
  const list = childOf(await visit(`${cartridges}/mygcdlist`))
  await list.tapOn('.panel .main')
  await pickDate(list, 'FWRQE', '2020-01-02')
  await list.tapOn('.panel .main')
  // `join` writes undefined as nothing, so '2,,' stands for a request without a day and without a
  // review mark. The day is picked in FWRQE, yet FWRQS carries it too, which makes a period of one
  // day.
  const asked = sentTo('CC_MYWORK2_RUN').map(({ JDZT, FWRQS, DQWFHBZ }) => [JDZT, FWRQS, DQWFHBZ].join())
  expect(asked).toEqual(['2,,', '2,,N', '2,2020-01-02,Y'])
  expect(list.find('.card').textContent).toContain('待复核')
})

test('photos wait until the visit is arranged', async () => {
  const { view, act } = await open(cartridges, waiting('X'))
  // Confirming without a change accepts the task but leaves it unarranged, so photos are still
  // refused. In this edition 接单 can be chosen again to arrange the visit.
  await (await act('接单')).tap('确定')
  await view.tapOn('[aria-label=编辑照片]')
  expect(toasts()).toEqual(['未接单已安排，不允许上传照片！'])

  const page = await act('接单')
  await page.type('JDZT', '3')
  await pickDate(page, 'FWRQ', today())
  await page.tap('确定')
  expect(toasts()).toEqual(['起始时段不允许为空！'])
  await page.type('QSSD', '9')
  await page.type('JZSD', '11')
  await page.tap('确定')
  expect(view.text).toMatch(/时段：9至11.*经销商.*已安排/)
  await view.tapOn('[aria-label=编辑照片]')
  expect((await top()).window.id).toBe('gcdimg')
})

test('a visit that a colleague has arranged meanwhile lets photos be taken, and outlasts another acceptance', async () => {
  const { order, view, act } = await open(cartridges, waiting('X'))
  // Within this test the name hides the imported `visit`.
  const visit = { U_GCRWD_FWRQ: daysFromToday(1), U_GCRWD_QSSD: '9', U_GCRWD_JZSD: '11', U_GCRWD_JDSM: '带梯子' }
  const arranged = { U_GCRWD_JDBZ: 'Y', U_GCRWD_JDZT: '3', ...visit }
  // No refresh follows, so the view still shows the old state. The photos open only if the task is
  // read again on tapping, and the acceptance must start from the new values, or confirming it
  // would overwrite them.
  Object.assign(order, arranged)
  await view.tapOn('[aria-label=编辑照片]')
  const photos = await top()
  expect([photos.window.id, toasts()]).toEqual(['gcdimg', []])
  photos.window.close()
  await (await act('接单')).tap('确定')
  expect(order).toMatchObject(arranged)
})

// The server may answer numbers or padded text, and both must match an option: 3 becomes '3' and
// '09' becomes '9'. With '2' only one select is left, because the hours belong to an arranged
// visit.
test.each([
  [{ U_GCRWD_JDZT: 3, FWRQ: '2026/12/26 0:00:00', U_GCRWD_QSSD: '09', U_GCRWD_JZSD: 11 }, ['3', '9', '11']],
  [{ U_GCRWD_JDZT: '2', FWRQ: '2026-12-26', U_GCRWD_QSSD: '9', U_GCRWD_JZSD: '11' }, ['2']],
])('the acceptance of %o starts with %o', async (order, chosen) => {
  logIn('INSTALL')
  const { element } = await visit(`${cartridges}/mywork_jd`, { RWDID: answered(order) })
  expect([...element.querySelectorAll('select')].map(({ value }) => value)).toEqual(chosen)
})

test.each([
  ['接单', waiting('W'), { U_GCRWD_JDBZ: 'Y' }, 'mygcdview', ['已经接单，不允许操作！']],
  ['完工结算单', (row: Row) => row.U_GCRWD_ID === 'RW260034', { U_GCRWD_ZT: '3' }, 'wgjsdview', []],
])('%s regards what a colleague has done meanwhile', async (entry, fits, columns, id, told) => {
  const { server, order, act } = await open(contracts, fits)
  Object.assign(order, columns)
  // With a settlement already there, the second case must open its view instead of an editor for
  // another one. The first case stays on the task, refused.
  server.table('VFJSD').push({ VFJSD_ID: 'JS1', VFJSD_RWDID: order.U_GCRWD_ID })
  expect([(await act(entry)).window.id, toasts()]).toEqual([id, told])
})

test.each([contracts, cartridges])('in %s the large pictures follow each other as the small ones do', async (folder) => {
  const { view } = await open(folder, (row) => row.U_GCRWD_JDBZ === 'Y')
  await view.tapOn('[aria-label=查看照片]')
  // The preview is searched in the whole document, not within the view, and may take a while to
  // appear.
  const place = await vi.waitUntil(() => document.querySelector('.van-image-preview__index'), { timeout: 5000 })
  expect(place.textContent).toMatch(/^1 /)
  goBack()
})

test('a task is handed in with the photos that a colleague has added since it was shown', async () => {
  const { server, order, view, act } = await open(contracts, (row) => row.U_GCRWD_ID === 'RW260034')
  // An interruption would be a refusal of its own, and this test is about the photos.
  order.U_GCRWD_FWZDBZ = 'N'
  const group = server.find('MIMAGE', 'MIMAGE_RWDID', 'RW260034')!
  const { MIMAGE_IMAGE } = group
  group.MIMAGE_IMAGE = ''
  view.window.fire('refresh1')
  await act('交单')
  expect(toasts()).toEqual(['图纸或照片未上传，不允许交单！'])
  // Again no refresh: the hand-in has to read the task anew to find the pictures.
  Object.assign(group, { MIMAGE_IMAGE })
  expect((await act('交单')).window.id).toBe('mywork_wgjd')
})

test('a supervisor orders a rectification, which changes nothing else', async () => {
  const { order, view, act } = await open(cartridges, (row) => row.U_GCRWD_TYPE === 'B' && row.U_GCRWD_JDBZ === 'Y', 'ZHENGK')
  // `order` is the live row, so only a copy can show afterwards that nothing but the three
  // rectification columns has changed.
  const before = { ...order }
  await act('接单')
  expect(toasts()).toEqual(['照片已上传，不允许接单！'])
  const page = await act('整改')
  await page.type('ZGSM', '重做')
  await page.tap('确定')
  expect(toasts()).toEqual(['保存成功！'])
  expect(order).toEqual({ ...before, U_GCRWD_ZG: 'Y', U_GCRWD_ZGSM: '重做', ZGRQ: today() })
  await view.tap('详细信息')
  expect(view.text).toMatch(/整改说明 ?重做/)
})

test.each([
  ['X', ['own'], []],
  ['W', ['own', 'other'], ['own', 'part']],
])('a task of the kind %s shows the products %j and the parts %j', (U_GCRWD_TYPE, products, parts) => {
  const line = (SOMX_WLID: string, SO_SOID: string, U_SO_LX: string) => ({ SOMX_WLID, SO_SOID, U_SO_LX })
  // Two lines of the task's own order, one of them of type 'W', one line of another order, and one
  // without a product, which must appear nowhere. For the kind 'W' the own goods line stands in
  // both lists.
  const SO = [line('own', '1', 'L'), line('part', '1', 'W'), line('other', '2', 'L'), line('', '1', 'L')]
  const shown = Object.values(goodsOf({ SO, U_GCRWD_TYPE, U_GCRWD_BJLLID: '1' }))
  expect(shown.map((lines) => lines.map(({ SOMX_WLID }) => SOMX_WLID))).toEqual([products, parts])
})

test('the first parts make an order, and amounts follow what is typed', async () => {
  const { view, order } = await open(cartridges, waiting('B'))
  await view.tap('滤芯/配件')
  await view.tapOn('[aria-label=编辑配件明细]')
  const editor = await top()
  await editor.tapOn('[aria-label=添加明细]')
  // Only the first request is refused; undefined leaves the later ones to the usual answer. The
  // price must arrive in spite of the refusal.
  answer('SO_SO_SELWL', () => (sentTo('SO_SO_SELWL').length === 1 ? refused('系统繁忙') : undefined))
  await answerPicker({ type: 'WL', ID: 'QF.HC01', SL: { 'QF.HC01': '3' } })
  const figures = () => ['JG', 'JE', 'YHJE'].map((name) => editor.value(name)).join()
  expect(figures()).toBe('38,114,0')
  // At 38 for each of 3 pieces the full amount is 114, and amount and discount keep adding up to
  // it: 12 gives 36 and 78. An unfinished '12.' stays as typed, 0.1 gives 0.3 without a rounding
  // tail, and an amount of 500 is not taken over.
  for (const [name, typed, shown] of [
    ['JG', '', '0,0,114'],
    ['JG', '12.', '12.,36,78'],
    ['JG', '0.1', '0.1,0.3,113.7'],
    ['JE', '500', '0.1,0.3,113.7'],
  ]) {
    await editor.type(name, typed)
    expect(figures()).toBe(shown)
  }

  answer('CC_PJSO_SAVE', () => (sentTo('CC_PJSO_SAVE').length === 1 ? refused('库存不足') : undefined))
  await editor.tap('确定')
  // The first saving is refused, so the editor must stay open with its lines for a second try,
  // whose request is checked next.
  await editor.tap('确定')
  const { TYPE, SOMX } = sentTo('CC_PJSO_SAVE')[1]
  expect([TYPE, JSON.parse(SOMX)]).toMatchObject(['ADD', [{ WLID: 'QF.HC01', JG: '0.1', JE: '0.3', XQSL: '3', SOID: '', SOXH: '1' }]])
  expect(view.text).toContain('黄铜球阀')

  await view.tapOn('[aria-label=编辑配件明细]')
  const again = await top()
  await again.tapOn('[aria-label=删除]')
  await again.tap('确定')
  // The order exists by now, so removing its last line is an edit with empty SOMX under the same
  // SOID, not a new order.
  expect(sentTo('CC_PJSO_SAVE')[2]).toMatchObject({ TYPE: 'EDIT', SOMX: '', BDO: { SOID: order.U_GCRWD_BJLLID } })
  expect(view.text).not.toContain('黄铜球阀')
})

test("parts belong to the task's company, and an order without lines brings none", async () => {
  logIn('INSTALL')
  // An order without lines comes as one row with empty columns. It must not be sent back as a
  // part.
  const extras = { SOID: '', RWDID: 'RW1', KHID: 'KH1', KJDWID: '77', PJMX: [{ SOMX_SOID: null, SOMX_WLID: '' }] }
  await (await visit(`${cartridges}/mywork_editpjmx`, extras)).tap('确定')
  expect(sentTo('CC_PJSO_SAVE')).toMatchObject([{ SOMX: '', BDO: { KJDWID: '77' } }])
})

test('the one dispatched worker is their own supervisor', async () => {
  logIn('INSTALL')
  const page = await visit(`${cartridges}/gcrwpg`, { sRWDID: 'RW260002', sKJDWIDLIST: '01' })
  await page.tap('确定')
  expect(toasts()).toEqual(['请选择项目人员或工程监理！'])
  await pick(page, 'RYID', { ID: 'MAJ', MSG: '马军', RYDH: '138' })
  await page.tap('确定')
  // Only a worker was picked, and the supervisor's fields repeat that person. Both shares are the
  // full 100.
  expect(sentTo('NT_ADDGCRWPG')).toMatchObject([
    { RYID: 'MAJ', JLID: 'MAJ', JLMC: '马军', JLDH: '138', RYJSBL: '100', JLJSBL: '100', BZ: '' },
  ])
})
