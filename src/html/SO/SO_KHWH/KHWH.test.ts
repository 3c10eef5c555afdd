/*
 * Tests the customer editor from an empty form to the saved request, in the standard edition and
 * in a second one under html/CC. The helpers open a new or stored customer, fill in what a save
 * requires and add addresses through the child window; the tests then look at the request, the
 * messages and the server's tables. Rules that depend on server parameters are switched on before
 * the page opens. New customers are checked strictly, while stored data that today's rules would
 * refuse can still be saved.
 */
import { expect, test } from 'vitest'
import { askReply } from '@/logic/ask'
import { rowsOf, type Row } from '@/logic/values'
import { shownDialogs } from '@/platform/dialogs'
import {
  addIn,
  answer,
  childOf,
  choose,
  dismiss,
  lastSentTo,
  logIn,
  pick,
  refused,
  refusedWith,
  sentTo,
  toasts,
  top,
  visit,
  type Visit,
} from '@/testing/client'

const standard = 'html/SO/SO_KHWH/KHWH'
/**
 * Gives the text of the topmost dialog, or undefined when none is open.
 */
const question = () => shownDialogs.dialogs.at(-1)?.text
const saved = () => lastSentTo('SO_KHWH_SAVE')
const shown = (page: Visit) => page.find('[role=tab][aria-selected=true]').textContent!.trim()

/**
 * The parameters have to be set before the defaults are requested and the page is opened, as
 * either may depend on them.
 */
async function newCustomer(parameters: Row = {}, path = standard) {
  Object.assign(logIn().parameters, parameters)
  return visit(path, { TYPE: 'ADD', jSONDEF: await askReply('SO_KHWH_ADD') })
}
/**
 * Fills in the least that a save accepts under the default parameters. The spaces and quotes in
 * the name test trimming and escaping on the way.
 */
async function complete(editor: Visit, phones: Row = { TEL: '13700001111' }) {
  await editor.type('MC', ' 顾"清" ')
  await pick(editor, 'XXLY', { ID: '01', MSG: '门店自然到访' })
  await editor.tap('电话信息')
  await editor.fill(phones)
}
/**
 * Adds an address through its own window and returns to the editor. The door holds any of NO, UNIT
 * and ROOM; without them the address is just the community. With main set, the mark for the main
 * address is tapped as well.
 */
async function addAddress(editor: Visit, door: Row, main = false) {
  await editor.tap('地址信息')
  await editor.tapOn('.line-bar button')
  const address = await top()
  await pick(address, 'XQ', { ID: 'XQ02', MSG: '静安府' })
  await address.fill(door)
  if (main) await address.tapOn('[data-field=ZYDZ] input')
  await address.tap('确定')
}
/**
 * Opens the editor on the server's own reply for the customer, as an edit would receive it.
 */
const stored = async (KHID: string, path = standard) => visit(path, { TYPE: 'EDIT', KH: await askReply('SO_KHWH_VIEW', { KHID }) })

test.each([
  ['html/SO/SO_KHWH/khlist', standard],
  ['html/CC/CC_KHBBDAMEK/khbblist', 'html/CC/CC_KHBBDAMEK/khbbedit'],
])('a new customer is saved whole and leads the list %s', async (path, editorPath) => {
  logIn()
  const { frame: list, editor } = await addIn(path)
  expect(editor.window.path).toBe(editorPath)
  await complete(editor)
  await addAddress(editor, { NO: '3', ROOM: '301' })
  await addAddress(editor, { UNIT: '2' }, true)
  await editor.tap('保存')

  const { BDO, U_KHDZ, U_KHDH } = saved()
  expect(Object.keys(BDO)).toHaveLength(32)
  expect(BDO).toMatchObject({
    KHID: '',
    KJDWID: '01',
    MC: '顾"清"',
    FL: 'JZ01',
    TXYID: 'SALES',
    TXY: '张伟',
    XB: '1',
    KHDJ: '',
    SCKHYX: 'N',
  })
  // Addresses and phones travel as JSON text inside the request, so they are parsed here, whereas
  // the phones below are compared as raw text.
  const addresses = JSON.parse(U_KHDZ)
  expect(Object.keys(addresses[0]).join(' ')).toBe('XH DZ ZY HX MJ QY XQ FJ NO UNIT ROOM JD WD MAPDZ GCZT ZSGS')
  // A new customer's added addresses are numbered from 2. Empty door parts are skipped without
  // leaving a hyphen: NO 3 and ROOM 301 give 3-301, UNIT 2 alone gives 2. Marking the second as
  // main takes the mark from the first.
  expect(addresses).toMatchObject([
    { XH: '2', ZY: 'N', DZ: '静安区平型关路1083弄静安府3-301', QY: '3102', HX: '1' },
    { XH: '3', ZY: 'Y', DZ: '静安区平型关路1083弄静安府2' },
  ])
  expect(U_KHDH).toBe('[{"TEL":"13700001111","TEL1":"","TEL2":"","TEL3":"","TEL4":"","XH":"0"}]')
  expect(editor.window.closed).toBe(true)
  // The new customer must be on the first card, shown with the main address and not with the one
  // entered first.
  expect(childOf(list).find('.card').textContent).toMatch(/顾"清".*静安府2/)
})

// Each row breaks a rule and names the tab the editor must turn to. The order of checks shows too:
// '1,5' is refused as an amount before the missing phone is noticed, while '1.5e3' passes as a
// number and the phone is reported. Phones are counted from one, so TEL2 is number 3. The door
// '01' fails for its missing parts under OQ00000505, and otherwise for its leading zero.
test.each<[Row, Row, Row, string, string]>([
  [{ OQ00000577: 'NY', OQ00000619: 'Y' }, {}, {}, '营销活动不允许为空！', '客户信息'],
  [{ OQ00000577: 'YN', OQ00000619: 'Y' }, {}, {}, '请填写信息来源说明！', '客户信息'],
  [{ OQ00000455: 'Y' }, {}, {}, '地址[1]请定位！', '地址信息'],
  [{ OQ00000505: 'Y' }, { NO: '01' }, {}, '地址[2]幢、单元、室不允许为空！', '地址信息'],
  [{}, { NO: '01' }, {}, '地址[2]幢、单元、室不允许为0开头！', '地址信息'],
  [{ OQ00000296: 'Y', OQ00000541: 'Y' }, { NO: '01', ROOM: '3-A' }, {}, '地址[2]幢、单元、室只能为字母或者数字！', '地址信息'],
  [{}, {}, { MC: ' ' }, '请输入客户名称！', '客户信息'],
  [{}, {}, { YXJE: '1,5', TEL: '' }, '意向金额应为数值型！', '客户信息'],
  [{}, {}, { YXJE: '1.5e3', TEL: '' }, '请输入电话一！', '电话信息'],
  [{}, {}, { TEL: '021-6438000' }, '电话1格式有误一！', '电话信息'],
  [{ OQ00000482: 'N' }, {}, { TEL: '', TEL2: '123456' }, '电话3格式有误一！', '电话信息'],
  [{ OQ00000706: 'Y' }, {}, {}, '意向品牌不允许为空！', '客户信息'],
])('under %j, with a second address %j and %j, the save says %s', async (parameters, door, typed, message, tab) => {
  const editor = await newCustomer(parameters)
  await complete(editor)
  // This first address is complete, so faults in the door are reported for address 2; only the
  // missing position already stops at address 1.
  await addAddress(editor, { NO: '10', UNIT: '1', ROOM: '9A' })
  await addAddress(editor, door)
  await editor.fill(typed)
  await editor.tap('保存')
  expect([toasts()[0], shown(editor), sentTo('SO_KHWH_SAVE').length]).toEqual([message, tab, 0])
})

test('designer and repeat are asked about first; "no", a refusal and a second tap lose and repeat nothing', async () => {
  const editor = await newCustomer({ OQ00000519: 'Y', OQ00000115: 5 })
  await complete(editor, { TEL: '13910340951' })
  await editor.tap('保存')
  // While the save is under way the button reads differently; tapping it again must not put a
  // second question on top of the first.
  await editor.tap('提交中')
  expect(shownDialogs.dialogs.map(({ text }) => text)).toEqual(['是否需要设计师? '])
  // Dismissing the designer question doesn't end the save but leads on to the repeated phone.
  // Answering no there does end it, before anything is sent.
  await dismiss()
  expect(question()).toBe('您报备客户电话号与蔡丽的客户电话号码重复，请注意！是否继续保存？')
  await choose('否')
  expect(sentTo('SO_KHWH_SAVE')).toEqual([])

  answer('SO_KHWH_SAVE', refused('系统维护中'))
  await editor.tap('保存')
  // This no answers the designer question, and the yes after it accepts the repeated phone. SCKHYX
  // is therefore N, and without addresses U_KHDZ is an empty text rather than an empty list.
  await choose('否')
  await choose('是')
  expect(saved()).toMatchObject({ BDO: { SCKHYX: 'N' }, U_KHDZ: '' })
  // After a refusal the input must still be there and the button usable, so that the user can
  // simply try again.
  expect([toasts()[0], editor.value('TEL')]).toEqual(['系统维护中', '13910340951'])
  expect(editor.button('保存').hasAttribute('disabled')).toBe(false)
})

test('an edit keeps brands and codes that the look-ups do not bring, gives no class unasked, and numbers addresses on', async () => {
  const server = logIn()
  // Numbers must be compared as numbers: after 10 and 2 the next is 11, while as text '2' would
  // rank above '10' and lead to 3.
  server.find('U_KHDZ', 'U_KHDZ_KHID', 'KH10001')!.U_KHDZ_XH = '10'
  // The look-up for KHDJ is refused, so the editor knows no name for the stored A; it must send
  // the code back unchanged all the same.
  answer('SYS_DOOPENDATA', ({ TABLENAME }) => (TABLENAME === 'KHDJ' ? refused('不允许') : undefined))
  server.find('U_KHZY', 'U_KHZY_ZYBM', '01')!.U_KHZY_TYBZ = 'Y'
  // A new customer starts with the class JZ01, but one stored without a class must not be given
  // that by an edit.
  server.find('KH', 'KH_KHID', 'KH10001')!.KH_FL = ''
  const editor = await stored('KH10001')
  for (const field of ['KJDWID', 'XXLY', 'TXYID']) expect(editor.find(`[data-field=${field}] button`).hasAttribute('disabled')).toBe(true)
  await addAddress(editor, { NO: '07' })
  await editor.tapOn('.card')
  // Tapping the card of a stored address opens no window, whereas the address added in this
  // session can be opened below.
  expect((await top()).window).toBe(editor.window)
  // This action makes the second address the main one, which the marks in the saved list confirm.
  await editor.tapOn('.swipe-row:nth-of-type(2) .swipe-actions button')
  await choose('确认')
  // Only the added address is held against the leading zero rule, and it is counted behind the two
  // stored ones.
  await refusedWith(editor, '地址[3]幢、单元、室不允许为0开头！')
  await editor.tapOn('.swipe-row:nth-of-type(3) .card')
  const added = await top()
  await added.type('NO', '7')
  await added.tap('确定')
  await editor.tap('保存')

  expect(saved().BDO).toMatchObject({ KHID: 'KH10001', FL: '', YXPP: 'HN', KHDJ: 'A', ZY: '01' })
  expect(JSON.parse(saved().U_KHDZ).map(({ XH, ZY }: Row) => XH + ZY)).toEqual(['10N', '2Y', '11N'])
  // The customer's own address on the server follows whichever address is main, here the one at
  // index 1.
  expect(server.find('KH', 'KH_KHID', 'KH10001')!.KH_DZ).toBe(JSON.parse(saved().U_KHDZ)[1].DZ)
})

test('a stored customer can be saved although its source, campaign, address or phone would be refused today', async () => {
  logIn().parameters.OQ00000577 = 'NY'
  // The reply's first element is its result; the customer's columns are in the second.
  const KH = (await askReply('SO_KHWH_VIEW', { KHID: 'KH10001' }))!
  // A room with a leading zero and no main mark on either copy, both of which may occur in stored
  // data.
  const home = { ...rowsOf(KH[1].KHDZ)[0], U_KHDZ_ROOM: '0101', U_KHDZ_ZY: 'N' }
  Object.assign(KH[1], { KH_XXLY: '', KH_YXHD: '', KHDZ: [home, home], KHDH: [{ U_KHDH_TEL: '021-6438000' }] })
  const editor = await visit(standard, { TYPE: 'EDIT', KH })
  await editor.tap('地址信息')
  await editor.tapOn('.swipe-row:nth-of-type(2) .swipe-actions button')
  await choose('确认')
  await editor.tap('保存')
  // Changing the main address is enough of an edit to save, and it must go through despite the
  // empty source, the room 0101 and the short phone.
  expect(JSON.parse(saved().U_KHDZ).map(({ ZY }: Row) => ZY)).toEqual(['N', 'Y'])
})

test('the source decides who can refer, and another company clears department and referrer', async () => {
  const editor = await newCustomer()
  expect((await pick(editor, 'TDR', { type: 'TDR', ID: 'HY0001', MSG: '沈嘉文' })).path).toBe('html/pub/selTDR')
  // The second element of jsonobj says through KHBZ whether customers refer under this source.
  // With N the referrer already chosen stays.
  await pick(editor, 'XXLY', { ID: '04', MSG: '设计师推荐', jsonobj: [{ RESULT: 'Y' }, { ID: '04', KHBZ: 'N' }] })
  expect(editor.value('TDR')).toBe('沈嘉文')
  await pick(editor, 'XXLY', { ID: '02', MSG: '老客户介绍', jsonobj: [{ RESULT: 'Y' }, { ID: '02', KHBZ: 'Y' }] })
  // With KHBZ Y the former referrer comes from the wrong list, so it is cleared and the button
  // opens the customer picker from now on.
  expect(editor.value('TDR')).toBe('请选择')
  expect((await pick(editor, 'TDR', { type: 'KH', KHID: 'KH10002', KHMC: '李丽' })).path).toBe('html/pub/selkh')
  expect(editor.value('TDR')).toBe('李丽')
  await pick(editor, 'KJDWID', { ID: '02', MSG: '浦东分公司' })
  expect([editor.value('BMID'), editor.value('TDR')]).toEqual(['请选择', '请选择'])
})

test("only one edition offers customers as an edited customer's referrer, and only some", async () => {
  const server = logIn()
  await (await stored('KH10002')).tapOn('[data-field=TDR] button')
  expect((await top()).window.path).toBe('html/pub/selTDR')
  // Gives this customer's order the state and U_SO_XTXX that qualify it for the offer in the
  // second edition.
  Object.assign(server.find('SO', 'SO_KHID', 'KH10019')!, { SO_ZT: 'F', U_SO_XTXX: '1020' })
  await (await stored('KH10002', 'html/CC/CC_KHBBDAMEK/khbbedit')).tapOn('[data-field=TDR] button')
  const offered = (await top()).text.match(/KH\d+/g)!
  // Customers with the source 9999 are set aside; among the others only the one prepared above may
  // be offered.
  expect(offered.filter((id) => server.find('KH', 'KH_KHID', id)!.KH_XXLY !== '9999')).toEqual(['KH10019'])
})

test('a prospect brings its adviser, its address and its phones', async () => {
  logIn()
  const prospect = {
    KJDWID: '01',
    BMID: '100102',
    KHMC: '钱多多',
    XXLY: '03',
    TXYID: 'CAILI',
    KHFL: 'JZ03',
    QY: '3101',
    XQ: 'XQ01',
    NO: '5',
  }
  // Where addresses are typed nobody sees the room, so its form stops no save.
  const columns = Object.entries({ ...prospect, ROOM: '0802', TEL1: '13700002222', TEL3: '64380001' }).map(([name, value]) => [
    `ZXXQXX_${name}`,
    value,
  ])
  // The names come without the column prefix, beside the codes they belong to, and supply the
  // adviser's name and the address text.
  const names = { TXYMC: '蔡丽', KHDQ_DQMC: '徐汇区', U_XQWH_MC: '翠湖天地' }
  const editor = await visit(standard, { TYPE: 'ADD', KH: [{ RESULT: 'Y' }, { ...Object.fromEntries(columns), ...names }] })
  await editor.tap('保存')
  expect(saved().BDO).toMatchObject({ KHID: '', MC: '钱多多', TXYID: 'CAILI', TXY: '蔡丽', FL: 'JZ03', XB: '1' })
  // The text keeps a place for the empty unit, hence 5--0802, unlike addresses entered in the
  // address window, which skip it.
  expect(JSON.parse(saved().U_KHDZ)).toMatchObject([{ XH: '1', ZY: 'Y', DZ: '徐汇区翠湖天地5--0802', QY: '3101' }])
  // Phones move down by one on the way: the prospect's TEL1 becomes TEL and its TEL3 becomes TEL2.
  expect(JSON.parse(saved().U_KHDH)).toMatchObject([{ TEL: '13700002222', TEL2: '64380001', XH: '0' }])
  expect(editor.window.closed).toBe(true)
})

test('an address is composed only with its street, typed for self-built houses, and comes back to be changed', async () => {
  const editor = await newCustomer()
  await editor.tap('地址信息')
  await editor.tapOn('.line-bar button')
  const address = await top()
  await address.tap('确定')
  expect(toasts()).toEqual(['区域不允许为空！'])

  await pick(address, 'XQ', { ID: 'XQ09', MSG: '联星村自建房' })
  await address.tap('确定')
  // The community brings its region, but for self-built houses no address can be composed, so one
  // has to be typed.
  expect([address.value('QY'), toasts()[0]]).toEqual(['闵行区', '地址不允许为空！'])
  await pick(address, 'QY', { ID: '3101', MSG: '徐汇区' })
  // Another region drops the community, and with it the permission to type: the address is
  // composed again and its input read-only.
  expect([address.value('XQ'), address.find('[data-field=DZ] input').hasAttribute('readonly')]).toEqual(['请选择', true])

  answer('DLG_SELXQWH_RUN', refused('读取失败'))
  const picker = await pick(address, 'XQ', { ID: 'XQ01', MSG: '翠湖天地' })
  // The picker is limited to the chosen region. Since the details of the community are refused,
  // the choice must not be taken over halfway.
  expect(picker.extras.WHERE).toContain("U_XQWH_KHDQ = '3101'")
  await pick(address, 'MAPDZ', { MAPJD: '121.44', MAPWD: '31.19', MAPDZ: '天钥桥路' })
  expect(address.value('XQ')).toBe('请选择')
  answer('DLG_SELXQWH_RUN', () => undefined)
  await pick(address, 'XQ', { ID: 'XQ01', MSG: '翠湖天地' })
  await address.tap('确定')
  // The street comes from the community's details, not from the position. As the only address it
  // became main without being marked.
  expect(editor.text).toMatch(/徐汇区天钥桥路188弄翠湖天地.*主要是.*查看定位/)

  await editor.tapOn('.card')
  const again = await top()
  expect([again.window.title.value, again.value('MAPDZ')]).toEqual(['编辑客户地址', '天钥桥路'])
  expect(again.window.extras.KHDZ).toContain('"MAPJD":"121.44","MAPWD":"31.19"')
  await again.type('ROOM', '502')
  // Tapping the mark again can't leave the customer without a main address; the only one stays
  // main.
  await again.tapOn('[data-field=ZYDZ] input')
  await again.tap('确定')
  expect(editor.text).toMatch(/翠湖天地502.*主要是.*查看定位/)
  // Changing an address must replace its card instead of adding a second.
  expect(editor.element.querySelectorAll('.card')).toHaveLength(1)
})

test("a former community's address, composed or typed, doesn't stay with another one", async () => {
  const editor = await newCustomer()
  await addAddress(editor, { NO: '3' })
  await editor.tapOn('.card')
  const address = await top()
  await pick(address, 'XQ', { ID: 'XQ09', MSG: '联星村自建房' })
  await address.tap('确定')
  // The address composed for the former community is gone, so the save of the address asks for a
  // new one.
  expect(toasts()).toEqual(['地址不允许为空！'])
  await address.type('DZ', '联星村12号')
  // Picking the same community again is no change, so the typed address survives; the change of
  // region after it does clear it.
  await pick(address, 'XQ', { ID: 'XQ09', MSG: '联星村自建房' })
  expect(address.value('DZ')).toBe('联星村12号')
  await pick(address, 'QY', { ID: '3101', MSG: '徐汇区' })
  expect(address.value('DZ')).toBe('')
})
