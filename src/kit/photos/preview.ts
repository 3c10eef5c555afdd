/** Pictures over the whole screen; what shows them is loaded when first used. */
import { createApp } from 'vue'
import { toast } from '@/platform/dialogs'
import { addLayer } from '@/platform/back'

export interface PreviewOptions {
  /** A long press offers to keep the picture on the phone. */
  save?: boolean
}

let open = false

/** Shows the pictures, which are addresses or private files, from the one at `start`. A tap or back ends it. */
export async function previewPictures(pictures: string[], start = 0, { save }: PreviewOptions = {}) {
  const loaded = await import('./Preview.vue').catch(() => toast('当前网络不给力，请检查网络是否通畅！'))
  if (!loaded || open) return
  open = true
  const host = document.body.appendChild(document.createElement('div'))
  const app = createApp(loaded.default, { pictures, start, save, onEnd: end })
  const release = addLayer(end)
  app.mount(host)
  function end() {
    release()
    app.unmount()
    host.remove()
    open = false
  }
}
