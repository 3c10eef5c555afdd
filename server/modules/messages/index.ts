/** Message types, pushed messages with their read marks, and the lists of them. */
import { refuse, type Application, type Caller } from '../../app'
import { contains, equals, from, list, until } from '../../declare'
import { seed } from './rows'

/**
 * Seeds the message types and messages, then answers the calls that count, mark, list and delete
 * them. Those calls share one filter on the caller's USRID, so another user's message id is
 * refused as if it did not exist.
 */
export const needs = ['customers']

export default function messages(app: Application) {
  // The seeded messages are written from rows of KH and USERS, so both tables must be filled
  // before this runs.
  seed(app)
  app.open('MSGLX', 'MSGLX_LXID MSGLX_LXMC MSGLX_TYBZ')

  const mine = ({ user }: Caller) => app.table('PUSHED').filter(({ USRID }) => USRID === user.USRID)

  app.define({
    SYS_GETMSGLX: () => app.table('MSGLX'),
    SYS_GETUNREADPUSHMSGTYPELIST(_, caller) {
      const counts = new Map<string, number>()
      for (const { LXID, READ } of mine(caller)) if (READ === 'N') counts.set(LXID, (counts.get(LXID) ?? 0) + 1)
      return [...counts].map(([msgType, msgCount]) => ({ msgType, msgCount }))
    },
    SYS_UPDATEPUSHMSGREADFLAG({ MSGLX }, caller) {
      // A type without messages changes nothing, and marking a type twice leaves the same result.
      for (const message of mine(caller)) if (message.LXID === MSGLX) message.READ = 'Y'
    },
    SYS_GETPUSHMSGPAGELIST: list({
      rows: (_, caller) => mine(caller),
      filters: {
        LXID: equals('LXID'),
        XXNR: contains('PUSHMSG_TEXT', 'PUSHMSG_TRANSCNT'),
        XXRQS: from('PUSHMSG_TIME'),
        XXRQZ: until('PUSHMSG_TIME'),
      },
    }),
    SYS_DELPUSHMSG({ MSGID }, caller) {
      const message = mine(caller).find(({ PUSHMSG_ID }) => PUSHMSG_ID === MSGID) ?? refuse('消息不存在！')
      app.remove('PUSHED', message)
    },
  })
}
