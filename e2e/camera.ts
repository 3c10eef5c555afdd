/** A camera for journeys: it sees the picture of a code. */
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { Page } from 'playwright-core'
import { prepareZXingModule, writeBarcode, type WriterOptions } from 'zxing-wasm/writer'

const encoder = readFileSync(createRequire(import.meta.url).resolve('zxing-wasm/writer/zxing_writer.wasm'))
// The copy gives an ArrayBuffer with exactly the bytes of the file, and with these at hand the
// writer has nothing to fetch.
prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(encoder).buffer } })

/** From now on the phone's camera sees this code; that holds for a camera that is running too. */
export async function holdCode(phone: Page, text: string, format: WriterOptions['format'] = 'QRCode') {
  const { svg, error } = await writeBarcode(text, { format, scale: 4 })
  if (error) throw new Error(error)
  await phone.evaluate(async (svg) => {
    const picture = Object.assign(new Image(), { src: `data:image/svg+xml,${encodeURIComponent(svg)}` })
    await picture.decode()
    // A later call reuses this record and swaps its picture, so frame loops that already run draw
    // the new code too.
    const camera = Object.assign(((window as any).camera ??= { streams: [] }), { picture })
    navigator.mediaDevices.getUserMedia = async () => {
      const canvas = Object.assign(document.createElement('canvas'), { width: 1280, height: 720 })
      const pen = Object.assign(canvas.getContext('2d')!, { fillStyle: '#ddd' })
      const stream = canvas.captureStream()
      const frames = setInterval(() => {
        // Once its tracks have stopped, the stream is inactive and the timer ends after one last
        // frame.
        if (!stream.active) clearInterval(frames)
        pen.fillRect(0, 0, 1280, 720)
        // Centres the code on whole pixels: a picture 200 wide starts at (1280 - 200) >> 1 = 540.
        pen.drawImage(camera.picture, (1280 - camera.picture.width) >> 1, (720 - camera.picture.height) >> 1)
      }, 50)
      camera.streams.push(stream)
      return stream
    }
  }, svg)
}

/**
 * Needs an earlier `holdCode` on the same page, since without its record this throws.
 */
export const cameraRuns = (phone: Page) => phone.evaluate(() => (window as any).camera.streams.some(({ active }: MediaStream) => active))
