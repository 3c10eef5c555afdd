/** Installs a browser and Chinese fonts for the journeys where the machine has none, or says how. */
import { spawnSync } from 'node:child_process'
import { findBrowser, noBrowser } from '../e2e/browser'

const hasFonts = process.platform !== 'linux' || spawnSync('fc-list', [':lang=zh']).stdout?.length
const missing = [findBrowser() ? '' : 'chromium', hasFonts ? '' : 'fonts-noto-cjk fontconfig'].join(' ').trim()

if (missing && process.getuid?.() === 0)
  spawnSync(`command -v apt-get && apt-get update -q && apt-get install -y -q --no-install-recommends ${missing}`, {
    shell: true,
    stdio: 'inherit',
    env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
  })
if (!findBrowser()) {
  console.error(noBrowser)
  process.exitCode = 1
}
