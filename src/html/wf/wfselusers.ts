import { defineChoice } from '@/kit'
import { rowsOf, textOf } from '@/logic/values'

/** Handlers of a workflow step, among the candidates that the server offers. */
export default defineChoice(({ extras }) => ({
  title: '选择待处理人',
  event: extras.sReEvent,
  many: true,
  counts: true,
  none: 'alert',
  lists: true,
  items: rowsOf(extras.AWAITERLIST).map(({ ID, NAME, SELMODE }) => ({
    id: textOf(ID),
    text: NAME,
    note: ID,
    locked: Number(SELMODE) === 3,
  })),
  chosen: extras.DEFAULTUSERIDS?.map(String),
}))
