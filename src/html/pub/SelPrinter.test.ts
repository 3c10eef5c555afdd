/*
 * Tests the printer selection page with a fake Bluetooth source that notes its calls in events.
 * Each page starts a search on opening, and the fake search reports three devices and then stays
 * pending until endSearch is called. Tests replace single functions of the fake through open,
 * which must set the source before the page is visited.
 */
import { beforeEach, expect, test } from 'vitest'
import { store } from '@/logic/records'
import { bluetoothSource, type Bluetooth } from '@/platform/bluetooth'
import { shownDialogs } from '@/platform/dialogs'
import { choose, logIn, settle, toasts, visit } from '@/testing/client'

let events: string[]
let endSearch: () => void
const usual: Bluetooth = {
  isOn: async () => true,
  turnOn: async () => events.push('on'),
  // The devices are reported at once, but the promise stays open, so the page remains in its
  // searching state until a test calls endSearch.
  async search(found) {
    events.push('search')
    found({ name: 'GP-M322', address: 'A1', paired: true })
    found({ name: 'XP-P323B', address: 'B2', paired: false })
    found({ name: '', address: 'C3', paired: false })
    await new Promise<void>((resolve) => (endSearch = resolve))
  },
  pair: async () => true,
  async connect(address) {
    events.push(`connect ${address}`)
    return { write: async () => {}, close: async () => events.push('close') }
  },
}
/**
 * The given functions override the usual ones, so a test states only what differs.
 */
async function open(different: Partial<Bluetooth> = {}) {
  bluetoothSource.current = { ...usual, ...different }
  const page = await visit('html/pub/SelPrinter')
  // A function, so that each call looks up the button as it is at that moment.
  const button = () => page.find('#BluetoothBtn') as HTMLButtonElement
  return { page, button }
}
beforeEach(() => {
  events = []
  logIn()
})

test('a paired printer is remembered, tried and the page closes', async () => {
  const { page, button } = await open()
  expect(button().textContent).toContain('正在搜索蓝牙设备...')
  // Two unpaired devices were found, but the one without a name is not listed.
  expect(page.find('#unpairedList').children).toHaveLength(1)
  await page.tap('GP-M322')
  expect(store.getItem('tavobleid')).toBe('A1')
  // The connection is opened only as a trial and closed again, with no second search.
  expect(events).toEqual(['search', 'connect A1', 'close'])
  expect(page.window.closed).toBe(true)
})

test('another device is paired first; a refusal leaves the page ready for a new search', async () => {
  const refusing = await open({ pair: async () => false })
  await refusing.page.tap('XP-P323B')
  expect(toasts()).toEqual(['配对失败'])
  // The address is stored only after pairing succeeds.
  expect(store.getItem('tavobleid')).toBeUndefined()
  await refusing.page.tap('重新搜索设备')
  // No connect stands between the searches: a refused pairing ends the attempt.
  expect(events).toEqual(['search', 'search'])
  // Closes the first page, so the second half works with one page only.
  refusing.page.window.close()

  const { page } = await open()
  await page.tap('XP-P323B')
  expect(store.getItem('tavobleid')).toBe('B2')
  expect(page.window.closed).toBe(true)
})

test('devices of a search that has ended are no longer paired', async () => {
  const { page, button } = await open()
  // Settles the pending search; the page needs a moment to take note before the tap.
  endSearch()
  await settle()
  await page.tap('XP-P323B')
  expect(toasts()).toEqual(['配对失败请重新搜索设备'])
  expect(button().disabled).toBe(false)
})

test('a printer that does not answer leaves the page usable', async () => {
  // The rejection stands for a printer that is switched off; unlike a refused pairing it comes
  // after the device was accepted.
  const { page, button } = await open({ connect: () => Promise.reject(new Error('off')) })
  await page.tap('GP-M322')
  expect(toasts()).toEqual(['打印机连接失败，请确认打印机已开启！'])
  expect(page.window.closed).toBe(false)
  expect(button().disabled).toBe(false)
})

test('Bluetooth that is off is switched on after a question, and a phone without any is told', async () => {
  const off = await open({ isOn: async () => false })
  expect(shownDialogs.dialogs[0].text).toBe('蓝牙处于关闭状态，是否打开？')
  await choose('确定')
  // Agreeing calls turnOn, and no search has been noted by this point.
  expect(events).toEqual(['on'])
  off.page.window.close()

  // Here the search itself fails, and its message must appear on the page rather than in a toast.
  const { page } = await open({ search: () => Promise.reject(new Error('当前环境不支持蓝牙打印机')) })
  expect(page.text).toContain('当前环境不支持蓝牙打印机')
})
