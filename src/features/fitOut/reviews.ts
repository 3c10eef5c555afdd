/** What the views of progress confirmations and of assessments share. */
import { useDocument, usePage } from '@/kit'

interface Review {
  /** The workflow, and the beginning of the operations' names. */
  name: string
  /** What its columns begin with, and the extra in which the editor gets the record. */
  table: string
  /** The key, as the delete names it and as its column ends. */
  key: string
  editor: string
}

export function useReview({ name, table, key, editor }: Review) {
  const page = usePage()
  const review = useDocument({
    view: `${name}_VIEW`,
    shape: 'con',
    key: ['ID', 'ID', `${table}_${key}`],
    workflow: { id: name, columns: [`${table}_OFID`, `${table}_OFINST`], noInstance: 0 },
  })
  async function edit() {
    if (await review.may('CanEdit')) page.open(editor, { TYPE: 'EDIT', [table]: review.reply })
  }
  async function remove() {
    if (await review.may('CanDelete', '没有删除权限')) await review.remove(`${name}_DEL`, { record: { [key]: review.id } })
  }
  const menu = review.menu(() => [
    { caption: '编辑', run: edit },
    { caption: '删除', run: remove },
  ])
  return { review, menu }
}
