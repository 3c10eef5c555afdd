/*
 * Drives the pages of visits, work logs and outings as a user would, and checks the requests they
 * send as well as what lists and views show afterwards. Each test starts logged in at a fixed
 * position. Where a test needs an unusual reply it sets one with `answer`, or hands a stored
 * record straight to the editor; a refused save keeps the editor open, so that the same form can
 * be changed and saved again.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { positionSource } from '@/platform/position'
import { ask, askReply, con } from '@/logic/ask'
import { daysFromToday, today } from '@/logic/values'
import {
  addIn,
  answer,
  answered,
  childOf,
  choose,
  late,
  logIn,
  pick,
  refused,
  refusedWith,
  sentTo,
  top,
  visit,
  type Visit,
} from '@/testing/client'
import { addPhotos } from '@/testing/devices'

// Takes back the `fetch` that the photo test replaces, so that the tests after it do not receive
// its reply.
afterEach(() => vi.unstubAllGlobals())
beforeEach(() => {
  logIn()
  // Fixed coordinates make the location independent of the device. The assignment is repeated
  // before each test, so nothing has to restore it.
  positionSource.locate = async () => ({ longitude: 121.4372, latitude: 31.1886 })
})

/**
 * Expects a form whose other required fields are filled, because each refusal must name exactly
 * the next thing missing: first the location, then the photo. Afterwards the form is ready to be
 * saved.
 */
async function locateAndPhotograph(editor: Visit) {
  await refusedWith(editor, '定位不允许为空！')
  await editor.tapOn('[data-field=LOCATION] button')
  await childOf(await top()).tap('确定')
  await refusedWith(editor, '请添加图片！')
  await addPhotos(editor, 'photo.jpg')
}

test('a visit to a new customer, from its checks to its deletion', async () => {
  const { list, editor } = await addIn('html/BS/BS_KHBF/khbflist')
  await refusedWith(editor, '客户编码不允许为空！')
  await pick(editor, 'KHID', { KHID: 'KH10001', KHMC: '王芳', ROOM: '101' })
  // From here on the visit is to a new customer. The refusal moves from the customer's code to his
  // name, and the KH10001 picked before must not be sent: KHBF_KHID is expected empty below.
  await editor.type('XKHBZ', 'Y')
  await refusedWith(editor, '客户名称不允许为空！')
  await editor.type('KHMC', ' 钟先生 ')
  await pick(editor, 'XQ', { ID: 'XQ01', MSG: '翠湖天地', KHDQ: '3101' })
  await editor.type('NO', '8')
  await pick(editor, 'BFDXZW', { ID: ['QT', 'ZJL'], MSG: ['其他', '总经理'] })
  await locateAndPhotograph(editor)
  await editor.tap('保存')
  // The region "3101" was never entered by hand; it comes with the picked community as its KHDQ.
  // The photo is numbered from 1.
  expect(sentTo('SAVEKHBF')).toMatchObject([
    { TYPE: 'ADD', IMG: [{ name: 'image_1', XH: '1' }], BDO: { KHBF_KHID: '', KHBF_QY: '3101', KHBF_BMID: '100101', KHBF_BFRQ: today() } },
  ])

  // The card joins the trimmed name, region with community, and number. The two parts of the
  // address left empty still leave their dashes, hence "8--".
  await list.tap('钟先生-徐汇区翠湖天地-8--')
  const view = await top()
  // The posts were picked as QT, ZJL, yet the view lists 总经理 first.
  expect(view.text).toMatch(/总经理,其他.*漕溪北路/)
  await view.run('删除')
  await choose('删除')
  expect(list.text).not.toContain('钟先生')
})

test('a new visit that waits for its parameters opens over no other page', async () => {
  const frame = await visit('html/BS/BS_KHBF/khbflist')
  // The reply is held back until `arrive`, which leaves time to open a card while the new visit
  // still waits. When it comes, the view must remain on top.
  const parameters = late(answered({ OQ00000294: 'Y' }))
  answer('PUB_ROLECSBYID', parameters)
  await frame.tap('新增')
  await childOf(frame).tapOn('.card')
  await parameters.arrive()
  expect((await top()).window.path).toBe('html/BS/BS_KHBF/khbfview')
})

test.each([
  ['N', 0],
  ['Y', 1],
])('with OQ00000295 "%s" %i photos of an earlier day can be removed', async (OQ00000295, count) => {
  vi.stubGlobal('fetch', async () => new Response('photo'))
  // The photo's date lies far in the past, so only the parameter decides whether it may be
  // removed.
  const KHBF_IMAGE = JSON.stringify({ retData: [{ url: 'BF/1.jpg', XH: '1', CJSJ: '2020-01-02 09:00:00' }] })
  const editor = await visit('html/BS/BS_KHBF/khbfedit', { TYPE: 'EDIT', KHBFID: answered({ KHBF_ID: '7', KHBF_IMAGE, OQ00000295 }) })
  const picture = editor.find('.photo-picture')
  // No pointerup follows, so the press counts as held; the button that ends sorting shows that the
  // page has changed its mode. Only then does the click test for a remove button.
  picture.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }))
  await vi.waitUntil(() => editor.element.querySelector('#btnsortok'))
  picture.click()
  expect(editor.element.querySelectorAll('.photo-remove')).toHaveLength(count)
})

test("a new customer's typed address stays until one of its parts changes", async () => {
  answer('SAVEKHBF', refused('忙'))
  // The stored address has no separate parts behind it, so composing it anew would lose the text.
  const visited = { KHBF_ID: '7', KHBF_XKHBZ: 'Y', KHBF_KHMC: '钟先生', KHBF_KHDZ: '浦明路99弄', KHBF_LOCATION: '浦明路', BFRQ: today() }
  const editor = await visit('html/BS/BS_KHBF/khbfedit', { TYPE: 'EDIT', KHBFID: answered(visited) })
  await addPhotos(editor, 'photo.jpg')
  await editor.tap('保存')
  await editor.type('NO', '8')
  await editor.tap('保存')
  // The first save sends the address as stored. Once the number is typed, the address is composed
  // from the parts: nothing for region and community, then 8, then two empty parts, which gives
  // "-8--".
  expect(sentTo('SAVEKHBF').map(({ BDO }) => BDO.KHBF_KHDZ)).toEqual(['浦明路99弄', '-8--'])
})

test.each([
  ['X', '', '40'],
  ['F', today(), '40'],
  ['X', today(), '0'],
])('an order waits until its goods have left: a note of type %s, issued on "%s"', async (SOTH_LX, SOTH_SJRQ, days) => {
  const server = logIn()
  const { KHBF_ID, KHBF_SOID } = server.table('KHBF').find((row) => row.KHBF_SOID)!
  const order = server.find('SO', 'SO_SOID', KHBF_SOID)!
  // Replacing the contents in place keeps the server's own array and leaves one order, dated 40
  // days ago, with one note. Only a note of type X that has an issue date ends the waiting and
  // gives "0"; otherwise the 40 days stand.
  server.table('SO').splice(0, Infinity, { ...order, DDRQ: daysFromToday(-40) })
  server.table('SOTH').splice(0, Infinity, { SOTH_SOID: KHBF_SOID, SOTH_LX, SOTH_SJRQ })
  expect(await ask('BS_KHBF_VIEW', con({ KHBFID: KHBF_ID }))).toMatchObject([{ WFHZQ: days }])
})

test('a work log takes its customer from the order', async () => {
  const { list, editor } = await addIn('html/BS/BS_GZRZ/gzrzlist')
  await editor.tapOn('[data-field=SOID] button')
  const picker = await top()
  await picker.tapOn('.tick')
  await picker.tap('确认')
  await locateAndPhotograph(editor)
  await editor.tap('保存')
  const [{ BDO }] = sentTo('SAVEKHBF')
  // Nobody typed a phone number, so eleven digits starting with 1 can only have come with the
  // order.
  expect(BDO).toMatchObject({ KHBF_SOID: expect.stringMatching(/\d/), KHBF_KHDH: expect.stringMatching(/^1\d{10}$/) })
  expect(list.find('.card').textContent).toContain(BDO.KHBF_SOID)
})

test('an outing asks for what its kind of party needs, and another kind empties it', async () => {
  const { list, editor } = await addIn('html/BS/BS_WCBF/wcbflist')
  await refusedWith(editor, '姓名不允许为空！')
  for (const field of ['BFDX', 'LXFS', 'BFNR', 'BFDXZW', 'BFDXDW', 'DZ']) await editor.type(field, '钟工')
  await refusedWith(editor, '系统不允许为空！')
  await editor.type('LX', '3')
  // Kind "3" has no 系统, so that demand is gone and the region is asked for instead.
  await refusedWith(editor, '区域不允许为空！')
  await pick(editor, 'KHQY', { ID: '3101', MSG: '' })
  // The post belongs to kinds "1" and "3" and was filled in above, yet it is asked for again: a
  // change of kind empties it too. The name, which has no kind, is kept.
  await refusedWith(editor, '职务不允许为空！')
  for (const field of ['BFDXZW', 'XMMC']) await editor.type(field, '二期')
  await editor.type('XKKH', 'Y')
  await pick(editor, 'XQCPDL', { ID: ['2', '4'], MSG: ['空调', '新风'] })
  await editor.tap('保存')
  expect(sentTo('BS_WCBF_SAVE')).toMatchObject([{ TYPE: 'ADD', BDO: { BFID: '', BFR: '张伟', KJDWID: '01', BFDT: '01', XQCPDL: '2,4' } }])

  await list.tap('钟工')
  const view = await top()
  expect(view.text).toMatch(/项目客户.*需求产品空调,新风/)
  expect(view.text).not.toContain('楼盘小区')
  await view.run('删除')
  await choose('删除')
  expect(list.text).not.toContain('钟工')
})

test('an edited outing keeps its company, and a status that is no longer offered', async () => {
  logIn('BOSS')
  const [status, stored] = (await askReply('BS_WCBF_VIEW', { BFID: 'WC260001' }))!
  // The stored outing is given company "02" so that a save which put in the user's own company
  // would show. Its status 05 must likewise be sent back unchanged.
  const editor = await visit('html/BS/BS_WCBF/wcbfedit', { TYPE: 'EDIT', KHBFID: [status, { ...stored, WCBF_KJDWID: '02' }] })
  await editor.tap('保存')
  expect(sentTo('BS_WCBF_SAVE')).toMatchObject([{ TYPE: 'EDIT', BDO: { BFID: 'WC260001', KJDWID: '02', BFDT: '05', XQCP: '1001,2001' } }])
  expect(editor.window.closed).toBe(true)
})

test('an edited work log keeps its customer when the order brings none', async () => {
  answer('SAVEKHBF', refused('忙'))
  const customer = { KHBF_KHMC: '钟先生', KHBF_KHDZ: '浦明路99弄', KHBF_KHDH: '13800000000' }
  // KHMC is null, as when the order supplies no customer. The three KHBF_ columns must then be
  // used, and they are what the save is compared with.
  const stored = { ...customer, KHBF_ID: '7', KHBF_KHID: 'KH10001', KHMC: null, KHBF_LOCATION: '浦明路', BFRQ: today() }
  const editor = await visit('html/BS/BS_GZRZ/gzrzedit', { TYPE: 'EDIT', KHBFID: answered(stored) })
  await addPhotos(editor, 'photo.jpg')
  await editor.tap('保存')
  expect(sentTo('SAVEKHBF')).toMatchObject([{ BDO: customer }])
})
