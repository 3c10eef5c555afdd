/** Collects the pages, starts the window host and opens the first page. */
import './theme.css'
import { createApp } from 'vue'
import { catchBrowserBack, catchDoubleTaps } from '@/platform/back'
import { onBrokenPage, openWindow, registerPages } from '@/platform/windows'
import { restart } from '@/platform/device'
import { confirm, toast } from '@/platform/dialogs'
import { missingPage, pages } from './pages'
import { useAction } from '@/kit/page/run'
import WindowHost from '@/kit/page/WindowHost.vue'

registerPages(pages, missingPage)
const { run: offerRestart } = useAction(
  async () => (await confirm('应用已更新，重新启动后可以继续使用。', { ok: '重新启动' })) && restart(),
)
/** The script that a start page begins with: its name changes with every version. */
const scriptOf = (page: Document) => page.querySelector('script[type=module]')?.getAttribute('src')
/** Asks for the start page, because a web server may answer for a missing file in many ways. */
async function serverHasAnotherVersion() {
  const text = await fetch(location.href, { cache: 'no-store' })
    .then((reply) => (reply.ok ? reply.text() : ''))
    .catch(() => '')
  const script = scriptOf(new DOMParser().parseFromString(text, 'text/html'))
  return !!script && script !== scriptOf(document)
}
onBrokenPage(async (path, error) => {
  console.error(`page ${path} did not load:`, error)
  if (await serverHasAnotherVersion()) await offerRestart()
  else toast('页面加载失败，请检查网络后重试！')
})
catchBrowserBack()
catchDoubleTaps()
createApp(WindowHost).mount('#app')
openWindow('index')
