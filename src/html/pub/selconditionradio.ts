import { defineChoice } from '@/kit'
import { fixedItems } from '@/logic/choices'

/** One entry of a fixed list. */
export default defineChoice(({ extras }) => ({
  title: extras.sTitle ?? '请选择',
  type: extras.sType,
  event: extras.sReEvent,
  none: 'alert',
  lists: true,
  items: fixedItems(extras.sID, extras.sMSG),
}))
