import { afterEach, expect, test, vi } from 'vitest'
import { shownDialogs } from '@/platform/dialogs'
import { dismiss, logIn, settle, toasts } from '@/testing/client'
import { callNumber, copyAddress } from './call'

afterEach(() => void vi.unstubAllGlobals())

test.each([
  [true, '客户地址复制成功'],
  [false, '复制失败！'],
])('without https the old command decides whether an address is copied: %s', async (copied, told) => {
  vi.stubGlobal('navigator', {})
  document.execCommand = () => copied
  await copyAddress('苏州市')
  expect(toasts()).toEqual([told])
})

test.each([
  ['13800000001/13900000002，021-64380481、13800000001', ['13800000001', '13900000002', '021-64380481']],
  [13800000001, ['拨打']],
  ['无', undefined],
  [null, undefined],
])('of several numbers one is chosen, and nothing is dialled unasked: %s', async (text, offered) => {
  logIn()
  void callNumber(text)
  await settle()
  expect(shownDialogs.dialogs[0]?.buttons).toEqual(offered)
  if (offered) await dismiss()
})
