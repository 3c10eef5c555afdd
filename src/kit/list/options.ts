/** What a page says about its list. */
import type { Shape } from '@/logic/ask'
import type { Reply } from '@/logic/request'
import type { Row } from '@/logic/values'
import type { Check, Field, Form } from '../form/form'
import type { PickerCall } from '@/logic/choices'

export interface Paging {
  /** 1 for the first page. */
  index: number
  size: number
  /** The last row shown, for lists that page by key. */
  last?: Row
}

export interface ListOptions {
  operation: string
  /** The member that has a row's number, or several with blanks between them, the record's first. Rows may share it, and those of a report have none. */
  key?: string
  size?: number
  /** One reply brings all rows: no page is named, and a pull-up asks for nothing. */
  whole?: boolean
  /** Fields of the pop-over "查询条件"; their values go with every request under their names. */
  query?: Field[]
  /** What "查询" checks first. */
  checks?: Check[]
  /** The `ConditionsPage` behind "更多", and its start values. They are sent without their leading "CX", where `order` names them. */
  further?: PickerCall
  /** What the first load sends in place of the panel's start values. */
  first?: Row
  /** Further request members: fixed ones, or read anew at each first page. */
  members?: Row | ((further: Row) => Row)
  /** Names of the request's members in their order, when it isn't paging first, then `members`, then the query. No others are sent. */
  order?: string
  /** Members go plainly, or as the JSON text `CON`. */
  shape?: Shape
  /** How a page is asked for. */
  paging?: (paging: Paging) => Row
  /** The member that the frame's tabs set. */
  tab?: string
  /** The member of element 1 that holds the list's own reply; the counts `ZTXX` beside it go to the frame. */
  nested?: string
  /** The columns of the sort bar. */
  sort?: [caption: string, column: string][]
  /** The rows of a reply, when they aren't its elements from 1 on. */
  rows?: (reply: Reply) => Row[]
  /** "重置" stands beside "查询". It empties the fields, or does this. */
  reset?: boolean | ((form: Form) => void)
  /** Shown at the end of the data; by default the usual notice, with "" the server's own words. */
  endText?: string
  /** No toast for a reply without rows; with "always" none for a refusal either. */
  silent?: 'empty' | 'always'
  /** What the user reads for a refusal, where that isn't the server's text. */
  worded?: (refusal: string) => string
  /** Hears each reply, for counts and parameters that come with the rows. */
  received?: (reply: Reply) => void
  /** Hears when a first page has replaced the rows. */
  replaced?: () => void
  /** The page loads the list itself, for instance after a parameter has come. */
  manual?: boolean
  /** The page also decides when the list is renewed. */
  deaf?: boolean
}
