import type { Row } from '@/logic/values'
import type { Field } from '../form/form'
import { define } from '../picker/picker'
import LineEditorPage from './LineEditorPage.vue'

export interface LineEditorOptions {
  title: string
  heading: (line: Row) => string
  /** A line's fields; `typed` holds the rules that recompute others. */
  fields: Field[]
  /** Values that the fields show beside the line's own. */
  derive?: (line: Row) => Row
  /** The members that are answered, in this order. */
  members: string
  /** Names of the answer's members. */
  answer?: [edited: string, deleted: string]
}

/** A line editor as a table of fields. It takes the lines as `sWLXX` and answers with `editWL`. */
export const defineLineEditor = define<LineEditorOptions>(LineEditorPage)
