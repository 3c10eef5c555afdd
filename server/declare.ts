/** What a module's operations are made of, and the regular five of a kind of document. */
import type { Application, Operation } from './app'
import { documents, type Kind } from './documents'

export * from './documents'
export * from './lists'

/**
 * Defines `<name>_RUN` and `_VIEW`, and for a kind with `save` also `_ADD`, `_SAVE` and `_DEL`; or only those that `endings` names.
 * Gives the pieces, for the operations that are named or shaped otherwise.
 */
export function declare(app: Application, name: string, kind: Kind, endings = kind.save ? 'RUN VIEW ADD SAVE DEL' : 'RUN VIEW') {
  const pieces = documents(app, kind)
  const { view: VIEW, defaults: ADD, save: SAVE, remove: DEL } = pieces
  const regular: Record<string, Operation> = { RUN: pieces.list(), VIEW, ADD, SAVE, DEL }
  for (const ending of endings.split(' ')) {
    if (!regular[ending]) throw new Error(`${name}_${ending} is no regular operation`)
    app.define({ [`${name}_${ending}`]: regular[ending] })
  }
  return pieces
}
