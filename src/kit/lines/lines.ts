/** The lines of a document in its editor. Numbers of deleted lines are not given again. */
import { reactive, ref } from 'vue'
import type { Line } from '@/logic/lines'
import { numberOf, rowsOf, textOf, type Row } from '@/logic/values'
import { usePage } from '../page/page'

interface LinesOptions {
  /** The highest number in use before the first line; 1 makes a new document's first line number 2. */
  start?: number
  /** The line editor's page, and the members of its answer. */
  editor: string
  answer?: [edited: string, deleted: string]
  /** What goes to the line editor with the lines. */
  extras?: () => Row
  /** Takes the line editor's values over, where others follow from them. */
  take?: (line: Line, edited: Row) => void
}

export function useLines({
  start = 1,
  editor,
  answer: [edited, deleted] = ['editID', 'delID'],
  extras,
  take = Object.assign,
}: LinesOptions) {
  const page = usePage()
  const lines = ref<Line[]>([])
  let highest = start

  return reactive({
    lines,
    /** Stored lines, with the numbers they have. */
    fill(stored: Line[]) {
      lines.value = stored
      highest = Math.max(start, ...stored.map(({ XH }) => numberOf(XH)))
    },
    add(added: Row[]) {
      lines.value.push(...added.map((line) => ({ ...line, XH: String(++highest) })))
    },
    /** Opens the line editor with one line or all of them; without lines there is nothing to edit. */
    async edit(chosen: Line[] = lines.value) {
      if (!chosen.length) return
      const answer = await page.pick<Row>(editor, { sWLXX: JSON.stringify(chosen), ...extras?.() })
      if (!answer) return
      const gone = textOf(answer[deleted]).split(',')
      lines.value = lines.value.filter(({ XH }) => !gone.includes(XH))
      for (const values of rowsOf(answer[edited])) {
        const line = lines.value.find(({ XH }) => XH === String(values.XH))
        if (line) take(line, values)
      }
    },
    /** The lines of a save, but those for which `form` gives nothing; none are the empty text. */
    text(form: (line: Line) => Row | false) {
      const sent = lines.value.map(form).filter(Boolean)
      return sent.length ? JSON.stringify(sent) : ''
    },
  })
}
