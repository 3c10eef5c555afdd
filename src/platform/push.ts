/** Push messages over a connection of the application's own. The page hears "receive" and "click". */
import { reactive } from 'vue'
import { noticesAllowed } from './device'

type PushEvent = 'receive' | 'click'
export type PushMessage = { payload?: unknown; aps?: { alert?: { title?: string; body?: string } } }
type Listener = (message: PushMessage) => void

const listeners: Record<PushEvent, Set<Listener>> = { receive: new Set(), click: new Set() }
let connection: EventSource | undefined

export const applicationBadge = reactive({ count: 0 })

function newClientId() {
  const bytes = crypto.getRandomValues(new Uint8Array(16))
  return [...bytes].map((byte) => byte.toString(16).padStart(2, '0')).join('')
}

export const push = {
  /** This device's id with the push service. */
  clientId: newClientId,

  /** Connects, and connects again by itself after a break, until `disconnect`. */
  connect(server: string, clientId: string) {
    push.disconnect()
    if (typeof EventSource === 'undefined' || !clientId) return
    connection = new EventSource(`${server}/TAVOWebServer/push?clientid=${encodeURIComponent(clientId)}`)
    connection.onmessage = ({ data }) => push.deliver('receive', { payload: data })
  },
  disconnect() {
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

  /** Shows a notice of the phone; a tap on it arrives as "click". */
  notify(title: string, body: string, message: PushMessage) {
    if (!noticesAllowed()) return
    new Notification(title, { body }).onclick = () => push.deliver('click', message)
  },
  setBadge(count: number) {
    applicationBadge.count = count
    void (navigator as any).setAppBadge?.(count)?.catch?.(() => {})
  },
}
