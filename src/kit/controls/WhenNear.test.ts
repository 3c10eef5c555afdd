import { afterEach, expect, test, vi } from 'vitest'
import { createApp, h, nextTick } from 'vue'
import WhenNear from './WhenNear.vue'

afterEach(() => void vi.unstubAllGlobals())

test('content is drawn though its coming near is reported together with its being far', async () => {
  let report: (changes: object[]) => void
  let area: unknown
  vi.stubGlobal('IntersectionObserver', function (hear: typeof report, { root }: IntersectionObserverInit) {
    report = hear
    area = root
    return { observe() {}, disconnect() {} }
  })
  const host = document.createElement('div')
  host.className = 'body'
  createApp(() => h(WhenNear, { height: 10 }, () => 'line')).mount(host)
  expect([host.textContent, area]).toEqual(['', host])
  report!([{ isIntersecting: false }, { isIntersecting: true }])
  await nextTick()
  expect(host.textContent).toBe('line')
})
