/**
 * Builds the client and prints how big it is and how fast it answers on a slow phone. A figure above its limit fails.
 */
import type { Page } from 'playwright-core'
import { openModule, start } from '../e2e/client'
import { print } from './figures'
import './sizes'

/**
 * Sorts a copy, so the caller's order stays. With an even count it takes the upper of the two
 * middle values: of 1, 2, 3 and 9 it gives 3.
 */
const median = (times: number[]) => times.toSorted((a, b) => a - b)[times.length >> 1]

const client = await start()
const orders = client.app.table('SO')
/**
 * Filtered into a list of its own before the push, so the copies below are made from the demo
 * orders only and take turns among them.
 */
const samples = orders.filter(({ SO_LX, SO_ZT, SO_WFID }) => SO_LX === 'L' && SO_ZT === 'F' && SO_WFID === 'ZWT_SOSQ')
// The copies get the numbers XS250000 to XS250999. They go straight into the server's table,
// before any phone opens the list.
orders.push(
  ...Array.from({ length: 1000 }, (_, copy) => ({ ...samples[copy % samples.length], SO_SOID: `XS25${String(copy).padStart(4, '0')}` })),
)

/**
 * The selectors match the end of a page's path, so the folder need not be spelled out.
 */
const list = '[data-page$=solist_sub]'
const view = '[data-page$=soview]'
const editor = '[data-page$="SO_SO/SO"]'

/** A phone that shows the list of sales orders, and the way to slow its processor down. */
async function withOrders(user: string) {
  const phone = await client.phone(user)
  const session = await phone.context().newCDPSession(phone)
  await openModule(phone, '销售订单')
  await phone.locator(`${list} .card`).first().waitFor()
  // The rate is a divisor: 4 makes the processor four times slower, 1 gives back its full speed.
  return { phone, slowDown: (rate: number) => session.send('Emulation.setCPUThrottlingRate', { rate }) }
}

/** From a tap until a page, or something in it, is painted. */
const timeOf = (phone: Page, tapped: string, awaited: string): Promise<number> =>
  phone.evaluate(
    async ([from, to]) => {
      // Pages below the current one may hold matches too, so the last visible one is tapped. The
      // click happens inside the browser, which keeps the way from the test program out of the
      // time.
      const target = [...document.querySelectorAll<HTMLElement>(from)].findLast((element) => element.checkVisibility())!
      const started = performance.now()
      target.click()
      // Looks once per frame. An element that is missing or hidden keeps the loop going, and there
      // is no time limit here.
      while (!document.querySelector<HTMLElement>(to)?.checkVisibility()) await new Promise(requestAnimationFrame)
      // One more frame, so that the one in which the element appeared is counted up to its
      // painting.
      await new Promise(requestAnimationFrame)
      return performance.now() - started
    },
    [tapped, awaited],
  )

console.log('\ntime, with the processor slowed 4 times')
const user = await client.phone('SALES')
const storageState = await user.context().storageState()
/** A fresh browser that knows its user, on 1.6 Mbit/s: starts the client, and opens a list a second after the menu is there. */
async function firstStart() {
  // A new context has an empty cache, so script and style come over the line again; the stored
  // state spares it the login.
  const context = await user
    .context()
    .browser()!
    .newContext({ viewport: user.viewportSize(), isMobile: true, hasTouch: true, storageState })
  const phone = await context.newPage()
  const session = await context.newCDPSession(phone)
  // Throughput is in bytes per second: 200,000 times 8 bits are 1.6 Mbit/s. Latency is in
  // milliseconds.
  const line = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 100_000 }
  await session.send('Network.enable')
  await session.send('Network.emulateNetworkConditions', line)
  await session.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  // Returns as soon as the answer starts to arrive, so the polling below runs while the client is
  // still loading.
  await phone.goto(user.url(), { waitUntil: 'commit' })
  // The client opens on its messages.
  const menu = await phone.evaluate(async () => {
    // The first round waits for the button that leads away from the messages and taps it; the
    // second waits until the menu's groups are visible.
    for (const awaited of ['#btnGZT', '.home-groups button']) {
      while (!document.querySelector(awaited)?.checkVisibility()) await new Promise(requestAnimationFrame)
      document.querySelector<HTMLElement>('#btnGZT')!.click()
    }
    await new Promise(requestAnimationFrame)
    // Entries of other kinds have names that don't end in .js or .css. The encoded size is that of
    // the body as sent, before it is unpacked.
    const files = (performance.getEntries() as PerformanceResourceTiming[]).filter(({ name }) => /\.(js|css)$/.test(name))
    // The page's clock starts with its navigation, so its present value is the whole time of the
    // start.
    return { time: performance.now(), bytes: files.reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0) }
  })
  await phone.waitForTimeout(1000)
  const opened = await timeOf(phone, '.home-groups button:has([src*=sales-order])', `${list} .card`)
  await context.close()
  return { ...menu, opened }
}
const starts: Awaited<ReturnType<typeof firstStart>>[] = []
// One after another, so that the starts don't compete for the processor.
while (starts.length < 5) starts.push(await firstStart())
await user.close()
print('first start until the menu, 1.6 Mbit/s', median(starts.map(({ time }) => time)), 'ms', 1800)
print('script and style that came until then', starts[0].bytes, 'kB', 120)
print('first opening of a list, 1.6 Mbit/s', median(starts.map(({ opened }) => opened)), 'ms', 700)

const { phone, slowDown } = await withOrders('BOSS')
await phone.locator(`${list} .search`).click()
await phone.locator('[data-field=SWLX] select').selectOption('A')
await phone.locator('.panel .main').click()
// Counts from zero: this is the fourth card, the one that is tapped below.
await phone.locator(`${list} .card`).nth(3).waitFor()

await slowDown(4)
/** An order's second group of facts lies below the screen, and is drawn last. */
const opened: Record<string, number[]> = { [view]: [], [`${view} .body > div > .facts dd`]: [] }
// Each round opens the order twice, because one timing can await only one thing. Taking turns
// spreads slow moments over both figures.
for (let round = 0; round < 9; round++)
  for (const [awaited, times] of Object.entries(opened)) {
    times.push(await timeOf(phone, `${list} .list-row:nth-of-type(4) .card`, awaited))
    await phone.waitForTimeout(300)
    await phone.goBack()
    // If the old page were still there, the next timing would find it and end at once.
    await phone.locator(view).waitFor({ state: 'detached' })
  }
/**
 * Object values keep the order in which the keys were written: first the page, then its facts.
 */
const [shown, whole] = Object.values(opened)
print('tap on an order until its page shows', median(shown), 'ms')
print('and until all of it is drawn', median(whole), 'ms', 150)

// Loading the rows isn't measured, so it runs at full speed.
await slowDown(1)
const area = phone.locator(`${list} .pull-area`)
const loaded = await area.evaluate(async (element) => {
  // Stops at 1000 rows or after 30 seconds, whichever comes first; the number reached is returned
  // and printed with the figures. Each round scrolls to the end and moves a finger up from 600 to
  // 500, the pull that asks for more rows.
  for (const end = performance.now() + 30_000; element.querySelectorAll('.list-row').length < 1000 && performance.now() < end;) {
    element.scrollTo(0, element.scrollHeight)
    for (const [type, clientY] of Object.entries({ touchstart: 600, touchmove: 500 }))
      element.dispatchEvent(new TouchEvent(type, { touches: [new Touch({ identifier: 0, target: element, clientX: 200, clientY })] }))
    await new Promise((resolve) => setTimeout(resolve, 40))
  }
  return element.querySelectorAll('.list-row').length
})
await slowDown(4)
const frames = await area.evaluate(async (element) => {
  const times: number[] = []
  let last = performance.now()
  // Moves up by 200 pixels per frame, starting from the end, and notes how long each frame took.
  for (let step = 0; step < 90; step++) {
    element.scrollTo(0, element.scrollHeight - step * 200)
    await new Promise(requestAnimationFrame)
    times.push(performance.now() - last)
    last = performance.now()
  }
  return times
})
print(`a frame while ${loaded} loaded orders scroll`, median(frames), 'ms')
print('the slowest of these frames', Math.max(...frames), 'ms')

const seller = await withOrders('SALES')
const card = seller.phone.locator(`${list} .card`).first()
const number = /XS\d+/.exec((await card.textContent())!)![0]
const lines = client.app.table('SOMX')
const sample = lines.find(({ SOMX_SOID }) => SOMX_SOID === number)!
// Adds 200 lines, numbered 100 to 299, to the order on the first card. This must happen before the
// card is tapped, so that the order is fetched with them.
for (let line = 100; line < 300; line++) lines.push({ ...sample, SOMX_SOXH: String(line) })
await seller.slowDown(4)
await card.click()
await seller.phone.locator(`${view} .facts dd`).first().waitFor()
await seller.phone.getByRole('button', { name: '操作' }).click()
/**
 * The order is fixed: each step taps something that the step before has brought up. In the last
 * one the editor is already in the document, so its return is seen by the loss of `inert`.
 */
const steps: [name: string, tapped: string, awaited: string][] = [
  ['open its editor', '.menu li:first-child button', `${editor} .field`],
  ['show the lines', `${editor} [role=tab]:last-child`, `${editor} .card`],
  ['edit all lines', '[aria-label="编辑明细"]', '[data-page$=editwl] .line-block'],
  ['take them back', '[data-page$=editwl] .header-action', `${editor}:not([inert])`],
]
for (const [name, tapped, awaited] of steps) {
  await seller.phone.waitForTimeout(400)
  print(`an order with 200 lines: ${name}`, await timeOf(seller.phone, tapped, awaited), 'ms')
}

await phone.close()
await seller.phone.close()

console.log('\nthe heaviest pages, slowed too: from the tap until filled, at the first and at later openings')
async function slowed(user: string, prepare: (phone: Page) => Promise<unknown>) {
  const phone = await client.phone(user)
  await prepare(phone)
  // Slowed only after the preparation, which therefore runs at full speed.
  await (await phone.context().newCDPSession(phone)).send('Emulation.setCPUThrottlingRate', { rate: 4 })
  return phone
}
/** The taps lead from the module's list to the page; the last one is timed. */
const heavy: [name: string, user: string, module: string, taps: string[], filled: string][] = [
  ['customer view', 'SALES', '客户档案', ['[data-page$=khlist_sub] .card'], '[data-page$=khview-father] .facts dd:not(:empty)'],
  ['task view', 'INSTALL', '我的施工', ['[data-page$=myworklist_sub] .card'], '[data-page$=myworkview] .work-summary'],
  [
    'configurator',
    'SALES',
    '报价配置',
    ['[data-page$=BJlist_sub] .card', '[data-page$=BJview] .header-action', '[data-page$=BJview] .menu li:first-child button'],
    '[data-page$=BJADD_WLPZ] .quoted',
  ],
]
for (const [name, user, module, taps, filled] of heavy) {
  const phone = await slowed(user, (phone) => openModule(phone, module))
  const times: number[] = []
  for (let round = 0; round < 6; round++) {
    for (const tap of taps) {
      await phone.locator(tap).first().waitFor()
      await phone.waitForTimeout(800)
      // Only the last tap is timed. It is recognised by its text, so no earlier tap on the same
      // way may have the same selector.
      if (tap === taps.at(-1)) times.push(await timeOf(phone, tap, filled))
      else await phone.locator(tap).first().click()
    }
    // Pages lie at different depths, so it goes back until the list is visible and the filled
    // element has left the document. A leftover one would end the next timing at once.
    while (!(await phone.locator(taps[0]).first().isVisible()) || (await phone.locator(filled).count())) {
      await phone.waitForTimeout(500)
      await phone.goBack()
      await phone.waitForTimeout(200)
    }
  }
  print(`${name}, first`, times[0], 'ms')
  // The first opening is kept apart; this is the median of the other five.
  print(`${name}, later`, median(times.slice(1)), 'ms')
  await phone.close()
}
/**
 * The figures only need to be in the document here, not visible, since the dashboard is shown by
 * the tap that is timed.
 */
const boss = await slowed('BOSS', (phone) => phone.locator('.sales-brief b').first().waitFor({ state: 'attached' }))
print('dashboard with its first chart, first', await timeOf(boss, '#btnCRM', '.widget-body svg text'), 'ms')

await client.stop()
// Called without a code, so the exit code that `print` sets for a figure above its limit still
// counts.
process.exit()
