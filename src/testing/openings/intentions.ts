/*
 * Openings for pages around one `YXID`. View pages get the bare id as `sYXID` or `YXID`, while
 * both editors share a function that asks for the record when called, so importing this sends no
 * request.
 */
import { ask, askReply, con } from '@/logic/ask'
import type { Openings } from '../openings'

const YXID = 'YX260069'
const edit = { extras: async () => ({ TYPE: 'EDIT', KHYXDJ: await askReply('SO_KHYXSJ_VIEW', { YXID }) }) }

/**
 * Takes the first row of the list and renames its two members; an empty list makes the
 * destructuring throw.
 */
async function site() {
  const [{ KH_KHID, U_KHDZ_DZ }] = (await ask('CC_KHAL_RUN', con({ IMAGEBZ: 'Y' })))!
  return { KHID: KH_KHID, KHDZ: U_KHDZ_DZ }
}

export default {
  'html/SO/SO_KHYXSJ/khyxview': { extras: { sYXID: YXID } },
  'html/SO/SO_KHYXSJ/khyxedit': edit,
  'html/SO/SO_KHYXSJ/KHTZ_add': { extras: { YXID } },
  'html/CC/CC_KHTZ/khtzview': { extras: { sYXID: YXID } },
  'html/CC/CC_KHTZ/khtzedit': edit,
  'html/CC/CC_KHTZ/KHTZ_add': { extras: { YXID, TZFLID: '02' } },
  'html/CC/CC_KHAL/khalview': { extras: site },
  'html/pub/selKHTZ': { user: 'INSTALL', extras: { YXID } },
} satisfies Openings
