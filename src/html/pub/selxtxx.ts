/*
 * Shows the product systems as a tree, linked by their parent column, and echoes `sLX` when the
 * opener has sent it, even with an empty value.
 */
import { defineTree } from '@/kit'
import { openTable } from '@/logic/choices'

/** Product systems. */
export default defineTree(({ extras }) => ({
  title: '选择系统',
  type: 'XT',
  many: extras.sMulti !== 'N',
  selectAll: true,
  // The condition keeps the row with the id "Y" out of the tree.
  load: () => openTable('U_GCXTFL', 'U_GCXTFL_ID, U_GCXTFL_FID, U_GCXTFL_MJBZ, U_GCXTFL_NAME', "AND U_GCXTFL_ID <> 'Y'", 'U_GCXTFL_ID'),
  id: 'U_GCXTFL_ID',
  parent: 'U_GCXTFL_FID',
  leaf: 'U_GCXTFL_MJBZ',
  text: 'U_GCXTFL_NAME',
  root: 'ROOT',
  answer: 'sLX' in extras ? { LX: extras.sLX } : {},
}))
