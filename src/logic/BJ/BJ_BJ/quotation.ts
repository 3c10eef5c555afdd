/** A quotation while it is put together: sections with their lines, and the figures that follow from them. All values are texts. */
import { difference, fixed, nestedRows, numberOf, onPaper, plain, sum, textOf, type Row } from '../../values'

export const systems = { airConditioning: '201803220001', floorHeating: '201803220002', radiators: '201803220003' }
/** The sections that are no rooms and have rules of their own. */
export const items = { equipment: '999999990000', host: '999999990001', fee: '999999990002', materials: '999999990003' }

/** For the systems that heat or cool: the member with their watts for a square metre, and the capacity that their lines show. */
export const climate: Record<string, { watts: string; caption: string; capacity: 'WL_EDZLL' | 'WL_EDZRL' } | undefined> = {
  [systems.airConditioning]: { watts: 'BJCS_XQLL', caption: '制冷量', capacity: 'WL_EDZLL' },
  [systems.floorHeating]: { watts: 'BJCS_XQRL_D', caption: '制热量', capacity: 'WL_EDZRL' },
  [systems.radiators]: { watts: 'BJCS_XQRL_S', caption: '制热量', capacity: 'WL_EDZRL' },
}

const lineMembers = ['WLID', 'WLMC', 'WLGG', 'SL', 'JG', 'TCWLID', 'TC', 'WL_EDZLL', 'WL_EDZRL', 'U_PPWH_NAME'] as const
export type Line = Record<(typeof lineMembers)[number], string> & { key: number; hidden: boolean }

export interface Section {
  ZBXH: number
  BJPZID: string
  name: string
  room: boolean
  /** Area and demand. */
  MJ: string
  XQL: string
  lines: Line[]
  folded: boolean
}

export interface Quotation {
  sections: Section[]
  watts: number
  /** The total area and the match ratio. */
  ZMJ: string
  ZBL: string
  /** By how much the server's total differed from the lines'; it counts until a quantity is typed. */
  carried: number
}

export const isHost = ({ BJPZID }: Section) => BJPZID === items.host
export const hasDemand = (section: Section) => section.room || isHost(section)

export const linesOf = ({ sections }: Quotation, wanted: (section: Section) => boolean = () => true) =>
  sections.filter(wanted).flatMap(({ lines }) => lines)
export const roomLines = (quotation: Quotation) => linesOf(quotation, ({ room }) => room)
export const roomList = ({ sections }: Quotation) =>
  sections
    .filter(({ room }) => room)
    .sort((a, b) => a.ZBXH - b.ZBXH)
    .map(({ BJPZID }) => BJPZID)
    .join(',')

/** Each line counts once, whatever its quantity. */
export const capacityOf = (lines: Line[], column: keyof Line = 'WL_EDZLL') => sum(lines.map((line) => line[column]))
export const totalOf = (quotation: Quotation) =>
  onPaper(sum([quotation.carried, ...linesOf(quotation).map(({ SL, JG }) => plain(numberOf(SL) * numberOf(JG)))]), 2)

/** Indoor by outdoor capacity; undefined without an outdoor unit. */
export function ratioOf(quotation: Quotation) {
  const outdoor = capacityOf(linesOf(quotation, isHost))
  return outdoor ? fixed(capacityOf(roomLines(quotation)) / outdoor, 2) : undefined
}

/** Host demand and ratio follow lines that came or went. Lines without a capacity leave a typed demand alone. */
function setHJ(quotation: Quotation, section: Section, changed: Line[]) {
  if (!changed.some(({ WL_EDZLL }) => numberOf(WL_EDZLL))) return
  const host = quotation.sections.find(isHost)
  if (section.room && host) host.XQL = fixed(capacityOf(roomLines(quotation)), 2)
  quotation.ZBL = ratioOf(quotation) ?? '0'
}

let lastKey = 0
const lineOf = (row: Row) =>
  ({ ...Object.fromEntries(lineMembers.map((member) => [member, textOf(row[member])])), key: ++lastKey, hidden: false }) as Line

export function addLines(quotation: Quotation, section: Section, rows: Row[]) {
  const lines = rows.map(lineOf)
  section.lines.push(...lines)
  section.folded = false
  setHJ(quotation, section, lines)
}
export function removeLines(quotation: Quotation, section: Section, lines: Line[]) {
  section.lines = section.lines.filter((line) => !lines.some(({ key }) => key === line.key))
  setHJ(quotation, section, lines)
}
export function fold(section: Section, folded = !section.folded) {
  section.folded = folded
  for (const line of section.lines) line.hidden = folded
}

export function setArea(quotation: Quotation, room: Section, area: string) {
  room.MJ = area
  room.XQL = fixed(plain((numberOf(area) * quotation.watts) / 1000), 2)
  quotation.ZMJ = fixed(sum(quotation.sections.map(({ room, MJ }) => (room ? MJ : 0))), 2)
}
export function setQuantity(quotation: Quotation, line: Line, quantity: string) {
  line.SL = quantity
  quotation.carried = 0
}

const sectionOf = (ZBXH: number, BJPZID: unknown, name: unknown, room: unknown, MJ?: unknown, XQL?: unknown): Section => ({
  ZBXH,
  BJPZID: textOf(BJPZID),
  name: textOf(name),
  room: room === 'Y',
  MJ: textOf(MJ, '0'),
  XQL: textOf(XQL, '0'),
  lines: [],
  folded: false,
})

/** Configuration items become sections. Rooms that are added later go to the top, one after the other. */
export function addSections({ sections }: Quotation, rows: Row[], place: 'push' | 'unshift') {
  for (const { BJPZ_ID, BJPZ_MC, BJPZ_FJBZ } of rows)
    sections[place](sectionOf(Math.max(0, ...sections.map(({ ZBXH }) => ZBXH)) + 1, BJPZ_ID, BJPZ_MC, BJPZ_FJBZ))
}

/** `rates` has the watts for each system. */
export const newQuotation = (system: string, rates: Row): Quotation => ({
  sections: [],
  watts: numberOf(rates[climate[system]?.watts ?? '']),
  ZMJ: '0.00',
  ZBL: '0.00',
  carried: 0,
})

export const headOf = (record: Row): Row | undefined => nestedRows(record.BJ)[0]

/** A quotation as the server has stored it, demands included; `record` is element 1 of its view's reply. */
export function storedQuotation(record: Row): Quotation {
  const head = headOf(record) ?? {}
  const sections = nestedRows(record.BJZB).map((row) =>
    sectionOf(numberOf(row.BJZB_ZBXH), row.BJZB_BJPZID, row.BJPZMC, row.BJPZ_FJBZ, row.BJZB_MJ, row.BJZB_XQL),
  )
  for (const row of nestedRows(record.BJMX)) {
    const { BJMX_WLID: WLID, WL_MC: WLMC, WL_GG: WLGG, BJMX_XQSL: SL, BJMX_JG: JG, BJMX_TCWLID: TCWLID, BJMX_TC: TC } = row
    const section = sections.find(({ BJPZID }) => BJPZID === textOf(row.BJZB_BJPZID))
    section?.lines.push(lineOf({ ...row, WLID, WLMC, WLGG, SL, JG, TCWLID, TC }))
  }
  const quotation = { ...newQuotation(head.BJ_BJXTID, head), sections, ZMJ: textOf(head.BJ_ZMJ) }
  quotation.ZBL = ratioOf(quotation) ?? quotation.ZBL
  quotation.carried = difference(head.BJ_ZJE, totalOf(quotation))
  return quotation
}

/** What is no number is stored as what the totals count of it. */
const figure = (text: string) => (text.trim() && Number.isFinite(Number(text)) ? text : String(numberOf(text)))

/** The sections and the lines of a save. Lines are numbered anew in the order of the screen. */
export function savedParts({ sections }: Quotation, ID: string) {
  let count = 0
  const BJZB = sections.map((section) => ({
    ID,
    ZBXH: String(section.ZBXH),
    BJPZID: section.BJPZID,
    MJ: section.room ? figure(section.MJ) : '0',
    XQL: hasDemand(section) ? figure(section.XQL) : '0',
  }))
  const BJMX = sections.flatMap(({ ZBXH, lines }) =>
    lines.map(({ WLID, SL, JG, TCWLID, TC }) => ({
      ID,
      ZBXH: String(ZBXH),
      MXXH: String(++count),
      WLID,
      XQSL: figure(SL),
      JG: figure(JG),
      TCWLID,
      TC,
    })),
  )
  return { BJZB: JSON.stringify(BJZB), BJMX: JSON.stringify(BJMX) }
}
