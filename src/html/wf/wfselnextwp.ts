import { defineChoice } from '@/kit'
import { rowsOf, textOf } from '@/logic/values'

/** One of the steps that a document may go to. */
export default defineChoice(({ extras, extra }) => ({
  title: '选择流程状态',
  event: extras.sReEvent,
  items: rowsOf(extras.NEXTWPLIST).map(({ WPID, WPNAME }) => ({ id: textOf(WPID), text: WPNAME })),
  chosen: [extra('DEFAULTWPID')],
}))
