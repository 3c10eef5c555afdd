/** Where a document stands in its workflow. Its view is opened by key, from a task by workflow and instance, or by neither. */
import { textOf, type Row } from '@/logic/values'
import type { Workflow } from './options'

/** What the view's opener has named. */
interface Opener {
  key?: string
  WFID?: string
  WFINST?: string
}

/** The record is empty until it has come. It names no instance while a parameter keeps the workflow switched off. */
export function standing(workflow: Workflow | undefined, record: Row, opener: Opener, switchedOn = true) {
  if (!workflow) return { id: '', instance: '', governed: false, members: {} }
  const [WFID, WFINST] = workflow.columns.map((column) => (switchedOn ? record[column] : ''))
  const named = textOf(WFINST, textOf(opener.WFINST))
  const instance = Number(named) === 0 ? '0' : named
  const needless = workflow.lastResort && (opener.key || !opener.WFINST)
  return {
    id: typeof workflow.id === 'function' ? workflow.id(record) : workflow.id,
    instance,
    /** Whether there is a bar, and rights to ask for. */
    governed: !workflow.optional || instance !== '0',
    /** What the request for the record says of it. */
    members: needless
      ? {}
      : { WFID: textOf(WFID, textOf(opener.WFID)), WFINST: instance === '0' ? (workflow.noInstance ?? '0') : instance },
  }
}
