/*
 * Loads the material categories straight from their table and shows them as a tree.
 */
import { defineTree } from '@/kit'
import { openTable } from '@/logic/choices'

/** Categories of materials. */
export default defineTree(({ extras }) => ({
  title: '选择物料类别',
  type: 'WLLB',
  many: extras.sMulti !== 'N',
  // These columns feed `id`, `parent`, `leaf` and `text` below, so change them together.
  load: () => openTable('PL', 'PL_PIID, PL_SJPLID, PL_MJ, PL_MC', '', 'PL_PIID'),
  id: 'PL_PIID',
  parent: 'PL_SJPLID',
  leaf: 'PL_MJ',
  text: 'PL_MC',
  root: '0',
}))
