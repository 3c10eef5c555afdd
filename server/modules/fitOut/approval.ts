/** The ways of approval that the documents of a project share, and what their lists show of a task. */
import type { Application, Row } from '../../app'
import { userName } from '../../names'
import { end, taskOf, type Step } from '../../workflow'

/** Whatever binds the company goes to both managers. */
export const bothManagers = (writing: string): Step[] => [
  { id: '0010', name: writing },
  { id: '0020', name: '销售经理审批', roles: ['XSJL'] },
  { id: '0030', name: '总经理审批', roles: ['ZJL'] },
]
/** The sales manager may correct and approve it, or pass it up. */
export function oneManager(writing: string): Step[] {
  const [first, second, third] = bothManagers(writing)
  return [first, { ...second, edits: true, next: [end, third.id] }, third]
}

/** Who has written a document and, once it is on its way, who has passed it on last. */
export function submitter(app: Application, instance: unknown): Row {
  const { process, creator, started, passed } = taskOf(app, instance)
  const last = passed.at(-1)
  return {
    WHR: userName(app, creator),
    WHSJ: started,
    OFID: last ? process : '',
    USRNAME: userName(app, last?.user),
    AEND: last?.end ?? '',
  }
}
