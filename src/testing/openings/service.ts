/*
 * Openings for new customers, service orders, knowledge entries and complaints. Pages of one
 * service order spread the same key and add what they need, which leaves the shared object
 * unchanged. Editors fetch their record when called, and the change request is opened by the
 * workflow ids read from its own reply.
 */
import { askReply, con } from '@/logic/ask'
import type { Openings } from '../openings'

const [newCustomerOrder, dealerOrder] = [{ ID: 'FW260001' }, { ID: 'FW260002' }]
const complaint = { extras: { TSDID: 'TS260008' } }
/**
 * These editors take the whole reply as JSON text under `ID`, where the views take the bare id.
 * Without a reply `JSON.stringify` would give undefined, and the page would get no `ID`.
 */
const edited = (key: { ID: string }) => ({
  extras: async () => ({ TYPE: 'EDIT', ID: JSON.stringify(await askReply('CC_KHFWD_VIEW', con(key))) }),
})

/**
 * Renames the record's `ZSKBG_OFID` and `ZSKBG_OFINST` to the `WFID` and `WFINST` that the page is
 * opened with.
 */
async function waitingRequest() {
  const [, { ZSKBG_OFID, ZSKBG_OFINST }] = (await askReply('DC_ZSKBG_VIEW', con({ ID: 'ZB260002' })))!
  return { WFID: ZSKBG_OFID, WFINST: ZSKBG_OFINST }
}

export default {
  'html/CC/CC_XKHXX/xkhxxview': { extras: { KHID: 'XKH260001' } },
  'html/CC/CC_XKHXX/xkhxxedit': {
    // The bare `KHID` is enough for the view, but the editor needs the record itself.
    extras: async () => ({ TYPE: 'EDIT', XKHXX: await askReply('CC_XKHXX_VIEW', con({ KHID: 'XKH260001' })) }),
  },
  'html/CC/CC_XKHXX/xkhxx_xxzt': { extras: { TYPE: 'EDIT', KHID: 'XKH260001', XXZT: '6' } },
  'html/CC/CC_XKHFWD/xkhfwdview': { extras: newCustomerOrder },
  'html/CC/CC_XKHFWD/xkhfwdedit': edited(newCustomerOrder),
  'html/CC/CC_XKHFWD/xkhfwdlist_pj': { extras: { ...newCustomerOrder, PJGW: '总经理', PJTYPE: '服务单评价' } },
  'html/CC/CC_XKHFWD/xkhfwdlist_xkhfwdmx': { extras: { ...newCustomerOrder, TYPE: 'EDIT', XH: 4 } },
  'html/CC/CC_JXSFWD/jxsfwdview': { extras: dealerOrder },
  'html/CC/CC_JXSFWD/jxsfwdedit': edited(dealerOrder),
  'html/CC/CC_FWDYDSW/fwdydswview': { extras: { ...dealerOrder, XH: '1' } },
  'html/CC/CC_FWDYDSW/fwdydswlist_ydfk': { extras: { ...dealerOrder, MXXH: '1' } },
  'html/DC/DC_ZSK/zskview': { extras: { ZSKID: 'ZS260009' } },
  'html/DC/DC_ZSKBG/zskbgedit': { extras: async () => ({ TYPE: 'ADD', ZSK_PASS: await askReply('DC_ZSK_VIEW', con({ ID: 'ZS260009' })) }) },
  'html/DC/DC_ZSKBG/zskbgview': { extras: waitingRequest },
  'html/DC/DC_TSD/tsdview': { extras: { ID: 'TS260004' } },
  'html/DC/DC_TSD/clfa': complaint,
  'html/DC/DC_TSD/cljg': complaint,
  'html/DC/DC_TSD/gscs': complaint,
} satisfies Openings
