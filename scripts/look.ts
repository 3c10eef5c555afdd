/**
 * Takes pictures of pages as a demo user sees them, and prints where they are:
 * npm run look -- USER PATH [EXTRAS as JSON] [PATH [EXTRAS]] ...
 * Without extras a page gets those of `src/testing/openings`.
 */
import { resolve } from 'node:path'
import { start } from '../e2e/client'

const [user = 'SALES', ...words] = process.argv.slice(2)
const isExtras = (word = '') => word.startsWith('{')
const client = await start({ sources: true })
const phone = await client.phone(user)

for (const [index, path] of (words.length ? words : ['main']).entries()) {
  if (isExtras(path)) continue
  const given = words[index + 1]
  const extras = isExtras(given) ? given : `await (await import('/src/testing/openings.ts')).extrasOf(${JSON.stringify(path)})`
  // A text, so that the browser itself loads the modules that the client runs on.
  const opening = `import('/src/platform/windows.ts').then(async ({ openWindow }) => void openWindow(${JSON.stringify(path)}, ${extras}))`
  if (path !== 'main') await phone.evaluate(opening)
  await phone.locator(`[data-page="${path}"]`).last().waitFor()
  await phone.waitForTimeout(1200)
  const file = resolve('.cache/look', `${path.replaceAll('/', '-')}.png`)
  await phone.screenshot({ path: file, scale: 'css' })
  console.log(file)
}
await client.stop()
process.exit()
