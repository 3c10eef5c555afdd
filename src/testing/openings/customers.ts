/*
 * Opens the customer pages on one demo customer, handing over either its key or its record,
 * freshly loaded for each opening.
 */
import { askReply } from '@/logic/ask'
import type { Openings } from '../openings'

const key = { KHID: 'KH10019', KJDWID: '01' }
/**
 * The reply is a list whose second element holds the record, hence the [1] before KHDZ below.
 */
const customer = async () => (await askReply('SO_KHWH_VIEW', key))!
const edited = { extras: async () => ({ TYPE: 'EDIT', KH: await customer() }) }
/**
 * FPlist_sub has this entry of its own, so its frame isn't opened first to learn what it hands on.
 */
const assigned = { extras: async () => ({ KH: await customer() }) }

export default {
  'html/SO/SO_KHWH/khview-father': { extras: key },
  'html/CC/CC_KHBBDAMEK/khbbview': { extras: key },
  'html/SO/SO_KHWH/KHWH': { extras: async () => ({ TYPE: 'ADD', jSONDEF: await askReply('SO_KHWH_ADD') }) },
  'html/CC/CC_KHBBDAMEK/khbbedit': edited,
  'html/SO/SO_KHWH/KHDZ_AUTO': { extras: { KHDZ: '[{"XH":"2","ZY":"N"}]', ZWTX152: '2' } },
  'html/SO/SO_KHWH/KHWH_TZDZ': { extras: async () => ({ ...key, ZWTX152: '2', KHDZ: (await customer())[1].KHDZ }) },
  'html/SO/SO_KHWH/KHGZ': { extras: { ...key, TYPE: 'ADD' } },
  'html/SO/SO_KHWH/KHWH_GD': { extras: key },
  'html/SO/SO_PUB/PPDL': { extras: async () => ({ ...key, YWLX: 'LS', DZXX: (await customer())[1].KHDZ }) },
  'html/SO/SO_PUB/FPlist': assigned,
  'html/SO/SO_PUB/FPlist_sub': assigned,
} satisfies Openings
