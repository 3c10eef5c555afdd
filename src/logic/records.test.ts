/*
 * Exercises what the device keeps between starts: the two-layered store, the server address, the
 * current-app record and the user. Each test begins with empty storage, writes the keys that a
 * start or a login would have left, and reads them back through `store`, `getCurApp`, `tavosys` or
 * `tavopub`. Steps within a test build on one another, so their order matters.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { appStore, pageStore } from '@/platform/storage'
import { push } from '@/platform/push'
import * as device from '@/platform/device'
import { apiUrl, getCurApp, store, typedAddress } from './records'
import { tavopub } from './tavopub'
import { taskScopes, tavosys } from './tavosys'

beforeEach(() => localStorage.clear())

test('the store reads what earlier versions wrote until the key is written anew', () => {
  pageStore.setItem('key', 'old')
  // An empty value counts as missing, because `getItem` joins the two stores with `||`; so 'old'
  // shows through.
  appStore.setItem('key', '')
  expect(store.getItem('key')).toBe('old')
  store.setItem('key', 'new')
  expect([store.getItem('key'), pageStore.getItem('key')]).toEqual(['new', null])
  tavosys.localStorage().setItem('key', 'old')
  // Both stores must be cleared, or the older value would come back through the fallback in
  // `getItem`.
  store.removeItem('key')
  expect(store.getItem('key')).toBeUndefined()
})

test('a value that can not be stored leaves the one of an earlier version, and blocked storage counts as empty', () => {
  pageStore.setItem('key', 'old')
  // Registered before the stubs, so that a failing expectation cannot leave them in place for the
  // next `beforeEach`, whose `clear()` they lack.
  onTestFinished(() => void vi.unstubAllGlobals())
  // Taken before the stub replaces the global; otherwise the stub's reads would call themselves
  // without end.
  const device = localStorage
  const refuse = () => {
    throw new DOMException('', 'QuotaExceededError')
  }
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => device.getItem(key),
    removeItem: (key: string) => device.removeItem(key),
    setItem: refuse,
  })
  expect([store.setItem('key', 'new'), store.getItem('key')]).toEqual([false, 'old'])
  vi.stubGlobal('localStorage', { getItem: refuse, removeItem: refuse, setItem: refuse })
  store.removeItem('key')
  expect([store.setItem('key', 'new'), getCurApp().apiip]).toEqual([false, ''])
})

test.each([
  ['erp.example.com', 'http://erp.example.com:7500'],
  ['10.0.0.8:8080', 'http://10.0.0.8:8080'],
  ['10.0.0.8/', 'http://10.0.0.8:7500'],
  ['https://erp.example.com', 'https://erp.example.com:7500'],
  ['HTTPS://erp.example.com:443/', 'HTTPS://erp.example.com:443'],
])('the address %s leads to %s', (typed, url) => {
  expect(apiUrl(typed)).toBe(url)
})

test.each(['http://localhost:7500', 'http://erp.example.com', 'https://erp.example.com', 'https://erp.example.com:8443'])(
  'a client that came from %s is offered that server',
  (origin) => expect(new URL(apiUrl(typedAddress(new URL(origin)))).origin).toBe(origin),
)

test('the current-app record is built from the typed address, and anew after that has changed', () => {
  expect(getCurApp()).toEqual({ apiip: '', apiurl: '', clientid: '' })
  store.setItem('tavoapiip', 'erp')
  const { clientid } = getCurApp()
  expect(clientid).not.toBe('')
  expect(JSON.parse(store.getItem('tavocurapp')!)).toEqual([{ apiip: 'erp', apiurl: 'http://erp:7500', clientid }])
  store.setItem('tavoapiip', 'other:1')
  // A stored record with a client id wins over the typed address until it is cleared. The id
  // outlives that, since it also has a key of its own.
  expect(getCurApp().apiip).toBe('erp')
  tavosys.clearCurApp()
  expect(getCurApp()).toEqual({ apiip: 'other:1', apiurl: 'http://other:1', clientid })
  expect([tavosys.getServerRootURL(), tavosys.getServerFTPURL()]).toEqual(['http://other:1/', 'http://other:1/TAVOWebServer/WXFTP/'])
})

test('a device without a push id restarts once, then goes on without', () => {
  const restart = vi.spyOn(device, 'restart').mockReturnValue()
  const clientId = vi.spyOn(push, 'clientId').mockReturnValue('')
  store.setItem('tavoapiip', 'erp')
  // The first call sets the restart mark, the second finds it. A record without an id is built
  // anew each time, so a late id is still picked up.
  expect([getCurApp(), getCurApp()].map((app) => app.clientid)).toEqual(['', ''])
  expect(restart).toBeCalledTimes(1)
  clientId.mockReturnValue('late')
  expect([getCurApp().clientid, store.getItem('tavoclientid')]).toEqual(['late', 'late'])
})

test('a device without a user has an empty one; a new head image is stored with the user', () => {
  tavopub.refreshUserHeadImg('head/1.jpg')
  expect(tavosys.getCurUserReady()).toBe(false)
  expect(tavosys.getCurUser()).toMatchObject({ userid: '', usertel: '', autologin: false })
  store.setItem('tavocuruser', '[{"userid":"SALES","autologin":true}]')
  tavopub.refreshUserHeadImg('head/1.jpg')
  expect(tavosys.getCurUser()).toMatchObject({ userid: 'SALES', autologin: true, headimgurl: 'head/1.jpg' })
})

// Order follows the user's letters, the edition changes the wording, and X yields no scope here.
test.each([
  ['', 'W,A', ['W待我处理', 'A所有事务']],
  ['CARSYS', 'H,W,X', ['H我已审批', 'W待我审批']],
  ['', '', []],
])('edition "%s" with the scopes "%s" offers %j', (systype, wfswlx, offered) => {
  store.setItem('tavocuruser', JSON.stringify([{ systype, wfswlx }]))
  expect(taskScopes().map((scope) => scope.join(''))).toEqual(offered)
})
