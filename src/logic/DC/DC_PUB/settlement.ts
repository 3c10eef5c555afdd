/** Settlement rows. A line is one priced item; it has a row for each person who shares in it, and its rows have the same key. */
import { onPaper, rounded, rowsOf, textOf, type Row } from '../../values'
import { typedNumber } from './typedNumber'

/** Standard, type and object, under the names by which the line pages are handed them. */
export type LineKey = Record<'JSBZ_EDIT' | 'JSLX_EDIT' | 'JSDX_EDIT', string>

export const keyOf = (row: Row): LineKey => ({
  JSBZ_EDIT: textOf(row.U_GCRWDJSMX_JSBZ),
  JSLX_EDIT: textOf(row.U_GCRWDJSMX_JSLX),
  JSDX_EDIT: textOf(row.U_GCRWDJSMX_JSDX),
})
export const isOfLine = (row: Row, key: LineKey) =>
  Object.entries(keyOf(row)).every(([name, value]) => key[name as keyof LineKey] === value)

/** The rows after a line page has answered: its line comes last, also when it was only changed. */
export const withAnswer = (rows: Row[], { JSBZ_EDIT, JSMX, AddJSMX, EditJSMX }: Row) => [
  ...(JSBZ_EDIT ? rowsOf(JSMX) : rows),
  ...rowsOf(EditJSMX ?? AddJSMX),
]

type Creator = [id: string, name: string, time: string]
export interface Payee {
  id: string
  name: string
  share: string
  company: string
  salesCompany: string
  installingCompany: string
  creator?: Creator
}

/** The worker (object "1") or the supervisor ("2") of a crew row, if it has one. */
export function crewPayee(row: Row, object: string): Payee | undefined {
  const role = object === '2' ? 'JL' : 'RY'
  const [id, name, share] = ['ID', 'MC', 'JSBL'].map((column) => textOf(row[`U_GCRWPG_${role}${column}`]))
  if (!id || !name || !textOf(row.U_GCRWPG_ID)) return undefined
  return {
    id,
    name,
    share,
    company: textOf(row.U_GCRWPG_KJDWID),
    salesCompany: textOf(row[`${role}_XS`]),
    installingCompany: textOf(row[`${role}_AZ`]),
  }
}

export function storedPayee(row: Row, withCreator = false): Payee {
  const [id, name, share, company, ...creator] = 'FWRID FWR RYJSBL KJDWID CJRID CJR CJSJ'
    .split(' ')
    .map((column) => textOf(row[`U_GCRWDJSMX_${column}`]))
  const companies = { company, salesCompany: textOf(row.KJDWID_XS), installingCompany: textOf(row.KJDWID_AZ) }
  return { id, name, share, ...companies, creator: withCreator ? (creator as Creator) : undefined }
}

/**
 * The rows of a line as it was typed. `line.material` is the stored row of a line that pays for a material and still does.
 * Each person's amount is rounded by itself, so they need not add up to the line's.
 */
export function settlementRows(line: Row, payees: Payee[], user: Creator): Row[] {
  const [quantity, price, ratio] = [line.JSSL, line.JSJG, line.JSBL].map(typedNumber)
  const amount = Number(onPaper((quantity * price * ratio) / 100, 2))
  return payees.map(({ id, name, share, salesCompany, installingCompany, creator = user }) => ({
    U_GCRWDJSMX_RWDID: line.RWDID,
    U_GCRWDJSMX_JSBZ: line.JSBZ,
    U_GCRWDJSMX_JSJG: String(rounded(price, 4)),
    U_GCRWDJSMX_JSSL: String(rounded(quantity, 3)),
    U_GCRWDJSMX_JSJE: String(amount),
    U_GCRWDJSMX_JSLX: line.JSLX,
    U_GCRWDJSMX_JSBL: line.JSBL,
    U_GCRWDJSMX_JCBL: '0',
    U_GCRWDJSMX_JCJE: '0',
    U_RWJSJGB_WRJSLXMC: line.material ? textOf(line.material.U_RWJSJGB_WRJSLXMC) : line.standardName,
    WLXX: textOf(line.material?.WLXX),
    U_RWJSJGB_BBID: line.BBID,
    U_GCRWDJSMX_JSDX: line.JSDX,
    U_GCRWDJSMX_FWR: name,
    U_GCRWDJSMX_FWRID: id,
    U_GCRWDJSMX_RYJSBL: String(typedNumber(share)),
    RYJSJE: String(Number(onPaper((amount * typedNumber(share)) / 100, 2))),
    KJDWID_XS: salesCompany,
    KJDWID_AZ: installingCompany,
    U_GCRWDJSMX_QSLY: line.material ? 'SO' : 'JSBZ',
    U_GCRWDJSMX_SCFS: '1',
    U_GCRWDJSMX_CJRID: creator[0],
    U_GCRWDJSMX_CJR: creator[1],
    U_GCRWDJSMX_CJSJ: creator[2],
    U_GCRWDJSMX_WHRID: '',
    U_GCRWDJSMX_WHR: '',
    U_GCRWDJSMX_WHSJ: '',
    U_JSLX_MC: line.typeName,
  }))
}
