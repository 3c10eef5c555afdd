/*
 * Plays the repair pages of both editions through a simulated client and demo server, then checks
 * what was sent, what the server stored and which messages and windows are left. A page test logs
 * in first, because the rows it later looks at or changes come from that login. Prepared answers
 * are set before the step that asks for them. Reading the toasts also empties them, so each check
 * sees just those since the last one. The captions of the handling states are tested without a
 * page.
 */
import { expect, test, vi } from 'vitest'
import { photosOf } from '../../../server/photos'
import { stack } from '@/platform/windows'
import {
  addIn,
  answer,
  answered,
  childOf,
  choose,
  lastSent,
  late,
  logIn,
  pick,
  refused,
  sentTo,
  toasts,
  top,
  visit,
} from '@/testing/client'
import { addPhotos } from '@/testing/devices'
import { handlingState } from './view'

const [client, engineering] = ['html/CC/CC_UYGCBX', 'html/DC/DC_GCBX']
const [unhandled, handled] = ['WX260026', 'WX260001']
// Uploads and downloads get the same short reply whatever is asked, so no test depends on a
// network.
vi.stubGlobal('fetch', async () => new Response('stored'))

/**
 * Leaves the problem description as the one required field still empty: the customer comes from
 * the picker, while company, date and reporter start with values of their own.
 */
async function newRequest(folder: string) {
  const { editor } = await addIn(`${folder}/gcbxlist`)
  await pick(editor, 'KHID', { KHID: 'KH1', KHMC: '林芳', KHDZ: '桂林路 8 号', MOBILE: '13800000000' })
  return editor
}

test('the client edition sends files as they are under unique names, and an edit only names the stored ones', async () => {
  const app = logIn('HEMIN')
  const editor = await newRequest(client)
  // The code alone goes; what was typed for the customer stays.
  await editor.tapOn('[aria-label=清空客户编码]')
  // The customer code isn't among the checks, so clearing it raises no message; the empty
  // description is all that stops this save.
  await editor.tap('保存')
  expect(toasts()).toEqual(['问题描述不允许为空！'])
  // The outer blanks are to be cut off, while the line break and the quotes inside must survive
  // the trip.
  await editor.type('WTMS', ' 不制热\n"E1" ')
  await addPhotos(editor, 'IMG_1.mov', 'IMG_1.jpg', '50%x.png', 'extra.mp4')
  await editor.tapOn('.swipe-row:last-of-type .swipe-actions button')
  await choose('确认')
  await editor.tap('保存')

  // Both images come before the video, though it was added first. IMG_1.jpg therefore takes the
  // plain name, and IMG_1.mov, whose XH is 1, becomes IMG_1_1. The removed extra.mp4 is missing.
  expect(sentTo('SAVEUYGCBX')[0]).toMatchObject({
    TYPE: 'ADD',
    BDO: { ID: '', KJDWID: '01', WTMS: '不制热\n"E1"', LXFS: '13800000000', SJLY: '3', KHKJBZ: 'N', BYBZ: 'N', BXRID: 'HEMIN' },
    IMG: [{ name: 'IMG_1' }, { name: '50%x' }, { name: 'IMG_1_1' }],
  })
  const [request] = app.table('GCBX')
  const stored = request.GCBX_IMAGE
  // Stored addresses hold a backslash where the keys of the file store have a slash. The test
  // files contain their own names as bytes, so the contents show which file ended up where.
  const contents = photosOf(stored).map(({ url }) => String(app.files.get(url.replace('\\', '/'))!.bytes))
  expect(contents).toEqual(['IMG_1.jpg', '50%x.png', 'IMG_1.mov'])

  const view = await top()
  await view.run('编辑')
  let parts: string[] | undefined
  // Records the files at the moment of the save and returns nothing itself. The empty list
  // expected below means that no stored photo is uploaded a second time.
  answer('SAVEUYGCBX', () => void (parts = lastSent()!.files))
  await (await top()).tap('保存')
  expect([parts, request.GCBX_IMAGE]).toEqual([[], stored])

  await view.back()
  expect(stack.map(({ path }) => path)).toEqual([`${client}/gcbxlist`])
})

test('a customer who is chosen again leaves the phone that has been corrected, and brings another of his addresses', async () => {
  logIn('HEMIN')
  const { editor } = await addIn(`${client}/gcbxlist`)
  const customer = { ID: 'KH1', MSG: '林芳', KHID: 'KH1', KHMC: '林芳', KHDZ: '桂林路 8 号', MOBILE: '13800000000' }
  await pick(editor, 'KHID', customer)
  await editor.type('LXFS', '13900001111')
  // Same company and same address as before, so the corrected phone stays.
  await pick(editor, 'KHID', customer)
  expect([editor.value('LXFS'), editor.value('KHID')]).toEqual(['13900001111', 'KH1'])
  // Only the address differs: it is replaced, while the phone still counts as belonging to the
  // same customer.
  await pick(editor, 'KHID', { ...customer, KHDZ: '虹桥路 1 号' })
  expect([editor.value('LXFS'), editor.value('KHDZ')]).toEqual(['13900001111', '虹桥路 1 号'])
  // Another company's customer may have the same number.
  await pick(editor, 'KHID', { ...customer, KJDWID: '02', KHMC: '陈刚', KHDZ: '张江路 3 号', MOBILE: '13700000000' })
  expect(['KHMC', 'LXFS', 'KHDZ'].map((name) => editor.value(name))).toEqual(['陈刚', '13700000000', '张江路 3 号'])
})

test("the engineering edition follows a distributor, keeps everything after a refusal, and doesn't give up an earlier day's photos", async () => {
  const app = logIn('MANAGER')
  const request = app.find('GCBX', 'GCBX_ID', unhandled)!
  // Noted before the edit, to show at the end that the stored photos kept their times and only the
  // added one got a new one.
  const times = photosOf(request.GCBX_IMAGE).map(({ CJSJ }) => CJSJ)
  await (await visit(`${engineering}/gcbxview`, { GCBXID: unhandled })).run('编辑')
  const editor = await top()
  // A function, since the lock must be read afresh after each choice of company.
  const locked = () => editor.find('[data-field=SJLY] select').hasAttribute('disabled')
  // Starts from a value other than 1, so that the change made by the distributor shows.
  await editor.type('SJLY', '4')
  await pick(editor, 'KJDWID', { ID: '04', MSG: '杭州经销商', FXS: 'Y' })
  expect([editor.value('SJLY'), locked()]).toEqual(['1', true])
  await addPhotos(editor, 'new.jpg')
  await editor.tap('保存')
  expect(toasts()).toEqual(['修改失败:没有此公司的权限！'])

  await pick(editor, 'KJDWID', { ID: '02', MSG: '浦东分公司', FXS: 'N' })
  // An ordinary company lifts the lock but doesn't bring the earlier source back.
  expect([editor.value('SJLY'), locked()]).toEqual(['1', false])
  await editor.tap('保存')
  expect(toasts()).toEqual(['修改成功！'])
  // The second save still carries new.jpg beside the two stored photos, so the refusal cost
  // nothing.
  expect(sentTo('SAVEGCBX')[1].IMG.map(({ name }: { name: string }) => name)).toEqual(['image_1', 'image_2', 'image_3'])
  expect(photosOf(request.GCBX_IMAGE).map(({ CJSJ }) => CJSJ)).toEqual([...times, expect.any(String)])

  // Goes past the page straight to the server, which must refuse on its own a list that leaves out
  // the older photos.
  const caller = { user: app.find('USERS', 'USRID', 'MANAGER')!, clientId: '', files: [] }
  expect(() => app.run('SAVEGCBX', { ...sentTo('SAVEGCBX')[1], IMG: [] }, caller)).toThrow('不能删除非当天的照片！')
})

test.each([
  [client, 'HEMIN', handled, '编辑', '处理状态不为未处理，不允许修改！'],
  [client, 'HEMIN', handled, '删除', '处理状态不为未处理，不允许删除！'],
  [engineering, 'SALES', handled, '删除', '已处理，不允许删除！'],
  [engineering, 'SALES', handled, '取消处理', '没有取消处理的权限，不允许操作'],
  [engineering, 'SALES', unhandled, '处理', '没有处理的权限，不允许操作'],
])('%s refuses %s on %s: %s', async (folder, user, GCBXID, entry, text) => {
  logIn(user)
  await (await visit(`${folder}/gcbxview`, { GCBXID })).run(entry)
  // One window means that the refused entry opened neither an editor nor a dialog.
  expect([toasts()[0], stack.length]).toEqual([text, 1])
})

test('a handled request moves to the second tab, and a deleted one leaves the list with its task', async () => {
  const app = logIn('MANAGER')
  const frame = await visit(`${engineering}/gcbxlist`)
  // Taken before anything is deleted, so that the addresses and the workflow instance can still be
  // compared afterwards.
  const [first, second] = app.table('GCBX')
  await childOf(frame).tapOn('.card')
  const view = await top()
  await view.run('处理')
  const dialog = await top()
  await dialog.type('CLZT', 'Y')
  await dialog.tap('确定')
  await view.back()
  expect(frame.text).not.toContain(first.GCBX_KHDZ)

  // With the first request gone from this tab, the first card is now the second request.
  await childOf(frame).tapOn('.card')
  await (await top()).run('删除')
  await choose('删除')
  expect(frame.text).not.toContain(second.GCBX_KHDZ)
  expect(app.find('WFTASK', 'instance', second.GCBX_OFINST)).toBeUndefined()
  await frame.tap('我已处理')
  expect(frame.text).toContain(first.GCBX_KHDZ)
})

// An empty parameter and the text "null" both count as no scope and fall back to A.
test.each([
  ['H,W', 'W'],
  ['', 'A'],
  ['null', 'A'],
])('with the scopes "%s" the client list asks for %s', async (XTF008, SWLX) => {
  logIn('BOSS').parameters.XTF008 = XTF008
  await visit(`${client}/gcbxlist`)
  // The array must match in length too, so this also proves that the list asks just once.
  expect(sentTo('CC_UYGCBX_RUN')).toMatchObject([{ SWLX, CLZT: 'N,S,W' }])
})

test('without its parameter the client list waits for the user', async () => {
  logIn('BOSS')
  answer('PUB_ROLECSBYID', refused('不允许'))
  const frame = await visit(`${client}/gcbxlist`)
  expect(frame.text).not.toContain('正在加载')
  expect(sentTo('CC_UYGCBX_RUN')).toEqual([])
  const list = childOf(frame)
  // The failed parameter must not block the page: a search by hand still sends its query.
  await list.tapOn('.search')
  await list.type('KHXX', '王')
  await list.tapOn('.panel .main')
  expect(sentTo('CC_UYGCBX_RUN')).toMatchObject([{ KHXX: '王' }])
})

test('the client list closes no panel in which the user is typing when its parameter comes', async () => {
  logIn('BOSS')
  // Held back until `arrive`, so that the panel is already open when the parameter comes.
  const parameter = late(answered({ XTF008: 'W' }))
  answer('PUB_ROLECSBYID', parameter)
  const list = childOf(await visit(`${client}/gcbxlist`))
  await list.tapOn('.search')
  await parameter.arrive()
  // An empty display style means that the panel is still shown, and the one query shows that the
  // list loaded behind it.
  expect([list.find('.popover-shade').style.display, sentTo('CC_UYGCBX_RUN').length]).toEqual(['', 1])
})

// The last case has a work order as well, yet S wins over it.
test.each([
  ['W', '', '未处理'],
  ['N', 'RW1', '维保派工中'],
  ['S', 'RW1', '受理中'],
])('state %s with the work order "%s" reads %s', (GCBX_CLZT, GCWBD, caption) => {
  expect(handlingState({ GCBX_CLZT, GCWBD })).toBe(caption)
})
