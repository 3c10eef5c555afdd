/**
 * Shows a page as a demo user sees it:
 * npm run look -- USER PATH [EXTRAS as JSON] [FILE.png]
 */
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { start } from '../e2e/client'

const [user = 'SALES', path = 'main', extras = '{}', file = join(tmpdir(), 'look.png')] = process.argv.slice(2)
const client = await start({ sources: true })
const page = await client.phone(user)
if (path !== 'main') {
  await page.evaluate(
    // A text, so that the browser itself loads the module that the client runs on.
    `import('/src/platform/windows.ts').then(({ openWindow }) => void openWindow(${JSON.stringify(path)}, ${extras}))`,
  )
}
await page.waitForTimeout(1200)
await page.screenshot({ path: file })
await client.stop()
console.log(file)
process.exit()
