/** The register of pages: a page's path is its file's path. */
import type { PageLoader } from '@/platform/windows'

const files = import.meta.glob<Awaited<ReturnType<PageLoader>>>(['./*.vue', './html/**/*.{vue,ts}', './static/**/*.vue', '!./**/*.test.ts'])

export const pages: Record<string, PageLoader> = Object.fromEntries(
  Object.entries(files).map(([file, load]) => [file.replace(/^\.\/|\.(vue|ts)$/g, ''), load]),
)
export const missingPage: PageLoader = () => import('@/kit/page/MissingPage.vue')
