/*
 * Shows the knowledge categories as a tree linked by their parent column, with several to choose
 * unless `sMulti` is "N".
 */
import { defineTree } from '@/kit'
import { openTable } from '@/logic/choices'

/** Categories of the knowledge base. */
export default defineTree(({ extras }) => ({
  title: '选择知识分类',
  type: 'ZSKFL',
  many: extras.sMulti !== 'N',
  load: () => openTable('ZSKFL', 'ZSKFL_ID, ZSKFL_FL, ZSKFL_MJBZ,ZSKFL_SJID', '', 'ZSKFL_ID'),
  id: 'ZSKFL_ID',
  parent: 'ZSKFL_SJID',
  leaf: 'ZSKFL_MJBZ',
  text: 'ZSKFL_FL',
  root: 'ROOT',
}))
