/*
 * Openings for settlement requests, completion statements and receipts. For each of the three, one
 * function fetches the record; its editor gets the reply whole, and its line page gets the lines
 * alone. Those lines pass through the `storedLine` of the form's own logic, so the tests follow
 * that module when its line format changes.
 */
import { askReply, con } from '@/logic/ask'
import * as request from '@/logic/CC/CC_UYGCJSSQ/uygcjssqedit'
import * as receipt from '@/logic/CC/CC_VFHZD/vfhzdedit'
import * as completion from '@/logic/CC/CC_WGJSD/wgjsdedit'
import { nestedRows, type Row } from '@/logic/values'
import type { Openings } from '../openings'

/**
 * `viewed('WGJSD', 'WG260001')` gives a function that asks `CC_WGJSD_VIEW`. Nothing is kept, so
 * every call asks again.
 */
const viewed = (kind: string, ID: string) => async () => (await askReply(`CC_${kind}_VIEW`, con({ ID })))!
const [aRequest, aCompletion, aReceipt] = [viewed('UYGCJSSQ', 'JS260010'), viewed('WGJSD', 'WG260001'), viewed('VFHZD', 'HZ260001')]
/**
 * Turns stored rows into the JSON text that a line page receives. `line` has to belong to the same
 * form as the rows.
 */
const handed = (rows: unknown, line: (row: Row) => Row) => JSON.stringify(nestedRows(rows).map(line))

export default {
  'html/CC/CC_UYGCJSSQ/uygcjssqview': { extras: { ID: 'JS260010' } },
  'html/CC/CC_UYGCJSSQ/uygcjssqedit': { extras: async () => ({ TYPE: 'EDIT', GCJSSQ: JSON.stringify(await aRequest()) }) },
  'html/CC/CC_UYGCJSSQ/uygcjssq-editwl': {
    extras: async () => ({ sWLXX: handed((await aRequest())[1].GCJSSQMX, request.storedLine), GCJSSQOPID: 'ZZZZ' }),
  },
  'html/CC/CC_UYGCJSSQ/uygcjssqimg': {
    // The spread comes first, so the members after it win over those of the same name in the
    // record.
    extras: async () => ({ ...(await aRequest())[1], RWDID: 'JS260010', OQ00000266: 'Y', optTYPE: 'DEL' }),
  },
  'html/CC/CC_WGJSD/wgjsdview': { extras: { ID: 'WG260001' } },
  'html/CC/CC_WGJSD/wgjsdedit': { extras: async () => ({ TYPE: 'EDIT', ID: JSON.stringify(await aCompletion()) }) },
  'html/CC/CC_WGJSD/wgjsd-editwl': { extras: async () => ({ sWLXX: handed((await aCompletion())[1].VFJSDMX, completion.storedLine) }) },
  'html/CC/CC_WGJSD/selmultiSOMX': { extras: { SOID: 'XS260033', WLZL: '3' } },
  'html/CC/CC_WGJSD/selmultiHZDMX': { extras: { RWDID: 'RW260033' } },
  'html/CC/CC_VFHZD/vfhzdview': { extras: { ID: 'HZ260001' } },
  'html/CC/CC_VFHZD/vfhzdedit': { extras: async () => ({ TYPE: 'EDIT', JOSN: await aReceipt() }) },
  'html/CC/CC_VFHZD/vfhzd_editwl': { extras: async () => ({ WLXX: handed((await aReceipt())[1].VFHZDMX, receipt.storedLine) }) },
} satisfies Openings
