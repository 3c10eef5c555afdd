import { expect, test } from 'vitest'
import { answer, answered, childOf, logIn, refused, sentTo, settle, toasts, visit } from '@/testing/client'
import type { Row } from '@/logic/values'

/** A server with orders numbered from 1, in pages of 10. */
async function openList(count: number) {
  logIn()
  const orders = Array.from({ length: count }, (_, index): Row => ({ SO_SOID: `No.${index + 1};`, SOZT: 'I', U_SO_KHMC: 'old' }))
  answer('SO_SO_RUN', ({ PAGEINDEX }) => {
    const page = orders.slice((PAGEINDEX - 1) * 10, PAGEINDEX * 10)
    return page.length ? answered(...page) : refused('没有更多数据！')
  })
  const list = childOf(await visit('html/SO/SO_SO/solist'))
  const pull = async () => {
    const area = list.find('.pull-area')
    for (const deltaY of [0, 100]) area.dispatchEvent(new WheelEvent('wheel', { deltaY }))
    await settle()
  }
  const numbers = () => [...list.text.matchAll(/No\.(\d+);/g)].map(([, number]) => Number(number))
  return { orders, list, pull, numbers }
}
const upTo = (last: number) => Array.from({ length: last }, (_, index) => index + 1)

test('rows that leave make no later record disappear', async () => {
  const { orders, list, pull, numbers } = await openList(25)
  orders.splice(2, 1)
  list.window.fire('refreshrecord', { REFRESHTYPE: 'DELETE', SOID: 'No.3;' })
  await settle()
  await pull()
  await pull()
  await pull()
  expect(numbers()).toEqual(upTo(25).filter((number) => number !== 3))
})

test('the last row leaves without a word about more', async () => {
  const { list } = await openList(1)
  list.window.fire('refreshrecord', { REFRESHTYPE: 'DELETE', SOID: 'No.1;' })
  await settle()
  expect([list.text.includes('暂无数据'), toasts()]).toEqual([true, []])
})

test('an edited record changes in its place, however far down', async () => {
  const { orders, list, pull, numbers } = await openList(25)
  await pull()
  await pull()
  orders[16].U_SO_KHMC = 'new'
  list.window.fire('refreshrecord', { REFRESHTYPE: 'EDIT', SOID: 'No.17;' })
  await settle()
  expect([numbers(), list.text.includes('new'), sentTo('SO_SO_RUN').at(-1)!.PAGEINDEX]).toEqual([upTo(25), true, '2'])
})
