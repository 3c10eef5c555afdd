/*
 * Tests the pages that lean on the device: the signature pad and the barcode scanner, along with
 * the versions of the decoding packages. Pages are driven through the testing client, which also
 * shows the requests sent, while the device helpers sign, scan and tell whether the camera runs.
 */
import { readFileSync } from 'node:fs'
import { beforeEach, expect, test } from 'vitest'
import { answer, answered, logIn, pickFrom, refused, sentTo, toasts, visit } from '@/testing/client'
import { isScanning, scan, sign, signature } from '@/testing/devices'

beforeEach(() => void logIn())

test('only a written signature is sent, and a refusal keeps it', async () => {
  answer('CC_DZQM_VIEW', refused('不允许签名'))
  const pad = await visit('html/pub/DZQM', { ID: 'HZ1', KHID: 'K1', WFID: '', WFINST: '', WPID: '' })
  await sign()
  // Wiping the pad must undo the signature just made, so done has nothing to send and the preview
  // is locked.
  await pad.tap('重写')
  await pad.tap('完成')
  expect(pad.text).toContain('已清空签名')
  expect(pad.button('预览')).toHaveProperty('disabled', true)
  expect(sentTo('CC_DZQM_VIEW')).toEqual([])

  await sign()
  await pad.tap('完成')
  expect(sentTo('CC_DZQM_VIEW')[0].CON).toBe(JSON.stringify([{ ID: 'HZ1', KHID: 'K1', WFID: '', WFINST: '0', WPID: '', QM: signature }]))
  // The refusal leaves the window open with the signature in it, so the next tap on done can send
  // it without signing again.
  expect([toasts(), pad.window.closed]).toEqual([['不允许签名'], false])
  expect(pad.text).toContain('这是你的签名:')
  answer('CC_DZQM_VIEW', answered())
  await pad.tap('完成')
  expect([toasts(), pad.window.closed]).toEqual([['签名成功！'], true])
})

test('the scanner answers a code without line feeds, a cancel as such, and back not at all', async () => {
  expect(await pickFrom('html/pub/SCAN', { OBJ: 'PO' }, () => scan('CG26\n0001\n'))).toEqual({ type: 'BARCODE', ID: 'CG260001', OBJ: 'PO' })
  expect(await pickFrom('html/pub/SCAN1', {}, (page) => page.tap('取　消'))).toEqual({ type: 'BARCODEQX' })
  // Back gives undefined, so an opener can tell it from the explicit cancel.
  expect(await pickFrom('html/pub/SCAN', {}, (page) => page.window.back())).toBeUndefined()
})

test('the decoder is of the version that its library wants', () => {
  const { packages } = JSON.parse(readFileSync('package-lock.json', 'utf8'))
  // Both versions come from the lock file, so the test fails when one package moves without the
  // other.
  const wanted = packages['node_modules/barcode-detector'].dependencies['zxing-wasm']
  expect(packages['node_modules/zxing-wasm'].version).toBe(wanted)
})

test('the camera rests while the scanner is paused or covered', async () => {
  const scanner = await visit('html/pub/SCAN')
  await scanner.tap('暂　停')
  expect(isScanning()).toBe(false)
  await scanner.tap('开　始')
  expect(isScanning()).toBe(true)
  await visit('html/sys/about')
  expect(isScanning()).toBe(false)
})
