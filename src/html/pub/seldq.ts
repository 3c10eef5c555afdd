/*
 * Loads the whole region table once and filters it in the client before the tree is built.
 */
import { defineTree } from '@/kit'
import { openTable } from '@/logic/choices'
import { rowsOf, textOf, type Row } from '@/logic/values'

/** Regions; `WZDQ` "Y" answers the whole path of names, `DQJOSN` limits one level to the regions listed. */
export default defineTree(({ extras }) => {
  const allowed = rowsOf(extras.DQJOSN)
  // Compares as trimmed text, so the number 11 and "11 " are meant to match.
  const same = (a: unknown, b: unknown) => textOf(a).trim() === textOf(b).trim()
  return {
    title: '选择地区',
    type: 'DQ',
    search: true,
    fullPath: extras.WZDQ === 'Y',
    async load() {
      const rows = await openTable('KHDQ', 'KHDQ_DQID, KHDQ_DQMC, KHDQ_MJBZ, KHDQ_FDQID', '', 'KHDQ_DQID')
      // Only levels with a listed parent are narrowed. With `FDQID` 1 and `DQID` 11 listed, 11
      // stays and its sibling 12 goes, while 21 under 2 stays.
      const offered = ({ KHDQ_DQID, KHDQ_FDQID }: Row) =>
        !allowed.some(({ FDQID }) => same(FDQID, KHDQ_FDQID)) || allowed.some(({ DQID }) => same(DQID, KHDQ_DQID))
      return rows?.filter(offered)
    },
    id: 'KHDQ_DQID',
    parent: 'KHDQ_FDQID',
    leaf: 'KHDQ_MJBZ',
    text: 'KHDQ_DQMC',
    root: '0',
  }
})
