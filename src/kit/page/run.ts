import { ref } from 'vue'

/** An action that runs once, however often it is tapped, until it has settled. */
export function useAction<Args extends unknown[]>(action: (...args: Args) => unknown) {
  const busy = ref(false)
  async function run(...args: Args) {
    if (busy.value) return
    busy.value = true
    try {
      await action(...args)
    } finally {
      busy.value = false
    }
  }
  return { busy, run }
}
