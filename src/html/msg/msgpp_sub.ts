/*
 * Passes 1040 to messageList and exports the list it returns.
 */
import { messageList } from '@/features/messages/messages'

export default messageList(1040)
