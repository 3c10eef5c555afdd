/** Two stores of texts on the device: the application's own, and the one that earlier versions wrote. */
export interface TextStore {
  getItem(key: string): string | null
  setItem(key: string, value: string): void
  removeItem(key: string): void
}

const own = 'app:'
export const appStore: TextStore = {
  getItem: (key) => localStorage.getItem(own + key),
  setItem: (key, value) => localStorage.setItem(own + key, value),
  removeItem: (key) => localStorage.removeItem(own + key),
}
export const pageStore: TextStore = {
  getItem: (key) => localStorage.getItem(key),
  setItem: (key, value) => localStorage.setItem(key, value),
  removeItem: (key) => localStorage.removeItem(key),
}
