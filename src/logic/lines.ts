import type { Row } from './values'

/** A document's line; its number stays its own while an editor is open. */
export interface Line extends Row {
  XH: string
}
