/** Steps that the tests of all kinds of orders take. */
import { answerPicker, top, type Visit } from './client'

/** Adds one of the picker's first material. */
export async function addMaterial(editor: Visit) {
  await editor.tap('订单明细')
  await editor.tapOn('[aria-label=添加明细]')
  const picker = await top()
  await picker.tapOn('[aria-label=增加]')
  await picker.tap('确认')
}

/** Adds materials in the picker's place, each with its quantity. */
export async function addMaterials(editor: Visit, SL: Record<string, string | number>) {
  await editor.tapOn('[aria-label=添加明细]')
  await answerPicker({ ID: Object.keys(SL).join(','), SL })
}
