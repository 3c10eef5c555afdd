/** Push messages over a connection of the application's own. The page hears "receive" and "click". */
import { noticesAllowed } from './device'

type PushEvent = 'receive' | 'click'
/** `aps` marks a notice of Apple's system. */
export type PushMessage = { payload?: unknown; aps?: { alert?: { title?: string; body?: string } } }
type Listener = (message: PushMessage) => void

const listeners: Record<PushEvent, Set<Listener>> = { receive: new Set(), click: new Set() }
const retryAfter = 10000
let connection: EventSource | undefined
let retry: ReturnType<typeof setTimeout> | undefined
let broken = false

function newClientId() {
  const bytes = crypto.getRandomValues(new Uint8Array(16))
  return [...bytes].map((byte) => byte.toString(16).padStart(2, '0')).join('')
}

export const push = {
  /** This device's id with the push service. */
  clientId: newClientId,

  /**
   * Connects, and connects again by itself after a break, until `disconnect`. While the application is in the
   * background a message that has a title becomes a notice of the phone.
   */
  connect(server: string, clientId: string, titleOf: (payload: string) => string | undefined = () => undefined) {
    push.disconnect()
    if (typeof EventSource === 'undefined' || !clientId) return
    const source = new EventSource(`${server}/TAVOWebServer/push?clientid=${encodeURIComponent(clientId)}`)
    source.onmessage = ({ data }) => {
      const title = document.hidden && titleOf(data)
      if (!title || !push.notify(title, '', { payload: data })) push.deliver('receive', { payload: data })
    }
    source.onopen = () => {
      // What came during the break is known to the server's counts only.
      if (broken) push.deliver('receive', {})
      broken = false
    }
    source.onerror = () => {
      broken = true
      // The browser tries again by itself, except after an answer that is no stream.
      if (source.readyState === EventSource.CLOSED) retry = setTimeout(() => push.connect(server, clientId, titleOf), retryAfter)
    }
    connection = source
  },
  disconnect() {
    clearTimeout(retry)
    connection?.close()
    connection = undefined
  },

  on(event: PushEvent, listener: Listener) {
    listeners[event].add(listener)
    return () => void listeners[event].delete(listener)
  },
  deliver(event: PushEvent, message: PushMessage) {
    listeners[event].forEach((listener) => listener(message))
  },

  /** Shows a notice of the phone, if it may; a tap on it arrives as "click". */
  notify(title: string, body: string, message: PushMessage) {
    if (!noticesAllowed()) return false
    try {
      new Notification(title, { body }).onclick = () => {
        window.focus()
        push.deliver('click', message)
      }
      return true
    } catch {
      // Browsers on Android have no notices of pages; the counts tell of the message.
      return false
    }
  },
  setBadge(count: number) {
    void (navigator as any).setAppBadge?.(count)?.catch?.(() => {})
  },
}
