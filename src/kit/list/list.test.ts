/*
 * Drives `useList` through real list pages against a simulated server. `openList` keeps the
 * server's records in `orders`, which a test changes directly, as other users would; the list
 * learns of it only by asking again. `noteWrite` marks that something was written, which makes the
 * list reread what it shows. The tests then compare the numbers on the screen, in their order, and
 * the requests that were sent.
 */
import { expect, test, vi } from 'vitest'
import { answer, answered, childOf, lastSentTo, late, logIn, refused, sentTo, settle, toasts, top, visit } from '@/testing/client'
import { network } from '@/platform/http'
import { ask } from '@/logic/ask'
import { noteWrite } from '@/logic/writes'
import type { Row } from '@/logic/values'

/** A server with orders numbered from 1, in pages of 10. Its rows also tell their place in the list. */
async function openList(count: number, order = (text: string): Row => ({ SO_SOID: text, U_SO_KHMC: 'old' })) {
  logIn()
  // The semicolon ends the number, so that `numbers` can't run on into digits that follow it on
  // the card.
  const orders = Array.from({ length: count }, (_, index): Row => ({ SOZT: 'I', ...order(`No.${index + 1};`) }))
  // Each request reads `orders` as they are at that moment. `ROWNUM` is therefore a place and not
  // part of the record: when three rows leave above, the 14th record tells 11.
  answer('SO_SO_RUN', ({ PAGEINDEX }) => {
    const page = orders.map((order, place) => ({ ...order, ROWNUM: place + 1 })).slice((PAGEINDEX - 1) * 10, PAGEINDEX * 10)
    return page.length ? answered(...page) : refused('没有更多数据！')
  })
  const list = childOf(await visit('html/SO/SO_SO/solist'))
  const pull = list.pullUp
  const numbers = () => [...list.text.matchAll(/No\.(\d+);/g)].map(([, number]) => Number(number))
  /** Opens the record in this place, changes something there, and comes back. */
  async function changeIn(place: number, change: () => unknown) {
    list.element.querySelectorAll<HTMLElement>('.card')[place].click()
    const view = await top()
    change()
    // Without this the list would find `writesSeen` up to date on coming back and read nothing.
    noteWrite()
    await view.back()
  }
  return { orders, list, pull, numbers, changeIn }
}
const upTo = (last: number) => Array.from({ length: last }, (_, index) => index + 1)

// With 20 rows on the screen, the counts stand for less than a page, a whole page, just over one,
// and all but one of the rows shown.
test.each([1, 10, 11, 19])('%i rows that leave make no later record disappear', async (count) => {
  const { orders, pull, numbers, changeIn } = await openList(45)
  await pull()
  await changeIn(0, () => orders.splice(0, count))
  // The others may have changed since; they are still the same ones.
  for (const order of orders) order.U_SO_KHMC = 'new'
  // A pull that gets no answer must not use up what has left.
  vi.spyOn(network, 'send').mockRejectedValueOnce(new Error('offline'))
  // The first pull fails. With 44 rows left, the next three bring pages 3 to 5, and the last meets
  // the end.
  for (let pulls = 0; pulls < 5; pulls++) await pull()
  expect(numbers()).toEqual(upTo(45).slice(count))
})

// The list stays in view, so only the pull can notice the write. It rereads page 1, now 4 to 13,
// and then adds 14 to 23. Page 2 alone would have followed 10 with 14.
test('rows that leave while the list is in view make the next pull skip none', async () => {
  const { orders, pull, numbers } = await openList(25)
  orders.splice(0, 3)
  noteWrite()
  await pull()
  expect(numbers()).toEqual(upTo(23).slice(3))
})

// After the first new record, page 2 starts with No.10 again, now with `ROWNUM` 11. `notShown`
// still takes it for the same row, because 11 is just its place in that page. No.19 returns
// likewise on page 3.
test('records that come on top show nothing twice', async () => {
  const { orders, pull, numbers } = await openList(25)
  for (let pulls = 0; pulls < 2; pulls++) {
    orders.unshift({ SO_SOID: 'No.0;' })
    await pull()
  }
  expect(numbers()).toEqual(upTo(25))
})

/** Orders of several companies that share one number. */
const namesake = (text: string) => ({ SO_SOID: 'XS1', U_SO_KHMC: text })

test('records that share a number are all shown', async () => {
  const { pull, numbers } = await openList(25, namesake)
  await pull()
  await pull()
  expect(numbers()).toEqual(upTo(25))
})

// Page 2 now has No.14 where No.13 was, under the same key. Only the changed rows around it tell
// `renew` that a row has left and that all seen pages must be read again.
test('a record whose number several share leaves alone, and the user keeps the place', async () => {
  const { orders, pull, numbers, changeIn } = await openList(25, namesake)
  await pull()
  await changeIn(12, () => orders.splice(12, 1))
  expect(numbers()).toEqual(upTo(21).filter((number) => number !== 13))
})

// The failed load leaves `shown` alone but sets `writesSeen` to -1, so the pull first rereads page
// 1 and then asks for page 2.
test('after a failed pull-down the list goes on where it was', async () => {
  const { list, pull, numbers } = await openList(25)
  vi.spyOn(network, 'send').mockRejectedValueOnce(new Error('offline'))
  await list.pullDown()
  await pull()
  expect([numbers(), lastSentTo('SO_SO_RUN').PAGEINDEX]).toEqual([upTo(20), '2'])
})

// Unlike a failed first page, a failed next one leaves `writesSeen` as it is, so page 3 is asked
// for without rereading pages 1 and 2.
test('a pull that gets no answer is all that has to be asked again', async () => {
  const { pull, numbers } = await openList(35)
  await pull()
  vi.spyOn(network, 'send').mockRejectedValueOnce(new Error('offline'))
  await pull()
  const asked = sentTo('SO_SO_RUN').length
  await pull()
  expect([numbers(), sentTo('SO_SO_RUN').slice(asked)]).toMatchObject([upTo(30), [{ PAGEINDEX: '3' }]])
})

test('the next page belongs to the conditions of the first, whatever has been typed since', async () => {
  logIn()
  answer('SO_XQWH_RUN', ({ PAGEINDEX }) => answered(...upTo(10).map((place) => ({ U_XQWH_ID: `${PAGEINDEX}-${place}` }))))
  const list = childOf(await visit('html/SO/SO_XQWH/xqwhlist'))
  await list.type('XQXX', '翠湖')
  await list.pullUp()
  expect(lastSentTo('SO_XQWH_RUN')).toMatchObject({ PAGEINDEX: '2', XQXX: '' })
})

// The second load has counted `current` up, so the first finds its own number outdated when its
// reply comes.
test('a reply that a later load has overtaken is dropped', async () => {
  const { list, numbers } = await openList(5)
  const first = late(answered({ SO_SOID: 'No.98;' }))
  answer('SO_SO_RUN', first)
  await list.pullDown()
  answer('SO_SO_RUN', answered({ SO_SOID: 'No.99;' }))
  await list.pullDown()
  await first.arrive()
  expect(numbers()).toEqual([99])
})

test('one gesture asks once, and only on its way down', async () => {
  const { list } = await openList(5)
  const area = list.find('.pull-area')
  for (let tick = 0; tick < 25; tick++) {
    area.dispatchEvent(new WheelEvent('wheel', { deltaY: 100 }))
    await settle()
  }
  expect(sentTo('SO_SO_RUN')).toHaveLength(2)

  const scrollTo = (scrollTop: number) => Object.assign(area, { scrollTop }).dispatchEvent(new Event('scroll'))
  scrollTo(300)
  await list.swipe('.pull-area', 0, 40)
  scrollTo(260)
  await list.swipe('.pull-area', -200, -40)
  expect(sentTo('SO_SO_RUN')).toHaveLength(2)
})

// A drag of 60 is too short to reload. One that starts sideways doesn't count, even if it then
// goes down far enough.
test.each([
  [0, 150, 2],
  [0, 60, 1],
  [-40, 150, 1],
])('a mouse that first goes %i pixels to the side and then %i down makes %i requests', async (right, down, requests) => {
  const { list } = await openList(5)
  const mouse = (type: string, clientX: number, clientY: number) =>
    list.find('.card').dispatchEvent(new PointerEvent(type, { pointerType: 'mouse', buttons: 1, bubbles: true, clientX, clientY }))
  mouse('pointerdown', 0, 0)
  mouse('pointermove', right, 0)
  mouse('pointermove', right, down)
  mouse('pointerup', right, down)
  await settle()
  expect(sentTo('SO_SO_RUN')).toHaveLength(requests)
})

/** Opens a record and goes back while it is being deleted. */
async function leaveWhileDeleting() {
  const { orders, list, numbers } = await openList(5)
  await list.tapOn('.card')
  const view = await top()
  const reply = late(answered())
  answer('SO_SO_DEL', reply)
  // Not awaited: its reply is held back until the test lets it arrive.
  void ask('SO_SO_DEL')
  await view.back()
  orders.shift()
  return { reply, numbers }
}

test('a change that is answered only when the user is back in the list shows there', async () => {
  const { reply, numbers } = await leaveWhileDeleting()
  await reply.arrive()
  expect([numbers(), sentTo('SO_SO_RUN').length]).toEqual([[2, 3, 4, 5], 2])
})

test('what is chosen in a picker outlasts the answer to a page that was left before', async () => {
  const { reply } = await leaveWhileDeleting()
  const picker = await visit('html/pub/selUSERS')
  await picker.tick(1)
  await reply.arrive()
  expect(picker.element.querySelectorAll(':checked')).toHaveLength(1)
})

// The list has a row, so `refresh1` loads it as "seen", which is quiet about the end: the list
// turns empty without a toast over the other page.
test('a covered list keeps its end to itself', async () => {
  const { orders, list } = await openList(1)
  await visit('html/sys/about')
  orders.pop()
  list.window.fire('refresh1')
  await settle()
  expect([list.text.includes('暂无数据'), toasts()]).toEqual([true, []])
})

test('the last row leaves without a word about more', async () => {
  const { orders, list, changeIn } = await openList(1)
  await changeIn(0, () => (orders.pop(), toasts()))
  expect([list.text.includes('暂无数据'), toasts()]).toEqual([true, []])
})

// Place 16 lies on page 2, at index 6. Its neighbours are unchanged, so `renew` exchanges that one
// row and asks for no other page.
test('an edited record changes in its place, however far down', async () => {
  const { orders, list, pull, numbers, changeIn } = await openList(25)
  await pull()
  await pull()
  await changeIn(16, () => (orders[16].U_SO_KHMC = 'new'))
  expect([numbers(), list.text.includes('new'), lastSentTo('SO_SO_RUN').PAGEINDEX]).toEqual([upTo(25), true, '2'])
})

test('an edited record also changes when the user has scrolled on before the reply', async () => {
  const { orders, list, pull, changeIn } = await openList(35)
  await pull()
  const reply = late(answered(...orders.slice(10, 20).map((order) => ({ ...order, U_SO_KHMC: 'new' }))))
  await changeIn(16, () => answer('SO_SO_RUN', ({ PAGEINDEX }) => (PAGEINDEX === '2' ? reply : answered(...orders.slice(0, 10)))))
  // `renew` is still waiting for page 2, so `loading` makes this pull do nothing. Another load
  // would count `current` up and the awaited reply would be dropped.
  await pull()
  await reply.arrive()
  expect(list.text).toContain('new')
})

// On the reread page 2, No.20 stands where No.17 was opened, so `renew` loads both pages again: 1,
// 2 and 6 to 23. The pull then adds 24 to 33.
test('rows that leave above the one that was opened are gone too, and none behind them is skipped', async () => {
  const { orders, pull, numbers, changeIn } = await openList(35)
  await pull()
  await changeIn(16, () => orders.splice(2, 3))
  await pull()
  expect(numbers()).toEqual([1, 2, ...upTo(33).slice(5)])
})

test('a server that is busy when the user comes back costs no rows', async () => {
  const { orders, pull, numbers, changeIn } = await openList(25)
  await pull()
  let busy = true
  await changeIn(0, () =>
    answer('SO_SO_RUN', ({ PAGEINDEX }) => {
      // Refuses just the first request. `load('seen')` asks a refused page a second time before it
      // touches the rows.
      if (busy) return ((busy = false), refused('系统繁忙'))
      return answered(...orders.slice((PAGEINDEX - 1) * 10, PAGEINDEX * 10))
    }),
  )
  expect(numbers()).toEqual(upTo(20))
})
