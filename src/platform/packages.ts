/** Downloads into private files, and the installation of update packages. */
import { writeFile } from './files'

/** The file's path, or undefined when the download ended without it. */
export async function download(address: string, folder: string, onProgress?: (share: number) => void): Promise<string | undefined> {
  try {
    const response = await fetch(address)
    if (response.status !== 200) return undefined
    const total = Number(response.headers.get('Content-Length'))
    const chunks: Uint8Array<ArrayBuffer>[] = []
    let received = 0
    const reader = response.body!.getReader()
    for (let part = await reader.read(); !part.done; part = await reader.read()) {
      chunks.push(part.value)
      received += part.value.length
      if (total) onProgress?.(received / total)
    }
    const name = new URL(address, location.href).pathname.split('/').at(-1)
    return writeFile(folder + name, new Blob(chunks, { type: response.headers.get('Content-Type') ?? '' }))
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
