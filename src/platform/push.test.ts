/*
 * Drives `push` through a fake EventSource, whose events the test fires by hand, and through fake
 * timers.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { push } from './push'

class Connection {
  /**
   * `push` compares `readyState` with this constant to decide whether it must reconnect itself.
   */
  static CLOSED = 2
  static all: Connection[] = []
  readyState = 0
  onopen = () => {}
  onerror = () => {}
  onmessage = (_event: { data: string }) => {}
  constructor(readonly url: string) {
    Connection.all.push(this)
  }
  close() {
    this.readyState = Connection.CLOSED
  }
  break(readyState: number) {
    this.readyState = readyState
    this.onerror()
  }
}
const last = () => Connection.all.at(-1)!

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('the connection outlives breaks and refusals; a break ends with a look at what was missed', () => {
  vi.useFakeTimers()
  vi.stubGlobal('EventSource', Connection)
  const heard: unknown[] = []
  const stop = push.on('receive', ({ payload }) => heard.push(payload))
  push.connect('http://erp:7500', 'a&b')
  expect(last().url).toBe('http://erp:7500/TAVOWebServer/push?clientid=a%26b')
  last().onopen()
  last().onmessage({ data: 'news' })
  // State 0 means that the browser is reconnecting, so the same source opens again and no timer
  // starts.
  last().break(0)
  last().onopen()
  expect(heard).toEqual(['news', undefined])

  // Now a second source follows after 10000 ms; `broken` outlives the first, so its opening
  // delivers the third, empty message.
  last().break(Connection.CLOSED)
  vi.advanceTimersByTime(10000)
  last().onopen()
  expect([Connection.all.length, heard.length]).toEqual([2, 3])
  // `disconnect` must clear the pending retry, or a third connection would appear.
  last().break(Connection.CLOSED)
  push.disconnect()
  vi.advanceTimersByTime(60000)
  expect(Connection.all).toHaveLength(2)
  stop()
})
