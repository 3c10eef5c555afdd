/*
 * Exports the note line editor exactly as the shared factory builds it without options.
 */
import { noteLineEditor } from '@/features/deliveries/lines'

export default noteLineEditor()
