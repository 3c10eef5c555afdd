/*
 * Runs the attachment page against a test server and checks what it shows, sends and stores.
 * `answer` replaces the reply of one operation, `sentTo` reads back the requests, and `pick`
 * decides which files the next choice of pictures yields. Every test starts with a new login and a
 * new process, whose number is written into the shared `set`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { pictureSource } from '@/platform/camera'
import { shownDialogs } from '@/platform/dialogs'
import { HttpFailure, network } from '@/platform/http'
import { startProcess } from '../../../server/workflow'
import { answer, answered, choose, logIn, refused, sentTo, toasts, top, visit } from '../../testing/client'

/**
 * `WFINST` is filled before each test, so read `set` inside a test and not while the module loads.
 */
const set = { WFID: 'XZ_YYSQ', WFINST: '' }
/**
 * The path holds a single backslash, as in FJ01\a.jpg, which the page has to turn into a web
 * address.
 */
const stored = (XH: string, NAME: string, DEL = 'N') => ({ XH, NAME, PATH: `FJ01\\${NAME}`, WHSJ: '2026-03-01 10:00:00', DEL })

let server: ReturnType<typeof logIn>

beforeEach(() => {
  server = logIn()
  set.WFINST = startProcess(server, set.WFID, { USRID: 'SALES' }, { title: '用印申请' })
  // Pictures load at once, but for the broken ones.
  vi.stubGlobal(
    'Image',
    class {
      /**
       * The handlers do nothing until the code under test replaces them.
       */
      onload = () => {}
      onerror = () => {}
      set src(address: string) {
        // The handler is read when `src` is set but runs after the current code, so it must be
        // assigned before `src`.
        queueMicrotask(address.includes('broken') ? this.onerror : this.onload)
      }
    },
  )
  // Keeping the file's name in the address lets the `Image` stub recognise broken.jpg.
  vi.spyOn(URL, 'createObjectURL').mockImplementation((file) => `blob:${(file as File).name}`)
})
afterEach(() => {
  // Restoring mocks doesn't undo stubbed globals, so both calls are needed.
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

/**
 * Replaces the chooser on a shared object, and it stays replaced until the next `pick`.
 */
const pick = (...names: string[]) => (pictureSource.choose = async () => names.map((name) => new File(['x'], name, { type: 'image/jpeg' })))

test('pictures and files are told apart by what follows the last dot, and open under safe addresses', async () => {
  answer('DLG_FJ_VIEW', answered(stored('1', '现场.1.JPEG'), stored('2', '100%#合同.pdf'), stored('3', '旧.png', 'Y')))
  const page = await visit('html/pub/selfjview', set)
  const base = 'http://test:7500/TAVOWebServer/WXFTP/FJ01/'
  // One image is left: the PDF is no picture, and the PNG is marked as deleted.
  expect([...page.element.querySelectorAll('img')].map(({ src }) => decodeURI(src))).toEqual([`${base}thumb/现场.1.JPEG`])
  // A null result is what a browser gives when it blocks the new window.
  const open = vi.spyOn(globalThis, 'open').mockReturnValue(null)
  await page.tap('合同.pdf')
  // "%" becomes %25 and "#" becomes %23; a bare "#" would cut the address off there.
  expect(open.mock.calls[0][0]).toBe(`${base}100%25%23合同.pdf`)
  expect(toasts()).toEqual(['打开出错：浏览器阻止了新窗口'])
})

test('chosen pictures go at once, and what was refused waits without holding up the next', async () => {
  const page = await visit('html/pub/selfjview', set)
  const add = async () => {
    await page.tapOn('#btnAdd')
    await choose('从手机相册选择')
  }
  expect(page.text).toContain('附件无效或无附件')

  // Offline, the choice ends in a message and no request is sent.
  network.online = () => false
  pick('a.jpg')
  await add()
  expect([toasts(), sentTo('SAVEFJ')]).toEqual([['连接网络失败，请稍后再试!'], []])
  // Not awaited, because the question it raises has to be answered first; cancelling keeps the
  // page open.
  void page.back()
  await choose('取消')
  expect(page.window.closed).toBe(false)
  network.online = () => true

  answer('SAVEFJ', refused('空间不足'))
  pick('b.jpg', 'broken.jpg')
  await add()
  expect(toasts()).toEqual(['修改失败:空间不足'])
  // Returning undefined lets the test server's own reply through, which ends the refusal.
  answer('SAVEFJ', () => undefined)
  pick('c.jpg')
  await add()
  expect(page.element.querySelectorAll('.photo')).toHaveLength(1)
  await page.tap('重新上传(2)')
  // Three requests: the refused pair, c.jpg, and the pair again. Pictures chosen together share
  // one request, and broken.jpg is sent although it can't be loaded.
  expect(sentTo('SAVEFJ')).toEqual(Array(3).fill({ ...set, CREATETHUMB: true, THUMBWIDTH: '100', THUMBHEIGHT: '100' }))
  expect(page.element.querySelectorAll('.photo')).toHaveLength(3)

  // The first photo is c.jpg, since it was stored before the pair.
  await page.tapOn('.photo [aria-label^="删除"]')
  expect(shownDialogs.dialogs[0]).toMatchObject({ title: '删除删除', text: '你确定要删除【c.jpg】图片？' })
  await choose('确定')
  expect(page.element.querySelectorAll('.photo')).toHaveLength(2)
})

test('a list that can’t be read, or is refused only once, doesn’t say that there are no attachments', async () => {
  const page = await visit('html/pub/selfjview', set)
  // Throws as a failed connection would, unlike `refused`, which is a reply from the server.
  const lost = () => {
    throw new HttpFailure('error', '')
  }
  answer('DLG_FJ_VIEW', lost)
  pick('a.jpg')
  await page.tapOn('#btnAdd')
  await choose('从手机相册选择')
  expect(page.text).not.toContain('无附件')

  // The first request uses up the refusal, then `pop` gives undefined and the real list comes, so
  // one tap is enough.
  const replies = [refused('服务器忙')]
  answer('DLG_FJ_VIEW', () => replies.pop())
  await page.tap('重新加载')
  expect(page.element.querySelectorAll('.photo')).toHaveLength(1)
})

test('an order that got an attachment is not taken for one that a colleague has changed', async () => {
  const view = await visit('html/SO/SO_SO/soview', { sSOID: 'XS260006' })
  await view.tapOn('#btnMORE')
  await choose('附件')
  const page = await top()
  pick('a.jpg')
  await page.tapOn('#btnAdd')
  await choose('从手机相册选择')
  await page.back()
  await view.tapOn('#btnSUBMIT')
  // Reaching the submit page shows that the order still counts as unchanged after the upload.
  expect((await top()).window.path).toBe('html/wf/wfsubmit')
})

test('pictures keep apart although an iPhone calls each "image.jpg"', async () => {
  const page = await visit('html/pub/selfjview', set)
  // The first entry of each row is the source, the rest are the files chosen in that round, five
  // in all.
  for (const [source, ...names] of [
    ['拍照', 'image.jpg'],
    ['拍照', 'image.jpg'],
    ['从手机相册选择', 'image.jpg', 'image.jpg', '合同.jpg'],
  ]) {
    pick(...names)
    await page.tapOn('#btnAdd')
    await choose(source)
  }
  const stored = [...page.element.querySelectorAll('.photo [aria-label^="删除"]')].map((button) => button.getAttribute('aria-label'))
  // Five different labels prove that no two names collide, within a round or across rounds; 合同.jpg
  // keeps its name.
  expect([new Set(stored).size, stored.includes('删除合同.jpg')]).toEqual([5, true])
})

test('a picture is found again under the name that it got on the phone', async () => {
  const page = await visit('html/pub/selfjview', set)
  // Names that already look encoded must be encoded again: a%20b.jpg needs a%2520b.jpg in the
  // address to survive one decoding.
  pick('a%20b.jpg', '%E5%90%88%E5%90%8C.jpg', '50%.jpg', '"1%2F2".jpg')
  await page.tapOn('#btnAdd')
  await choose('从手机相册选择')
  const shown = [...page.element.querySelectorAll('.photo img')].map((picture) => (picture as HTMLImageElement).src)
  // Decodes the path once, as a web server would, and looks for a stored file of exactly that
  // name.
  const stored = shown.map((address) => server.files.has(decodeURIComponent(new URL(address).pathname.replace(/^.*WXFTP\//, ''))))
  expect(stored).toEqual([true, true, true, true])
})

test('what an attachment set allows', async () => {
  answer('DLG_FJ_VIEW', answered(stored('1', 'a.jpg'), stored('2', 'b.pdf')))
  // `SCBZ` "N" takes away deleting but not adding, and isn't sent on. With `WFINST` blank or "0",
  // nothing is asked and nothing can be added.
  const cases: [extras: object, asked: object[], adds: boolean, deletes: number][] = [
    [{ SJB: 'KH', UID: 'KH10001', SCBZ: 'N' }, [{ SJB: 'KH', UID: 'KH10001' }], true, 0],
    [set, [set], true, 2],
    [{ WFID: 'XZ_YYSQ', WFINST: '' }, [], false, 0],
    [{ WFID: 'XZ_YYSQ', WFINST: '0' }, [], false, 0],
  ]
  for (const [extras, asked, adds, deletes] of cases) {
    // Requests pile up over the cases, so only those after this count belong to the current one.
    const before = sentTo('DLG_FJ_VIEW').length
    const page = await visit('html/pub/selfjview', extras)
    expect(sentTo('DLG_FJ_VIEW').slice(before)).toEqual(asked)
    expect(!!page.element.querySelector('#btnAdd')).toBe(adds)
    expect(page.element.querySelectorAll('[aria-label^="删除"]')).toHaveLength(deletes)
    page.window.close()
  }
})
