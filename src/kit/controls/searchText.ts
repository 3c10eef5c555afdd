import { customRef } from 'vue'

/**
 * What is typed above a list that shows what it finds. The list follows a moment later: a tap on a row also ends the word
 * that is being composed, and must meet the row that was under the finger.
 */
export const searchText = () =>
  customRef<string>((track, trigger) => {
    let text = ''
    return {
      get() {
        track()
        return text
      },
      set(typed) {
        text = typed
        setTimeout(trigger)
      },
    }
  })
