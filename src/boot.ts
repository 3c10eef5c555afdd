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
onBrokenPage(async (path, error) => {
  console.error(`page ${path} did not load:`, error)
  const reply = await fetch('/', { cache: 'no-store' }).catch(() => undefined)
  // A server that answers but no longer has the page has a newer version of them all.
  if (!reply?.ok) toast('页面加载失败，请检查网络后重试！')
  else await offerRestart()
})
catchBrowserBack()
catchDoubleTaps()
createApp(WindowHost).mount('#app')
openWindow('index')
