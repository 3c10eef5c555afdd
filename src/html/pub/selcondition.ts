import { defineChoice } from '@/kit'
import { fixedItems } from '@/logic/choices'

/** Several entries of a fixed list; none clears the opener's field. */
export default defineChoice(({ extras }) => ({
  title: extras.sTitle ?? '请选择',
  type: extras.sType,
  event: extras.sReEvent,
  many: true,
  none: 'answer',
  lists: true,
  items: fixedItems(extras.sID, extras.sMSG),
}))
