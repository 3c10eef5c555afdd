/*
 * Finds records for the car pages by asking the server for the first row of a list and renaming
 * its columns to the extras that a page expects. The entries hold the functions themselves, not
 * their results, so requests run only when a page is about to be opened, after login. Nothing is
 * kept between openings.
 */
import { ask, askReply, con } from '@/logic/ask'
import type { Openings } from '../openings'

/**
 * One page of one row is enough. The members come last, so they may override the paging. On an
 * empty list this gives undefined, and the callers then fail as they read a column.
 */
const first = async (operation: string, members = {}) => (await ask(operation, con({ PAGEINDEX: '1', PAGESIZE: '1', ...members })))![0]

async function orderLine() {
  const order = await first('CAR_CLFPSO_RUN')
  return { sSOID: order.SO_SOID, sSOXH: order.SOMX_SOXH, sWLID: order.WL_WLID }
}
/**
 * Two requests: the list row gives the keys, then its YXID fetches the full reply, which is handed
 * on whole as KHYX.
 */
async function prospect() {
  const { KHYX_YXID: YXID, KHYX_KHMC: KHMC, KHYX_KHLX: KHLX, KHYX_KJDWID: KJDWID } = await first('CAR_KHYX_RUN')
  return { YXID, KHMC, KHLX, KJDWID, KHYX: await askReply('CAR_KHYX_VIEW', { YXID }) }
}
/**
 * Asks for PIID 01, the same value that the entry of clfpcx hands over as sPIID.
 */
async function freeCar() {
  const car = await first('CAR_CLFPCX_RUN', { PIID: '01' })
  return { sWLID: car.POMX_WLID, sVIN: car.POMX_VIN, sPOID: car.POMX_POID, sPOXH: car.POMX_POXH }
}
const towing = async () => ({ TCID: (await first('CAR_TCGL_RUN')).TCGL_TCID })

export default {
  'html/car/qcso/sozc/sozcview': { extras: async () => ({ sSOID: (await first('CAR_SOZC_RUN')).SO_SOID }) },
  'html/car/qcso/clfp/clfpcx': { extras: { sPIID: '01', sPPMC: '奥迪' } },
  'html/car/qcso/clfp/clfpso': { extras: freeCar },
  'html/car/qcso/clfp/clfpview': { extras: orderLine },
  'html/car/sobb/sodd/sodetail': { extras: orderLine },
  'html/car/qcso/khyx/khyxview': { extras: prospect },
  'html/car/qcso/khyx/khyxedit': { extras: prospect },
  'html/car/qcso/khyx/khyxgz': { extras: prospect },
  'html/car/qcso/khyx/khyxgd': { extras: prospect },
  'html/car/qcso/khyx/khyxyxcx': { extras: prospect },
  'html/car/qcso/tc/tcglview': { extras: towing },
  'html/car/qcso/tc/tcgledit': { extras: towing },
  'html/car/uc/escsgtj/escsgview': { extras: async () => ({ sPOID: (await first('CAR_ESCSG_RUN')).E_PO_POID }) },
  'html/car/uc/escxstj/escxsview': { extras: async () => ({ sSOID: (await first('CAR_ESCXS_RUN')).E_SO_SOID }) },
  'html/car/pub/SelCLXX': { extras: { sPIID: '0101' } },
} satisfies Openings
