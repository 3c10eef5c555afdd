import type { Application, Row } from './app'

export interface Step {
  id: string
  name: string
  /** Who may handle the step; the first step belongs to the document's creator. */
  roles?: string[]
}
export interface Process {
  id: string
  name: string
  /** Path below `html` of the document's view page. */
  view?: string
  steps: Step[]
  /** The process has ended: approved or rejected. */
  ended?: (instance: string, approved: boolean) => void
}
export function defineProcess(_app: Application, _process: Process) {}
/** Starts an instance for a new document and gives its number. */
export function startProcess(app: Application, _process: string, _creator: Row, _texts: { title: string; summary?: string }): string {
  return app.next('WFINST')
}
