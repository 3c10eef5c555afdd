import type { Line } from '@/logic/lines'
import type { Row } from '@/logic/values'
import type { Check, Field, Form } from '../form/form'
import { define } from '../page/define'
import LineEditorPage from './LineEditorPage.vue'
import type { LineNames } from './lines'

export interface LineEditorOptions {
  title: string
  names?: LineNames
  /** The lines, when they aren't the handed ones or have to wait for something, such as a parameter. */
  lines?: Row[] | Promise<Row[]>
  heading: (line: Line) => string
  /** A line's fields; `typed` holds the rules that recompute others. A picked field names the members of its id and text with `from`. */
  fields: Field[]
  /** Values that the fields show beside the line's own. */
  derive?: (line: Row) => Row
  /** Lines that can't be deleted; with a text they keep their button, which says it. */
  locked?: (line: Line) => boolean | string
  /** What each line must pass. */
  checks?: (form: Form) => Check[]
  /** While a line fails, the others and the deletions are handed over all the same. */
  partial?: boolean
  /** The members that are answered, in this order. */
  members: string
  /** Those of them that are answered as plain numbers: "700.00" as "700", nothing as "0". */
  numbers?: string
  /** Further members of the answer. */
  answer?: Row
}

/** A line editor as a table of fields. It answers with `editWL`. */
export const defineLineEditor = define<LineEditorOptions>(LineEditorPage)
