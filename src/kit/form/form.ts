/**
 * Forms as tables of fields. A field holds the text that is sent; a picked
 * field also holds the text that is shown, and both change together.
 */
import { reactive, shallowReactive } from 'vue'
import { toast } from '@/platform/dialogs'
import { noNumber } from '@/platform/inputs'
import { relyOn } from '@/logic/needs'
import { datePart, readNumber, textOf, type Row } from '@/logic/values'
import type { Choice } from '../page/page'
import { emptiest, firstRows, holds, isNumber, kindOf, type Field, type Source } from './field'

export { holds, type Field, type Source }
export type Form = ReturnType<typeof useForm>
/** A field's name (it must not be empty) or a test that tells a failure, with the message. A test's field is the one whose label the message names, unless given. */
export type Check = [failure: string | (() => unknown), message: string, field?: string]

/** Pickers answer texts or lists; both read as items joined by ",". */
const joined = (value: unknown) => (Array.isArray(value) ? value.join(',') : textOf(value))

/** `initial` brings values by name, over the fields' own start values and for members that no field shows. */
export function useForm(fields: Field[], initial: Row = {}) {
  /** What was set last; its text holds until a rule or typing changes the value. */
  const known = reactive<Record<string, { ID: string; MSG: string }>>({})
  const lookedUp = shallowReactive<Record<string, Row[]>>({})
  const asked: Record<string, unknown> = {}
  const edited = new Set<string>()
  /** What the user has entered since the last choice. */
  const since = new Set<string>()
  /** The last answer that was chosen, by field, while what belongs to it is on its way. */
  const chosen: Record<string, Choice> = {}
  const fieldOf = (name: string) => fields.find((field) => field.name === name)
  const rowOf = (name: string, code: string): Row | undefined =>
    lookedUp[name]?.find((row) => textOf(row[fieldOf(name)!.lookUp![1]]) === code)
  const namedIn = (message: string) =>
    fields.filter(({ label }) => label && message.includes(label)).sort((a, b) => b.label.length - a.label.length)[0]?.name

  /** Whether the rows are there, or no longer wanted. */
  async function takeRows(name: string, request: Promise<Row[] | undefined>) {
    asked[name] = request
    const rows = await request
    if (asked[name] !== request) return true
    if (!rows) return false
    lookedUp[name] = rows
    form.set(name, { ID: form.values[name], MSG: form.shown(name) })
    return true
  }

  const state = () => ({ values: { ...form.values }, known: { ...known } })
  /** Whether the user may have entered what stands there. A company and whatever else `empties` others comes with its record. */
  function isEntered(name: string) {
    const { kind, empties, locked, hidden }: Partial<Field> = fieldOf(name) ?? { hidden: true }
    return !!form.values[name] && kind !== 'read' && !empties && !holds(locked, form) && !holds(hidden, form)
  }
  const isTyped = (name: string) => edited.has(name) && ['text', 'phone', 'area'].includes(kindOf(fieldOf(name)!))
  /** Empties what belongs to a former choice, unless it has come since. A text typed before there was any belongs to none. */
  function emptyFormer(former: ReturnType<typeof state>, names = fields.map(({ name }) => name)) {
    for (const name of names) {
      const { empties } = fieldOf(name) ?? {}
      const isFormer = (follower: string) => known[follower] === former.known[follower] && (former.values[name] || !isTyped(follower))
      if (empties && former.values[name] !== form.values[name]) form.clear(...empties.split(' ').filter(isFormer))
    }
  }

  const form = reactive({
    fields,
    /** What is sent, by field. */
    values: {} as Record<string, string>,
    /** The field of the last failed check; its row comes into view. */
    fault: undefined as { name?: string } | undefined,
    /** Settles when the look-ups have arrived or failed. */
    ready: Promise.resolve() as Promise<unknown>,

    set(name: string, value: string | Partial<Choice>) {
      const choice = value && typeof value === 'object' ? value : { ID: value, MSG: value }
      let [ID, MSG] = [joined(choice.ID), joined(choice.MSG)]
      if (lookedUp[name]?.length) {
        const { lookUp, blank } = fieldOf(name)!
        const row = !ID && blank === undefined ? lookedUp[name][0] : rowOf(name, ID)
        if (row) [ID, MSG] = [textOf(row[lookUp![1]]), textOf(row[lookUp![2]])]
      }
      known[name] = { ID, MSG }
      form.values[name] = ID
    },
    /** As `set`, for several fields by name. Those of a record that is chosen `again` leave what the user may have entered since. */
    setAll(values: Row, again = false) {
      for (const [name, value] of Object.entries(values)) if (!again || !isEntered(name)) form.set(name, value)
    },
    /** Sets a field as the user does. */
    enter(name: string, value: string | Partial<Choice>) {
      const former = state()
      form.set(name, value)
      form.fault = undefined
      edited.add(name)
      since.add(name)
      emptyFormer(former, [name])
    },
    /** Whether the user has entered anything. */
    touched: () => edited.size > 0,
    /** Takes the user's choice, and lets the field's `picked` bring what belongs to it. */
    async choose(name: string, answer: Choice) {
      const former = state()
      // Some pickers name what was chosen in a member of their own, which `picked` takes.
      form.enter(name, answer.ID === undefined ? { ID: form.values[name], MSG: form.shown(name) } : answer)
      since.clear()
      // The same number with another text is another company's record. Some fields show the number, or nothing.
      const { ID, MSG } = former.known[name]
      const again = !!ID && !chosen[name] && joined(answer.ID) === ID && ['', ID, known[name].MSG].includes(MSG)
      chosen[name] = answer
      const followed = fieldOf(name)!.picked?.({ ...answer, former: ID, again }, form)
      const isRead = !(followed instanceof Promise) || (await followed) !== false
      const isLast = chosen[name] === answer
      if (isLast) delete chosen[name]
      if (isRead) return emptyFormer(former)
      if (!isLast) return
      for (const changed of Object.keys(known))
        if (known[changed] !== former.known[changed] && !since.has(changed)) form.set(changed, former.known[changed] ?? '')
    },
    /** Presets a field, however late: what the user has entered stays. */
    suggest(name: string, value: string | Partial<Choice>) {
      if (!edited.has(name)) form.set(name, value)
    },
    /** The rows of a look-up, and the one that is selected. */
    rows: (name: string): Row[] => lookedUp[name] ?? [],
    row: (name: string): Row | undefined => rowOf(name, form.values[name]),
    /** Asks for a look-up's rows again, when what they depend on has changed; the former ones are no longer on offer. */
    async lookUp(name: string) {
      delete lookedUp[name]
      await takeRows(name, fieldOf(name)!.lookUp![0]())
    },
    /** What a field shows: the text of a picked value, otherwise the value itself. */
    shown: (name: string) => (known[name]?.ID === form.values[name] ? known[name]?.MSG : form.values[name]),
    clear: (...names: string[]) => names.forEach((name) => form.set(name, '')),
    /** Back to the start values, or with `empty` to nothing but what the user can't change. */
    reset(empty = false) {
      for (const field of fields) {
        const { name, value = '', kind, locked, hidden } = field
        const kept = !empty || holds(locked, form) || holds(hidden, form)
        form.set(name, kind === 'switch' ? (kept && value) || 'N' : kept ? value : emptiest(field))
      }
    },
    /** Takes the stored values of a record. */
    fill(row: Row) {
      form.take(row, Object.fromEntries(fields.map(({ name, from }) => [name, from])))
    },
    /** Takes some values of another record, such as a picked customer; `sources` goes by field, and `again` counts as in `setAll`. */
    take(row: Row, sources: Record<string, Source | undefined>, again = false) {
      for (const [name, from] of Object.entries(sources)) {
        if (again && isEntered(name)) continue
        if (typeof from === 'string') form.set(name, fieldOf(name)?.kind === 'date' ? datePart(row[from]) : textOf(row[from]))
        else if (from) form.set(name, { ID: textOf(row[from[0]]), MSG: textOf(row[from[1]]) })
      }
    },
    text(name: string) {
      // A misspelt name would always read as an empty field, and be stored as an empty text.
      if (!(name in form.values)) throw new Error(`no field ${name}`)
      const text = textOf(form.values[name]).trim()
      const kept = edited.has(name) && fieldOf(name)?.kept
      return kept ? kept(text) : text
    },
    /** The named fields as they are sent: in this order, and without surrounding blanks unless `untrimmed`. */
    members: (names: string): Row =>
      Object.fromEntries(
        names
          .split(/[\s,]+/)
          .filter(Boolean)
          .map((name) => [name, fieldOf(name)?.untrimmed ? textOf(form.values[name]) : form.text(name)]),
      ),
    /** The header of a save: the JSON text of a one-element list. */
    bdo: (names: string) => JSON.stringify([form.members(names)]),
    /** The first failure is shown and stops; a typed number that is none comes before all checks. */
    passes(checks: Check[] = []) {
      const numbers = fields
        .filter((field) => isNumber(field) && edited.has(field.name))
        .map(({ name, label }): Check => [() => readNumber(form.text(name)) === undefined, noNumber(label), name])
      const failed = [...numbers, ...checks].find(([failure]) => (typeof failure === 'string' ? !form.text(failure) : failure()))
      if (failed) {
        const [failure, message, name] = failed
        toast(message)
        form.fault = { name: name ?? (typeof failure === 'string' ? failure : namedIn(message)) }
      }
      return !failed
    },
  })
  form.reset()
  for (const [name, value] of Object.entries(initial)) form.set(name, textOf(value))
  form.ready = Promise.all(fields.map(({ name, lookUp }) => lookUp && relyOn(() => takeRows(name, firstRows(lookUp)), { optional: true })))
  return form
}
