/** Camera, gallery and picture compression. Pictures become private files; callers get their paths. */
import { isIOS } from './device'
import { deleteFile, exportFile, fileAddress, readFile, writeFile } from './files'
import { download } from './packages'

export interface Size {
  width: number
  height: number
}
/** A fixed size, or one made from the picture's own. */
export type SizeRule = Size | ((width: number, height: number) => [width: number, height: number])

function choosePictures(options: { multiple?: boolean; capture?: boolean; accept?: string }): Promise<File[]> {
  return new Promise((resolve) => {
    const input = Object.assign(document.createElement('input'), {
      type: 'file',
      accept: options.accept ?? 'image/*',
      multiple: !!options.multiple,
    })
    if (options.capture) input.setAttribute('capture', 'environment')
    const finish = () => resolve([...(input.files ?? [])])
    input.onchange = finish
    input.oncancel = () => resolve([])
    // Older browsers don't tell of a cancelled choice. Whoever is back and taps the page has chosen nothing, but many or
    // large pictures take a while to arrive. An iPhone fetches them from the cloud, and converts videos, only then. Meanwhile
    // the timer must hold the input: Safari drops one that nothing refers to, and its pictures with it.
    const patience = isIOS() ? 60_000 : 10_000
    const back = () => addEventListener('pointerdown', () => setTimeout(finish, patience), { once: true, capture: true })
    addEventListener('focus', back, { once: true })
    input.click()
  })
}

export function loadPicture(path: string): Promise<HTMLImageElement> {
  return new Promise((resolve, reject) => {
    const picture = new Image()
    picture.onload = () => resolve(picture)
    picture.onerror = () => reject(new Error(`无法读取图片 ${path.split('/').at(-1)}`))
    picture.src = fileAddress(path)
  })
}

async function resizePicture(path: string, size: SizeRule, quality: number) {
  const picture = await loadPicture(path)
  const [width, height] = typeof size === 'function' ? size(picture.naturalWidth, picture.naturalHeight) : [size.width, size.height]
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const pen = canvas.getContext('2d')!
  // What is transparent would turn black.
  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, width, height)
  pen.drawImage(picture, 0, 0, width, height)
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality / 100))
  // Apple devices allow little canvas memory in all and free it late.
  canvas.width = 0
  if (!blob) throw new Error(`无法压缩图片 ${path.split('/').at(-1)}`)
  return blob
}

/** What takes, finds and resizes pictures; tests put their own in place. */
export const pictureSource = { choose: choosePictures, resize: resizePicture }

/** Files from the web may be named as in their address. Whoever asks for a stored "a%20b.jpg" gets "a b.jpg", which isn't there. */
function plainName(name: string) {
  try {
    // Browsers send a quotation mark as "%22".
    return decodeURIComponent(name).replace(/["/\\]/g, '_')
  } catch {
    return name
  }
}

let taken = 0
/** A folder for each: pictures from the gallery may share a name. */
const keep = (file: File, name = file.name) => writeFile(`_doc/gallery/${++taken}/${plainName(name)}`, file)
/** Cameras give every picture the same name, such as "image.jpg", and the server keeps the name that it is sent. */
const keepShot = (file: File) => keep(file, file.name.replace(/(\.[^.]*)?$/, `_${Date.now()}_${taken}$1`))

/** Up to `limit` pictures from the gallery; `tooMany` hears when more were chosen, and the first ones count. */
export async function pickPictures(limit: number, tooMany?: () => void, videos = false) {
  const chosen = await pictureSource.choose({ multiple: limit > 1, ...(videos && { accept: 'image/*,video/*' }) })
  if (chosen.length > limit) tooMany?.()
  return chosen.slice(0, limit).map((file) => (/^image\./i.test(file.name) ? keepShot(file) : keep(file)))
}

export async function takePicture(): Promise<string | undefined> {
  const [file] = await pictureSource.choose({ capture: true })
  return file && keepShot(file)
}

/** A file of any kind from the phone's own storage. */
export async function pickFile(): Promise<string | undefined> {
  const [file] = await pictureSource.choose({ accept: '' })
  return file && keep(file)
}

/** Writes the picture in the given size and quality (1 to 100) to `target`, over an earlier file. It is always a JPEG: PNG knows no quality. */
export async function compressPicture(path: string, target: `${string}.jpg`, size: SizeRule, quality: number) {
  return writeFile(target, await pictureSource.resize(path, size, quality))
}

/** Puts a picture among the phone's own; false when it can't be had. */
export async function saveToGallery(picture: string) {
  const path = readFile(picture) ? picture : await download(picture, '_downloads/gallery/')
  if (!path) return false
  exportFile(path)
  if (path !== picture) setTimeout(() => deleteFile(path), 60_000)
  return true
}
