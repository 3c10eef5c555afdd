/*
 * Exports the shared note line editor, given one numeric field, YBHSJG, labelled as a unit price.
 */
import { noteLineEditor } from '@/features/deliveries/lines'

export default noteLineEditor({ name: 'YBHSJG', label: '单价', kind: 'number' })
