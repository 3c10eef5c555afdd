/*
 * Opens the message view with a bare key and the message editor with the reply fetched for that
 * same key.
 */
import { askReply, con } from '@/logic/ask'
import type { Openings } from '../openings'

const message = { ID: '000001' }

export default {
  'html/BS/BS_PUSHMSG/PUSHMSGview': { extras: message },
  'html/BS/BS_PUSHMSG/PUSHMSGedit': { extras: async () => ({ TYPE: 'EDIT', PUSHMSG: await askReply('BS_PUSHMSG_VIEW', con(message)) }) },
  'html/txl/txlview': { extras: { sUserID: 'SALES' } },
} satisfies Openings
