/*
 * Openings for wholesale customers and for wholesale, dealer and retail orders. Views get an id,
 * editors the fetched order, and line editors a line written out here as JSON. `view` wraps the
 * members with `con`, so callers pass them plain.
 */
import { askReply, con } from '@/logic/ask'
import type { Openings } from '../openings'

const dealer = { KHID: 'KH20001', KJDWID: '01' }
const view = (operation: string, members: object) => askReply(operation, con(members))
/**
 * One order for each of the three forms; view and editor of a form share it.
 */
const [wholesale, ofDealer, retail] = ['PF260023', 'PF260014', 'LS260009']
/**
 * Used by the editor and by `BBDY`, which both take the reply as `SO`; each call asks anew.
 */
const order = () => view('SO_PFSO_VIEW', { SOID: wholesale })

/**
 * Also used for the dealer order's line, which adds its own price and amount: 2 × 9240 = 18480.00.
 */
const material = { WLID: 'BG-HN-1', WLMC: '燃气壁挂炉', WLGG: '24kW' }
/**
 * The figures belong together with `ZK` below: 95% of 8800.00 is 8360.00, and 2 × 8360.00 =
 * 16720.00. Change one and the others have to follow.
 */
const figures = { XSSL: '2', XSJG: '8360.00', XSJE: '16720.00', KMSL: '18', KYKCSL: '20', JGBJG: '8800.00', XSXJ: '7480.00' }
/**
 * One string for two line editors, wholesale and retail, built once at import.
 */
const sWLXX = JSON.stringify([{ ...material, ...figures, XH: '1', ZK: '95', ZBQ: '24个月', ZPBZ: 'N', MDZT: 'N' }])

export default {
  'html/SO/SO_PFKH/pfkhview': { extras: dealer },
  'html/SO/SO_PFKH/pfkhedit': { extras: async () => ({ TYPE: 'EDIT', KH: await view('SO_PFKH_VIEW', dealer) }) },
  'html/SO/SO_PFKH/pfkh_txy': { extras: { ...dealer, TXYID: 'LINF', TXY: '林峰' } },
  'html/SO/SO_PFSO/pfsoview': { extras: { sSOID: wholesale } },
  'html/SO/SO_PFSO/pfsoedit': { extras: async () => ({ TYPE: 'EDIT', SO: await order() }) },
  'html/SO/SO_PFSO/pfsoedit_wl': { extras: { sWLXX } },
  'html/SO/SO_PFSO/BBDY': { extras: async () => ({ SO: await order() }) },
  'html/CC/CC_FXSO/fxsoview': { extras: { ID: ofDealer } },
  'html/CC/CC_FXSO/fxsoedit': { extras: async () => ({ TYPE: 'EDIT', ID: JSON.stringify(await view('CC_FXSO_VIEW', { ID: ofDealer })) }) },
  'html/CC/CC_FXSO/fxsoadd-subpage-editwl': {
    extras: { sWLXX: JSON.stringify([{ ...material, SOXH: '1', XQSL: '2', JG: '9240', JE: '18480.00' }]) },
  },
  'html/CC/CC_LSDD_NOBALU/lsddview': { extras: { ID: retail } },
  'html/CC/CC_LSDD_NOBALU/lsddedit': { extras: async () => ({ TYPE: 'EDIT', SO: await view('CC_LSDD_NOBALU_VIEW', { ID: retail }) }) },
  'html/CC/CC_LSDD_NOBALU/lsddedit-wl': { extras: { sWLXX } },
} satisfies Openings
