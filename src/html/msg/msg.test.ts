/*
 * Exercises the message lists: the first request, the page a message opens, and deletion by a long
 * press. Lists are opened inside their frames, and the press is imitated with pointer events and a
 * real wait. Some tests replace the server's answers, with a shared array standing for the stored
 * messages where paging and deletion have to agree.
 */
import { expect, test } from 'vitest'
import { answer, answered, childOf, choose, logIn, refused, sentTo, settle, toasts, top, visit, type Visit } from '@/testing/client'

async function open(name: string) {
  const frame = await visit(`html/msg/${name}`)
  return childOf(frame)
}
/**
 * Dispatched pointer events cause no click of their own, so the one that follows a release is sent
 * by hand. The 520 ms pass in real time between press and release.
 */
async function hold(list: Visit, selector: string) {
  const card = list.find(selector)
  card.dispatchEvent(new Event('pointerdown', { bubbles: true }))
  await new Promise((resolve) => setTimeout(resolve, 520))
  card.dispatchEvent(new Event('pointerup', { bubbles: true }))
  card.click()
  await settle()
}

test('messages load ten at a time, by type', async () => {
  logIn()
  await open('msgzd')
  // Opening sends exactly one request; its page index is a number while the page size is text.
  expect(sentTo('SYS_GETPUSHMSGPAGELIST')).toEqual([{ PAGEINDEX: 1, PAGESIZE: '10', LXID: '1030', XXNR: '', XXRQS: '', XXRQZ: '' }])
})

// The last two rows cover content that is empty or broken JSON: the page still opens, with an
// empty ZBXH.
test.each([
  ['msggg', '{"GGID":"G1","TITLE":"放假"}', 'html/oa/dzggview', { GGID: 'G1' }],
  ['msgzd', '{"KHID":"K1","KJDWID":"01"}', 'html/SO/SO_KHWH/khview-father', { KHID: 'K1', KJDWID: '01' }],
  ['msgxssk', '', 'html/SC/SC_XSSKZB/xsskzbview', { ZBXH: '' }],
  ['msgxssk', '{"ZBXH":', 'html/SC/SC_XSSKZB/xsskzbview', { ZBXH: '' }],
])('a tap in %s on a message about %j opens %s', async (name, content, path, extras) => {
  logIn()
  answer('SYS_GETPUSHMSGPAGELIST', answered({ PUSHMSG_ID: 'm1', PUSHMSG_TEXT: 'text', PUSHMSG_TRANSCNT: content }))
  const list = await open(name)
  await list.tapOn('#m1')
  expect((await top()).window).toMatchObject({ path, extras })
})

test('a long press deletes after asking, and the release opens nothing', async () => {
  const server = logIn()
  const list = await open('msgzd')
  const { id } = list.find('.message')
  await hold(list, '.message')
  // The click that ended the press must not have opened the message, so the list is still on top.
  expect((await top()).window.path).toBe('html/msg/msgzd')
  await choose('删除消息')
  // The attribute selector also works for ids that begin with a digit, which "#" would not accept.
  expect(list.element.querySelector(`[id="${id}"]`)).toBeNull()
  expect(server.find('PUSHED', 'PUSHMSG_ID', id)).toBeUndefined()
})

test('far down, the message that was held goes, not the one that was read last', async () => {
  logIn()
  const ids = Array.from({ length: 25 }, (_, place) => `m${place + 1}`)
  // Pages are cut from the array as it stands at the time: page 3 is slice(20, 30) and gives m21
  // to m25. After a deletion every later message moves up one place.
  answer('SYS_GETPUSHMSGPAGELIST', ({ PAGEINDEX }) =>
    answered(...ids.map((PUSHMSG_ID) => ({ PUSHMSG_ID, PUSHMSG_TEXT: 'text' })).slice((PAGEINDEX - 1) * 10, PAGEINDEX * 10)),
  )
  // splice takes the id out of the shared array and returns it, so the reply has one empty row for
  // the one deletion.
  answer('SYS_DELPUSHMSG', ({ MSGID }) => answered(...ids.splice(ids.indexOf(MSGID), 1).map(() => ({}))))
  const list = await open('msgzd')
  await list.pullUp()
  await list.pullUp()
  // Reading m13 first gives the list a remembered message other than m22, the one held next.
  await list.tapOn('#m13')
  await (await top()).back()
  await hold(list, '#m22')
  await choose('删除消息')
  // The remaining 24 ids must appear once each and in order, so a gap or a repeated row after the
  // deletion fails too.
  expect([...list.element.querySelectorAll('.message')].map(({ id }) => id)).toEqual(ids)
})

test('a refused delete says so and leaves the message and the place', async () => {
  logIn()
  const list = await open('msgzd')
  const { id } = list.find('.message')
  answer('SYS_DELPUSHMSG', refused('不允许删除'))
  await hold(list, '.message')
  await choose('删除消息')
  expect(toasts()).toEqual(['不允许删除'])
  // The count of 1 shows that the refusal caused no reload, which would have lost the place in the
  // list.
  expect([list.find('.message').id, sentTo('SYS_GETPUSHMSGPAGELIST').length]).toEqual([id, 1])
})
