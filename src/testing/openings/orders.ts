/*
 * Opens order pages on one `SOID`: most need just the id, the editor needs the whole reply, and
 * the line editor gets a line written out here as JSON.
 */
import { askReply } from '@/logic/ask'
import type { Openings } from '../openings'

const SOID = 'XS260001'
const order = () => askReply('SO_SO_VIEW', { SOID })
/**
 * Amounts have to agree when edited: 2 × 9240 = 18480.00.
 */
const line = { SOXH: '1', WLID: 'BG.HN02', WLMC: '燃气壁挂炉', WLGG: '24kW', XSSL: '2', XSJG: '9240', XSJE: '18480.00', ZPBZ: 'N' }

export default {
  'html/SO/SO_SO/soview': { extras: { sSOID: SOID } },
  'html/SO/SO_SO/SO': { extras: async () => ({ TYPE: 'EDIT', SO: await order() }) },
  'html/SO/SO_SO/soadd-subpage-editwl': { extras: { OQ00000064: 'SOMX_XSXJ', sWLXX: JSON.stringify([line]) } },
  'html/SO/SO_PUB/FDJETZ': { extras: { SOID, FDJE: '200.00' } },
  'html/SO/SO_PUB/JEFT': { extras: { SOID, SOJE: '36000.00' } },
  'html/SO/SO_PUB/YJPSRQTZ': { extras: { SOID } },
  'html/pub/selmultiSOMX': { extras: { SOID } },
} satisfies Openings
