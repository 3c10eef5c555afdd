/*
 * Openings for purchase requests, orders, contracts, payments and the scanning pages. The request
 * pages exist under two folders, which share the same `view`, `editor` and `orders` objects, so a
 * change to one of these reaches both. Entries that carry `user` name the account they are meant
 * for; the others leave it out.
 */
import { askReply, con } from '@/logic/ask'
import type { Openings } from '../openings'

const DLXQCGID = 'SQ260012'
const user = 'STORE'
const view = { user, extras: { DLXQCGID } }
/**
 * The page calls the id `DLXQCGID`, while the request wants it as `ID`.
 */
const editor = { user, extras: async () => ({ TYPE: 'EDIT', DLXQCG: await askReply('PO_PLCGSQ_VIEW', con({ ID: DLXQCGID })) }) }
const orders = { user, extras: { KJDWID: '01', KJDWMC: '上海暖通', Multi: 'N' } }
const stock = { KCSL: '96', KMSL: '92', KYKCSL: '92', CGSL: '0', KSQSL: '5' }
/**
 * A line handed over as if just added: 2 × 27.3600 = 54.72. `stock` adds its figures as strings,
 * like the rest.
 */
const line = { WLID: 'QF.HC01', WLMC: '黄铜球阀', WLGG: 'DN20', XQSL: '2', JG: '27.3600', JE: '54.72', ...stock, STATE: 'ADD', XH: '2' }
/**
 * Shared by the receiving and the issuing page, so both start from the same quantities.
 */
const settings = { user, extras: { XH: '1', SL: '0', DSHSL: '2', NOSCAN: 'N', SAME: 'N' } }

export default {
  'html/PO/PO_PLCGSQ/plcgsqview': view,
  'html/PO/PO_PLCGSQ/plcgsqedit': editor,
  'html/PO/PO_PLCGSQ/plcgsqedit_wl': { extras: { LY: 'X', OQ00000118: 'Y', sWLXX: JSON.stringify([line]) } },
  'html/PO/PO_PLCGSQ/plcgsqsolist': orders,
  'html/CC/CC_CGSQDROK/cgsqview': view,
  'html/CC/CC_CGSQDROK/cgsqedit': editor,
  'html/CC/CC_CGSQDROK/cgsqsolist': orders,
  'html/PO/PO_CGDD/cgddview': { extras: { POID: 'CG260012' } },
  'html/PO/PO_XMCGDD/xmcgddview': { extras: { POID: 'CG260013' } },
  'html/PO/PO_CGDDZWT/cgddview': { extras: { POID: 'CG260014' } },
  'html/PO/PO_AZHT/azhtview': { extras: { HTID: 'AH260001' } },
  'html/PO/PO_CGHT/cghtview': { extras: { HTID: 'CH260001' } },
  'html/PO/PO_CGFK/cgfkview': { extras: { FYDJID: 'CF260001' } },
  'html/PO/PO_CGFKZWT/cgfkview': { extras: { FYDJID: 'CF260003' } },
  'html/PO/PO_CGTH/cgthview': { extras: { SHDID: 'CT260001' } },
  'html/VMS/VMS_CGRK/CGRK_SCANSL': settings,
  'html/VMS/VMS_XSCK/XSCK_SCANSL': settings,
  'html/VMS/VMS_SMFH/SMFHedit': { user, extras: async () => ({ jSONDEF: await askReply('SD_DZSMFH_ADD') }) },
} satisfies Openings
