/** What a view says about its document. */
import type { Shape } from '@/logic/ask'
import type { Reply } from '@/logic/request'
import type { Row } from '@/logic/values'

export interface DocumentOptions {
  /** The operation that reads the document. */
  view: string
  shape?: Shape
  /** The key's name in requests, the extra that brings it, and the column that holds it. */
  key: [member: string, extra: string, column: string]
  /** Further members of the request, or another key, given the last record; it is empty at first. */
  members?: (row: Row) => Row
  /** Finds the head, where element 1 of the reply only holds it. */
  head?: (holder: Row) => Row | undefined
  workflow?: Workflow

  /** Runs after each successful load. */
  loaded?: (row: Row, reply: Reply) => void
  /** Runs when the user has been told that a load was refused or lost. */
  failed?: (refused: boolean) => unknown
  /** Which news of an editor make it load anew; all of them without this. */
  renews?: (detail: Row) => boolean
}

export interface Workflow {
  id: string | ((row: Row) => string)
  /** The columns of workflow id and instance. */
  columns: [id: string, instance: string]
  /** Some documents are in no workflow: they have no instance. With "bar" their rights are asked for all the same. */
  optional?: boolean | 'bar'
  /** The id under which the rights to edit and delete are asked, where it isn't the bar's. */
  rightsId?: string
  /** A parameter that is read before the document. Unless it is "Y" there is no bar, and only the opener names an instance. */
  parameter?: string
  /** The column of its step. Where that isn't the step that the list has handed over as `sWPID`, the list is renewed. */
  step?: string

  /** What is sent while no instance is known, where that isn't "0". */
  noInstance?: string | number
  /** The request names the instance only where the opener has named nothing else. */
  lastResort?: boolean

  /** Attachments are offered in the bar. */
  attachments?: boolean
  /** The bar stands also below a document that the server has refused to show. */
  evenRefused?: boolean
  /** Handed to the submit page. */
  param?: (row: Row) => Row
}

export interface Removal {
  /** Names the document, where the delete wants other members than the view. */
  record?: Row
  /** Whether `WFINST` is sent; by default for every kind with a workflow. */
  withInstance?: boolean
  /** All that is sent, for a delete without `BDO`. */
  members?: Row
  /** What the opener hears after the delete. */
  event?: string
}
