/** The application's private files, by path ("_doc/gallery/a.jpg"); they last as long as the application runs. */
const files = new Map<string, { blob: Blob; address: string }>()

export function writeFile(path: string, blob: Blob) {
  deleteFile(path)
  files.set(path, { blob, address: URL.createObjectURL(blob) })
  return path
}
export const readFile = (path: string) => files.get(path)?.blob
/** An address under which a page can show the file; other addresses pass unchanged. */
export const fileAddress = (path: string) => files.get(path)?.address ?? path

/** What lies directly in a folder, whose path ends with "/"; so do the names of the folders in it. */
export function listFolder(folder: string) {
  const within = [...files.keys()].filter((path) => path.startsWith(folder))
  return [...new Set(within.map((path) => /^[^/]*\/?/.exec(path.slice(folder.length))![0]))]
}

/** Hands a private file to the browser, which keeps it among the phone's downloads. */
export function exportFile(path: string) {
  Object.assign(document.createElement('a'), { href: fileAddress(path), download: path.split('/').at(-1) }).click()
}

export function deleteFile(path: string) {
  const file = files.get(path)
  if (file) URL.revokeObjectURL(file.address)
  return files.delete(path)
}
export function deleteFolder(folder: string) {
  for (const path of files.keys()) if (path.startsWith(folder)) deleteFile(path)
}
