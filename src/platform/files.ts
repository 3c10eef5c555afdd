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

export function deleteFile(path: string) {
  const file = files.get(path)
  if (file) URL.revokeObjectURL(file.address)
  return files.delete(path)
}
export function deleteFolder(folder: string) {
  for (const path of files.keys()) if (path.startsWith(folder)) deleteFile(path)
}
