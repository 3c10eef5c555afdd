/** The demo’s bulletins, as messages that were sent to everyone. */
import type { Application } from '../../app'
import { timeAgo } from '../../dates'
import { bulletins } from '../messages/rows'

/**
 * Every bulletin goes to all users, so the USRIDs are gathered once, before the loop, and each row
 * carries the same comma-joined list.
 */
export function seed(app: Application) {
  const everyone = app.table('USERS').map(({ USRID }) => USRID)
  // Ages are odd numbers of days: index 0 gives 1, index 1 gives 3, index 2 gives 5.
  app.seed(
    'PUSHMSG',
    bulletins.map(({ TITLE, CONTENT, CREATER }, index) => ({
      PUSHMSG_ID: app.next('PUSHMSG', 6),
      PUSHMSG_LXID: '1020',
      PUSHMSG_USERIDLIST: everyone.join(','),
      PUSHMSG_NOUSERIDLIST: '',
      PUSHMSG_TITLE: TITLE,
      PUSHMSG_TEXT: CONTENT,
      PUSHMSG_WHR: CREATER,
      PUSHMSG_WHSJ: timeAgo(1 + index * 2, '09:00'),
      PUSHMSG_SEND: 'Y',
    })),
  )
}
