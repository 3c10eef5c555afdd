/** The strip in which users take, choose, order and remove the photos of a record. */
import { reactive } from 'vue'
import { compressPicture } from '@/platform/camera'
import { isIOS } from '@/platform/device'
import { alert, toast, wait } from '@/platform/dialogs'
import { deleteFile, readFile, writeFile } from '@/platform/files'
import { network } from '@/platform/http'
import { noteChange } from '@/platform/inputs'
import { download } from '@/platform/packages'
import type { UploadFile } from '@/logic/request'
import { tavopub } from '@/logic/tavopub'
import { numberOf, today, type Row } from '@/logic/values'
import { askForPictures, pictureSources } from './askForPictures'
import { usePage } from '../page/page'
import { isVideo, linkedPhotos, photo, type Photo } from './photos'

const defaults = {
  /** The most photos that the strip holds. */
  imagemax: 9,
  /** False only shows the photos. */
  beditmodel: true,
  /** What the add button offers, in this order; with nothing to offer there is no button. */
  sources: pictureSources,
  /** The most pictures of one choice from the gallery. */
  perPick: Infinity,
  /** Photos stay in the order in which they came. */
  fixedOrder: false,
  /** When photos can be removed: after a long press, or at any time. */
  removal: 'hold' as 'hold' | 'always',
  /** New pictures keep their size and more of their quality, as drawings need. */
  fine: false,
  /** Files stay as they are: videos can be chosen too, and a save neither compresses new ones nor fetches stored ones. */
  originals: false,
  /** Photos that record work on site: new ones show their date, and a save speaks of an upload and says why a picture failed. */
  onSite: false,
  /** Tells stored photos that can't be removed. */
  locked: (_photo: Photo): boolean => false,
  savingText: '正在处理中...',
  tooManyText: (room: number) => `最多只能选择${room}张图片`,
}

const ownSize = (width: number, height: number): [number, number] => [width, height]
/** Sharp on a tile, and small enough to hold dozens of. */
function tileSize(width: number, height: number): [number, number] {
  const scale = Math.min(1, 240 / Math.min(width, height))
  return [Math.round(width * scale), Math.round(height * scale)]
}

/** Only one large picture is in memory at a time; where there are several, the waiting box counts along. */
async function oneByOne<Item, Result>(text: string, items: Item[], work: (item: Item, position: number) => Promise<Result>) {
  const results: Result[] = []
  for (const [index, item] of items.entries()) {
    const done = wait(items.length > 1 ? `${text} ${index + 1}/${items.length}` : text)
    results.push(await work(item, index + 1).finally(done))
  }
  return results
}

/** The settings are members of the strip and may change at any time. */
function init(settings: Partial<typeof defaults> = {}) {
  const page = usePage()
  const strip = reactive({
    ...defaults,
    ...(settings.onSite && { savingText: '正在上传中...' }),
    ...settings,
    photos: [] as Photo[],
    /** New videos stand below the photos, and follow them in a save. */
    videos: [] as Photo[],
    /** Photos can be removed while the user puts them in order. */
    sorting: false,
    /** Numbers of the stored photos that were removed, in the order of removal. */
    removed: [] as string[],
  })
  let highest = 0
  let fetching: Promise<void> | undefined
  const all = () => [...strip.photos, ...strip.videos]

  /** Brings the picture of a stored photo to the phone, so that a save can hand it over; false when the line failed. */
  async function fetchPicture(shown: Photo) {
    if (shown.gone || readFile(shown.full)) return true
    const tooLong = new Promise<false>((resolve) => setTimeout(resolve, 30_000, false))
    const fetched = download(shown.full, `_downloads/${shown.key}/`).then((path) => {
      if (path === null) shown.gone = true
      else if (path && strip.photos.includes(shown)) shown.full = path
      else if (path) deleteFile(path)
      return path !== undefined
    })
    return Promise.race([fetched, tooLong])
  }
  /** One by one, so that other requests aren't held up. What fails here is tried again by the save. */
  async function fetchAhead(stored: Photo[]) {
    for (const shown of stored) if (page.window.closed || !(await fetchPicture(shown))) return
  }

  /** Shows stored photos. All come in one call: those without a number get one that no other has. */
  function add(stored: Photo[]) {
    const used = new Set(stored.map(({ XH }) => numberOf(XH)))
    for (const shown of stored) {
      if (numberOf(shown.XH) > 0) highest = Math.max(highest, numberOf(shown.XH))
      else {
        do highest++
        while (used.has(highest))
        shown.XH = String(highest)
      }
    }
    strip.photos.push(...stored)
    if (strip.beditmodel && strip.sources.length && !strip.originals) fetching = fetchAhead(stored)
  }

  /** The pictures of one choice appear together, or not at all. */
  async function addNew(paths: string[]) {
    noteChange(page.window)
    const done = wait('正在处理...')
    try {
      const batch = await oneByOne('正在处理...', paths, async (full) => {
        const thumb = strip.originals && isVideo(full) ? '' : await compressPicture(full, `${full}.thumb.jpg`, tileSize, 50)
        return photo({ full, thumb, stored: false, date: strip.onSite ? today() : '' })
      })
      for (const shown of batch) {
        shown.XH = String(++highest)
        strip[shown.thumb ? 'photos' : 'videos'].push(shown)
      }
    } catch (error) {
      paths.forEach(deleteFile)
      toast(`缩略图生成失败，请重新选择图片！${(error as Error).message}`)
    } finally {
      done()
    }
  }
  async function addPictures() {
    const room = Math.min(strip.imagemax - all().length, strip.perPick)
    const tooMany = () => void alert(strip.tooManyText(room))
    const paths = await askForPictures(room, { sources: strip.sources, tooMany, videos: strip.originals })
    if (paths.length) await addNew(paths)
  }

  /** Dozens of large pictures take a minute to compress; a second try after a failed upload doesn't. */
  const compressed = new WeakMap<Photo, Blob>()
  async function compressedCopy(shown: Photo, path: `${string}.jpg`) {
    if (compressed.has(shown)) return writeFile(path, compressed.get(shown)!)
    const size = strip.fine && !isIOS() ? ownSize : tavopub.getCompressImageSize
    compressed.set(shown, readFile(await compressPicture(shown.full, path, size, strip.fine ? 50 : 40))!)
    return path
  }

  /** The photo as a file of the upload. A stored picture goes as it is: compressing it at each save would wear it away. */
  async function fileOf(shown: Photo, position: number): Promise<UploadFile> {
    const { full, stored, XH, more } = shown
    const name = `image_${position}`
    if (strip.originals) return { name, path: full, XH, ...more }
    const path = stored
      ? writeFile(`_doc/tsqaddzip/${name}.${/\.(\w+)$/.exec(full)?.[1] ?? 'jpg'}`, readFile(full)!)
      : await compressedCopy(shown, `_doc/tsqaddzip/${name}.jpg`)
    return { name, path, XH, ...more }
  }

  /** The photos that a save can hand over. One that the server has lost must not hold up the others. */
  async function readable() {
    await fetching
    if (strip.originals) return all()
    for (const shown of strip.photos)
      if (shown.stored && !(await fetchPicture(shown))) throw new Error(`无法读取图片 ${shown.full.split('/').at(-1)}`)
    const gone = strip.photos.flatMap((shown, place) => (shown.gone ? [place + 1] : []))
    if (gone.length) toast(`第${gone.join('、')}张照片在服务器上已不存在，不再保存！`)
    return all().filter((shown) => !shown.gone)
  }

  /**
   * Hands all photos to `use`, as files named by their place in the strip. The waiting box stays until `use` has
   * settled. When a photo can't be read, the user is told and nothing is handed over.
   */
  async function saveImages<Result>(use: (files: UploadFile[]) => Result | Promise<Result>): Promise<Result | undefined> {
    const done = wait(strip.savingText)
    try {
      if (!network.online()) return void toast(strip.onSite ? '连接网络失败，请稍后再试!' : '连接网络失败，请稍后再试')
      let files: UploadFile[]
      try {
        files = await oneByOne(strip.savingText, await readable(), fileOf)
      } catch (error) {
        if (page.window.closed) return
        if (strip.onSite) toast(`图片压缩失败！${(error as Error).message}`)
        return void toast('压缩图片失败！')
      }
      // Whoever left while the pictures were prepared wants nothing stored.
      if (page.window.closed) return
      return await use(files)
    } finally {
      done()
    }
  }

  const forget = ({ full, thumb }: Photo) => [full, thumb].forEach(deleteFile)
  function clear() {
    all().forEach(forget)
    Object.assign(strip, { photos: [], videos: [], removed: [] })
  }
  const canSort = () => strip.beditmodel && strip.removal === 'hold' && strip.photos.length > 0

  page.onClose(clear)

  return Object.assign(strip, {
    add,
    addViewImages: (rows: Row[]) => add(linkedPhotos(rows)),
    clear,
    hasRoom: () => strip.beditmodel && strip.sources.length > 0 && all().length < strip.imagemax,
    canRemove: (shown: Photo) => !shown.stored || shown.gone || !strip.locked(shown),
    remove(shown: Photo) {
      noteChange(page.window)
      strip.photos = strip.photos.filter((other) => other !== shown)
      strip.videos = strip.videos.filter((other) => other !== shown)
      if (shown.stored) strip.removed.push(shown.XH)
      forget(shown)
    },
    move(from: number, to: number) {
      noteChange(page.window)
      strip.photos.splice(to, 0, ...strip.photos.splice(from, 1))
    },
    canSort,
    sort: () => void (strip.sorting ||= canSort()),
    addPictures,
    saveImages,
  })
}
export type PhotoStrip = ReturnType<typeof init>

/** Several pages with photos may be open at once, so `init` gives each page a strip of its own. */
export const tavoimg = { init }
