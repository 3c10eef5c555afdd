/*
 * Openings for prospects, checklists and related customer records. Views take a key as it stands;
 * editors take `TYPE: 'EDIT'` and the reply to a view request that is sent when their function is
 * called.
 */
import { askReply, con } from '@/logic/ask'
import type { Openings } from '../openings'

/**
 * `KHGZ` takes this `ID` as `KHID` but spells out its own '01', so a change of `KJDWID` has to be
 * made there too.
 */
const prospect = { ID: 'XK260014', KJDWID: '01' }
const checklist = { ID: 'CJ260006' }

export default {
  'html/SO/SO_XQWH/xqwhview': { extras: { XQID: 'XQ01' } },
  'html/SO/SO_XQWH/xqwhedit': { extras: async () => ({ TYPE: 'EDIT', XQWH: await askReply('SO_XQWH_VIEW', con({ ID: 'XQ01' })) }) },
  'html/SO/SO_XSKH/xskhview': { extras: prospect },
  'html/SO/SO_XSKH/xskhedit': { extras: async () => ({ TYPE: 'EDIT', XSKH: await askReply('SO_XSKH_VIEW', con(prospect)) }) },
  'html/SO/SO_XSKH/KHGZ': { extras: { KHID: prospect.ID, KJDWID: '01', TYPE: 'ADD' } },
  'html/SO/SO_KHWH/GLKHlist': { extras: { KHXQ: 'XQ01', KHXQMC: '翠湖天地' } },
  'html/SO/SO_KHWH/GLKHlist_sub': { extras: { CX_ZT: '3', CX_KHGS: '家博会' } },
  'html/SO/SO_JJR/jjredit': { extras: async () => ({ TYPE: 'EDIT', JJR: await askReply('SO_JJR_VIEW', { HYH: 'HY0001' }) }) },
  'html/SO/SO_WBKH/wbkhedit': { extras: async () => ({ TYPE: 'EDIT', KH: await askReply('SO_WBKH_VIEW', { KHID: 'WB260001' }) }) },
  'html/CC/CC_KHXXCJB/khxxcjbview': { extras: checklist },
  'html/CC/CC_KHXXCJB/khxxcjbedit': {
    // Asks with the key that the view page opens with, so both pages stand on the same record.
    extras: async () => ({ TYPE: 'EDIT', KHXXCJB_PASS: await askReply('CC_KHXXCJB_VIEW', con(checklist)) }),
  },
} satisfies Openings
