/*
 * Builds the openings of two sets of change pages that differ in folder, list operation, line
 * rules and parameters, and adds a few pages with fixed keys. Each extras function looks up the
 * newest change by itself, so the pages need no fixed change number.
 */
import { ask, askReply } from '@/logic/ask'
import { quotationLines } from '@/logic/SO/SO_SOBG/quotationChange'
import { standardLines, type LineRules } from '@/logic/SO/SO_SOBG/SOBG'
import type { Openings } from '../openings'

const SOID = 'XS260001'

/**
 * Editor and line page both go from newest to change, which loads the record through SO_SOBG_VIEW
 * in either edition. The editor gets the whole reply as JSON text.
 */
function edition(folder: string, list: string, rules: LineRules, parameters: Record<string, string>): Openings {
  const newest = async () => ({ SOBGID: (await ask(list, { PAGEINDEX: '1', PAGESIZE: '1' }))![0].U_SOBG_ID })
  const change = async () => (await askReply('SO_SOBG_VIEW', await newest()))!
  return {
    [`${folder}/sobgview`]: { extras: newest },
    [`${folder}/sobgedit`]: { extras: async () => ({ TYPE: 'EDIT', SOBG: JSON.stringify(await change()) }) },
    [`${folder}/sobg_editwl`]: {
      // The record is the reply's second element; its SOBGMX lines pass through the edition's own
      // rules before they become text.
      extras: async () => ({ ...parameters, WLXX: JSON.stringify((await change())[1].SOBGMX.map(rules.stored)) }),
    },
  }
}

export default {
  ...edition('html/SO/SO_SOBG', 'SO_SOBG_RUN', standardLines, { ZWTU037: 'Y', ZWTU032: 'Y' }),
  ...edition('html/CC/CC_SOBG', 'CC_SOBGKUVF_RUN', quotationLines, { ZWTU037: 'Y', OQ00000649: 'YYY', SOGQ: '1,2,3' }),
  'html/CC/CC_KSBJ/ksbjview': { extras: { sID: 'KS260001' } },
  'html/CC/CC_XXBJ/xxbjview': { extras: { sID: SOID } },
  'html/pub/XSBJD': { extras: { SOID } },
  'html/pub/XSBJDMX': { extras: { SOID } },
} satisfies Openings
