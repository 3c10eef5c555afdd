/** What the car edition's operations share: names behind ids, and where a document's approval stands. */
import type { Application } from '../../app'
import { defineProcess, end, stepOf, taskOf } from '../../workflow'

export const storeName = (app: Application, id: unknown) => app.name('CAR_KJDW', 'KJDW_KJDWID', id, 'KJDW_JC')
/** The name of a brand or of a series. */
export const lineName = (app: Application, id: unknown) => app.name('CAR_PL', 'PL_PIID', id, 'PL_MC')

/** The clerk writes, the manager approves. */
export function defineApproval(app: Application, id: string, name: string, view: string) {
  const steps = [
    { id: '0010', name: '填写单据' },
    { id: '0020', name: '经理审批', roles: ['QCXS'] },
  ]
  defineProcess(app, { id, name, view: `car/${view}`, steps })
}

/** A document's step and its name. Older documents were approved long ago and have no instance any more. */
export function approvalOf(app: Application, instance: string) {
  const task = Number(instance) ? taskOf(app, instance) : undefined
  if (task && task.step !== end) return { step: task.step, name: stepOf(app, task, task.step)!.name, approved: false }
  const approved = task?.approved ?? true
  return { step: end, name: approved ? '审批完成' : '已否决', approved }
}
