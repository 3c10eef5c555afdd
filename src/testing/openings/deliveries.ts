/*
 * Opens the delivery pages on demo records chosen by number. Views take the bare key, editors the
 * whole reply of the matching view operation, and line pages one made-up line as JSON text. Pages
 * with a user are opened as INSTALL instead of the default user.
 */
import { ask, askReply, con } from '@/logic/ask'
import type { Openings } from '../openings'

/**
 * The views and editors of both FCSOTH folders share the first number, so another choice must suit
 * all four pages.
 */
const [open, issued, maintenance] = ['FC260016', 'FC260006', 'WF260008']
const line = {
  WLID: 'QF.HC01',
  WLMC: '黄铜球阀',
  WLGG: 'DN20',
  KCSL: '96',
  KLYSL: '92',
  YFSL: '2',
  SFSL: '0',
  YBHSJG: '38.00',
  BZ: '',
  XH: '2',
}
const lines = { extras: { sWLXX: JSON.stringify([line]) } }
/**
 * The caller decides whether the members go bare or through con, since the view operations are
 * asked in both ways. The request waits until the page is opened.
 */
const edited = (view: string, members: object) => ({ extras: async () => ({ TYPE: 'EDIT', SOTH: await askReply(view, members) }) })
/**
 * Also serves as QSWHR of spqsview, so there the extras name the person who is logged in.
 */
const user = 'INSTALL'

export default {
  'html/SD/SD_FCSOTH/FCSOTHview': { extras: { sTHDID: open } },
  'html/SD/SD_FCSOTH/FCSOTHEdit': edited('SD_FCSOTH_VIEW', { THDID: open }),
  'html/SD/SD_FCSOTH/FCSOTH_editwl': lines,
  'html/SD/SD_RWDTH/RWDTHview': { extras: { sTHDID: maintenance } },
  'html/SD/SD_RWDTH/RWDTHEdit': edited('SD_RWDTH_VIEW', con({ ID: maintenance })),
  'html/SD/SD_RWDTH/RWDTH_editwl': lines,
  'html/SD/SD_XSSOTH/XSSOTHview': { extras: { sTHDID: 'TH260001' } },
  'html/SD/SD_SPQS/spqsview': { user, extras: { THDID: issued, QSWHR: user } },
  'html/SD/SD_SPQS/spqs_qs': { user, extras: { THDID: 'FC260013' } },
  'html/SD/SD_SPQS/spqs_qszp': {
    user,
    // The photo comes from the first row of the same delivery that THDID names, so the two belong
    // together.
    extras: async () => ({ THDID: issued, QSZP: (await ask('SD_SPQS_VIEW', { THDID: issued }))![0].SOTH_QSIMAGE }),
  },
  'html/CC/CC_FCSOTHPIWE/FCSOTHview': { extras: { sTHDID: open } },
  'html/CC/CC_FCSOTHPIWE/FCSOTHedit': edited('CC_FCSOTHPIWE_VIEW', con({ ID: open })),
  'html/CC/CC_QTPSD/qtpsdview': { extras: { ID: 'PS260020' } },
  'html/CC/CC_SFLI/fcgwc': { empty: '购物车是空的' },
  'html/CC/CC_SFLI/wlxx': { user, extras: { APPFCFLID: '301020' } },
  'html/CC/CC_SFLI/orderDetails': { user, extras: { THDID: issued } },
} satisfies Openings
