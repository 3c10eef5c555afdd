/** The lines of a purchase request: where they come from, and what is saved of them. */
import { amountOf, membersOf, priceOf, type Line } from '../../lines'
import { blanks, commaList, fixed, numberOf, textOf, type Row } from '../../values'

export const savedMembers = 'WLID XQSL JG JE XH TC TCWLID SOID SOXH KJDWIDZD KHIDZD XSLX SOIDZD'
const fresh = { ...blanks('WLID TCWLID SOID SOXH KSQSL KJDWIDZD KHIDZD XSLX SOIDZD'), JG: '0', JE: '0', CGSL: '0', STATE: 'ADD' }
const material = (row: Row) => membersOf(row, 'WLMC=WL_MC WLGG=WL_GG KCSL KMSL KYKCSL')

/** `chosen` has the quantities by id. A package comes as its components, with their figures for one package. */
export function materialLine(row: Row, chosen: Row): Row {
  const inPackage = Object.hasOwn(chosen, textOf(row.TCWLID))
  const count = numberOf(chosen[inPackage ? row.TCWLID : row.WL_WLID])
  const quantity = inPackage ? count * numberOf(row.CGMBSL) : count
  const each = inPackage ? row.CGMBJE : row.WLCW_BZCB
  const JG = inPackage ? priceOf(count * numberOf(each), quantity) : fixed(each, 4)
  return {
    ...fresh,
    ...material(row),
    ...membersOf(row, 'WLID=WL_WLID TC TCWLID'),
    XQSL: fixed(quantity, 3),
    JG,
    JE: amountOf(count, each),
  }
}

export const orderLine = (row: Row, company: unknown): Row => ({
  ...fresh,
  ...material(row),
  ...membersOf(row, 'WLID TC TCWLID SOID SOXH XSLX SOIDZD=SOID_ZD', 'SOMX_'),
  ...membersOf(row, 'XQSL=KSQSL KSQSL KHIDZD=SO_KHID'),
  KJDWIDZD: textOf(company),
})
export const orderLineKey = ({ SOID, SOXH }: Row) => `${textOf(SOID).trim()}-${textOf(SOXH).trim()}`

/** A line without a material, whose name the user types. */
export const typedLine = { ...fresh, WLMC: '', WLGG: '', XQSL: '0', KCSL: '0', KMSL: '0', KYKCSL: '0', KSQSL: '0', SOXH: '0', TC: 'N' }

/** With `ownNames` it is named as it was saved, not as its material is. */
export const storedLine = (row: Row, ownNames: boolean) =>
  ({
    ...membersOf(row, 'XH WLID XQSL=SL JG=DJ JE KCSL KMSL KYKCSL CGSL TC TCWLID SOID SOXH XSLX', 'DLXQCGMX_'),
    ...membersOf(row, 'KJDWIDZD=KJDWID_ZD KHIDZD=KHID_ZD SOIDZD=SOID_ZD', 'DLXQCGMX_'),
    ...(ownNames ? membersOf(row, 'WLMC WLGG', 'DLXQCGMX_') : membersOf(row, 'WLMC=WL_MC WLGG=WL_GG')),
    KSQSL: textOf(row.KSQSL),
    STATE: 'EDIT',
  }) as Row as Line

/** What a request's head takes from its sales orders. Where they differ, the value that turned up last counts. */
export function headOfOrders(orders: Row[]) {
  const distinct = ['SO_BMID', 'SO_BBXMBM', 'SO_BBXMMC', 'SO_BBXMDZ'].map((column) => [
    ...new Set(orders.map((row) => textOf(row[column]))),
  ])
  const [BMID, BBXMBM, BBXMMC, BBXMDZ] = distinct.map((values) => values.at(-1))
  const BMMC = textOf(orders.find((row) => textOf(row.SO_BMID) === BMID)!.BM_MC)
  return {
    head: { SOID: commaList(orders, 'SO_SOID'), ...membersOf(orders.at(-1)!, 'KJDWID XQRQ', 'SO_'), BMID, BMMC, BBXMBM, BBXMMC, BBXMDZ },
    differ: distinct.some(({ length }) => length > 1),
  }
}
