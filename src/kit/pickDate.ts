/** The date picker: one for the whole application, loaded when first used. */
import { shallowRef } from 'vue'
import { addLayer } from '@/platform/windows'

export interface DateQuestion {
  kind: 'date' | 'datetime' | 'month'
  value: string
  title: string
  answer: (text?: string) => void
}
export const dateQuestion = shallowRef<DateQuestion>()

/** The chosen text ("yyyy-MM-dd"; a month is "yyyy-MM"), or undefined when the picker is left. */
export function pickDate(kind: DateQuestion['kind'], value = '', title = ''): Promise<string | undefined> {
  return new Promise((resolve) => {
    const answer = (text?: string) => {
      release()
      dateQuestion.value = undefined
      resolve(text)
    }
    const release = addLayer(() => answer())
    dateQuestion.value = { kind, value, title, answer }
  })
}
