/** Two stores of texts on the device: the application's own, and the one that earlier versions wrote. */
export interface TextStore {
  getItem(key: string): string | null
  /** False when the device is full and keeps what it had. */
  setItem(key: string, value: string): boolean
  removeItem(key: string): void
}

const storeOf = (prefix: string): TextStore => ({
  getItem: (key) => localStorage.getItem(prefix + key),
  setItem(key, value) {
    try {
      localStorage.setItem(prefix + key, value)
      return true
    } catch {
      return false
    }
  },
  removeItem: (key) => localStorage.removeItem(prefix + key),
})
export const appStore = storeOf('app:')
export const pageStore = storeOf('')
