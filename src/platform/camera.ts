/** Camera, gallery and picture compression. Pictures become private files; callers get their paths. */
import { writeFile, readFile, fileAddress } from './files'

function choosePictures(options: { multiple?: boolean; capture?: boolean }): Promise<File[]> {
  return new Promise((resolve) => {
    const input = Object.assign(document.createElement('input'), { type: 'file', accept: 'image/*', multiple: !!options.multiple })
    if (options.capture) input.setAttribute('capture', 'environment')
    input.onchange = () => resolve([...(input.files ?? [])])
    input.oncancel = () => resolve([])
    input.click()
  })
}

/** What takes and finds pictures; tests put their own in place. */
export const pictureSource = { choose: choosePictures }

let taken = 0
const keep = (file: File) => writeFile(`_doc/gallery/${Date.now()}_${++taken}_${file.name}`, file)

/** Up to `limit` pictures from the gallery; `tooMany` hears when more were chosen, and the first ones count. */
export async function pickPictures(limit: number, tooMany?: () => void) {
  const chosen = await pictureSource.choose({ multiple: limit > 1 })
  if (chosen.length > limit) tooMany?.()
  return chosen.slice(0, limit).map(keep)
}

export async function takePicture(): Promise<string | undefined> {
  const [file] = await pictureSource.choose({ capture: true })
  return file && keep(file)
}

export function loadPicture(path: string): Promise<HTMLImageElement> {
  return new Promise((resolve, reject) => {
    const picture = new Image()
    picture.onload = () => resolve(picture)
    picture.onerror = () => reject(new Error(`unreadable picture: ${path}`))
    picture.src = fileAddress(path)
  })
}

/** Writes the picture in the given size and quality (1 to 100) to `target`, over an earlier file. */
export async function compressPicture(path: string, target: string, size: { width: number; height: number }, quality: number) {
  const picture = await loadPicture(path)
  const canvas = Object.assign(document.createElement('canvas'), size)
  canvas.getContext('2d')!.drawImage(picture, 0, 0, size.width, size.height)
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality / 100))
  if (!blob) throw new Error(`picture not compressed: ${path}`)
  return writeFile(target, blob)
}

export { readFile }
