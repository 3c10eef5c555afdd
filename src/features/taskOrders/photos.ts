/** The photos of an order lie in ten stored lists for each group (head form) or progress step (line form). */
import { datePart, type Row } from '@/logic/values'
import { photo, storedPhotos, type Photo } from '@/kit'

const inLists = (row: Row, column: string, endings: (string | number)[], thumbs: boolean) =>
  endings.flatMap((ending) => storedPhotos(row[column + ending], thumbs))

export const groupPhotos = (group: Row, thumbs: boolean) => inLists(group, 'MIMAGE_IMAGE', ['', 1, 2, 3, 4, 5, 6, 7, 8, 9], thumbs)
/** The client editions, and the page that deletes, know only the first two lists. */
export const firstGroupPhotos = (group: Row, thumbs: boolean) => inLists(group, 'MIMAGE_IMAGE', ['', 1], thumbs)
/** Dated by their day, without the time. */
export const byDay = (photos: Photo[]) => photos.map((shown) => photo({ ...shown, date: datePart(shown.date) }))
export const stepPhotos = (step: Row) => inLists(step, 'GCRWDJD_IMAGE', ['', 2, 3, 4, 5, 6, 7, 8, 9, 10], step.Isthumb === 'Y')
