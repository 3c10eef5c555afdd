/** Collects the pages, starts the window host and opens the first page. */
import './platform/functions'
import './theme.css'
import { createApp } from 'vue'
import { catchBrowserBack, catchDoubleTaps } from '@/platform/back'
import { onBrokenPage, openWindow, registerPages } from '@/platform/windows'
import { restart } from '@/platform/device'
import { confirm, toast } from '@/platform/dialogs'
import { followOtherTabs } from '@/logic/session'
import { missingPage, pages } from './pages'
import { useAction } from '@/kit/page/run'
import WindowHost from '@/kit/page/WindowHost.vue'

registerPages(pages, missingPage)
const { run: offerRestart } = useAction(
  async (why: string) => (await confirm(`${why}，重新启动后可以继续使用。`, { ok: '重新启动' })) && restart(),
)
/** The script that a start page begins with: its name changes with every version. */
const scriptOf = (page: Document) => page.querySelector('script[type=module]')?.getAttribute('src')
/** That of the start page which the server has now, because a web server may answer for a missing file in many ways. */
async function servedScript() {
  const text = await fetch(location.href, { cache: 'no-store' })
    .then((reply) => (reply.ok ? reply.text() : ''))
    .catch(() => '')
  return scriptOf(new DOMParser().parseFromString(text, 'text/html'))
}
/** Until a new start, many browsers don't ask again for a file that they once missed. */
const missed = new Set<string>()
onBrokenPage(async (path, error) => {
  console.error(`page ${path} did not load:`, error)
  const served = await servedScript()
  if (served && served !== scriptOf(document)) return offerRestart('应用已更新')
  if (served && missed.has(path)) return offerRestart('页面加载失败')
  missed.add(path)
  toast('页面加载失败，请检查网络后重试！')
})
catchBrowserBack()
catchDoubleTaps()
followOtherTabs()
createApp(WindowHost).mount('#app')
openWindow('index')
