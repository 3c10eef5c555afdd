/*
 * Openings for customer registration in its several editions. Views share one customer key;
 * editors start either from the reply to an `_ADD` request or from the stored registration.
 */
import { askReply, con } from '@/logic/ask'
import { firstRow } from '@/logic/CC/CC_KHBB/khbb'
import type { Openings } from '../openings'

const key = { KHID: 'KH10002', KJDWID: '01' }
/**
 * The edition is the start of the operation's name: `CC_KHBB` asks `CC_KHBB_VIEW`. `khbb_tzdz`
 * then takes the first `KHDZ` row from the reply's second element.
 */
const view = async (edition: string) => (await askReply(`${edition}_VIEW`, con(key)))!

export default {
  'html/CC/CC_KHBB/khbbedit': { user: 'SALES', extras: async () => ({ TYPE: 'ADD', jSONDEF: await askReply('CC_KHBB_ADD') }) },
  'html/CC/CC_KHBB/khbbview': { extras: key },
  'html/CC/CC_KHBB/khbb_khgz': { extras: { ...key, TYPE: 'ADD', XSSX: 'CJ' } },
  'html/CC/CC_KHBB/khbb_tzdz': { extras: async () => ({ ...key, ZWTX152: '2', KHDZ: firstRow((await view('CC_KHBB'))[1].KHDZ) }) },
  'html/CC/CC_JTKH/jtkhview': { extras: { ID: 'TY260005' } },
  'html/CC/CC_JTKH/jtkhedit': { extras: async () => ({ TYPE: 'EDIT', JTKH: await askReply('CC_JTKH_VIEW', con({ TYXH: 'TY260005' })) }) },
  'html/CC/CC_KHBBQVR/khbbview': { extras: key },
  'html/CC/CC_KHBBQVR/khbbedit': { extras: async () => ({ TYPE: 'ADD', jSONDEF: await askReply('CC_KHBBQVR_ADD') }) },
  'html/CC/CC_KHBBPRUL/khbbview': { extras: key },
  'html/CC/CC_KHBBPRUL/khbbedit': { extras: async () => ({ TYPE: 'EDIT', KH: await view('CC_KHBBPRUL') }) },
} satisfies Openings
