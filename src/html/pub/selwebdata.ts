import { defineChoice } from '@/kit'
import { openTable } from '@/logic/choices'
import type { Row } from '@/logic/values'

/** One row of a server table; the answer also brings every row with its further columns. */
export default defineChoice(({ extras }) => {
  let rows: Row[] = []
  return {
    title: extras.sTitle ?? '请选择',
    type: extras.sType,
    event: extras.sReEvent,
    async items() {
      rows = (await openTable(extras.sTABLENAME, extras.sFIELDNAME, extras.sWHERE, extras.sORDER)) ?? []
      return rows.map((row) => ({ id: row.ID, text: row.MSG }))
    },
    answer: () => ({ jsonobj: [{ RESULT: 'Y' }, ...rows] }),
  }
})
