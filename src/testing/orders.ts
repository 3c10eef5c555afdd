/** Steps that the tests of all kinds of orders take. */
import { top, type Visit } from './client'

/** Adds one of the picker's first material. */
export async function addMaterial(editor: Visit) {
  await editor.tap('订单明细')
  await editor.tapOn('[aria-label=添加明细]')
  const picker = await top()
  await picker.tapOn('[aria-label=增加]')
  await picker.tap('确认')
}
