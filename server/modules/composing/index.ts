/** Messages that users write. Each is sent a little after its last change, so that it can still be corrected or taken back. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { now } from '../../dates'
import { contains, declare, equals, from, until } from '../../declare'
import { addMenu } from '../../menu'
import { userNames } from '../../names'
import { idsOf } from '../../rows'
import { seed } from './rows'

/**
 * In milliseconds, counted from the last save.
 */
const delay = 20_000

export const needs = ['messages']

export default function composing(app: Application) {
  seed(app)
  addMenu(app, '办公协同', { name: '消息推送', url: 'html/BS/BS_PUSHMSG/PUSHMSGlist', icon: 'message.svg', folder: '系统管理' })

  // The exclusion list wins over the list of readers: `BOSS,MANAGER` without `BOSS` leaves
  // `MANAGER`. Sending and access both use this result, so an excluded user can't read the message
  // either, unless they wrote it.
  function readersOf({ PUSHMSG_USERIDLIST, PUSHMSG_NOUSERIDLIST }: Row) {
    const left = new Set(idsOf(PUSHMSG_NOUSERIDLIST))
    return idsOf(PUSHMSG_USERIDLIST).filter((id) => !left.has(id))
  }
  function send(message: Row) {
    // Marked before the push, so a later pass of `sendDue` won't send the message again.
    message.PUSHMSG_SEND = 'Y'
    const { PUSHMSG_TITLE: TITLE, PUSHMSG_TEXT: CONTENT, PUSHMSG_WHR: CREATER } = message
    app.push(readersOf(message), { type: message.PUSHMSG_LXID, title: TITLE, text: CONTENT }, { GGID: '', TITLE, CREATER, CONTENT })
  }
  // A pass looks at the whole table, not at the message that set the timer. Earlier timers needn't
  // be cancelled: after an edit, the old one finds `due` still ahead, and after a deletion it
  // finds no row.
  const sendDue = () => {
    for (const message of app.table('PUSHMSG')) if (message.PUSHMSG_SEND === 'N' && message.due <= Date.now()) send(message)
  }

  const messages = declare(
    app,
    'BS_PUSHMSG',
    {
      table: 'PUSHMSG',
      key: 'PUSHMSG_ID',
      id: 'ID',
      owner: 'PUSHMSG_CJRID',
      menu: 'html/BS/BS_PUSHMSG/',
      filters: {
        ID: contains('PUSHMSG_ID'),
        LXID: equals('PUSHMSG_LXID'),
        TITLE: contains('PUSHMSG_TITLE'),
        TEXT: contains('PUSHMSG_TEXT'),
        WHSJS: from('PUSHMSG_WHSJ'),
        WHSJE: until('PUSHMSG_WHSJ'),
      },
      view: (message) => ({
        ...message,
        MSGLX_LXMC: app.name('MSGLX', 'MSGLX_LXID', message.PUSHMSG_LXID, 'MSGLX_LXMC'),
        USERMC: userNames(app, idsOf(message.PUSHMSG_USERIDLIST)),
        NOUSERMC: userNames(app, idsOf(message.PUSHMSG_NOUSERIDLIST)),
      }),
      // Once sent, a message can't be changed, as its readers already have their copies. `void`
      // makes the guard return nothing when it lets the message through.
      guard: ({ PUSHMSG_SEND }) => void (PUSHMSG_SEND === 'Y' && refuse('该消息已发送，不允许修改！')),
      save({ LXID, USERIDLIST, NOUSERIDLIST, TITLE, TEXT }, _, { user }) {
        // The extra 100 ms make sure `due` has passed when the timer fires, since `due` is worked
        // out just after this line. Saved at 0, a message is due at 20000 and looked for at 20100.
        app.after(delay + 100, sendDue)
        // An edit passes through here too, so it starts the wait again and makes the last editor's
        // name and time those of the message.
        return {
          PUSHMSG_LXID: LXID,
          PUSHMSG_USERIDLIST: USERIDLIST,
          PUSHMSG_NOUSERIDLIST: NOUSERIDLIST,
          PUSHMSG_TITLE: TITLE,
          PUSHMSG_TEXT: TEXT,
          PUSHMSG_WHR: user.USRNAME,
          PUSHMSG_WHSJ: now(),
          PUSHMSG_SEND: 'N',
          due: Date.now() + delay,
        }
      },
    },
    'ADD SAVE DEL',
  )
  /** A message is for its writer and its readers, whoever else has the module. */
  const concerns = (message: Row, { user }: Caller) => [message.PUSHMSG_CJRID, ...readersOf(message)].includes(user.USRID)
  // List and view are defined here rather than named in `declare`, because they must also ask
  // `concerns`. Having the module isn't enough to read other people's messages.
  app.define({
    BS_PUSHMSG_RUN: messages.list({ rows: (_, caller) => messages.visible(caller).filter((message) => concerns(message, caller)) }),
    BS_PUSHMSG_VIEW(members, caller) {
      const message = messages.find(members, caller)
      return concerns(message, caller) ? messages.viewOf(message, caller) : refuse('没有此消息的权限！')
    },
  })
}
