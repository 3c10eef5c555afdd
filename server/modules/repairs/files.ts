/** The photos and videos of a repair request after a save. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { day } from '../../dates'
import { addPhotos, photoList, photosOf, replacePhotos } from '../../photos'
import { sentRows, text } from '../../values'

const folder = 'GCBX'
export type FilesAfter = (app: Application, stored: unknown, IMG: unknown, caller: Caller) => string

/** The engineering edition sends every file again. */
export const resent: FilesAfter = (app, stored, IMG, { files }) => replacePhotos(app, stored, { folder, IMG, files })

/** The client edition names stored files by their addresses, and sends only new ones. */
export const keptOrSent: FilesAfter = (app, stored, IMG, { files }) => {
  const before = photosOf(stored)
  const after: Row[] = []
  for (const entry of sentRows(IMG)) {
    const kept = before.find(({ url }) => text(entry.path).endsWith(`/${url}`))
    after.push(kept ?? photosOf(addPhotos(app, '', { folder, IMG: [entry], files, beside: [stored, photoList(after)] }))[0])
  }
  return photoList(after)
}

export function mustKeepEarlierDays(stored: unknown, IMG: unknown) {
  const staying = sentRows(IMG).map(({ XH }) => text(XH))
  if (photosOf(stored).some(({ XH, CJSJ }) => !text(CJSJ).startsWith(day()) && !staying.includes(text(XH))))
    refuse('不能删除非当天的照片！')
}
