/** The decoder of barcodes. Its WebAssembly comes from this application's own address. */
import { BarcodeDetector, prepareZXingModule, purgeZXingModule } from 'barcode-detector/ponyfill'
// The version of this package must be the one that the detector depends on.
import address from 'zxing-wasm/reader/zxing_reader.wasm?url'

export async function createDecoder() {
  try {
    await prepareZXingModule({ overrides: { locateFile: () => address }, fireImmediately: true })
  } catch (error) {
    // The library would remember the failure for good.
    purgeZXingModule()
    throw error
  }
  return new BarcodeDetector({ formats: ['qr_code', 'code_128', 'ean_13', 'ean_8', 'code_39'] })
}
