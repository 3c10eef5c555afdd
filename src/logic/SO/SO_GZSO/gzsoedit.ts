/** A contract's lines are those of a sales order, without cost and warranty. */
import type { Line } from '../../lines'
import type { OrderRights } from '../SO_SO/SO'

export const contractRights: OrderRights = { OQ00000064: '', OQ00000141: 'Y', ZWTU013: 'N' }

const handed = 'WLID WLMC WLGG XSSL XSJG XSJE KMSL KYKCSL JGBJG XSXJ XH ZPBZ MDZT'.split(' ')
export const handedLine = (line: Line) => Object.fromEntries(handed.map((name) => [name, line[name]]))

export function savedLine({ WLID, XSSL, XSJG, XH, TC, TCWLID, ZPBZ, MDZT }: Line) {
  return { WLID, XQSL: XSSL, JG: XSJG, SOXH: XH, TC, TCWLID, ZPBZ, MDZT }
}
