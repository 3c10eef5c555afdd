/*
 * Checks the print preview of a service order and its two ways to a printer: bytes written over
 * Bluetooth, and a JSON argument handed to the printer service. Both start from preview, which
 * opens the page with the same order and a varying account. The fakes must be in place before 打印
 * is tapped, and the spies are restored after each test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { logIn, toasts, visit } from '@/testing/client'
import { bluetoothSource, printerService, type Bluetooth } from '@/platform/bluetooth'
import { shownDialogs } from '@/platform/dialogs'
import { store } from '@/logic/records'
import { printerKey } from '@/logic/tavoprinter'

afterEach(() => vi.restoreAllMocks())

const rule = '-'.repeat(46)
function preview(KJDWZH: string) {
  logIn()
  // Paths are JSON inside JSON. The four backslashes typed here are two in the inner JSON and one
  // in the path, SK\1.png. The entry with an empty path checks that it does no harm.
  const SKEWMPZ = JSON.stringify([{ SKEWMPZ_TPLJ: '{"retData":[{"url":"SK\\\\1.png"}]}' }, { SKEWMPZ_TPLJ: '' }])
  return visit('html/pub/BBDY', {
    KJDWJC: '暖通',
    RWDID: 'RW1',
    CJRQ: '2026/3/2 8:00:00',
    KJDWZH,
    SKEWMPZ,
    ServerFTPURL: 'http://files/',
  })
}

test('over Bluetooth the account is printed as a QR code; a printout that breaks off is told and disconnects', async () => {
  let sent = ''
  const close = vi.fn(async () => {})
  // Keeps the text before throwing, so the test can read what was sent up to the failure.
  const write = async (bytes: Uint8Array) => {
    sent += new TextDecoder('gbk').decode(bytes)
    throw new Error('out of reach')
  }
  bluetoothSource.current = { connect: async () => ({ write, close }) } as unknown as Bluetooth
  const page = await preview('6222')
  expect(page.text).toContain('收费金额：0 元')
  expect(page.find('.payment-codes img').getAttribute('src')).toBe('http://files/SK\\1.png')

  store.setItem(printerKey, '00:1B')
  await page.run('打印')
  // Printing goes on after the tap has returned, so the test waits until the connection is closed
  // and no dialog is waiting.
  await expect.poll(() => close.mock.calls.length && !shownDialogs.waiting.length).toBeTruthy()
  // Name and address were not passed and leave their captions empty; the date loses its time and
  // gains zeros, from 2026/3/2 to 2026-03-02.
  expect(sent).toContain('暖通维保服务单\n\n\x1ba\x00\x1bE\x00服务单号：RW1\n客户名称：\n客户地址：\n受理日期：2026-03-02\n')
  expect(sent).toContain(`收费金额：0元\n收款信息：\n\x1dZ\x02\x1bZ\x03L\x06\x04\x006222\n${rule}\n`)
  expect(toasts()).toEqual(['打印失败，请检查打印机后重试！'])
})

test.each([
  ['6222', 'enter|2dbarcode_6222|enter'],
  ['', 'enter|enter'],
])('the printer service gets the account "%s" as %s', async (account, members) => {
  // With an iPhone user agent the page prints through the printer service.
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('iPhone')
  const service = vi.fn(async (_action: string, _args: unknown[]) => {})
  printerService.current = { run: service, runSync() {} }
  await (await preview(account)).run('打印')
  // The first call's second argument is a list whose first entry is the JSON text. Its values are
  // joined in order, so an empty account must leave out the barcode and keep both enters.
  expect(Object.values(JSON.parse(service.mock.calls[0][1][0] as string)).join('|')).toContain(`收款信息：|${members}|${rule}`)
})
