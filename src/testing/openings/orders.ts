import { askReply } from '@/logic/ask'
import type { Openings } from '../openings'

const SOID = 'XS260001'
const order = () => askReply('SO_SO_VIEW', { SOID })

export default {
  'html/SO/SO_SO/soview': { extras: { sSOID: SOID } },
  'html/SO/SO_SO/SO': { extras: async () => ({ TYPE: 'EDIT', SO: await order() }) },
  'html/SO/SO_PUB/FDJETZ': { extras: { SOID, FDJE: '200.00' } },
  'html/SO/SO_PUB/JEFT': { extras: { SOID, SOJE: '36000.00' } },
  'html/SO/SO_PUB/YJPSRQTZ': { extras: { SOID } },
  'html/pub/selmultiSOMX': { extras: { SOID } },
} satisfies Openings
