/** Lines that are edited in place: each is a form of the same fields, which also holds the members that no field shows. */
import { computed, shallowReactive, shallowRef, reactive } from 'vue'
import { noteChange } from '@/platform/inputs'
import { lineNumbers, linesText, type Line } from '@/logic/lines'
import type { Row } from '@/logic/values'
import { useForm, type Check, type Field, type Form } from '../form/form'
import { usePage } from '../page/page'

interface LineFormsOptions {
  /** Named as the line's members. A picked field names the members of its id and its text with `from`. */
  fields: Field[]
  /** The highest number in use before the first line; 1 makes a new document's first line number 2. */
  start?: number
  /** What each line must pass. */
  checks?: (form: Form) => Check[]
}

export type LineFormSet = ReturnType<typeof useLineForms>

export function useLineForms({ fields, start, checks = () => [] }: LineFormsOptions) {
  const { window } = usePage()
  const forms = shallowReactive<Form[]>([])
  const numbers = lineNumbers(start)
  /** The line that the user is to see: the first new one, or one that has failed. */
  const wanted = shallowRef<{ form: Form }>()
  const picked = fields.flatMap(({ name, from }) => (Array.isArray(from) ? [{ name, id: from[0], text: from[1] }] : []))

  function formOf(line: Line) {
    const form = useForm(fields, line)
    for (const { name, id, text } of picked) form.set(name, { ID: line[id] ?? form.values[name], MSG: line[text] ?? form.shown(name) })
    return form
  }
  function lineOf(form: Form) {
    const line = form.members(Object.keys(form.values).join(' ')) as Line
    for (const { name, id, text } of picked) Object.assign(line, { [id]: form.text(name), [text]: form.shown(name) })
    return line
  }
  const lines = computed(() => forms.map(lineOf))

  function passes(form: Form) {
    if (form.passes(checks(form))) return true
    wanted.value = { form }
    return false
  }

  return reactive({
    forms,
    /** The lines as they stand now; they are changed through their forms. */
    lines,
    wanted,
    lineOf,
    /** Stored lines, with the numbers they have. */
    fill: (stored: Line[]) => void forms.splice(0, forms.length, ...numbers.kept(stored).map(formOf)),
    add(added: Row[]) {
      noteChange(window)
      const fresh = added.map(numbers.next).map(formOf)
      if (forms.length && fresh.length) wanted.value = { form: fresh[0] }
      forms.push(...fresh)
    },
    remove(gone: (line: Line) => unknown) {
      noteChange(window)
      forms.splice(0, forms.length, ...forms.filter((form) => !gone(lineOf(form))))
    },
    /** The first failure among the lines, or among the given ones, is shown and stops. */
    passes: (some: Form[] = forms) => some.every(passes),
    /** The lines of a save, but those for which `sent` gives nothing. */
    text: (sent: (line: Line) => Row | false) => linesText(lines.value.map(sent)),
  })
}
