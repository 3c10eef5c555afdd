import { defineTree } from '@/kit'
import { ask } from '@/logic/ask'

/** Warehouses of a company that the permission code `CKCS` allows. */
export default defineTree(({ extra, extras }) => ({
  title: '选择仓库',
  type: 'CK',
  many: extras.sMulti !== 'N',
  load: () => ask('NT_GETCKLIST', { CKID: '', CKMC: '', KJDWID: extra('KJDWID'), CKCS: extra('CKCS') }),
  id: 'CK_CKID',
  parent: 'CK_SJCKID',
  leaf: 'CK_MJBZ',
  text: 'CK_MC',
  root: '',
}))
