import { messageList } from '@/kit/messages'

export default messageList(1040)
