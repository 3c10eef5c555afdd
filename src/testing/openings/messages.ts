import type { Openings } from '../openings'

export default {
  'html/BS/BS_PUSHMSG/PUSHMSGview': { extras: { ID: '000001' } },
  'html/txl/txlview': { extras: { sUserID: 'SALES' } },
} satisfies Openings
