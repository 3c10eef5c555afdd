/*
 * Turns the rows of one workflow into plain entries of id and text; a missing result is passed on
 * as undefined.
 */
import { defineChoice } from '@/kit'
import { ask, con } from '@/logic/ask'

/** The steps of the workflow `OFID`. */
export default defineChoice(({ extra }) => ({
  title: '选择流程状态',
  type: 'SELOFPROC',
  async items() {
    const rows = await ask('DLG_SELOFPROC_RUN', con({ OFID: extra('OFID') }))
    return rows?.map((row) => ({ id: row.OFP_OPID, text: row.OFP_NAME }))
  },
}))
