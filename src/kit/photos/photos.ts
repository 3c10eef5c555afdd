/** Photos of records, and where the server keeps them. */
import { reactive } from 'vue'
import { storedAddress } from '@/logic/records'
import { rowsOf, textOf, type Row } from '@/logic/values'

export interface Photo {
  key: number
  /** The picture and its small copy: addresses on the server, or paths of private files. */
  full: string
  thumb: string
  /** Enlarged in place of a file that is no picture. */
  standIn?: string
  /** The photo's number within its record. */
  XH: string
  /** Shown below the photo. */
  date: string
  /** True when it came from the server. */
  stored: boolean
  /** The server no longer has the picture of this stored photo. */
  gone?: boolean
  /** What else is kept and sent with the photo, such as its category. */
  more: Row
}

let lastKey = 0
export const photo = (members: Pick<Photo, 'full' | 'thumb'> & Partial<Photo>): Photo =>
  reactive({ key: ++lastKey, XH: '', date: '', stored: true, more: {}, ...members })

/** Whether a stored file is shown as a picture; others open outside. */
export const isPicture = (name: unknown) => /\.(jpe?g|png|bmp)$/i.test(textOf(name))
export const isVideo = (name: string) => /\.(flv|mp4|wmv|avi|mpeg|asf|mov)$/i.test(name)

/** Photos named by their small copies, which lie in a folder "thumb"; the pictures lie in "img" in its place. */
export const linkedPhotos = (rows: Row[]) =>
  rows.map(({ URL }) => {
    const thumb = storedAddress(URL)
    return photo({ thumb, full: thumb.replace('/thumb/', '/img/') })
  })
/** The photos that an office record holds as a text: objects joined by ",". */
export const officePhotos = (text: unknown) => linkedPhotos(rowsOf(`[${textOf(text)}]`))

/** The entries of a stored photo list as the server has written them. */
export const storedEntries = (list: unknown) => rowsOf(rowsOf(`[${textOf(list)}]`)[0]?.retData)

/** The photos of a stored photo list. Small copies lie in a folder "thumb" beside the pictures; `thumbs` is false where there are none. */
export const storedPhotos = (list: unknown, thumbs = true) =>
  storedEntries(list).map(({ url, XH, CJSJ, ...more }) => {
    const full = storedAddress(url)
    return photo({ full, thumb: thumbs ? full.replace(/[^/]*$/, 'thumb/$&') : full, XH: textOf(XH), date: textOf(CJSJ), more })
  })

/** Members of every upload of photos: the server compresses them and makes their small copies. */
export const photoMembers = { SERVERZIP: true, CREATETHUMB: true, THUMBWIDTH: '100', THUMBHEIGHT: '100' }
