/*
 * Passes 1030 to messageFrame and exports the frame it returns.
 */
import { messageFrame } from '@/kit/messages'

export default messageFrame(1030)
