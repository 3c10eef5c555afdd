/// <reference types="vitest/config" />
import { realpathSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig, type Rollup } from 'vite'

/** What many pages are made of comes with the start, in one file; everything else with the pages that use it. */
const everyday =
  /\/src\/(theme\.css|logic\/(formats|lines)\.ts|kit\/(page|form|list|document|lines|controls|photos)\/(?!RichText|PhotoStrip|tavoimg))/
const manualChunks: Rollup.GetManualChunk = (id, { getModuleInfo }) =>
  everyday.test(id) && !id.includes('?') && !getModuleInfo(id)?.dynamicImporters.length ? 'kit' : undefined

export default defineConfig({
  plugins: [vue()],
  cacheDir: '.cache/vite',
  // All components are written with `setup`, so Vue's support for those with options can stay out of the start.
  define: { __VUE_OPTIONS_API__: 'false' },
  // The packages may lie behind a link, and the map's styles are read from there as text.
  server: { fs: { allow: ['.', realpathSync('node_modules')] } },
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  build: {
    // Many phones and handhelds stay at Chrome 88 or iOS 15. The functions that these lack are in `src/platform/functions.ts`.
    target: 'es2020',
    cssTarget: ['chrome88', 'ios15'],
    // One file: a style sheet that was missed without network would not be asked for again.
    cssCodeSplit: false,
    // The chart library, which only pages that draw load.
    chunkSizeWarningLimit: 700,
    modulePreload: {
      // The start knows every page and what is fetched with it. Naming there what is loaded anyway would add 10 kB.
      resolveDependencies: (page, files, { hostId, hostType }) =>
        hostType === 'html' ? files : files.filter((file) => file !== page && file !== hostId && !file.includes('/kit-')),
    },
    rollupOptions: { output: { manualChunks } },
  },
  test: {
    projects: [
      {
        extends: true,
        test: {
          name: 'pages',
          environment: 'happy-dom',
          testTimeout: 60000,
          hookTimeout: 60000,
          expect: { poll: { timeout: 15000 } },
          include: ['{src,server}/**/*.test.ts'],
          setupFiles: ['src/testing/setup.ts'],
        },
      },
      {
        extends: true,
        test: {
          name: 'journeys',
          environment: 'node',
          include: ['e2e/**/*.test.ts'],
          testTimeout: 120000,
          hookTimeout: 60000,
          // As patient as the browser's own steps.
          expect: { poll: { timeout: 30000 } },
          // Each has a server and a browser of its own, which together keep two or three cores busy.
          maxWorkers: '40%',
          sequence: { groupOrder: 1 },
        },
      },
    ],
  },
})
