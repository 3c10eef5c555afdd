/*
 * Checks the log of the iOS printer page: creating and scanning write numbered lines, and a device
 * found by the scan is named there.
 */
import { expect, test, vi } from 'vitest'
import { logIn, visit } from '@/testing/client'
import { bluetoothSource, type Bluetooth } from '@/platform/bluetooth'

test('a scan logs the state and what it finds, and keeps nothing to connect to', async () => {
  const connect = vi.fn()
  const search: Bluetooth['search'] = async (found) => found({ name: 'P58', address: '00:1B', paired: false })
  bluetoothSource.current = { isOn: async () => true, search, connect } as unknown as Bluetooth
  logIn()
  const page = await visit('html/pub/SelPrinter_IOS')
  await page.tap('创建')
  await page.tap('扫描')
  await expect.poll(() => page.text).toMatch(/>>1\..*>>3\..*state= 5.*>>5\. 发现蓝牙外设 P58/)
  await page.tap('连接')
  // Although P58 was found, 连接 has no device to use and must not reach connect.
  expect(connect).not.toHaveBeenCalled()
})
