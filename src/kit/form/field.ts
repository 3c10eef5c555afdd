/** One line of a form's table. */
import { textOf, type Row } from '@/logic/values'
import type { PickerCall } from '@/logic/choices'
import type { Choice } from '../page/page'
import type { Form } from './form'

export type Rule = boolean | ((form: Form) => boolean)
/** What gives the rows of a select, and their columns of code and caption. */
export type LookUp = [rows: () => Promise<Row[] | undefined>, code: string, caption: string]

/** Where a record keeps a field's value; for a picked field its id and its text. */
export type Source = string | [id: string, text: string]

export interface Field {
  /** Name in the form, and of the member that is sent. */
  name: string
  label: string
  /** Typed text unless told otherwise; a field with `pick` is picked, one with `lookUp` a select. A stepper is a number between "-" and "+". */
  kind?: 'text' | 'phone' | 'password' | 'area' | 'number' | 'stepper' | 'date' | 'datetime' | 'month' | 'select' | 'switch' | 'read'
  /** Start value; a picked field may start with both of its texts. */
  value?: string | Partial<Choice>
  /** Where an edited record keeps the value. */
  from?: Source
  /** The picker's page and extras. */
  pick?: PickerCall | ((form: Form) => PickerCall | undefined)
  /**
   * Runs after a choice, with the picker's whole answer. A promise of `false` says that what belongs to the choice could not
   * be read: then the choice is taken back, with all that has changed with it.
   *
   * The answer also has `former`, the id that stood there before, and `again`: whether that was the same record, by its id and text.
   * Given to `form.take` or `form.setAll`, it keeps what the user may have entered since.
   */
  picked?: (answer: Choice, form: Form) => unknown
  /**
   * Fields that mean nothing under another choice, such as a company's customer and account: "KHID YHZH". They are emptied with it;
   * only a text that was typed before the first choice stays.
   */
  empties?: string
  /** Runs each time the user has typed, switched, selected or set a date here, for fields that follow from this one. */
  typed?: (form: Form) => void
  /** A text that brings the number keypad, for pages that judge the number themselves. */
  decimal?: boolean
  /** Runs when the user leaves the field after a change. */
  left?: (form: Form) => void
  /** What remains of a typed text, such as a room without zeros at its start. It shows when the user leaves the box: 1001 becomes 2001 by way of 001. */
  kept?: (text: string) => string
  /** Codes and captions of a select. */
  options?: [code: string, caption: string][] | (() => [string, string][])
  /** A select whose entries come from the server. A stored code stays until the user chooses, whatever arrives. */
  lookUp?: LookUp
  /** Caption of a select's empty first entry. A look-up without one stands on its first row. */
  blank?: string
  star?: Rule
  /** The name by which `tavosys.DataVaild` asks for this field. */
  requiredname?: string
  hidden?: Rule
  locked?: Rule
  placeholder?: string
  /** A link beside the label. */
  link?: [caption: string, run: (form: Form) => unknown]
  lines?: number
  /** A number that is often negative; some phones' number keys have no minus. */
  signed?: boolean
  /** Sent with its surrounding blanks. */
  untrimmed?: boolean
  /** The value has a button that empties it. Picked fields without a star have one anyway; in a query panel, texts too. */
  clearable?: boolean
  /** What is chosen can only be changed, not emptied. */
  stays?: boolean
  /** The message for a date that may not be chosen; the field keeps its value. */
  refuses?: (date: string) => string | false
  /** In a query panel: counts at each first page, without "查询". */
  live?: boolean
}

/** For a query panel whose conditions all count without "查询". */
export const live = (fields: Field[]) => fields.map((field): Field => ({ ...field, live: true }))
/** Makes a field a select whose captions are its values; it starts on the first. */
export const oneOf = (...texts: string[]): Partial<Field> => ({
  kind: 'select',
  options: texts.map((text) => [text, text]),
  value: texts[0],
})

/** The `blank` of a look-up for a record that is stored with this code: without one it stays without, until the user chooses. */
export const blankWithout = (code: unknown) => (textOf(code) ? undefined : '')

export const holds = (rule: Rule | undefined, form: Form) => (typeof rule === 'function' ? rule(form) : !!rule)
export const kindOf = ({ pick, lookUp, kind = 'text' }: Field) => (pick ? 'pick' : lookUp ? 'select' : kind)
export const isNumber = ({ kind }: Field) => kind === 'number' || kind === 'stepper'

/** What an emptied field holds. A select without an empty entry stands on its first. */
export function emptiest({ options = [], blank }: Field) {
  const codes = (typeof options === 'function' ? options() : options).map(([code]) => code)
  return blank !== undefined || codes.includes('') ? '' : (codes[0] ?? '')
}

const running = new WeakMap<LookUp, Promise<Row[] | undefined>>()

/** Forms made of one table, such as the blocks of a line editor, share one request. It starts once the page has filled them. */
export function firstRows(lookUp: LookUp) {
  if (!running.has(lookUp)) {
    const rows = Promise.resolve().then(lookUp[0])
    running.set(
      lookUp,
      rows.finally(() => running.delete(lookUp)),
    )
  }
  return running.get(lookUp)!
}
