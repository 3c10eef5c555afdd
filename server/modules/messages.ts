/** Message types, pushed messages with their read marks, and the lists of them. */
import { refuse, type Application, type Caller } from '../app'
import { contains, equals, from, list, until } from '../declare'
import { rowsFrom } from '../rows'

/**
 * Loads the fixed message types into MSGLX and answers the calls on them and on the pushed
 * messages in PUSHED. Counting, marking, listing and deleting all start from the rows that carry
 * the caller's USRID, so a caller reaches only their own messages.
 */
export function messages(app: Application) {
  app.table(
    'MSGLX',
    rowsFrom(
      'MSGLX_LXID MSGLX_LXMC MSGLX_URL MSGLX_ICO',
      `
1010|审批消息|html/wf/wflist|msg-approval.svg
1020|公告消息|html/msg/msggg|msg-notice.svg
1030|撞单提醒|html/msg/msgzd|msg-clash.svg
1040|品牌登录|html/msg/msgpp|msg-brand.svg
1050|收款提醒|html/msg/msgxssk|msg-receipt.svg
1060|发货提醒|html/msg/msgxsfh|msg-shipping.svg
1070|服务请求|html/msg/msgfwqq|msg-service.svg
1080|工程派工|html/msg/msggcpg|msg-dispatch.svg
1090|预警消息|html/msg/msgalarm|msg-alarm.svg
1100|入库提醒|html/msg/msgrk|msg-stock.svg
9998|系统消息|html/msg/msgsys|msg-system.svg
9999|其他消息|html/msg/msgother|msg-other.svg`,
    ).map((row) => ({ ...row, MSGLX_TYBZ: 'N' })),
  )
  app.open('MSGLX', 'MSGLX_LXID MSGLX_LXMC MSGLX_TYBZ')

  const mine = ({ user }: Caller) => app.table('PUSHED').filter(({ USRID }) => USRID === user.USRID)

  app.define({
    SYS_GETMSGLX: () => app.table('MSGLX'),
    SYS_GETUNREADPUSHMSGTYPELIST(_, caller) {
      const counts = new Map<string, number>()
      // Read messages are skipped, so a type with nothing unread is absent from the reply, not
      // listed with 0. Two unread 1020 and one read 1030 give a single entry, 1020 with 2.
      for (const { LXID, READ } of mine(caller)) if (READ === 'N') counts.set(LXID, (counts.get(LXID) ?? 0) + 1)
      return [...counts].map(([msgType, msgCount]) => ({ msgType, msgCount }))
    },
    SYS_UPDATEPUSHMSGREADFLAG({ MSGLX }, caller) {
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
      // The filtered list is a separate array, so the row must be cut from the table itself. The
      // index has to belong to a found row, because splice with -1 would drop the last message.
      app.table('PUSHED').splice(app.table('PUSHED').indexOf(message), 1)
    },
  })
}
