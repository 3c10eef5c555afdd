/// <reference types="vitest/config" />
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vite'

/** The kit and the core come with the start; a page then loads only itself. What is seldom used lies in a `lazy` folder. */
const startParts = /\/src\/(kit|platform|logic)\/[^/]+$|\/node_modules\/(vue|@vue|js-md5)\//

export default defineConfig({
  plugins: [vue()],
  cacheDir: '.cache/vite',
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  build: {
    target: 'es2022',
    // One file: a style sheet that was missed without network would not be asked for again.
    cssCodeSplit: false,
    rollupOptions: { output: { manualChunks: (id) => (startParts.test(id.split('?')[0]) ? 'kit' : undefined) } },
  },
  test: {
    projects: [
      {
        extends: true,
        test: {
          name: 'pages',
          environment: 'happy-dom',
          testTimeout: 20000,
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
          testTimeout: 60000,
          hookTimeout: 60000,
          fileParallelism: false,
        },
      },
    ],
  },
})
