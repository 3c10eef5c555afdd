/*
 * Shows departments as a tree loaded in one request, with several choices allowed unless the
 * opener sends `sMulti` "N". `LX` goes back only if the opener gave it.
 */
import { defineTree } from '@/kit'
import { ask } from '@/logic/ask'

/** Departments. Done with none chosen clears the opener's field. */
export default defineTree(({ extra, extras }) => ({
  title: '选择部门',
  type: 'BM',
  many: extras.sMulti !== 'N',
  none: 'answer',
  chosen: [extra('SELBMID'), extra('SELBMMC')],
  load: () => ask('NT_GETBMLIST', { BMID: '', BMMC: '', KJDWID: extra('KJDWID'), BMCS: extra('BMCS'), CON: extra('CON') }),
  id: 'BM_BMID',
  parent: 'BM_SJBM',
  leaf: 'BM_MJBZ',
  text: 'BM_MC',
  root: '0',
  answer: 'LX' in extras ? { LX: extras.LX } : {},
}))
