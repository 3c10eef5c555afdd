import { afterEach, expect, test, vi } from 'vitest'
import { createApp, h, nextTick } from 'vue'
import WhenNear from './WhenNear.vue'

afterEach(() => void vi.unstubAllGlobals())

test('content is drawn though its coming near is reported together with its being far', async () => {
  let report: (changes: object[]) => void
  vi.stubGlobal('IntersectionObserver', function (hear: typeof report) {
    report = hear
    return { observe() {}, disconnect() {} }
  })
  const host = document.createElement('div')
  createApp(() => h(WhenNear, { height: 10 }, () => 'line')).mount(host)
  expect(host.textContent).toBe('')
  report!([{ isIntersecting: false }, { isIntersecting: true }])
  await nextTick()
  expect(host.textContent).toBe('line')
})
