import { afterEach, expect, test, vi } from 'vitest'
import { toasts } from '@/testing/client'
import { copyAddress } from './call'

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
