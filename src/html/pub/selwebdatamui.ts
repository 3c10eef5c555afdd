/*
 * Lets a user tick several rows of a table that the opener describes; its field list has to yield
 * the columns ID and MSG.
 */
import { defineChoice } from '@/kit'
import { openTable } from '@/logic/choices'

/** Several rows of a server table. */
export default defineChoice(({ extras }) => ({
  title: extras.sTitle ?? '请选择',
  type: extras.sType,
  event: extras.sReEvent,
  many: true,
  counts: true,
  none: 'alert',
  lists: true,
  async items() {
    const rows = await openTable(extras.sTABLENAME, extras.sFIELDNAME, extras.sWHERE, extras.sORDER)
    // A table that yields nothing stays undefined here instead of turning into an empty list.
    return rows?.map((row) => ({ id: row.ID, text: row.MSG }))
  },
}))
