/*
 * Openings for receipts and other payment documents. The receipt is not named by a fixed id but
 * looked up by its state, and each call of `receipt` repeats that search with two requests. View,
 * editor and line pages all build on it, reading the head from the second element of the reply.
 */
import { ask, askReply, con } from '@/logic/ask'
import { membersOf } from '@/logic/lines'
import { lineMembers, storedLine } from '@/logic/SC/SC_XSSKZB/receiptLines'
import type { Openings } from '../openings'

/** A receipt that waits for approval and deducts from an advance. */
async function receipt() {
  // The request narrows the list by `ZT`, and the search below by `XSSKZB_OFINST`. Without a match
  // the destructuring throws.
  const waiting = (await ask('SC_XSSKZB_RUN', con({ ZT: 'N' })))!
  const { XSSKZB_ZBXH } = waiting.find(({ XSSKZB_OFINST }) => XSSKZB_OFINST === '0')!
  return (await askReply('SC_XSSKZB_VIEW', con({ ZBXH: XSSKZB_ZBXH })))!
}
async function linePage() {
  const [, head] = await receipt()
  // Drops the prefix for the page: `XSSKZB_KHID` becomes `KHID`.
  const members = ['ZBXH', 'KJDWID', 'KHID', 'BMID', 'YWXZ', 'YWLX', 'SKYT'].map((name) => [name, head[`XSSKZB_${name}`]])
  // Takes the first line of the receipt, so one without lines will not do. Head and line each
  // travel as a JSON array with one element.
  const MXXX = JSON.stringify([membersOf(storedLine(head.XSSKMX[0]), lineMembers)])
  return { TYPE: 'EDIT', XH: '2', ZBXX: JSON.stringify([Object.fromEntries(members)]), MXXX }
}

export default {
  'html/SC/SC_XSSKZB/xsskzbview': { extras: async () => ({ ZBXH: (await receipt())[1].XSSKZB_ZBXH }) },
  'html/SC/SC_XSSKZB/xsskzbedit': { extras: async () => ({ TYPE: 'EDIT', XSSK: await receipt() }) },
  'html/SC/SC_XSSKZB/xsskmx': { extras: linePage },
  'html/SC/SC_PUB/selYSCJ': { extras: linePage },
  'html/SC/SC_XSTKZB/xstkzbview': { extras: { ZBXH: 'TK260001' } },
  'html/CB/CB_QTFKD/qtfkdview': { extras: { YWXH: 'QF260022' } },
  'html/CB/CB_QTFKD/qtfkdedit': { extras: async () => ({ TYPE: 'EDIT', QTFKD: await askReply('CB_QTFKD_VIEW', { ID: 'QF260022' }) }) },
  'html/CB/CB_QTSKD/qtskdview': { extras: { YWXH: 'QS260001' } },
  'html/pub/SelSOBG': { extras: { SOID: 'XS260010' } },
} satisfies Openings
