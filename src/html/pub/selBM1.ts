/*
 * Searches departments by name and allows one choice unless `MULTI` is given as something other
 * than "N".
 */
import { definePicker } from '@/kit'

/** Departments as a plain list. */
export default definePicker(({ extra }) => ({
  title: '选择部门',
  type: 'selBM1',
  many: extra('MULTI', 'N') !== 'N',
  operation: 'DLG_BM_VIEW',
  shape: 'con',
  order: 'BMMC PAGEINDEX PAGESIZE KJDWID BMCS CON',
  members: { KJDWID: extra('KJDWID'), BMCS: extra('BMCS'), CON: extra('CON') },
  query: [{ name: 'BMMC', label: '部门名称', live: true }],
  key: 'BM_BMID',
  text: 'BM_MC',
  facts: [['编码', 'BM_BMID']],
  // The opener gets its own `LX` back, whichever department is chosen.
  answer: () => ({ LX: extra('LX') }),
}))
