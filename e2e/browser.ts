/*
 * Gives the first path at which a browser exists, trying the CHROMIUM setting before the usual
 * places; with none it gives undefined, and `noBrowser` tells the user what to do.
 */
import { existsSync } from 'node:fs'

const places = [
  process.env.CHROMIUM,
  '/usr/bin/chromium',
  '/usr/bin/chromium-browser',
  '/usr/bin/google-chrome',
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
]
export const findBrowser = () => places.find((path) => path && existsSync(path))

export const noBrowser =
  'No Chromium found. On Debian: apt-get install chromium fonts-noto-cjk. Elsewhere: install Chromium or Chrome, or name one in the setting CHROMIUM.'
