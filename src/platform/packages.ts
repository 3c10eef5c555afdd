/** Downloads into private files, and the installation of update packages. */
import { writeFile } from './files'

/** The file's path; null when the server no longer has the file, and undefined when the download failed. */
export async function download(address: string, folder: string, onProgress?: (share: number) => void): Promise<string | null | undefined> {
  try {
    const response = await fetch(address)
    if (response.status === 404) return null
    const name = new URL(address, location.href).pathname.split('/').at(-1)!
    const type = response.headers.get('Content-Type') ?? ''
    // Some servers and networks answer with a page of their own, as if that were the file.
    if (response.status !== 200 || (type.startsWith('text/html') && !/\.html?$/i.test(name))) return undefined
    const total = Number(response.headers.get('Content-Length'))
    const chunks: Uint8Array<ArrayBuffer>[] = []
    let received = 0
    const reader = response.body!.getReader()
    for (let part = await reader.read(); !part.done; part = await reader.read()) {
      chunks.push(part.value)
      received += part.value.length
      if (total) onProgress?.(received / total)
    }
    return writeFile(folder + name, new Blob(chunks, { type }))
  } catch {
    return undefined
  }
}

export interface PackageError {
  code: number
  message: string
}
/** A browser takes the new version with the next start; only a native shell installs packages. */
export const packageInstaller: { install?: (file: string) => Promise<PackageError | undefined> } = {}
