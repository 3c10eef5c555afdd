/*
 * Runs the pages and helpers for drawings against the app that logIn returns, whose tables and
 * files the tests read and alter directly. A drawing is a row of U_KHTZ together with bytes in
 * app.files, and the stubbed fetch serves those bytes under the address that fileOf builds, so an
 * upload can be read back as a page would load it. What the user takes from camera or album is set
 * by offer, which has to run before the choice is made. A reply is replaced with answer; a handler
 * that returns undefined leaves the request to the app.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Application } from '../../../server/app'
import { pictureSource } from '@/platform/camera'
import { readFile, writeFile } from '@/platform/files'
import { ask, con } from '@/logic/ask'
import { settledIntentions } from '@/logic/conditions'
import { addIn, answer, childOf, choose, lastSent, logIn, pick, refused, sentTo, toasts, top, visit } from '@/testing/client'
import { fileOf, saveDrawing, thumbOf } from './drawings'

const YXID = 'YX260069'
let app: Application
/**
 * The rows are the table's own objects, so a test that assigns to one refiles the drawing for the
 * pages as well.
 */
const stored = (id = YXID) => app.table('U_KHTZ').filter(({ U_KHTZ_YXID }) => U_KHTZ_YXID === id)
/**
 * The files are keyed by their plain path, so the encoding of the single steps is undone before
 * the lookup.
 */
const fileAt = (address: string) => app.files.get(decodeURIComponent(address.split('/WXFTP/')[1]))
/**
 * The index goes into the content, so that files of one name can be told apart: two "a.jpg" hold
 * "a.jpg0" and "a.jpg1".
 */
const offer = (...names: string[]) => (pictureSource.choose = async () => names.map((name, index) => new File([`${name}${index}`], name)))

beforeEach(() => {
  app = logIn()
  pictureSource.resize = async () => new Blob(['small'])
  vi.stubGlobal(
    'fetch',
    async (address: string) => new Response(new Uint8Array(fileAt(address)?.bytes ?? []), { status: fileAt(address) ? 200 : 404 }),
  )
})

// The name holds the characters that would cut or garble an address if they weren't encoded: "#",
// "%", "?" and a space. The small picture is used just for thumb "Y", and a drawing that is no
// picture gets the placeholder whatever its thumb says.
test.each([
  [{ ISPIC: 'Y', thumb: 'Y' }, 'A/B/C/7/thumb/1%23%2050%25%3F%23.jpg'],
  [{ ISPIC: 'Y', thumb: 'N' }, 'A/B/C/7/1%23%2050%25%3F%23.jpg'],
  [{ ISPIC: 'Y' }, 'A/B/C/7/1%23%2050%25%3F%23.jpg'],
  [{ ISPIC: 'N', thumb: 'Y' }, 'img/main/default.png'],
])('the tile of %o', (kind, tile) => {
  const drawing = { U_KHTZ_DIR: 'A\\B\\C', U_KHTZ_ID: '7', U_KHTZ_FJNAME: '1# 50%?#.jpg', ...kind }
  // The placeholder doesn't lie under WXFTP, so the replacement leaves it whole.
  expect(thumbOf(drawing).replace(/.*WXFTP\//, '')).toBe(tile)
  expect(fileOf(drawing)).toMatch(/WXFTP\/A\/B\/C\/7\/1%23%2050%25%3F%23\.jpg$/)
})

test('a drawing is saved once, and does not shut out another of its name', async () => {
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
  const [[first], [second]] = [stored(), stored('YX260070')]
  const said: string[] = []
  // The message is read after each save, so every step is judged by its own. The last drawing has
  // an ID under which no file lies: it isn't on the phone yet, and fetching it gives 404.
  for (const drawing of [first, first, second, { ...first, U_KHTZ_ID: 'gone' }]) said.push((await saveDrawing(drawing), toasts()[0]))
  expect(said.map((text) => text.split('!')[0])).toEqual(['图纸信息保存成功', '图纸信息已经存在', '图纸信息保存成功', '图纸信息保存失败'])
})

test('files of any kind and of equal names are uploaded as they are, also after a refusal', async () => {
  const view = await visit('html/CC/CC_KHTZ/khtzview', { sYXID: YXID })
  await view.tap('图纸文件')
  // Just the first request for the categories is refused; the mock then returns undefined and the
  // app answers. The upload must still carry a category in the end.
  const categories = vi.fn().mockReturnValueOnce(refused('系统繁忙'))
  answer('SYS_DOOPENDATA', categories)
  await view.tap('上传图纸')
  const page = await top()
  await page.tap('确定')
  expect(toasts()).toEqual(['请添加图片！'])

  offer('a.jpg', 'a.jpg')
  await page.tapOn('#scwj button')
  await choose('从手机相册选择')
  writeFile('_downloads/plans/a.pdf', new File(['plan'], 'a.pdf'))
  await page.tapOn('#scwj button')
  await choose('从应用目录选择')
  for (const entry of ['下载', 'plans', 'a.pdf']) await (await top()).tap(entry)

  answer('ADDYXDJTZ', refused('空间不足'))
  await page.tap('确定')
  // A refusal keeps the chosen files on the page. All three are called "a" once the extension is
  // off, hence "a", "a_2" and "a_3".
  expect([toasts(), lastSent()!.files]).toEqual([['上传图纸失败:空间不足'], ['a', 'a_2', 'a_3']])
  answer('ADDYXDJTZ', () => undefined)
  await page.tap('确定')
  expect(sentTo('ADDYXDJTZ')[1]).toMatchObject({ YXID, TZFL: '03' })
  // The three newest rows are the upload in the order of choosing, and their bytes are the
  // original ones, not the "small" that resizing would give.
  expect(
    stored()
      .slice(-3)
      .map((drawing) => String(fileAt(fileOf(drawing))!.bytes)),
  ).toEqual(['a.jpg0', 'a.jpg1', 'plan'])
  expect(view.find('#ul-img img').getAttribute('alt')).toBe('a.pdf')
  // The file belongs to the user, so uploading it must not take it from the folder.
  expect(readFile('_downloads/plans/a.pdf')).toBeDefined()
})

test('an edit keeps every stored drawing as it is, or stops; a new picture takes the note of its moment', async () => {
  // A copy is needed, because a change to the stored rows would otherwise show in the expectation
  // too.
  const before = structuredClone(stored())
  // The test means something only if one of the drawings is no picture, as that is the kind an
  // edit could spoil by treating it as one.
  expect(before.map(({ ISPIC }) => ISPIC)).toContain('N')
  const view = await visit('html/CC/CC_KHTZ/khtzview', { sYXID: YXID })
  const { fetch } = globalThis
  // The stored drawings can't be fetched now. Saving has to stop before SAVEKHTZ is sent, or the
  // record would lose them.
  vi.stubGlobal('fetch', async () => new Response('', { status: 503 }))
  await view.tap('编辑')
  const page = await top()
  offer('b.jpg')
  await page.type('SM', '外机位')
  await page.tapOn('#btnaddimage')
  await choose('拍照')
  // The picture was taken under the first note, so this later text must not reach it.
  await page.type('SM', '别的')
  await page.tap('保存')
  expect([toasts(), sentTo('SAVEKHTZ')]).toEqual([['压缩图片失败！'], []])

  vi.stubGlobal('fetch', fetch)
  await page.tap('保存')
  // Saving goes on after the tap has returned, so the message is waited for.
  await expect.poll(toasts).toEqual(['修改成功！'])
  expect(stored()).toEqual([...before, expect.objectContaining({ U_KHTZ_SM: '外机位' })])
})

test('a new record of drawings takes its customer’s phone and a note written after the picture, and is shown at once', async () => {
  const { editor: page } = await addIn('html/CC/CC_KHTZ/khtzlist')
  await pick(page, 'KHID', { KHID: 'KH10002', MOBILE: '13900000002' })
  // The second customer is not taken over: number and phone both stay those of the first.
  await pick(page, 'KHID', { KHID: 'KH0', MOBILE: '1' })
  expect([page.value('KHID'), page.value('KHDH')]).toEqual(['KH10002', '13900000002'])
  await pick(page, 'GMYX', { ID: '30', MSG: '新风系统' })
  await page.tap('保存')
  expect(toasts()).toEqual(['图纸分类不允许为空！'])
  await pick(page, 'TZFL', { ID: '01', MSG: '户型图' })
  offer('a.jpg')
  await page.tapOn('#btnaddimage')
  await choose('拍照')
  // No note stood there when the picture was taken, so the one written afterwards still becomes
  // its note.
  await page.type('SM', '先拍后写')
  await page.tap('保存')
  await expect.poll(async () => (await top()).window.path).toBe('html/CC/CC_KHTZ/khtzview')
  expect((await top()).text).toMatch(/KH10002.*新风系统.*户型图/)
  expect(app.table('U_KHTZ').at(-1)).toMatchObject({ U_KHTZ_SM: '先拍后写' })
})

test('an intention is written, edited without change, and deleted with its drawings', async () => {
  const { frame, editor: page } = await addIn('html/SO/SO_KHYXSJ/khyxlist')
  await page.tapOn('[data-field=KHDZ] button')
  expect(toasts()).toEqual(['请先选择客户'])
  // The systems come from the customer separated by ";" and are sent separated by ",".
  await pick(page, 'KHID', { KHID: 'KH10002', KHMC: '李', KHDZ: '某路', BMID: '100102', XTXXID: '1001;30;4001', XTXXMC: '三样' })
  await page.tap('保存')
  expect(toasts()).toEqual(['请选择设计师'])
  await pick(page, 'SJS', { ID: 'DUY', MSG: '杜颖' })
  await pick(page, 'PP', { ID: ['HN', 'ST'], MSG: ['恒暖', '森拓'] })
  await page.type('BZ', '要"快"')
  await page.tap('保存')

  await childOf(frame).tapOn('.card')
  const view = await top()
  const { sYXID } = view.window.extras
  await view.tap('编辑')
  await (await top()).tap('保存')
  const [added, edited] = sentTo('SO_KHYXSJ_SAVE')
  expect(added.BDO).toMatchObject({ ID: '', KHDZ: '某路', XTXX: '1001,30,4001', PP: 'HN,ST', BZ: '要"快"' })
  // An edit without a change must send what was sent at first, apart from the ID, so nothing is
  // lost or reshaped between reading and saving.
  expect(edited).toEqual({ TYPE: 'EDIT', BDO: { ...added.BDO, ID: sYXID } })

  // The new intention has no drawings of its own, so one is moved to it for the deletion to take
  // along.
  stored()[0].U_KHTZ_YXID = sYXID
  await view.tap('删除')
  await choose('删除')
  expect([childOf(frame).text.includes(sYXID), stored(sYXID)]).toEqual([false, []])
})

test('a customer chosen again leaves the address and the systems of his intention; one of his other addresses comes', async () => {
  const { editor: page } = await addIn('html/SO/SO_KHYXSJ/khyxlist')
  const customer = { ID: 'KH10002', KHID: 'KH10002', KHMC: '李', KHDZ: '某路', XTXXID: '30', XTXXMC: '新风系统' }
  await pick(page, 'KHID', customer)
  await pick(page, 'KHDZ', { ID: '2', MSG: '新房' })
  await pick(page, 'XTXX', { ID: '1001,30', MSG: '两样' })
  await pick(page, 'KHID', customer)
  expect([page.value('KHDZ'), page.value('XTXX')]).toEqual(['新房', '两样'])
  // The same customer with another address of his own: the address follows, while the systems that
  // were chosen stay, although he brings "30".
  await pick(page, 'KHID', { ...customer, KHDZ: '老宅' })
  expect([page.value('KHDZ'), page.value('XTXX')]).toEqual(['老宅', '两样'])
})

test('drawings of a project show with its intention and go through it; other companies reach none', async () => {
  const intention = Object.assign(app.find('U_KHYXDJ', 'U_KHYXDJ_ID', YXID)!, { U_KHYXDJ_XMID: 'XM1', U_KHYXDJ_KJDWID: '03' })
  const [drawing] = stored()
  // The drawing is now filed under the project, and the intention leads to it only through
  // U_KHYXDJ_XMID.
  drawing.U_KHTZ_YXID = 'XM1'
  logIn('SHENY', app)
  expect(await ask('DLG_SELKHTZ_RUN', con({ YXID, XMID: 'XM1' }))).toEqual([])
  intention.U_KHYXDJ_KJDWID = '01'
  logIn('INSTALL', app)
  expect((await visit('html/pub/selKHTZ', { XMID: 'XM1' })).text).toContain('(户型图-png)原始户型')
  logIn('SALES', app)
  // The request names the intention, not the project, and still has to find the drawing that is
  // filed under XM1.
  await ask('SO_SCKHTZ_RUN', { ID: YXID, XH: drawing.U_KHTZ_XH })
  expect(stored('XM1')).toEqual([])
})

test('the gallery shows an upload at once, and offers none where only the customer is known', async () => {
  const { U_KHYXDJ_KHID: KHID } = app.find('U_KHYXDJ', 'U_KHYXDJ_ID', YXID)!
  logIn('INSTALL', app)
  const gallery = await visit('html/pub/selKHTZ', { KHID, YXID })
  await gallery.tap('上传图纸')
  const page = await top()
  offer('管井.v2.jpg')
  await page.tapOn('#scwj button')
  await choose('拍照')
  await page.type('TZSM', '管井位置')
  await page.tap('确定')
  // The caption is category, extension and note. No category was chosen, so nothing stands before
  // the hyphen, and of the two dots in the name the last one counts.
  expect(gallery.find('#ul-img li').textContent).toBe('(-jpg)管井位置')

  // Without YXID there is no intention to upload to, so the button is missing; the condition also
  // leaves out the drawing that was just added.
  const settled = await visit('html/pub/selKHTZ', { KHID, WHERE: settledIntentions })
  expect(settled.text).toContain('原始户型')
  expect(settled.text).not.toMatch(/管井位置|上传图纸/)
})
