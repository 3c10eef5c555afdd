/*
 * Openings for repairs, cost requests, site changes and a printed form. Views receive an id; the
 * editors go through `edited`, which fetches the record when the page's extras are called. The
 * printed form alone gets all its text written out, since it asks for nothing here.
 */
import { askReply, con } from '@/logic/ask'
import type { Openings } from '../openings'

/**
 * Only the `CC_UYGCBX` view opens the dispatched repair; editing and handling pages in both
 * folders use the unhandled one.
 */
const [unhandled, dispatched] = ['WX260026', 'WX260013']
/**
 * `extra` names the member that holds the reply: 'GCBX' gives `{ TYPE: 'EDIT', GCBX: reply }`. It
 * has to be the name that the page reads, which differs from form to form.
 */
const edited = (extra: string, view: string, members: object) => ({
  extras: async () => ({ TYPE: 'EDIT', [extra]: await askReply(view, members) }),
})
/**
 * The view page wants this `RWDID` as `GCRWDID`, so it is mapped there by hand.
 */
const checklist = { RWDID: 'RW260007', KJDWID: '01' }
const customer = { extras: { KHID: 'KH10021' } }

export default {
  'html/DC/DC_GCBX/gcbxview': { extras: { GCBXID: unhandled } },
  'html/DC/DC_GCBX/gcbxedit': edited('GCBX', 'DC_GCBX_VIEW', con({ ID: unhandled })),
  'html/DC/DC_GCBX/gcbxcl': edited('GCBX', 'DC_GCBX_VIEW', con({ ID: unhandled })),
  'html/CC/CC_UYGCBX/gcbxview': { extras: { GCBXID: dispatched } },
  'html/CC/CC_UYGCBX/gcbxedit': edited('GCBX', 'CC_UYGCBX_VIEW', con({ ID: unhandled })),
  'html/CC/CC_UYGCBX/gcbxcl': edited('GCBX', 'CC_UYGCBX_VIEW', con({ ID: unhandled })),
  'html/DC/DC_GCFYSQ/gcfysqview': { extras: { YWXH: 'GF260017' } },
  'html/DC/DC_GCFYSQ/gcfysqedit': edited('GCFYSQ', 'DC_GCFYSQ_VIEW', { YWXH: 'GF260019' }),
  'html/DC/DC_GCFYSQNEW/gcfysqnewview': { user: 'MANAGER', extras: { ID: 'GS260001' } },
  'html/DC/DC_GCFYSF/gcfysfview': { user: 'MANAGER', extras: { ID: 'SF260001' } },
  'html/CC/CC_SGGCBG/sggcbgview': { extras: { ID: 'SG260001' } },
  'html/CC/CC_SGGCBG/sggcbgedit': edited('SGGCBG', 'CC_SGGCBG_VIEW', con({ ID: 'SG260001' })),
  'html/DC/DC_PUB/sgtxsview': { extras: { GCRWDID: checklist.RWDID, KJDWID: checklist.KJDWID } },
  'html/DC/DC_PUB/sgtxsadd': edited('GCTK_PASS', 'DC_SGTX_VIEW', con(checklist)),
  'html/DC/DC_PUB/wbgbxxlist': customer,
  'html/DC/DC_PUB/wbgbxxlist_sub': customer,
  'html/pub/BBDY': {
    extras: {
      ...{ KJDWJC: '上海暖通', RWDID: 'RW260030', KHMC: '李丽', KHDZ: '浦东新区浦明路99弄2号', DQFWR: '陈刚', FWNR: '清洗室内机滤网' },
      ...{
        CJRQ: '2026-03-02',
        FWRQ: '2026-03-05',
        SFJE: '260.00',
        KJDWZH: '1001 2466 0900',
        KJDWTEL: '021-64001234',
        KJDWQC: '上海暖通工程有限公司',
      },
    },
  },
} satisfies Openings
