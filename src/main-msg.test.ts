import { expect, test } from 'vitest'
import { answer, answered, logIn, refused, sentTo, settle, top, visit, windowOf, Visit } from './testing/client'

const types = answered(
  { MSGLX_LXID: '1020', MSGLX_LXMC: '公告消息', MSGLX_URL: 'html/msg/msggg', MSGLX_ICO: '' },
  { MSGLX_LXID: '9998', MSGLX_LXMC: '系统消息', MSGLX_URL: 'html/msg/msgsys', MSGLX_ICO: '' },
)

async function messages(...counts: { msgType: string; msgCount: unknown }[]) {
  logIn()
  answer('SYS_GETMSGLX', types)
  answer('SYS_GETUNREADPUSHMSGTYPELIST', answered(...counts))
  const main = await visit('main')
  const badges = () => {
    const tab = new Visit(windowOf('main-msg')!)
    return [...tab.element.querySelectorAll('.badge')].map((badge) => badge.textContent)
  }
  return { main, badges, total: () => main.element.querySelector('#badgemsg')?.textContent }
}

test('the first count of each shown type makes its badge and adds to the total', async () => {
  const { badges, total } = await messages(
    { msgType: '9998', msgCount: '2' },
    { msgType: '9998', msgCount: 7 },
    { msgType: '1234', msgCount: 9 },
    { msgType: '1020', msgCount: 3 },
  )
  expect(badges()).toEqual(['3', '2'])
  expect(total()).toBe('5')
})

test('only the end of the data clears the counts; another refusal changes nothing', async () => {
  const { badges, total } = await messages({ msgType: '1020', msgCount: 3 })
  const recount = async (text: string) => {
    answer('SYS_GETUNREADPUSHMSGTYPELIST', refused(text))
    windowOf('main-msg')!.call('GetUnReadPushMsgTypeList')
    await settle()
  }
  await recount('服务器忙')
  expect([badges(), total()]).toEqual([['3'], '3'])
  await recount('没有更多数据！')
  expect([badges(), total()]).toEqual([[], undefined])
})

test('a tap opens the list of the type and marks its messages read', async () => {
  logIn()
  const tab = await visit('main-msg')
  const before = tab.element.querySelectorAll('.badge').length
  await tab.tap('公告消息')
  expect((await top()).window).toMatchObject({ path: 'html/msg/msggg', id: '1020' })
  expect(sentTo('SYS_UPDATEPUSHMSGREADFLAG')).toEqual([{ MSGLX: '1020' }])
  expect(tab.element.querySelectorAll('.badge').length).toBe(before - 1)
})

test('an icon that cannot be loaded is replaced once, and not for ever', async () => {
  logIn()
  const icon = (await visit('main-msg')).find('img') as HTMLImageElement
  icon.dispatchEvent(new Event('error'))
  expect(icon.src).toContain('/img/main/msg.png')
  icon.src = 'missing.png'
  icon.dispatchEvent(new Event('error'))
  expect(icon.src).toContain('missing.png')
})
