/** What the work on a material is paid, and the look-ups that bring materials with those prices. */
import type { Application, Row } from '../../app'
import { documentsOf } from '../../declare'
import { defineFor } from '../../rights'
import { idsOf } from '../../rows'
import { money, number } from '../../values'
import { expand, knownMaterial } from '../materials'
import { linesOf } from '../orders'

export const requestMenu = '/CC_UYGCJSSQ/'
/** Installers reach these two from their task view. */
export const receiptMenu = ['/CC_VFHZD/', '/CC_MYWORK/']
export const completionMenu = ['/CC_WGJSD/', '/CC_MYWORK/']

/** The share of the selling price that goes to the crew, by kind of material. */
const labourShares: Row = { 1: 0.03, 2: 0.12, 3: 0.6, 4: 0.1, 5: 0.1 }
export const labourPrice = ({ PRICE, U_WL_WLZL }: Row) => money(PRICE * labourShares[U_WL_WLZL])

/** Each larger room type pays 5% more, the fine process a fifth more. Without a room type there is no price. */
export function pricesOf(material: Row, roomType: unknown) {
  const standard = number(roomType) && number(labourPrice(material)) * (0.95 + 0.05 * number(roomType))
  return { GCJSJGMX_WLID: material.WL_WLID, GCJSJGMX_BZGYJSJ: money(standard), GCJSJGMX_JGGYJSJ: money(standard * 1.2) }
}

export function definePrices(app: Application) {
  function priced(id: string, roomType: unknown) {
    const material = knownMaterial(app, id)
    return { WL_WLID: id, WL_MC: material.WL_MC, WL_GG: material.WL_GG, ...pricesOf(material, roomType) }
  }

  defineFor(app, requestMenu, {
    CC_UYGCJSSQ_GETGCJSJG: ({ FWHX }) => app.table('WL').map((material) => pricesOf(material, FWHX)),
    CC_UYGCJSSQ_GETWLXX: ({ WLID, FWHX }) => idsOf(WLID).map((id) => priced(id, FWHX)),
    CC_UYGCJSSQ_GETSOWLXX({ SOID, SOXH, FWHX }, caller) {
      return linesOf(app, documentsOf(app, 'SO').findOffered({ SOID }, caller).SO_SOID)
        .filter(({ SOMX_SOXH }) => idsOf(SOXH).includes(SOMX_SOXH))
        .map(({ SOMX_WLID, SOMX_SOID, SOMX_SOXH, SOMX_XQSL }) => ({ ...priced(SOMX_WLID, FWHX), SOMX_SOID, SOMX_SOXH, SOMX_XQSL }))
    },
  })
  defineFor(app, receiptMenu, {
    CC_VFHZD_GETWLXX({ WLIDLIST, ISQYTC }) {
      const rows = expand(app, WLIDLIST, ISQYTC === 'Y').map(({ material, package: part }) => ({
        SOBGMX_WLID: material.WL_WLID,
        WL_MC: material.WL_MC,
        WL_GG: material.WL_GG,
        SOBGMX_XSXJ: money(material.PRICE),
        SOBGMX_BGNWJSJG: labourPrice(material),
        ...(part && { U_CGMB_TCWLID: part.id, U_CGMBMX_SL: String(part.quantity), SOBGMX_BGDJ: String(part.amount / part.quantity) }),
      }))
      return [rows]
    },
  })
}
