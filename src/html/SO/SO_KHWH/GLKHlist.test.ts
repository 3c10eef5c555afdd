/*
 * Checks the list of related customers that opens for a given community. It loads one list per
 * tab, shows the number of cards on the tab, and follows the query panel and a pull to refresh.
 * The expected requests are compared as they were sent, so the order of keys in the JSON text
 * counts too.
 */
import { expect, test } from 'vitest'
import { answer, childOf, lastSentTo, logIn, refused, sentTo, toasts, visit } from '@/testing/client'

test('related customers start from the handed community, are counted on their tabs, and a refusal is told', async () => {
  logIn('SALES')
  const frame = await visit('html/SO/SO_KHWH/GLKHlist', { KHXQ: 'XQ01', KHXQMC: '翠湖天地' })
  await frame.tap('商机')
  // Both tabs load on opening, state 2 before state 3, since their counts are shown before either
  // is tapped.
  expect(sentTo('SO_GLKH_RUN').map(({ CON }) => CON)).toEqual(
    ['2', '3'].map((GDZT) => JSON.stringify([{ PAGEINDEX: '1', PAGESIZE: '10', GDZT, CYH: '', KHGS: '', KHXQ: 'XQ01' }])),
  )
  const cards = [...frame.element.querySelectorAll('.card')]
  expect(frame.text).toContain(`商机(${cards.length})`)
  expect(cards.filter((card) => !card.textContent!.includes('翠湖天地'))).toEqual([])

  await childOf(frame).tap('查询')
  // Clearing the community must send an empty KHXQ rather than fall back to the XQ01 that the page
  // was opened with.
  await frame.tapOn('[aria-label=清空小区]')
  await frame.tapOn('.panel .main')
  expect(lastSentTo('SO_GLKH_RUN')).toMatchObject({ GDZT: '3', KHXQ: '' })

  answer('SO_GLKH_RUN', refused('忙'))
  await childOf(frame).pullDown()
  expect(toasts()).toEqual(['忙'])
})
