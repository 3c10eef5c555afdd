/** The client edition's files, which the server knows by their own names. */
import { readFile } from '@/platform/files'
import { getServerFTPURL } from '@/logic/records'
import type { UploadFile } from '@/logic/request'
import { textOf } from '@/logic/values'
import { storedEntries, storedPhotos } from '@/kit'

/** Stored files go back under their addresses as the server has spelt them. */
export function storedOriginals(list: unknown) {
  const entries = storedEntries(list)
  return storedPhotos(list).map((stored, index) =>
    Object.assign(stored, { more: { path: getServerFTPURL() + textOf(entries[index].url) } }),
  )
}

/** Each is named as its file without the extension; where two would be named alike, the later one adds its number. */
export function byFileName(files: UploadFile[]) {
  const taken = new Set<string>()
  return files.map(({ path, XH }) => {
    let name = path.slice(path.lastIndexOf('/') + 1).replace(/\.[^.]*$/, '')
    while (!name || taken.has(name)) name += `_${XH}`
    taken.add(name)
    return { name, path, XH }
  })
}

export const isOnPhone = ({ path }: UploadFile) => !!readFile(path)
