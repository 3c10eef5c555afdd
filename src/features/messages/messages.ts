/** The message types that have a list of their own, and the two pages that each of them has. */
import { defineComponent, h } from 'vue'
import { ListFrame, usePage } from '@/kit'
import MessageList from './MessageList.vue'

export interface MessageType {
  title: string
  /** The page that shows what a message is about, and the members of the message's content that it takes. */
  opens?: [path: string, ...members: string[]]
  link?: string
  /** Cards show title, author and text of a bulletin in place of the message's text. */
  bulletin?: boolean
}

export const messageTypes = {
  1020: { title: '公告消息', opens: ['html/oa/dzggview', 'GGID'], link: '查看详情', bulletin: true },
  1030: { title: '撞单提醒', opens: ['html/SO/SO_KHWH/khview-father', 'KHID', 'KJDWID'], link: '查看客户详情' },
  1040: { title: '品牌登录' },
  1050: { title: '收款提醒', opens: ['html/SC/SC_XSSKZB/xsskzbview', 'ZBXH'], link: '查看详情' },
  1060: { title: '发货提醒' },
  1070: { title: '服务请求' },
  1080: { title: '工程派工' },
  1090: { title: '预警消息' },
  1100: { title: '入库提醒' },
  9998: { title: '系统消息' },
  9999: { title: '其他消息' },
} satisfies Record<string, MessageType>
type MessageCode = keyof typeof messageTypes

export const messageFrame = (code: MessageCode) =>
  defineComponent(() => {
    const { window } = usePage()
    return () => h(ListFrame, { title: messageTypes[code].title, path: `${window.path}_sub` })
  })

export const messageList = (code: MessageCode) =>
  defineComponent(() => () => h(MessageList, { code: String(code), type: messageTypes[code] as MessageType }))
