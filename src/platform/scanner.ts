/** Reads barcodes with the camera. The decoder comes only when it is first needed. */
import { writeFile } from './files'

const pauseBetweenFrames = 100

const loadDecoder = async () => (await import('./barcodes')).createDecoder()
let decoder: ReturnType<typeof loadDecoder> | undefined

async function openCamera() {
  if (!navigator.mediaDevices) throw new Error('当前连接不安全，浏览器不允许使用摄像头')
  try {
    return await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment', width: 1280, height: 720 } })
  } catch (cause) {
    const reasons: Record<string, string> = { NotFoundError: '没有找到摄像头', NotAllowedError: '请在设置中允许使用摄像头' }
    throw new Error(reasons[(cause as Error).name] ?? '无法打开摄像头，它可能正被其他应用使用', { cause })
  }
}

/** Private files lie in memory and a shift scans hundreds of codes, so each picture replaces the last. */
function keepPicture(video: HTMLVideoElement) {
  const canvas = Object.assign(document.createElement('canvas'), { width: video.videoWidth, height: video.videoHeight })
  canvas.getContext('2d')!.drawImage(video, 0, 0)
  canvas.toBlob((picture) => {
    if (picture) writeFile('_doc/barcode/code.jpg', picture)
    canvas.width = 0
  }, 'image/jpeg')
}

/**
 * Shows the camera in `video` until it sees a code, and gives the code's text; nothing once `signal` has stopped it.
 * A failure's message is for the user. However it ends, the camera is free again.
 */
async function read(video: HTMLVideoElement, signal: AbortSignal, started: () => void): Promise<string | undefined> {
  const camera = await openCamera()
  const release = () => camera.getTracks().forEach((track) => track.stop())
  signal.addEventListener('abort', release)
  try {
    if (signal.aborted) return
    video.srcObject = camera
    const detector = await (decoder ??= loadDecoder()).catch((cause) => {
      decoder = undefined
      throw new Error('扫码功能加载失败，请检查网络', { cause })
    })
    started()
    while (!signal.aborted) {
      if (!camera.active) throw new Error('摄像头已断开')
      // A frame that isn't there yet can't be read; the next one will do.
      const [code] = await detector.detect(video).catch(() => [])
      if (code && !signal.aborted) {
        keepPicture(video)
        return code.rawValue
      }
      await new Promise((resolve) => setTimeout(resolve, pauseBetweenFrames))
    }
  } finally {
    release()
  }
}

/** Tests put their own in place. */
export const scanner = { read }
