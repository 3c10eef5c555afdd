/** A pad for handwritten signatures, by finger, pen or mouse. */
import SignaturePad from 'signature_pad'

export interface Pad {
  clear(): void
  /** A PNG as a data address. */
  picture(): string
  close(): void
}

/** Nothing where the browser can't draw. The picture keeps the canvas's own size, however wide that is shown. */
function open(canvas: HTMLCanvasElement, changed: () => void): Pad | undefined {
  const pen = canvas.getContext?.('2d')
  if (!pen) return undefined
  const pad = new SignaturePad(canvas, { backgroundColor: '#16A085', penColor: '#000000', minWidth: 0.9 })
  pad.addEventListener('beginStroke', () => {
    const scale = canvas.width / canvas.clientWidth
    pen.setTransform(scale, 0, 0, scale, 0, 0)
    changed()
  })
  return {
    clear() {
      pen.resetTransform()
      pad.clear()
    },
    picture: () => pad.toDataURL('image/png'),
    close: () => pad.off(),
  }
}

/** Tests put their own in place. */
export const signaturePad = { open }
