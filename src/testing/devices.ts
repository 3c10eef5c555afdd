/** Album, scanners, speaker and signature pad for page tests: import this file, open their page, and act. */
import { pictureSource } from '@/platform/camera'
import { scanner } from '@/platform/scanner'
import { signaturePad } from '@/platform/signature'
import { speaker } from '@/platform/sound'
import { choose, settle, type Visit } from './client'

pictureSource.resize = async () => new Blob(['small'])

/** Adds files to a page's photo strip; each holds its own name. */
export async function addPhotos(page: Visit, ...names: string[]) {
  pictureSource.choose = async () => names.map((name) => new File([name], name))
  await page.tapOn('#btnaddimage')
  await choose('从手机相册选择')
}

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
