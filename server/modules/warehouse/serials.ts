/** Serial barcodes. Any code with a material's prefix is one of its units; `SERIAL` tells where the known ones are. */
import { refuse, type Application, type Row } from '../../app'
import { idsOf } from '../../rows'
import { sentRows, text } from '../../values'
import { materialOf } from '../materials'

const outdoorUnits = '102'

/** "BG.HN02" has the prefix "BGHN02". An outdoor unit comes in two boxes, and what is sold by measure has no barcode. */
export function prefixesOf({ WL_WLID = '', WL_PLID, WL_JLDW = '', U_WL_WLZL, TC }: Row): string {
  const code = WL_WLID.replace('.', '')
  if (WL_JLDW.endsWith('米') || U_WL_WLZL === '3' || TC === 'Y') return ''
  return WL_PLID === outdoorUnits ? `${code}A,${code}B` : code
}
const belongsTo = (material: Row, barcode: string) => idsOf(prefixesOf(material)).some((prefix) => barcode.includes(prefix))
export const materialBy = (app: Application, barcode: string) => app.table('WL').find((material) => belongsTo(material, barcode))

/** The barcodes of a material with their warehouses, "" for those that have left. Each warehouse begins with five: "BGHN02-SH01-1". */
export function whereabouts(app: Application, WLID: string) {
  const warehouses = app.table('CK').filter(({ CK_MJBZ }) => CK_MJBZ === 'Y')
  const opening = idsOf(prefixesOf(materialOf(app, WLID))).flatMap((prefix) =>
    warehouses.flatMap(({ CK_CKID }) => [1, 2, 3, 4, 5].map((place) => ({ WLSN: `${prefix}-${CK_CKID}-${place}`, CKID: CK_CKID }))),
  )
  const moved = app.table('SERIAL').filter((serial) => serial.WLID === WLID)
  return new Map<string, string>([...opening, ...moved].map(({ WLSN, CKID }) => [WLSN, CKID]))
}

/**
 * The serials of a save, each once and on a line that has its material; `check` hears where each is now.
 * The bare prefix is a product's code, the same on all units, and no serial.
 */
export function sentSerials(
  app: Application,
  sent: unknown,
  materialOfLine: (row: Row) => unknown,
  check: (barcode: string, place?: string) => void,
) {
  const places = new Map<string, ReturnType<typeof whereabouts>>()
  const serials = new Map<string, Row>()
  for (const row of sentRows(sent)) {
    const [WLID, WLSN] = [text(row.WLID), text(row.WLSN)]
    const material = materialOf(app, WLID)
    if (!WLSN || idsOf(prefixesOf(material)).includes(WLSN)) continue
    if (materialOfLine(row) !== WLID || !belongsTo(material, WLSN)) refuse(`条码 ${WLSN} 不属于当前单据！`)
    if (serials.has(WLSN)) refuse(`条码 ${WLSN} 重复！`)
    if (!places.has(WLID)) places.set(WLID, whereabouts(app, WLID))
    check(WLSN, places.get(WLID)!.get(WLSN))
    serials.set(WLSN, { WLID, WLSN })
  }
  return [...serials.values()]
}

/** Notes where serials are from now on. */
export const moveSerials = (app: Application, serials: Row[], CKID: string) =>
  void app.table('SERIAL').push(...serials.map((serial) => ({ ...serial, CKID })))
