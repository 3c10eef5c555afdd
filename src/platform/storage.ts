/** Two stores of texts on the device: the application's own, and the one that earlier versions wrote. */
export interface TextStore {
  getItem(key: string): string | null
  /** False when the device is full, or the browser lets nothing be stored; then the store keeps what it had. */
  setItem(key: string, value: string): boolean
  removeItem(key: string): void
}

/** Where the browser blocks storage, even naming it throws. */
function attempt<T>(use: () => T, otherwise: T) {
  try {
    return use()
  } catch {
    return otherwise
  }
}
const storeOf = (prefix: string): TextStore => ({
  getItem: (key) => attempt(() => localStorage.getItem(prefix + key), null),
  setItem: (key, value) => attempt(() => (localStorage.setItem(prefix + key, value), true), false),
  removeItem: (key) => attempt(() => localStorage.removeItem(prefix + key), undefined),
})
export const appStore = storeOf('app:')
export const pageStore = storeOf('')
