import { defineComponent, h } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { pictureSource, type SizeRule } from '@/platform/camera'
import { shownDialogs } from '@/platform/dialogs'
import { readFile } from '@/platform/files'
import { network } from '@/platform/http'
import type { UploadFile } from '@/logic/request'
import { choose, logIn, settle, toasts, visit, type Visit } from '@/testing/client'
import { pages } from '../../pages'
import { photo, storedPhotos } from './photos'
import { tavoimg, type PhotoStrip as Strip } from './tavoimg'
import PhotoStrip from './PhotoStrip.vue'
import Screen from '../page/Screen.vue'

let strip: Strip
let page: Visit
/**
 * `init` asks for the page it belongs to, so it runs in the setup of a component that is visited
 * as a page. `strip` is therefore set only once this has settled.
 */
async function open(settings: Parameters<typeof tavoimg.init>[0] = {}) {
  const component = defineComponent(() => {
    strip = tavoimg.init(settings)
    return () => h(Screen, { title: '照片' }, () => h(PhotoStrip, { strip }))
  })
  pages['test/strip'] = async () => ({ default: component })
  logIn()
  page = await visit('test/strip')
}

/** Pictures are files that hold their name; a resized one also tells its size and quality. */
const picture = (name: string) => new File([name], `${name}.jpg`)
/**
 * Goes the user's way, by the add button and the question for a source, so the limit and the
 * making of small copies are part of each test that picks.
 */
async function pick(...names: string[]) {
  pictureSource.choose = async () => names.map(picture)
  await page.tapOn('#btnaddimage')
  await choose('从手机相册选择')
}
/**
 * Reads the files while `saveImages` still waits for its callback, and gives "name path content"
 * for each. The result is undefined when the strip refused to hand over anything.
 */
const handedOver = () =>
  strip.saveImages((files) =>
    Promise.all(files.map(async ({ name, path }: UploadFile) => [name, path, await readFile(path)?.text()].join(' '))),
  )
const canAdd = () => {
  const { display, visibility } = page.find('#liaddimg').style
  return display !== 'none' && visibility === 'visible'
}
const stored = (...names: string[]) => names.map((name) => ({ URL: `oa/thumb/${name}.jpg` }))

beforeEach(() => {
  network.online = () => true
  // Every size rule is tried on 4000 x 3000. For a small copy the scale is 240 / 3000 = 0.08,
  // which gives "A 320,240 50"; the upload of the same picture reads "A 1280,960 40".
  pictureSource.resize = async (path: string, size: SizeRule, quality: number) => {
    const text = await readFile(path)!.text()
    if (text === 'broken') throw new Error('坏图')
    return new Blob([`${text} ${typeof size === 'function' ? size(4000, 3000) : ''} ${quality}`])
  }
  vi.stubGlobal(
    'fetch',
    async (address: string) =>
      new Response(address.includes('missing') ? '' : `server's ${address.split('/').at(-1)}`, {
        status: address.includes('missing') ? 404 : 200,
      }),
  )
})

test('photos are handed over by their place in the strip', async () => {
  await open()
  await pick('A', 'B', 'C')
  // C goes from place 2 to place 0, so A, B, C becomes C, A, B. The file names count from 1 in the
  // new order.
  strip.move(2, 0)
  expect(await handedOver()).toEqual([
    'image_1 _doc/tsqaddzip/image_1.jpg C 1280,960 40',
    'image_2 _doc/tsqaddzip/image_2.jpg A 1280,960 40',
    'image_3 _doc/tsqaddzip/image_3.jpg B 1280,960 40',
  ])
})

test('an empty strip hands over an empty list', async () => {
  await open()
  expect(await handedOver()).toEqual([])
})

test('the strip holds no more than its limit, and a removal makes room', async () => {
  await open({ imagemax: 3 })
  await pick('A')
  // One of three places is taken, so the room is 2: the dialog names that number, and B and C are
  // kept while D is dropped.
  await pick('B', 'C', 'D')
  expect(shownDialogs.dialogs[0].text).toBe('最多只能选择2张图片')
  await choose('确定')
  expect(strip.photos).toHaveLength(3)
  expect(canAdd()).toBe(false)
  strip.sort()
  await settle()
  await page.tapOn('.photo-remove')
  // There is room again, but the add button stays hidden until sorting has ended.
  expect(canAdd()).toBe(false)
  await page.tapOn('#btnsortok')
  expect(canAdd()).toBe(true)
  expect((await handedOver())?.map((entry) => entry.split(' ')[2])).toEqual(['B', 'C'])
})

test('the photo that is held stays in view when "完成" takes the lower end of the page', async () => {
  await open()
  await pick('A', 'B')
  const shown = vi.spyOn(page.find('.photo:nth-child(2)'), 'scrollIntoView')
  const picture = page.find('.photo:nth-child(2) .photo-picture')
  // No `pointerup` follows, so the press lasts until the strip has begun to sort.
  picture.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }))
  await vi.waitUntil(() => page.element.querySelector('#btnsortok'))
  picture.click()
  expect(shown).toHaveBeenCalledOnce()
})

test('pictures that can not be read are refused together with their choice', async () => {
  await open()
  // A is compressed before "broken" fails, yet it doesn't appear either: photos join the strip
  // only when the whole choice has succeeded.
  await pick('A', 'broken')
  expect(strip.photos).toHaveLength(0)
  expect(toasts()).toEqual(['缩略图生成失败，请重新选择图片！坏图'])
})

test('nothing is handed over after a failed compression or without network, and the photos stay', async () => {
  await open()
  await pick('A')
  const { resize } = pictureSource
  // Replaced only after the pick, so the small copy exists and just the compression for the upload
  // fails. A failure leaves no compressed copy behind, which is why the last save can start
  // afresh.
  pictureSource.resize = () => Promise.reject(new Error('memory'))
  expect(await handedOver()).toBeUndefined()
  expect(toasts()).toEqual(['压缩图片失败！'])
  network.online = () => false
  expect(await handedOver()).toBeUndefined()
  expect(toasts()).toEqual(['连接网络失败，请稍后再试'])
  Object.assign(pictureSource, { resize })
  network.online = () => true
  expect(await handedOver()).toHaveLength(1)
  expect(shownDialogs.waiting).toEqual([])
})

test('stored photos go back as they came, without one that the server has lost', async () => {
  await open({ locked: () => true })
  strip.addViewImages(stored('one', 'missing', 'two'))
  await pick('A')
  // The files are numbered without a gap although the second photo is left out. Stored pictures
  // carry no size or quality, since they are passed on without being compressed again.
  expect(await handedOver()).toEqual([
    "image_1 _doc/tsqaddzip/image_1.jpg server's one.jpg",
    "image_2 _doc/tsqaddzip/image_2.jpg server's two.jpg",
    'image_3 _doc/tsqaddzip/image_3.jpg A 1280,960 40',
  ])
  expect(toasts()).toEqual(['第2张照片在服务器上已不存在，不再保存！'])
  // All stored photos are locked here, but the lost one can be removed nevertheless, and so can
  // the new one.
  expect(strip.photos.map(strip.canRemove)).toEqual([false, true, false, true])
})

test.each([
  ['a lost line', () => Promise.reject(new Error('offline'))],
  ['a busy server', async () => new Response('', { status: 503 })],
  ['a web page in its place', async () => new Response('<html>', { headers: { 'Content-Type': 'text/html; charset=utf-8' } })],
])('a stored photo stops the save after %s', async (_, fetched) => {
  // Set before the photo is added, because adding starts to fetch at once. That first failure is
  // silent; the save tries again and tells the user, hence a single toast.
  vi.stubGlobal('fetch', fetched)
  await open()
  strip.addViewImages(stored('one'))
  expect([await handedOver(), toasts()]).toEqual([undefined, ['压缩图片失败！']])
})

test('whoever leaves while the pictures are prepared stores nothing', async () => {
  await open()
  await pick('A')
  let finish = () => {}
  // Holds the compression open until `finish` is called, so that the page can close in the middle
  // of a save.
  pictureSource.resize = () => new Promise((resolve) => (finish = () => resolve(new Blob(['small']))))
  const saving = handedOver()
  await settle()
  page.window.close()
  finish()
  expect([await saving, toasts()]).toEqual([undefined, []])
})

test('pictures leave the phone with their photo and with the page, however late they come', async () => {
  await open()
  await pick('A', 'B')
  const paths = strip.photos.flatMap(({ full, thumb }) => [full, thumb])
  strip.addViewImages(stored('late'))
  // The key is read before the removal below, which shifts the places. Nothing is awaited between
  // adding and closing, so the download ends when its photo has already left the strip, and its
  // file must be deleted on arrival.
  const late = `_downloads/${strip.photos[2].key}/late.jpg`
  strip.remove(strip.photos[0])
  expect(paths.map((path) => !!readFile(path))).toEqual([false, false, true, true])
  page.window.close()
  await settle()
  expect([...paths, late].filter(readFile)).toEqual([])
})

test('a strip that only shows offers nothing and asks nothing', async () => {
  await open({ beditmodel: false })
  strip.addViewImages([{ URL: 'a/thumb/b/thumb/1.jpg' }])
  strip.sort()
  await settle()
  // Only the first "/thumb/" of an address is exchanged for "/img/"; a later folder of that name
  // stays.
  expect(strip.photos[0].full).toMatch(/WXFTP\/a\/img\/b\/thumb\/1\.jpg$/)
  expect([strip.sorting, canAdd()]).toEqual([false, false])
  await page.window.back()
  expect(page.window.closed).toBe(true)
})

test.each<[string, () => unknown, string[]]>([
  ['only looks at the photos', () => strip.sort(), []],
  ['adds a photo', () => pick('a'), ['退出此次编辑？']],
  ['removes one', () => strip.remove(strip.photos[0]), ['退出此次编辑？']],
  ['moves one', () => strip.move(1, 0), ['退出此次编辑？']],
])('who %s is asked before he leaves, and the browser asks before it reloads, only if he has changed any', async (_, act, questions) => {
  // `dispatchEvent` gives false when a listener has prevented the event, which is how a page makes
  // the browser ask.
  const asks = () => !dispatchEvent(new Event('beforeunload', { cancelable: true }))
  await open()
  strip.addViewImages(stored('1', '2'))
  await act()
  expect(asks()).toBe(questions.length > 0)
  // Not awaited, so that the test can go on to answer the question that may have opened.
  void page.back()
  await settle()
  expect(shownDialogs.dialogs.map(({ text }) => text)).toEqual(questions)
  if (questions.length) await choose('退出')
  expect([page.window.closed, asks()]).toEqual([true, false])
})

// A photo without a usable number gets the next one above the highest so far that no other photo
// of the call has. In the second case 4 follows 3 but is taken further on, so the gap becomes 5
// and the next new photo 6.
test.each([
  [['3', '', '7'], ['3', '4', '7'], '8'],
  [['3', '', '4'], ['3', '5', '4'], '6'],
  [['9', '10', 'null'], ['9', '10', '11'], '12'],
])('stored numbers %j become %j, and the next photo gets %s', async (numbers, expected, next) => {
  await open({ locked: ({ XH }) => XH === '3' })
  strip.add(storedPhotos(JSON.stringify({ retData: numbers.map((XH, index) => ({ url: `GCD\\1\\${index}.jpg`, XH })) })))
  expect(strip.photos.map(({ XH }) => XH)).toEqual(expected)
  await pick('A')
  expect(strip.photos.at(-1)!.XH).toBe(next)
})

test('only photos that are not locked can be removed, and the numbers of stored ones are kept', async () => {
  await open({ locked: ({ XH }) => XH === '1' })
  strip.add(['1', '2', '4'].map((XH) => photo({ full: 'x', thumb: 'x', XH })))
  strip.sort()
  await settle()
  const marks = page.element.querySelectorAll<HTMLElement>('.photo-remove')
  expect(marks).toHaveLength(2)
  // The last mark is clicked first, so `removed` shows the order of removal, not that of the
  // strip. The list of marks is fixed when queried, so `marks[0]` still belongs to photo 2.
  marks[1].click()
  marks[0].click()
  expect(strip.removed).toEqual(['4', '2'])
})
