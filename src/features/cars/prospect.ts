import type { Row } from '@/logic/values'
import type { Field, Page } from '@/kit'

/** A select whose captions are what is sent; it starts on the first. */
export const selection = (entries: string[]): Partial<Field> => ({
  kind: 'select',
  options: entries.map((entry) => [entry, entry]),
  value: entries[0],
})

/** The view hands its editors its whole reply. */
export const handedProspect = (page: Page): Row => page.extras.KHYX?.[1] ?? {}
