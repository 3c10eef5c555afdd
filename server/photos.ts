/** Photos in a record's column. Each function takes the column's text and gives its new one. */
import { parse, refuse, type Application, type Row, type UploadedFile } from './app'
import { now, timeAgo } from './dates'
import { demoPicture, type Scene } from './pictures'
import { idsOf } from './rows'
import { number, sentRows, text } from './values'

type Picture = Pick<UploadedFile, 'type' | 'bytes'>

/** The entries of a stored photo list: `url`, `XH`, `CJSJ`, and what else came with the photo. */
export const photosOf = (stored: unknown): Row[] => parse(stored)?.retData ?? []
export const photoList = (photos: Row[]) => JSON.stringify({ retData: photos })

/** Keeps a picture, with its small copy in "thumb" beside it, and gives its `url`. */
function keep(app: Application, folder: string, name: string, picture: Picture) {
  const file = app.next('file', 6) + (/\.\w+$/.exec(name)?.[0] ?? '.jpg')
  app.files.set(`${folder}/${file}`, picture).set(`${folder}/thumb/${file}`, picture)
  return `${folder}/${file}`.replaceAll('/', '\\')
}

export interface Upload {
  /** Where the files go, such as "GCD". */
  folder: string
  /** The request's list of what it sends: each entry names its file part. */
  IMG: unknown
  files: UploadedFile[]
  /** Further photo lists of the record, where a number must be unique among them all. */
  beside?: unknown[]
}

/** The entries of an editor's strip with their files, in the strip's order; they arrive in any. */
export function sentStrip(IMG: unknown, files: UploadedFile[], what = '照片') {
  const place = ({ name }: Row) => number(/(?<!\d)\d+$/.exec(name)?.[0])
  return sentRows(IMG)
    .toSorted((a, b) => place(a) - place(b))
    .map(({ name, path: _, ...entry }) => ({ entry, file: files.find(({ part }) => part === name) ?? refuse(`没有收到${what} ${name}！`) }))
}
const received = (app: Application, { folder, IMG, files }: Upload): Row[] =>
  sentStrip(IMG, files).map(({ entry, file }) => ({ ...entry, url: keep(app, folder, file.name, file), XH: text(entry.XH), CJSJ: now() }))

/** A photo keeps the number that it came with, unless it has none or another holds it. */
function numbered(photos: Row[], others: Row[]): Row[] {
  const taken = new Set(others.map(({ XH }) => text(XH)))
  let highest = Math.max(0, ...[...others, ...photos].map(({ XH }) => number(XH)))
  return photos.map((photo) => {
    const XH = number(photo.XH) && !taken.has(photo.XH) ? photo.XH : String(++highest)
    taken.add(XH)
    return { ...photo, XH }
  })
}
const besides = ({ beside = [] }: Pick<Upload, 'beside'>) => beside.flatMap(photosOf)

/** For pages that send only the new photos. */
export function addPhotos(app: Application, stored: unknown, upload: Upload) {
  const before = photosOf(stored)
  return photoList([...before, ...numbered(received(app, upload), [...before, ...besides(upload)])])
}

/** For pages that send the whole strip. A photo that comes back under its number keeps its time, which decides whether it may go. */
export function replacePhotos(app: Application, stored: unknown, upload: Upload) {
  const times = new Map(photosOf(stored).map(({ XH, CJSJ }) => [text(XH), CJSJ]))
  const sent = received(app, upload).map((photo) => ({ ...photo, CJSJ: times.get(photo.XH) ?? photo.CJSJ }))
  return photoList(numbered(sent, besides(upload)))
}

/** Without the photos of a comma list of numbers; `guard` refuses one that has to stay. */
export function removePhotos(stored: unknown, numbers: unknown, guard?: (photo: Row) => void) {
  const goes = ({ XH }: Row) => idsOf(numbers).includes(text(XH))
  for (const photo of photosOf(stored).filter(goes)) guard?.(photo)
  return photoList(photosOf(stored).filter((photo) => !goes(photo)))
}

/** Keeps a picture in "img" and gives the path of its small copy in "thumb". */
export function keepOfficePicture(app: Application, folder: string, name: string, picture: Picture) {
  const file = app.next('file', 6) + (/\.\w+$/.exec(name)?.[0] ?? '')
  app.files.set(`${folder}/img/${file}`, picture).set(`${folder}/thumb/${file}`, picture)
  return `${folder}/thumb/${file}`
}
/** The other format, of the office modules: objects with the `URL` of a small copy, joined by ",". */
const officeList = (paths: string[]) => paths.map((URL) => JSON.stringify({ URL })).join(',')
export const officePhotos = (app: Application, folder: string, files: UploadedFile[]) =>
  officeList(files.map((file) => keepOfficePicture(app, folder, file.name, file)))

const shot = (app: Application, scene: Scene) => demoPicture(scene, Number(app.next('demo-photo')))

/** A stored photo list for the demo world; `more` goes into each entry. */
export function demoPhotos(
  app: Application,
  folder: string,
  scenes: Scene[],
  { daysAgo = 1, more = {} as Row, beside = [] as unknown[] } = {},
) {
  const CJSJ = timeAgo(daysAgo, '10:30')
  const photos = scenes.map((scene) => ({ ...more, url: keep(app, folder, '.png', shot(app, scene)), CJSJ }))
  return photoList(numbered(photos, besides({ beside })))
}
export const demoOfficePhotos = (app: Application, folder: string, scenes: Scene[]) =>
  officeList(scenes.map((scene) => keepOfficePicture(app, folder, '.png', shot(app, scene))))
