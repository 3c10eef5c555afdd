import { defineTree } from '@/kit'
import { ask, con } from '@/logic/ask'

/** Task types of the class `RWLXFL`, narrowed to what one task order still needs. */
export default defineTree(({ extra, extras }) => ({
  title: '选择任务类型',
  type: 'RWLX',
  many: extras.sMulti !== 'N',
  load: () =>
    ask(
      'DLG_SELRWLX_RUN',
      con({ RWLXFL: extra('RWLXFL'), FILTER: extra('FILTER'), ZT: extra('ZT'), RWDID: extra('RWDID'), KJDWID: extra('KJDWID') }),
    ),
  id: 'U_RWLX_ID',
  parent: 'U_RWLX_FID',
  leaf: 'U_RWLX_MJBZ',
  text: 'U_RWLX_NAME',
  root: 'ROOT',
}))
