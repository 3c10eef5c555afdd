/** Stored drawings, which are files of any kind: where they lie, and keeping one on the phone. */
import { toast } from '@/platform/dialogs'
import { deleteFile, exportFile, readFile, writeFile } from '@/platform/files'
import { download } from '@/platform/packages'
import { tableChoice } from '@/logic/choices'
import type { Condition } from '@/logic/conditions'
import { storedAddress } from '@/logic/records'
import { textOf, type Row } from '@/logic/values'

export const placeholder = 'img/main/default.png'
export const isPictureDrawing = ({ ISPIC }: Row) => ISPIC === 'Y'

/** Names are the users' own, so each step of the path is encoded by itself. */
function address({ U_KHTZ_DIR, U_KHTZ_ID, U_KHTZ_FJNAME }: Row, ...folder: string[]) {
  const steps = [...textOf(U_KHTZ_DIR).split(/[\\/]/), textOf(U_KHTZ_ID), ...folder, textOf(U_KHTZ_FJNAME)]
  return storedAddress(steps.map(encodeURIComponent).join('/'))
}
export const fileOf = (drawing: Row) => address(drawing)
export const thumbOf = (drawing: Row) =>
  !isPictureDrawing(drawing) ? placeholder : drawing.thumb === 'Y' ? address(drawing, 'thumb') : address(drawing)

/** What follows the last ".", or the whole name. */
export const extensionOf = (name: unknown) => textOf(name).split('.').at(-1)!

export async function saveDrawing(drawing: Row) {
  // Different drawings often have the same name.
  const path = `_downloads/${`${textOf(drawing.U_KHTZ_ID)}-${textOf(drawing.U_KHTZ_FJNAME)}`.replace(/[\\/]/g, '_')}`
  if (readFile(path)) return toast(`图纸信息已经存在!${path}`)
  const fetched = await download(fileOf(drawing), '_doc/fetching/')
  if (!fetched) return toast('图纸信息保存失败!')
  exportFile(writeFile(path, readFile(fetched)!))
  deleteFile(fetched)
  toast(`图纸信息保存成功!${path}`)
}

/** The parts of an upload are named as their files without the extension; a name that is taken gets a number. */
export function partsOf(paths: string[]) {
  const taken = new Set<string>()
  return paths.map((path) => {
    const bare = path
      .split('/')
      .at(-1)!
      .replace(/(.)\.[^.]*$/, '$1')
    let name = bare
    for (let count = 2; taken.has(name); count++) name = `${bare}_${count}`
    taken.add(name)
    return { name, path }
  })
}

export const categories = (condition: Condition = '') =>
  tableChoice('图纸分类', 'U_TZFL', 'U_TZFL_ID as ID, U_TZFL_NAME as MSG', condition, 'U_TZFL_ID,U_TZFL_NAME')
