/**
 * Forms as tables of fields. A field holds the text that is sent; a picked
 * field also holds the text that is shown, and both change together.
 */
import { reactive } from 'vue'
import { toast } from '@/platform/dialogs'
import { textOf, type Row } from '@/logic/values'
import type { Choice, Pick } from '../page/page'

type Rule = boolean | ((form: Form) => boolean)

export interface Field {
  /** Name in the form, and of the member that is sent. */
  name: string
  label: string
  /** Typed text unless told otherwise; a field with `pick` is picked. */
  kind?: 'text' | 'number' | 'date' | 'datetime' | 'month' | 'area' | 'select' | 'switch' | 'read' | 'password'
  /** Start value; a picked field may start with both of its texts. */
  value?: string | Partial<Choice>
  /** Where an edited record keeps the value; for a picked field its id and its text. */
  from?: string | [id: string, text: string]
  /** The picker's page and extras. */
  pick?: Pick | ((form: Form) => Pick | undefined)
  /** Runs after a choice, with the picker's whole answer. */
  picked?: (answer: Choice, form: Form) => void
  /** Runs each time the user has typed here or switched, for fields that follow from this one. */
  typed?: (form: Form) => void
  /** Codes and captions of a select. */
  options?: [code: string, caption: string][] | (() => [string, string][])
  star?: Rule
  hidden?: Rule
  locked?: Rule
  placeholder?: string
  lines?: number
  /** A chosen date can only be changed, not emptied. */
  stays?: boolean
  /** In a query panel: counts at each first page, without "查询". */
  live?: boolean
}

export type Form = ReturnType<typeof useForm>
/** A field's name (it must not be empty) or a test that tells a failure, with the message. */
export type Check = [failure: string | (() => unknown), message: string]

/** Pickers answer texts or lists; both read as items joined by ",". */
const joined = (value: unknown) => (Array.isArray(value) ? value.join(',') : textOf(value))

/** `initial` brings values by name, over the fields' own start values and for members that no field shows. */
export function useForm(fields: Field[], initial: Row = {}) {
  /** What was set last; its text holds until a rule or typing changes the value. */
  const known = reactive<Record<string, { ID: string; MSG: string }>>({})
  const form = reactive({
    fields,
    /** What is sent, by field. */
    values: {} as Record<string, string>,

    set(name: string, value: string | Partial<Choice>) {
      const choice = value && typeof value === 'object' ? value : { ID: value, MSG: value }
      const ID = joined(choice.ID)
      known[name] = { ID, MSG: joined(choice.MSG) }
      form.values[name] = ID
    },
    /** What a field shows: the text of a picked value, otherwise the value itself. */
    shown: (name: string) => (known[name]?.ID === form.values[name] ? known[name]?.MSG : form.values[name]),
    clear: (...names: string[]) => names.forEach((name) => form.set(name, '')),
    /** Back to the start values, or with `empty` to nothing but what the user can't change. */
    reset(empty = false) {
      for (const { name, value = '', kind, locked, hidden } of fields) {
        const kept = !empty || holds(locked, form) || holds(hidden, form)
        form.set(name, kind === 'switch' ? (kept && value) || 'N' : kept ? value : '')
      }
    },
    /** Takes the stored values of a record. */
    fill(row: Row) {
      for (const { name, from } of fields) {
        if (typeof from === 'string') form.set(name, textOf(row[from]))
        else if (from) form.set(name, { ID: textOf(row[from[0]]), MSG: textOf(row[from[1]]) })
      }
    },
    text: (name: string) => textOf(form.values[name]).trim(),
    /** The named fields as they are sent: without surrounding blanks, in this order. */
    members: (names: string): Row =>
      Object.fromEntries(
        names
          .split(/[\s,]+/)
          .filter(Boolean)
          .map((name) => {
            // A misspelt name would store an empty text.
            if (!(name in form.values)) throw new Error(`no field ${name}`)
            return [name, form.text(name)]
          }),
      ),
    /** The header of a save: the JSON text of a one-element list. */
    bdo: (names: string) => JSON.stringify([form.members(names)]),
    /** The first failure is shown and stops. */
    passes(checks: Check[]) {
      const failed = checks.find(([failure]) => (typeof failure === 'string' ? !form.text(failure) : failure()))
      if (failed) toast(failed[1])
      return !failed
    },
  })
  form.reset()
  for (const [name, value] of Object.entries(initial)) form.set(name, textOf(value))
  return form
}

export const holds = (rule: Rule | undefined, form: Form) => (typeof rule === 'function' ? rule(form) : !!rule)
