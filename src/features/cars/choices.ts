/** The car edition's pickers. */
import { ask } from '@/logic/ask'
import { textOf, type Row } from '@/logic/values'
import { defineChoice, type Field, type Page } from '@/kit'

interface Listing {
  title: string
  type: string
  event: string
  operation: string
  members?: (page: Page) => Row
  columns: [id: string, name: string]
}

/** Several rows of one look-up; none clears the opener's field. */
export const defineCarChoice = ({ operation, members, columns: [id, name], ...answering }: Listing) =>
  defineChoice((page) => ({
    ...answering,
    many: true,
    lists: true,
    none: 'answer',
    words: { done: '确认', search: '过滤', empty: '没有数据' },
    items: async () => (await ask(operation, members?.(page)))?.map((row) => ({ id: textOf(row[id]), text: textOf(row[name]) })),
  }))

/** A picked field that sends the names it shows, not their ids. */
export const pickedByName = (name: string, path: string): Pick<Field, 'name' | 'pick' | 'picked'> => ({
  name,
  pick: [path],
  picked: ({ MSG }, form) => form.set(name, { ID: MSG, MSG }),
})
