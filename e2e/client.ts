/** A phone with the client on it, and the demo server behind it: for journeys, for screenshots and for trying things out. */
import { chromium, type Page } from 'playwright-core'
import { createApplication } from '../server/create'
import { listen, serve, serveFolder } from '../server/http'
import { findBrowser, noBrowser } from './browser'

/** The page on top with this path; whatever lies below it is inert. */
export const on = (phone: Page, path: string) => phone.locator(`[data-page="${path}"]`).last()
/** Opens a module from the home menu. */
export async function openModule(phone: Page, name: string) {
  await phone.click('#btnGZT')
  await phone.locator('.home-groups button', { hasText: name }).click()
}

/** Serves the built client, or with `sources` the client as it stands, on a port of its own. */
export async function start({ sources = false, onError = (text: string) => console.error('page error:', text) } = {}) {
  const executablePath = findBrowser()
  if (!executablePath) throw new Error(noBrowser)
  const app = createApplication({ password: 'demo' })
  const vite = sources
    ? await (await import('vite')).createServer({ server: { middlewareMode: true, hmr: false, ws: false }, logLevel: 'error' })
    : undefined
  const server = await listen(serve(app, vite ? (request, response) => vite.middlewares(request, response) : serveFolder('dist')), 0)
  const address = `localhost:${server.port}`
  const browser = await chromium.launch({
    executablePath,
    args: ['--disable-background-networking', '--disable-component-update', '--disable-sync'],
  })

  /** The browser's own remarks on the network are no faults of a page. */
  const report = (text: string) => /Failed to load resource|WebSocket/.test(text) || onError(text)

  /** A new phone; with `user` it starts logged in. */
  async function phone(user?: string) {
    const context = await browser.newContext({
      viewport: { width: 390, height: 844 },
      deviceScaleFactor: 2,
      isMobile: true,
      hasTouch: true,
      locale: 'zh-CN',
    })
    const page = await context.newPage()
    page.on('pageerror', (error) => report(error.stack ?? error.message))
    page.on('console', (message) => message.type() === 'error' && report(message.text()))
    await page.goto(`http://${address}`)
    if (user) await logIn(page, user)
    return page
  }
  async function logIn(page: Page, user: string, password = 'demo') {
    await page.fill('#userid', user)
    await page.fill('#password', password)
    await page.getByRole('button', { name: '登录', exact: true }).click()
    // The first login on a phone asks for the server.
    await page.locator('[data-page=serverset], [data-page=main]').first().waitFor()
    if (await page.locator('[data-page=serverset]').isVisible()) {
      await page.fill('[data-field=address] input', address)
      await page.getByRole('button', { name: '保存' }).click()
      await page.locator('[data-page=serverset]').waitFor({ state: 'detached' })
      return logIn(page, user, password)
    }
    await page.locator('[data-page=main]').waitFor()
  }

  return {
    app,
    address,
    phone,
    logIn,
    async stop() {
      await browser.close()
      await server.close()
      await vite?.close()
    },
  }
}
