/** Collects the pages, starts the window host and opens the first page. */
import { createApp } from 'vue'
import { catchBrowserBack, onBrokenPage, openWindow, registerPages } from '@/platform/windows'
import { toast } from '@/platform/dialogs'
import { missingPage, pages } from './pages'
import WindowHost from '@/kit/WindowHost.vue'
import './theme.css'

registerPages(pages, missingPage)
onBrokenPage((path, error) => {
  console.error(`page ${path} did not load:`, error)
  toast('页面加载失败，请检查网络后重试！')
})
catchBrowserBack()
createApp(WindowHost).mount('#app')
openWindow('index')
