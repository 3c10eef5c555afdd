/**
 * Pickers as declarations. Each of the three kinds shows rows, lets the user
 * choose, and answers the page that opened it with `reevent`.
 */
import type { Row } from '@/logic/values'
import type { Fact } from '../document/Facts.vue'
import type { ListOptions } from '../list/options'
import { define } from '../page/define'
import ChoicePage from './ChoicePage.vue'
import PickerPage from './PickerPage.vue'
import TreePage from './TreePage.vue'

interface Answering {
  title: string
  /** Names the picker in its answer. */
  type?: string
  /** Several rows may be chosen; otherwise one. */
  many?: boolean
  /** The event that carries the answer. */
  event?: string
}

export interface PickerOptions extends Answering, ListOptions {
  key: string
  /** The headline, answered as `MSG`: a member, or several with what stands between them ("KH_MC - KH_DZ"). */
  text: string | ((row: Row) => string)
  /** Further lines of a row. */
  facts?: (Fact | false)[] | ((row: Row) => (Fact | false)[])
  /** Each row has a quantity box; the answer's `SL` gives the quantities by key, rows that share one added up. */
  quantities?: boolean
  /** A further button in the header. */
  button?: { caption: string; run: () => unknown } | false
  /** Members beside `type`, `ID` and `MSG`, or in place of them; `all` are the rows of list and bar. With false the picker stays. */
  answer?: (chosen: Row[], quantityOf: (row: Row) => string, all: Row[]) => Row | Promise<Row | false>
}

export interface TreeOptions extends Answering {
  /** Loads every row at once. */
  load: () => Promise<Row[] | undefined>
  id: string
  parent: string
  /** "Y" marks a leaf; only leaves can be chosen. */
  leaf: string
  text: string
  /** The id that the rows of the top level name as their parent. */
  root: string
  /** Chosen before: ids and names, each joined by ",". */
  chosen?: [ids: string, names: string]
  /** A button that chooses every row of the tree. */
  selectAll?: boolean
  /** A search box over the names of the level shown. */
  search?: boolean
  /** Leaves are named with the way to them, from the top level down: "江苏省/苏州市/姑苏区". */
  fullPath?: boolean
  /** With nothing chosen, done says so; or it answers an empty choice, which clears the field. */
  none?: 'answer'
  answer?: Row
}

export interface ChoiceItem {
  id: string
  text: string
  note?: string
  /** Ticked for good. */
  locked?: boolean
  row?: Row
}
export interface ChoiceOptions extends Answering {
  /** Gives the whole list, at once or from the server. */
  items: ChoiceItem[] | (() => Promise<ChoiceItem[] | undefined>)
  chosen?: string[]
  /** The done button counts the chosen rows: "完成(2)". */
  counts?: boolean
  /** Other words for the done button, the search box (none with "") and a list without rows. */
  words?: { done?: string; search?: string; empty?: string }
  /** Ids and texts are answered as lists; otherwise joined by ",". */
  lists?: boolean
  /** With nothing chosen, done says so in a toast; or in a dialog, or it answers an empty choice, which clears the field. */
  none?: 'answer' | 'alert'
  answer?: (chosen: ChoiceItem[]) => Row
}

/** Rows that load page by page, with a query panel. */
export const definePicker = define<PickerOptions>(PickerPage)
/** A tree that is walked level by level; the chosen leaves stand on a bar. */
export const defineTree = define<TreeOptions>(TreePage)
/** A whole list with a search box. */
export const defineChoice = define<ChoiceOptions>(ChoicePage)
