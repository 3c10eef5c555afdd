/** Steps that the tests of all kinds of orders take. */
import { shownDialogs } from '@/platform/dialogs'
import { choose, top, type Visit } from './client'

/** Runs an entry of the menu "操作". */
export async function run(view: Visit, entry: string) {
  await view.tap('操作')
  await view.tap(entry)
}

/** Answers the prompt on top. */
export async function typeAnswer(text: string) {
  shownDialogs.dialogs.at(-1)!.input!.value = text
  await choose('确定')
}

/** Adds one of the picker's first material. */
export async function addMaterial(editor: Visit) {
  await editor.tap('订单明细')
  await editor.tapOn('[aria-label=添加明细]')
  const picker = await top()
  await picker.tapOn('[aria-label=增加]')
  await picker.tap('确认')
}

/** Taps a picked field and answers in its picker's place. */
export async function pickInto(editor: Visit, field: string, answer: object) {
  await editor.tapOn(`[data-field=${field}] button`)
  ;(await top()).window.answer(answer)
  await top()
}
