/** Prints how big the client is and how fast it answers on a slow phone. Build first: `npm run build`. */
import { readFileSync, readdirSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import type { Page } from 'playwright-core'
import { start } from '../e2e/client'

const kilobytes = (bytes: number) => `${(bytes / 1024).toFixed(1)} kB`
const median = (times: number[]) => `${Math.round(times.toSorted((a, b) => a - b)[times.length >> 1])} ms`
const zipped = (file: string) => gzipSync(readFileSync(`dist/${file}`)).length

const index = readFileSync('dist/index.html', 'utf8')
const first = [...index.matchAll(/(?:src|href)="\/(assets\/[^"]+)"/g)].map(([, file]) => file)
const pages = readdirSync('dist/assets').filter((file) => file.endsWith('.js') && !first.includes(`assets/${file}`))
const largest = pages.map((file) => [file, zipped(`assets/${file}`)] as const).sort((a, b) => b[1] - a[1])
console.log(`start bundle (gzip): ${kilobytes(first.reduce((sum, file) => sum + zipped(file), 0))}`)
console.log(
  `largest chunks beside it (gzip): ${largest
    .slice(0, 3)
    .map(([file, size]) => `${file.replace(/-[\w-]{8}\.js$/, '')} ${kilobytes(size)}`)
    .join(', ')}`,
)

const client = await start()
const orders = client.app.table('SO')
const lines = client.app.table('SOMX')
orders.push(...Array.from({ length: 1000 }, (_, copy) => ({ ...orders[1 + (copy % 40)], SO_SOID: `XS25${String(copy).padStart(4, '0')}` })))

const page = await client.phone('BOSS')
const slow = await page.context().newCDPSession(page)
await slow.send('Emulation.setCPUThrottlingRate', { rate: 4 })

/** From a tap until a page, or something in it, is on the screen. */
function timeOf(tapped: string, awaited: string, phone = page): Promise<number> {
  return phone.evaluate(
    async ([from, to]) => {
      const target = [...document.querySelectorAll<HTMLElement>(from)].findLast((element) => element.checkVisibility())!
      const started = performance.now()
      target.click()
      while (!document.querySelector<HTMLElement>(to)?.checkVisibility()) await new Promise(requestAnimationFrame)
      await new Promise(requestAnimationFrame)
      return performance.now() - started
    },
    [tapped, awaited],
  )
}
const back = async (left: string) => {
  await page.waitForTimeout(300)
  await page.goBack()
  await page.locator(`[data-page="${left}"]`).waitFor({ state: 'detached' })
}
const entry = (name: string) => page.locator('.home-groups button', { hasText: name })

await page.click('#btnGZT')
await entry('销售订单').click()
await page.locator('[data-page$=solist_sub] .search').click()
await page.locator('[data-field=SWLX] select').selectOption('A')
await page.locator('.panel .main').click()
await page.locator('[data-page$=solist_sub] .card').nth(3).waitFor()

const view = 'html/SO/SO_SO/soview'
const shown: number[] = []
const filled: number[] = []
for (let round = 0; round < 9; round++) {
  shown.push(await timeOf('[data-page$=solist_sub] .list-row:nth-of-type(4) .card', `[data-page="${view}"]`))
  await back(view)
  filled.push(await timeOf('[data-page$=solist_sub] .list-row:nth-of-type(4) .card', `[data-page="${view}"] .facts dd:not(:empty)`))
  await back(view)
}
console.log(`tap to shown page, processor slowed 4 times, median: ${median(shown)}; with its order: ${median(filled)}`)

async function loadOrders(page: Page, wanted: number) {
  const list = page.locator('[data-page$=solist_sub] .pull-area')
  while ((await page.locator('[data-page$=solist_sub] .list-row').count()) < wanted) {
    await list.evaluate((area) => area.scrollTo(0, area.scrollHeight))
    await list.dispatchEvent('wheel', { deltaY: 100 })
    await page.waitForTimeout(20)
  }
}
await slow.send('Emulation.setCPUThrottlingRate', { rate: 1 })
await loadOrders(page, 1000)
await slow.send('Emulation.setCPUThrottlingRate', { rate: 4 })
const frames = await page.locator('[data-page$=solist_sub] .pull-area').evaluate(async (area) => {
  const times: number[] = []
  let last = performance.now()
  for (let step = 0; step < 90; step++) {
    area.scrollTo(0, area.scrollHeight - step * 200)
    await new Promise(requestAnimationFrame)
    times.push(performance.now() - last)
    last = performance.now()
  }
  return times
})
console.log(`1,000 loaded orders, a frame while scrolling: ${median(frames)}, slowest ${Math.round(Math.max(...frames))} ms`)

// An order with 200 lines, from its view to the list.
const seller = await client.phone('SALES')
const throttle = await seller.context().newCDPSession(seller)
await seller.click('#btnGZT')
await seller.locator('.home-groups button', { hasText: '销售订单' }).click()
const card = seller.locator('[data-page$=solist_sub] .card').first()
const number = /XS\d+/.exec((await card.textContent())!)![0]
const sample = lines.find(({ SOMX_SOID }) => SOMX_SOID === number)!
for (let line = 100; line < 300; line++) lines.push({ ...sample, SOMX_SOXH: String(line) })
await throttle.send('Emulation.setCPUThrottlingRate', { rate: 4 })
await card.click()
await seller.locator('.facts dd').first().waitFor()
await seller.getByRole('button', { name: '操作' }).click()
const steps: [name: string, tapped: string, awaited: string][] = [
  ['opens', '.menu li:first-child button', '[data-page$="SO_SO/SO"] .field'],
  ['shows its lines', '[data-page$="SO_SO/SO"] [role=tab]:last-child', '[data-page$="SO_SO/SO"] .card'],
  ['edits them all', '[aria-label="编辑明细"]', '[data-page$=editwl] .line-block'],
  ['takes them back', '[data-page$=editwl] .header-action', '[data-page$="SO_SO/SO"]:not([inert])'],
]
const times: string[] = []
for (const [name, tapped, awaited] of steps) {
  await seller.waitForTimeout(400)
  times.push(`${name} in ${Math.round(await timeOf(tapped, awaited, seller))} ms`)
}
console.log(`an order with 200 lines, processor slowed 4 times: ${times.join(', ')}`)

await client.stop()
process.exit()
