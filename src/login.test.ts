import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { shownDialogs } from '@/platform/dialogs'
import { goBack } from '@/platform/back'
import { readFile, writeFile } from '@/platform/files'
import { HttpFailure, network } from '@/platform/http'
import { noteChange } from '@/platform/inputs'
import { stack } from '@/platform/windows'
import { getCurUser, store } from '@/logic/records'
import { followOtherTabs } from '@/logic/session'
import { tavopub } from '@/logic/tavopub'
import { answer, answered, lastSent, logIn, sentTo, toasts, top, visit, type Visit } from './testing/client'

const opened = () => stack.map(({ path }) => path)
const onTop = () => opened().at(-1)
/** People act once the opening animation is over. */
const atRest = () => expect.poll(() => stack.every(({ settled }) => settled.value)).toBe(true)
async function fill(login: Visit, userId: string, password: string) {
  for (const [id, text] of Object.entries({ userid: userId, password })) {
    await login.typeInto(`#${id}`, text)
  }
  await login.tap('登录')
}

beforeEach(() => void logIn())

test.each([
  ['automatic login', { autologin: true }, 'main'],
  ['no automatic login', { autologin: false }, 'login'],
  ['no user', undefined, 'login'],
])('the start leads on: %s', async (_, user, path) => {
  if (user) store.setItem('tavocuruser', JSON.stringify([{ ...getCurUser(), ...user }]))
  else store.removeItem('tavocuruser')
  await visit('index')
  await top()
  expect(opened()).toEqual([path])
})

test('a new device asks for the server first, then logs in', async () => {
  localStorage.clear()
  const login = await visit('login')
  await fill(login, 'sales', 'demo')
  const settings = await top()
  expect(settings.window.path).toBe('serverset')
  await settings.type('address', 'http://')
  await settings.tap('保存')
  expect(toasts()).toEqual(['服务器IP或域名不允许为空!'])
  await settings.type('address', 'HTTP：//test')
  await atRest()
  await settings.tap('保存')
  expect([opened(), store.getItem('tavoapiip')]).toEqual([['login'], 'test'])

  const again = await top()
  expect((again.find('#userid') as HTMLInputElement).value).toBe('sales')
  // Phone keyboards put a blank behind a word that they complete.
  await fill(again, 'sales ', 'demo')
  await top()
  expect(sentTo('SYS_USERLOGIN')).toEqual([
    { USERID: 'SALES', CLIENTID: store.getItem('tavoclientid'), PASSWORD: btoa('SALES@&demo'), OSNAME: 'ANDROID' },
  ])
  expect(opened()).toEqual(['main'])
  expect(getCurUser()).toMatchObject({ userid: 'SALES', autologin: true, gestures: '', usertel: expect.stringMatching(/^1\d{10}$/) })
})

test.each([
  ['', '', undefined, '帐号不允许为空!'],
  ['sales', 'wrong', undefined, '登录失败:帐号或密码错误！'],
  ['sales', 'demo', answered({ USERID: 'SALES' }), '登录失败:获取用户登录标识失败！'],
  ['sales', 'demo', answered(), '登录失败:获取用户登录标识失败！'],
])('login as "%s" with "%s" fails', async (userId, password, reply, text) => {
  store.removeItem('tavocuruser')
  if (reply) answer('SYS_USERLOGIN', reply)
  await fill(await visit('login'), userId, password)
  expect([toasts(), opened(), store.getItem('tavocuruser')]).toEqual([[text], ['login'], undefined])
  expect(store.getItem('tavologinuserid') ?? '').toBe(userId)
})

test('on a full device the menu still shows, and what could not be stored is told', async () => {
  const device = localStorage
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => device.getItem(key),
    removeItem: (key: string) => device.removeItem(key),
    setItem() {
      throw new DOMException('', 'QuotaExceededError')
    },
  })
  onTestFinished(() => void vi.stubGlobal('localStorage', device))
  expect((await visit('main-home')).texts('[role=tab]')).toContain('销售管理')
  await fill(await visit('login'), 'manager', 'demo')
  expect([toasts(), opened()]).toEqual([['登录失败:无法保存到本机，请清理存储空间或允许浏览器保存数据后重试！'], ['main-home', 'login']])
  const settings = await visit('serverset')
  await settings.type('address', 'other')
  await settings.tap('保存')
  expect([toasts(), onTop()]).toEqual([['无法保存到本机，请清理存储空间或允许浏览器保存数据后重试！'], 'serverset'])
})

test.each([
  ['the same user goes on where the session ended', 'sales', ['main', 'html/pub/selBM']],
  ['another user starts anew', 'manager', ['main']],
])('%s', async (_, userId, windows) => {
  await visit('main')
  await visit('html/pub/selBM')
  await atRest()
  await fill(await visit('login'), userId, 'demo')
  await top()
  expect(opened()).toEqual(windows)
})

test('a session that had ended before the start gets a new main window, since the old one could load nothing', async () => {
  const { window: old } = await visit('main')
  await atRest()
  await fill(await visit('login'), 'sales', 'demo')
  await top()
  expect([opened(), old.closed]).toEqual([['main'], true])
})

test('logging out ends the session in the old user’s name and closes every page', async () => {
  const app = logIn()
  await visit('main')
  await visit('html/pub/selBM')
  const { userid, usertokenid } = getCurUser()
  tavopub.userlogout()
  expect(['tavocuruser', 'tavomenu_SALES'].map((key) => store.getItem(key))).toEqual([undefined, undefined])
  await top()
  expect(lastSent()).toMatchObject({ operation: 'SYS_USERLOGOUT', members: { USERID: userid, CLIENTID: 'device', TOKENID: usertokenid } })
  expect([opened(), app.sessions.size, toasts()]).toEqual([['login'], 0, []])
})

test('the login page stays on back; its menu leads to the server address', async () => {
  const login = await visit('login')
  await goBack()
  expect([opened(), toasts()]).toEqual([['login'], ['再按一次退出应用']])
  login.find('[aria-label=更多]').click()
  shownDialogs.dialogs[0].choose(0)
  expect((await top()).window.path).toBe('serverset')
})

test('a new server address ends the session: the old server is told, be it there or not, and the new one hears nothing', async () => {
  const settings = await visit('serverset')
  await settings.type('address', 'other')
  const send = vi.spyOn(network, 'send').mockRejectedValue(new HttpFailure('error', '无法连接服务器'))
  onTestFinished(() => send.mockRestore())
  await settings.tap('保存')
  const told = send.mock.calls.map(([{ url, body }]) => [new URL(url).host, body.get('APINAME')])
  expect([opened(), store.getItem('tavocuruser'), told, toasts()]).toEqual([['login'], undefined, [['test:7500', 'SYS_USERLOGOUT']], []])
})

test.each([
  ['a logout', () => tavopub.userlogout()],
  ['the login of another user', () => tavopub.userlogin('MANAGER', 'demo', true)],
])('%s leaves no photos and drawings for the next user', async (_, change) => {
  const path = writeFile('_downloads/1-contract.pdf', new Blob(['x']))
  await change()
  await top()
  expect(readFile(path)).toBeUndefined()
})

test('a tab starts anew when another one changes the user, whatever was typed, not when the same user logs in again', async () => {
  const asked: boolean[] = []
  vi.spyOn(location, 'reload').mockImplementation(() => void asked.push(!dispatchEvent(new Event('beforeunload', { cancelable: true }))))
  noteChange((await visit('html/pub/selBM')).window)
  const stored = (userid: string, usertokenid: string) => JSON.stringify([{ userid, usertokenid }])
  const another = (newValue: string | null) =>
    dispatchEvent(new StorageEvent('storage', { key: 'app:tavocuruser', oldValue: stored('SALES', 'a'), newValue }))
  followOtherTabs()
  another(stored('SALES', 'b'))
  expect(asked).toEqual([])
  another(stored('MANAGER', 'c'))
  another(null)
  expect(asked).toEqual([false, false])
})
