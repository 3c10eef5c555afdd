/** Scanners, speaker and signature pad for page tests: import this file, open their page, and act. */
import { scanner } from '@/platform/scanner'
import { signaturePad } from '@/platform/signature'
import { speaker } from '@/platform/sound'
import { settle } from './client'

let seeing: ((text?: string) => void) | undefined
scanner.read = (_video, signal, started) =>
  new Promise((resolve) => {
    const see = (text?: string) => {
      if (seeing === see) seeing = undefined
      resolve(text)
    }
    seeing = see
    signal.addEventListener('abort', () => see())
    started()
  })

export const isScanning = () => !!seeing
/** Holds a code before the camera. */
export async function scan(text: string) {
  await settle()
  if (!seeing) throw new Error('the camera is off')
  seeing(text)
  await settle()
}

export const signature =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg=='
let drawing: () => void
signaturePad.open = (_canvas, changed) => {
  drawing = changed
  return { clear() {}, picture: () => signature, close() {} }
}

/** Writes on the open pad. */
export async function sign() {
  drawing()
  await settle()
}

/** Pulls the trigger of a device's own scanner, once for each code and without a pause. */
export async function scanByHand(...codes: string[]) {
  for (const scannerdata of codes) dispatchEvent(new CustomEvent('com.example.chinaautoid', { detail: { scannerdata } }))
  await settle()
}

/** The sound files that have been played. */
export const played: string[] = []
speaker.play = async (file) => void played.push(file)
