/** The register of pages: a page's path is its file's path. */
import type { PageLoader } from '@/platform/windows'

type Page = Awaited<ReturnType<PageLoader>>

/** The way to the menu comes with the start: each file of its own would cost a trip to the server. */
const first = import.meta.glob<Page>(['./index.vue', './main.vue', './main-{msg,home}.vue'], { eager: true })
const others = import.meta.glob<Page>([
  './*.vue',
  './html/**/*.{vue,ts}',
  './static/**/*.vue',
  '!./**/*.test.ts',
  '!./{index,main,main-msg,main-home}.vue',
])

const pathOf = (file: string) => file.replace(/^\.\/|\.(vue|ts)$/g, '')
export const pages: Record<string, PageLoader> = {}
for (const [file, page] of Object.entries(first)) pages[pathOf(file)] = async () => page
for (const [file, load] of Object.entries(others))
  pages[pathOf(file)] = () => {
    // The rows within a list's frame are a page of their own. Fetched together, they take one trip.
    pages[`${pathOf(file)}_sub`]?.().catch(() => {})
    return load()
  }

export const missingPage: PageLoader = () => import('@/kit/page/MissingPage.vue')
