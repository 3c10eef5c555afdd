/** The date picker: one for the whole application, loaded when first used. */
import { shallowRef, type Component } from 'vue'
import { toast } from '@/platform/dialogs'
import { addLayer } from '@/platform/back'

export interface DateQuestion {
  kind: 'date' | 'datetime' | 'month'
  value: string
  title: string
  /** "清空" is offered, which answers an empty text. */
  empties: boolean
  answer: (text?: string) => void
  /** Draws the question. */
  picker: Component
}
export const dateQuestion = shallowRef<DateQuestion>()

/** The chosen text ("yyyy-MM-dd"; a month is "yyyy-MM"), or undefined when the picker is left. */
export async function pickDate(kind: DateQuestion['kind'], value = '', title = '', empties = false): Promise<string | undefined> {
  const loaded = await import('./DatePicker.vue').catch(() => toast('当前网络不给力，请检查网络是否通畅！'))
  if (!loaded || dateQuestion.value) return undefined
  return new Promise((resolve) => {
    const answer = (text?: string) => {
      release()
      dateQuestion.value = undefined
      resolve(text)
    }
    const release = addLayer(() => answer())
    dateQuestion.value = { kind, value, title, empties, answer, picker: loaded.default }
  })
}
