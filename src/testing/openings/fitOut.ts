/*
 * Opens the GZ and XM pages on fixed demo records. A view gets the key alone; its editor gets the
 * reply that the view operation gives for the same key, so both show one record. Keys are
 * therefore declared once above and used for both.
 */
import { askReply, con } from '@/logic/ask'
import type { Openings } from '../openings'

const builder = { KHID: 'KH20006', KJDWID: '01' }
const [project, contract, log] = [{ XMID: 'XM260004' }, { SOID: 'GZ260004' }, { RZBH: 'RZ260008' }]
const [progress, assessment] = [{ ID: 'JD260004' }, { ID: 'XMKH260002' }]

/**
 * The extra's name varies by page: editor('GZRZ', 'SO_GZRZ_VIEW', log) hands over TYPE and the
 * reply as GZRZ. Only the returned function sends the request, so importing this needs no server.
 */
const editor = (extra: string, view: string, members: object) => ({
  extras: async () => ({ TYPE: 'EDIT', [extra]: await askReply(view, members) }),
})
/**
 * The amounts must agree: 48 times 11968.00 gives the XSJE of 574464.00.
 */
const line = { WLID: 'BG.HN03', WLMC: '燃气壁挂炉', WLGG: '28kW', XSSL: '48.000', XSJG: '11968.00', XSJE: '574464.00', XH: '2' }
/**
 * Merged with the line into one object for the editwl page. JGBJG repeats its XSJG, and XSXJ is
 * nine tenths of that, 10771.20.
 */
const figures = { KMSL: '12', KYKCSL: '14', JGBJG: '11968.00', XSXJ: '10771.20', ZPBZ: 'N', MDZT: 'N' }

export default {
  'html/SO/SO_GZKH/gzkhview': { extras: builder },
  'html/SO/SO_GZKH/gzkhedit': editor('KH', 'SO_GZKH_VIEW', con(builder)),
  'html/SO/SO_GZXM/gzxmview': { extras: project },
  'html/SO/SO_GZXM/gzxmedit': editor('GCXM', 'SO_GZXM_VIEW', project),
  'html/CC/CC_XMDL/xmdlview': { extras: { ID: project.XMID } },
  'html/SO/SO_GZSO/gzsoview': { extras: contract },
  'html/SO/SO_GZSO/gzsoedit': editor('GCXM', 'SO_GZSO_VIEW', contract),
  'html/SO/SO_GZSO/soadd-subpage-editwl': { extras: { sWLXX: JSON.stringify([{ ...line, ...figures }]) } },
  'html/pub/SelSOSKTJ': { extras: contract },
  'html/SO/SO_GZRZ/gzrzview': { extras: log },
  'html/SO/SO_GZRZ/gzrzedit': editor('GZRZ', 'SO_GZRZ_VIEW', log),
  'html/SO/SO_XMYSDJ/xmysdjview': { extras: { XH: 'XMYS260004' } },
  'html/SO/SO_XMQTFK/xmqtfkview': { extras: { YWXH: 'XMFK260001' } },
  'html/CC/CC_XMJDB/xmjdbview': { extras: progress },
  'html/CC/CC_XMJDB/xmjdbedit': editor('GCJDB', 'CC_XMJDB_VIEW', con(progress)),
  'html/CC/CC_XMKH/xmkhview': { extras: assessment },
  'html/CC/CC_XMKH/xmkhedit': editor('XMKH', 'CC_XMKH_VIEW', con(assessment)),
} satisfies Openings
