/** Two stores of texts on the device: the application's own, and the one that earlier versions wrote. */
export interface TextStore {
  getItem(key: string): string | null
  setItem(key: string, value: string): void
  removeItem(key: string): void
}

const storeOf = (prefix: string): TextStore => ({
  getItem: (key) => localStorage.getItem(prefix + key),
  setItem: (key, value) => localStorage.setItem(prefix + key, value),
  removeItem: (key) => localStorage.removeItem(prefix + key),
})
export const appStore = storeOf('app:')
export const pageStore = storeOf('')
