/*
 * Openings for the steps of a task order, nearly all in one folder. Pages that take the same
 * extras are named together and spread into the map by `each`. The extras come from two fixed
 * keys, `head` and `line`, or from functions that read ids out of a fetched order, so those ids
 * need not be written here.
 */
import { askReply, con } from '@/logic/ask'
import { keyOf } from '@/logic/DC/DC_PUB/settlement'
import type { Row } from '@/logic/values'
import type { Openings } from '../openings'

const folder = 'html/DC/DC_PUB'
const head = { RWDID: 'RW260001', KJDWID: '01' }
const line = { RWDID: 'RW260042', KJDWID: '01' }
/**
 * Asks for `head` unless told otherwise; `settledOrder` names another order, whose `JSMX` must
 * have a row.
 */
const headReply = async (RWDID = head.RWDID) => (await askReply('DC_GCD_VIEW', { RWDID }))!
const listed = ({ RWDID, KJDWID }: Row) => ({ extras: { sRWDID: RWDID, sKJDWIDLIST: KJDWID } })

async function settledOrder() {
  const RWDXX = await headReply('RW260005')
  // Adds the key of the first settlement row beside the order, so the page knows which row is
  // meant.
  return { RWDXX, ...keyOf(RWDXX[1].JSMX[0]) }
}
/** The first line of this order is finished and settled. */
async function firstLine() {
  // The line's id and kind are read from the first `GCMX` row, and an order without lines throws
  // here.
  const { GCRWDMX_RWDMXID, GCRWDMX_RWLX, U_RWLX_NAME } = (await askReply('DC_GCDNEW_VIEW', con({ ID: line.RWDID })))![1].GCMX[0]
  const reported = { GCRWDID: line.RWDID, GCRWDMXID: GCRWDMX_RWDMXID, RWLX: GCRWDMX_RWLX, RWLXMC: U_RWLX_NAME }
  // The same row id goes out as `GCRWDMXID` and as `RWDMXID`, and the order's as `RWDID` and
  // `GCRWDID`, because the pages that share these extras differ in the names.
  return { ...line, ...reported, TYPE: 'EDIT', RWDMXID: GCRWDMX_RWDMXID }
}
/**
 * Four steps numbered '1' to '4', whose shares of '25' add up to 100.
 */
const steps = ['进场交底', '管线预埋', '主机安装', '调试验收'].map((name, place) => ({
  GCXTJDMX_XTJDID: String(place + 1),
  GCXTJDMX_XTJDMC: name,
  GCXTJDMX_WGBL: '25',
}))
/**
 * `each('GCD_BZ GCD_TDR', opening)` gives `html/DC/DC_PUB/GCD_BZ` and `html/DC/DC_PUB/GCD_TDR`,
 * both with the same opening object. Names are parted by exactly one space; a second would add a
 * path that ends in a slash.
 */
const each = (names: string, opening: Openings[string]) =>
  Object.fromEntries(names.split(' ').map((name) => [`${folder}/${name}`, opening]))

/**
 * Photos and their groups come from the stored order, along with its kind, which the page takes as
 * `RWDLX`.
 */
async function photoExtras(): Promise<Row> {
  const { IMG, IMGFL, U_GCRWD_RWLX } = (await headReply())[1]
  return { ...head, IMG, IMGFL, RWDLX: U_GCRWD_RWLX, OQ00000266: 'Y', OQ00000270: 'Y', optTYPE: 'DEL' }
}

export default {
  ...each('GCD_BZ GCD_FWRQ GCD_TDR GCD_WLSN SHDQGD_CQGD SHDQGD_SK SHDQGD_WGCS gcdzpsm', { extras: head }),
  ...each('GCRWDJSMX GCRWDJSMX-EDIT', { extras: settledOrder }),
  ...each('gcrwpgnew gcrwjsnew gcrwjsnew_editmx GCDNEW_GCRWSK GCDNEW_GCRWWG', { extras: firstLine }),
  ...each('gcrwjdnew gcrwsknew gcrwpgnew(ZF)', listed(line)),
  [`${folder}/gcrwpg`]: listed(head),
  [`${folder}/gcrwpgnew_editmx`]: { extras: { TYPE: 'ADD', RYJSBLDEF: '100', JLJSBLDEF: '100' } },
  [`${folder}/GCRWDJSMX-ADD`]: { extras: async () => ({ RWDXX: await headReply() }) },
  [`${folder}/GCD_SH`]: { extras: { GCRWDID: head.RWDID, KJDWID: '01', RWLX: '1001', SJS: 'BOSS', OQ00000451: 'Y' } },
  [`${folder}/gcrwdjdedit`]: { extras: { ...line, GCRWDJD: steps } },
  'html/pub/SelRWJSJGB': { extras: async () => ({ JGBB: '01', RWDXX: await headReply() }) },
  [`${folder}/gcdimg`]: { extras: photoExtras },
  [`${folder}/gcdnewimg`]: { extras: { ...line, optTYPE: 'GCDNEW' } },
  'html/CC/CC_MYWORK2/gcdimg': { extras: { ...head, RWLX: '0101' } },
} satisfies Openings
