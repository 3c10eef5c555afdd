/*
 * Passes 9998 to messageList and exports the list it returns.
 */
import { messageList } from '@/kit/messages'

export default messageList(9998)
