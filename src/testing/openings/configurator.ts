/*
 * Opens the BJ_BJ pages on one record: the view takes its key, while the WLPZ page takes the whole
 * reply, loaded when it is opened.
 */
import { askReply, con } from '@/logic/ask'
import type { Openings } from '../openings'

const BJID = 'PZ260001'

export default {
  'html/BJ/BJ_BJ/BJview': { extras: { BJID } },
  'html/BJ/BJ_BJ/BJADD_PP': { extras: { BJXTID: '201803220002', BJXTMC: '水地暖', BJXTXX: '[{"BJXT_FJBZ":"Y"}]' } },
  'html/BJ/BJ_BJ/BJADD_WLPZ': { extras: async () => ({ TYPE: 'EDIT', BJXX: await askReply('BJ_BJ_VIEW', con({ ID: BJID })) }) },
} satisfies Openings
