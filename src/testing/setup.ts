import { Storage } from 'happy-dom'
import { vi } from 'vitest'

// happy-dom has no layout, pictures or canvas; tests that need them bring their own.
vi.stubGlobal('scrollTo', () => {})
// Tests of the server's transport run without a document.
if (globalThis.document) {
  // From Node 25 on there is a global of this name already, which the environment leaves in place.
  Object.defineProperty(globalThis, 'localStorage', { value: new Storage(), configurable: true, writable: true })
  // Editors fetch their stored photos ahead, and no file server runs here.
  globalThis.fetch = async () => new Response('', { status: 404 })
  Element.prototype.scrollTo ??= () => {}
  // The sanitiser reads names through this getter, which happy-dom leaves to its subclasses.
  Object.defineProperty(Node.prototype, 'nodeName', {
    get() {
      return this.tagName ?? { 3: '#text', 8: '#comment' }[this.nodeType as number] ?? ''
    },
  })
  Object.defineProperty(navigator, 'onLine', { value: true, writable: true })
}

/** Without a layout everything is near. */
vi.stubGlobal(
  'IntersectionObserver',
  class {
    constructor(private readonly report: (entries: { isIntersecting: boolean }[]) => void) {}
    observe() {
      this.report([{ isIntersecting: true }])
    }
    disconnect() {}
  },
)
