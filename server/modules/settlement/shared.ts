/** What the three documents have in common: each hangs on a task order, has materials as lines, and passes the same approvers. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import type { Filter } from '../../declare'
import { isNumber, number, text } from '../../values'
import { defineProcess, stepName, taskOf, type Process } from '../../workflow'
import { knownMaterial } from '../materials'
import { shown, taskOrders } from '../taskOrders/order'

export function defineApproval(app: Application, process: Omit<Process, 'steps'>) {
  const steps = [
    { id: '0010', name: '师傅填写' },
    { id: '0020', name: '队长审核', roles: ['AZDZ'], edits: true },
    { id: '0030', name: '总经理审批', roles: ['ZJL'], edits: true },
  ]
  defineProcess(app, { ...process, steps })
}
export const stepNameOf = (app: Application, instance: string) => stepName(app, taskOf(app, instance))

/** The task order that a request names; whoever settles needn't have a list of task orders. */
export function namedOrder(app: Application, id: unknown, caller: Caller) {
  const order = taskOrders(app).findOffered({ ID: id }, caller)
  return order.U_GCRWD_ZT === '4' ? refuse('该任务单已作废！') : order
}

/** What a document shows of its task order. */
export function orderFacts(app: Application, id: string): Row {
  const { U_GCRWD_KHID, U_GCRWD_KHMC, U_GCRWD_KHDZ, U_GCRWD_DQFWR, RWLXMC } = shown(app, taskOrders(app).byKey(id) ?? {})
  return { U_GCRWD_KHID, U_GCRWD_KHMC, U_GCRWD_KHDZ, U_GCRWD_DQFWR, RWLXMC }
}
export function customerOf(app: Application, id: string) {
  const { U_GCRWD_KHMC = '', U_GCRWD_KHDZ = '' } = taskOrders(app).byKey(id) ?? {}
  return `${U_GCRWD_KHMC} ${U_GCRWD_KHDZ}`
}
export const byCustomer =
  (app: Application, column: string): Filter =>
  (row, wanted) =>
    customerOf(app, row[column]).includes(wanted)

export const withMaterial = (app: Application, column: string) => (line: Row) => {
  const { WL_MC, WL_GG } = knownMaterial(app, line[column])
  return { ...line, WL_MC, WL_GG }
}

/** The pages send what was typed. Nothing counts as 0; each figure is named by its caption. */
export function mustBeFigures(figures: Row) {
  for (const [caption, value] of Object.entries(figures))
    if (text(value) && (!isNumber(value) || number(value) < 0)) refuse(`${caption}必须是不小于0的数字！`)
}
