/** An order change's lines as its editors keep them, and the standard edition's rules. */
import { membersOf, type Line } from '../../lines'
import { parameters } from '../../tavopub'
import { fixed, numberOf, sum, type Row } from '../../values'
import { visible, type OrderRights } from '../SO_SO/SO'

/** The order-line number of a material that the order doesn't have. */
export const newMaterial = '-1'

/** The extras of the editor for a new change, with the parameter that only its edition takes; nothing when they could not be read. */
export async function newChangeExtras(parameter: string) {
  const ids = ['ZWTU037', 'ZWTU032', 'ZWTU013', 'OQ00000141', parameter]
  const values = await parameters(ids.join(';'))
  return values && { TYPE: 'ADD', ...membersOf(values, ids.join(' ')) }
}

export const zeros = (names: string): Row => Object.fromEntries(names.split(' ').map((name) => [name, '0']))

/** What both editions keep of a line of the order: it starts unchanged. */
export const fromOrder = (row: Row): Row => ({
  ...membersOf(row, 'SOXH WLID YFHSL BJSL=XQSL BJDJ=JG BJJE=JE BGDJ=JG BGZJE=JE BGAZSL=AZSL', 'SOMX_'),
  ...membersOf(row, 'WLMC=WL_MC WLGG=WL_GG YFHBZ XSXJ=U_SOMX_XSXJ BGSPJSJG=U_SOMX_SPJSJG BGSPJSJ=U_SOMX_SPJSJ'),
  ...zeros('BGSL BGJE'),
  BZ: '',
  TC: '',
  TCWLID: '',
})

/** What both editions keep of a priced material, and its quantity: as picked, or for a package's member that of all picked packages. */
export function fromMaterial(row: Row, picked: Row): [line: Row, quantity: number] {
  const packages = picked[row.U_CGMB_TCWLID]
  const single = packages === undefined
  const line = {
    ...membersOf(row, 'WLID XSXJ BGSPJSJG BGSPJSJ=BGSPJSJG', 'SOBGMX_'),
    ...membersOf(row, 'WLMC=WL_MC WLGG=WL_GG TCWLID=U_CGMB_TCWLID'),
    ...zeros('BJSL BJDJ BJJE YFHSL BGAZSL'),
    SOXH: newMaterial,
    YFHBZ: 'N',
    BZ: '',
    TC: single ? 'N' : 'Y',
  }
  return [line, single ? numberOf(picked[row.SOBGMX_WLID]) : numberOf(packages) * numberOf(row.U_CGMBMX_SL)]
}

/** What both editions keep of a stored line. The server calls the amount after the change `BGJE`, which on the phone is the adjustment. */
export const fromStored = (row: Row) => ({
  ...membersOf(row, 'XH SOXH WLID BJSL BJDJ BJJE YFHSL XSXJ BGSL BGDJ BGAZSL BGSPJSJG BGSPJSJ BZ TC TCWLID BGZJE=BGJE', 'U_SOBGMX_'),
  ...membersOf(row, 'WLMC=WL_MC WLGG=WL_GG YFHBZ BGJE'),
})

export const quantityAfter = ({ BJSL, BGSL }: Row) => sum([BJSL, BGSL])

/** How an edition makes its lines and sends them. */
export interface LineRules {
  ordered: (row: Row) => Row
  stored: (row: Row) => Row
  /** For the line editor. */
  handed: (line: Line) => Row
  saved: (line: Line) => Row
}

/** Cost and price limit are 0 in the line itself for a user who may not see them. */
export const masked = (line: Row, rights: OrderRights): Row => ({
  ...line,
  YSCB: visible(rights, 'SOMX_YSCB', line.YSCB),
  XSXJ: visible(rights, 'SOMX_XSXJ', line.XSXJ),
})

export const standardLines: LineRules = {
  ordered: (row) => ({
    ...fromOrder(row),
    ...membersOf(row, 'AZSL YSCB YJJG BGYJJG=YJJG BGYJJE=YJJE BGGCCLFL=GCCLFL', 'SOMX_'),
    ...membersOf(row, 'BGGCCLFLMC=GCCLFLMC'),
  }),
  stored: (row) => ({
    ...fromStored(row),
    ...membersOf(row, 'AZSL YSCB YJJG BGYJJG BGYJJE BGGCCLFL', 'U_SOBGMX_'),
    ...membersOf(row, 'BGGCCLFLMC'),
  }),
  handed: (line) =>
    membersOf(
      line,
      `WLID WLMC WLGG BJSL BJDJ BJJE YFHSL YFHBZ AZSL YSCB XSXJ YJJG BGSL BGDJ BGZJE BGJE
      BGAZSL BGYJJG BGYJJE BGSPJSJG BGSPJSJ BGGCCLFL BGGCCLFLMC BZ XH SOXH`,
    ),
  saved: (line) => membersOf(line, 'WLID BGSL BGDJ BGAZSL BGYJJG BGSPJSJG BGGCCLFL BZ XH SOXH TC TCWLID'),
}

/** Nothing was ordered of a new material, so all of its amount is the adjustment. */
export function standardMaterial(row: Row, picked: Row): Row {
  const [line, quantity] = fromMaterial(row, picked)
  const amount = fixed(quantity * numberOf(row.SOBGMX_BGDJ), 4)
  return {
    ...line,
    ...membersOf(row, 'YSCB BGGCCLFL', 'SOBGMX_'),
    ...membersOf(row, 'BGGCCLFLMC'),
    ...zeros('AZSL YJJG BGYJJG BGYJJE'),
    BGSL: fixed(quantity, 3),
    BGDJ: fixed(row.SOBGMX_BGDJ, 4),
    BGZJE: amount,
    BGJE: amount,
  }
}
