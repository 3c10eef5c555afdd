/*
 * Openings for task orders in four editions. Small helpers shape the extras that recur: `view` for
 * an order's page, `tab` for a list by state, `ofLine` for the pages that work on one order's
 * lines. Editors ask for the order when called, except the `CC_GCDNEWQVR` one, which starts from
 * the reply to `DC_GCD_ADD`.
 */
import { askReply, con } from '@/logic/ask'
import type { Openings } from '../openings'

/** Orders of each form on which work is under way. */
const [head, contract, line, clientLine] = ['RW260001', 'RW260034', 'RW260042', 'RW260070']
/**
 * The parameter's name becomes the member's name, so renaming it changes what the page receives.
 */
const view = (sRWDID: string) => ({ extras: { sRWDID, sKJDWID: '01' } })
/**
 * The lists differ in the state they open on: '2' in the first two editions, '1' in the two newer
 * ones.
 */
const tab = (CX_ZT: string) => ({ extras: { CX_ZT } })
const ofLine = { extras: { RWDID: line, KJDWID: '01' } }

export default {
  'html/DC/DC_GCD/gcdlist_sub1': tab('2'),
  'html/DC/DC_GCD/gcdview': view(head),
  'html/DC/DC_GCD/gcdedit': { extras: async () => ({ TYPE: 'EDIT', RWDXX: await askReply('DC_GCD_VIEW', { RWDID: head }) }) },
  'html/CC/CC_GCDKUVF/gcdlist_sub': tab('2'),
  'html/CC/CC_GCDKUVF/gcdview': { extras: { ID: contract } },
  'html/CC/CC_GCDKUVF/gcdedit': { extras: async () => ({ TYPE: 'EDIT', GCRWD: await askReply('CC_GCDKUVF_VIEW', con({ ID: contract })) }) },
  'html/DC/DC_GCDNEW/gcdnewlist_sub': tab('1'),
  'html/DC/DC_GCDNEW/gcdnewview': view(line),
  'html/DC/DC_GCDNEW/gcdnewedit': { extras: async () => ({ TYPE: 'EDIT', RWDXX: await askReply('DC_GCDNEW_VIEW', con({ ID: line })) }) },
  'html/CC/CC_GCDNEWQVR/gcdnewlist_sub': tab('1'),
  'html/CC/CC_GCDNEWQVR/gcdnewview': view(clientLine),
  'html/CC/CC_GCDNEWQVR/gcdnewedit': { extras: async () => ({ jSONDEF: await askReply('DC_GCD_ADD') }) },
  'html/DC/DC_PUB/gcdnew_zdwg': ofLine,
  'html/pub/SelGCRWDMX': ofLine,
  'html/pub/selGCRWDJDBYID': ofLine,
} satisfies Openings
