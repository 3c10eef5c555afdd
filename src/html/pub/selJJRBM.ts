import { defineTree } from '@/kit'
import { ask } from '@/logic/ask'

/** Departments that brokers belong to, of every company. Done with none chosen clears the opener's field. */
export default defineTree(({ extra, extras }) => ({
  title: '选择经纪人部门',
  type: 'JJRBM',
  many: extras.sMulti !== 'N',
  none: 'answer',
  chosen: [extra('SELBMID'), extra('SELBMMC')],
  load: () => ask('NT_GETJJRBMLIST', { BMID: '', BMMC: '', KJDWID: '', BMCS: extra('BMCS'), CON: extra('CON') }),
  id: 'BM_BMID',
  parent: 'BM_SJBM',
  leaf: 'BM_MJBZ',
  text: 'BM_MC',
  root: '0',
  answer: 'LX' in extras ? { LX: extras.LX } : {},
}))
