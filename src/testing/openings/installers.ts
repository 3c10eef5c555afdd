/*
 * Opens the installers' pages, all as INSTALL. Some get fixed task numbers; others search a task
 * list for a row in a fitting state and take its keys. For the CC_MYWORK2 pages the search leads
 * on to a second request, whose reply is handed over whole or in parts.
 */
import { askReply, con } from '@/logic/ask'
import { rowsOf, type Row } from '@/logic/values'
import type { Openings } from '../openings'

/**
 * Destructured by position, so the names on the left must keep the order of the folders.
 */
const [line, head, contracts, cartridges] = ['DC/DC_MYWORKNEW', 'DC/DC_MYWORK', 'CC/CC_MYWORK', 'CC/CC_MYWORK2'].map(
  (name) => `html/${name}`,
)
const opening = (extras: Openings[string]['extras']) => ({ user: 'INSTALL', extras })

/** The keys of a task under way, as its list hands them over. */
const underWay = (operation: string, asked: Row, fits: (row: Row) => unknown) => async () => {
  // The reply's second element holds the rows as GCD or as GCRWD, depending on the operation.
  const [, { GCD, GCRWD }] = (await askReply(operation, con(asked)))!
  // The search starts at the second row, so a fitting first row isn't taken. If none fits, reading
  // the keys below fails.
  const row = rowsOf(GCD ?? GCRWD)
    .slice(1)
    .find(fits)!
  return { sRWDID: row.U_GCRWD_ID, sKJDWID: row.U_GCRWD_KJDWID, sRWDMXID: row.GCRWDMX_RWDMXID }
}
const ofParts = underWay('CC_MYWORK2_RUN', { JDZT: '2' }, ({ U_GCRWD_TYPE }) => U_GCRWD_TYPE === 'B')
/**
 * Each call goes through the list again: ofParts finds a row of type B, and its sRWDID fetches the
 * record.
 */
const partsReply = async () => (await askReply('CC_MYWORK2_VIEW', con({ RWDID: (await ofParts()).sRWDID })))!
/**
 * Here RWDID carries the whole reply, not a task number as in contract.
 */
const withReply = opening(async () => ({ RWDID: await partsReply() }))
const contract = { RWDID: 'RW260034', KJDWID: '01' }
const stage = opening({ sRWDID: 'RW260001', sRWLX: '9003', sRWMC: '打压测试' })

/**
 * The _sub lists have entries of their own, so the state they show is set here and no frame is
 * opened.
 */
export default {
  [`${line}/myworklist_sub`]: opening({ CX_ZT: '1' }),
  [`${line}/myworkview`]: { ...opening(underWay('DC_MYWORKNEW_RUN', { ZT: '1' }, ({ SHZT }) => SHZT === 'I')), empty: '暂无照片' },
  [`${head}/mygcdlist_sub1`]: opening({ CX_ZT: '2' }),
  [`${head}/mygcdview`]: opening({ sRWDID: 'RW260001', sKJDWID: '01' }),
  [`${head}/mygcd-gcjd`]: stage,
  [`${contracts}/mygcd-gcjd`]: stage,
  [`${contracts}/mygcdlist_sub1`]: opening({ CX_ZT: '2' }),
  [`${contracts}/mygcdview`]: opening({ sRWDID: contract.RWDID, sKJDWID: '01' }),
  [`${contracts}/mywork_jd`]: opening({ ...contract, RWDTYPE: 'W' }),
  [`${contracts}/mywork_pgzd`]: opening(contract),
  [`${contracts}/mywork_fwzd`]: opening(contract),
  [`${contracts}/mywork_wgjd`]: opening({ ...contract, RWDTYPE: 'X', RWLX: '0101', RWLXSX: '交底' }),
  [`${cartridges}/mygcdlist_sub`]: opening({ CX_ZT: '2' }),
  [`${cartridges}/mygcdview`]: opening(ofParts),
  [`${cartridges}/gcrwpg`]: opening({ sRWDID: 'RW260001', sKJDWIDLIST: '01' }),
  [`${cartridges}/mywork_jd`]: withReply,
  [`${cartridges}/mywork_zg`]: withReply,
  [`${cartridges}/mywork_editpjmx`]: opening(async () => {
    // Skips the reply's first element and renames columns of the second: SO becomes PJMX, and
    // U_GCRWD_BJLLID becomes SOID.
    const [, { SO, U_GCRWD_ID, U_GCRWD_KHID, U_GCRWD_BJLLID, U_GCRWD_KJDWID }] = await partsReply()
    return { PJMX: SO, RWDID: U_GCRWD_ID, KHID: U_GCRWD_KHID, SOID: U_GCRWD_BJLLID, KJDWID: U_GCRWD_KJDWID }
  }),
} satisfies Openings
