/** The lines of a document in its editor, where a line editor on a page of its own changes them. */
import { reactive, ref } from 'vue'
import { noteChange } from '@/platform/inputs'
import { lineNumbers, linesText, type Line } from '@/logic/lines'
import { listHolds, rowsOf, type Row } from '@/logic/values'
import { usePage } from '../page/page'

/** The extra that brings the lines to a line editor, the members of its answer, and the member that numbers travelling lines where that isn't `XH`. */
export type LineNames = [handed: string, edited: string, deleted: string, number?: string]
export const usualNames: LineNames = ['sWLXX', 'editID', 'delID']

interface LinesOptions {
  /** The highest number in use before the first line; 1 makes a new document's first line number 2. */
  start?: number
  /** The line editor's page. */
  editor: string
  names?: LineNames
  /** What the line editor gets of a line, when not all of it. */
  hand?: (line: Line) => Row
  /** What goes to the line editor with the lines. */
  extras?: () => Row | Promise<Row>
  /** Takes the line editor's values over, where others follow from them. */
  take?: (line: Line, edited: Row) => void
}

export type Lines = ReturnType<typeof useLines>

export function useLines({ start, editor, names = usualNames, hand = (line) => line, extras, take = Object.assign }: LinesOptions) {
  const [handed, edited, deleted, number = 'XH'] = names
  const page = usePage()
  const lines = ref<Line[]>([])
  const numbers = lineNumbers(start)
  /** A page may have several sets of lines; an answer belongs to the one whose editor is open. */
  let open = 0

  function remove(gone: (line: Line) => unknown) {
    noteChange(page.window)
    lines.value = lines.value.filter((line) => !gone(line))
  }

  function apply(answer: Row) {
    const changes = rowsOf(answer[edited])
    // Whoever has only looked at the lines has nothing to lose.
    if (!changes.length && !answer[deleted]) return
    remove(({ XH }) => listHolds(answer[deleted], XH))
    for (const values of changes) {
      const line = lines.value.find(({ XH }) => XH === String(values[number]))
      if (line) take(line, values)
    }
  }
  // An editor that stays open for a faulty line hands the others over meanwhile.
  page.on('editWL', (answer) => open && apply(answer))

  return reactive({
    lines,
    /** Stored lines, with the numbers they have. */
    fill: (stored: Line[]) => void (lines.value = numbers.kept(stored)),
    add(added: Row[]) {
      noteChange(page.window)
      lines.value.push(...added.map(numbers.next))
    },
    remove,
    /** Opens the line editor with one line or all of them; without lines there is nothing to edit. */
    async edit(chosen: Line[] = lines.value) {
      if (!chosen.length) return
      open++
      const answer = await page.pick<Row>(editor, { [handed]: JSON.stringify(chosen.map(hand)), ...(await extras?.()) })
      open--
      if (answer) apply(answer)
    },
    /** The lines of a save, but those for which `sent` gives nothing. */
    text: (sent: (line: Line) => Row | false) => linesText(lines.value.map(sent)),
  })
}
