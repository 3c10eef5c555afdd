/*
 * Offers companies from a single request and answers extra columns of the chosen one.
 */
import { defineChoice } from '@/kit'
import { ask } from '@/logic/ask'

/** Companies, limited by the opener's condition `sWHERE`. */
export default defineChoice(({ extra, extras }) => ({
  title: '选择公司',
  type: 'KJDW',
  async items() {
    const rows = await ask('NT_GETCXKJDW', 'sWHERE' in extras ? { WHERE: extras.sWHERE } : {})
    return rows?.map((row) => ({ id: row.KJDW_KJDWID, text: row.KJDW_JC, row }))
  },
  // `row!` holds because `items` puts the row on every entry; dropping it there would break this
  // line.
  answer: ([{ row }]) => ({ FXS: row!.KJDW_FXS, AZGSID: row!.KJDW_AZGSID, TYPE: extra('TYPE') }),
}))
