/*
 * Passes 1090 to messageFrame and exports the frame it returns.
 */
import { messageFrame } from '@/features/messages/messages'

export default messageFrame(1090)
