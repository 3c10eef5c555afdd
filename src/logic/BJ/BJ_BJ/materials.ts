/** How a section of a quotation asks for its materials: the default one, or through the package picker. */
import { fixed, rowsOf, sum, textOf, type Row } from '../../values'
import { capacityOf, climate, isHost, items, roomLines, systems, type Quotation, type Section } from './quotation'

/** What was chosen before the configurator, under the names of the extras that bring it. */
const choices = ['BJXTID', 'BJXTMC', 'BJPPID1', 'BJPPMC1', 'BJPPID2', 'BJPPMC2', 'CPXLID', 'CPXLMC', 'OQ00000339', 'OQ00000340'] as const
export type SetUp = Record<(typeof choices)[number], string>

const setUpOf = (row: Row) =>
  Object.fromEntries(choices.map((name) => [name, textOf(row[name], name === 'OQ00000340' ? 'N' : '')])) as SetUp
export const chosenSetUp = (extras: Row) => setUpOf({ ...extras, ...rowsOf(extras.BJCS?.[1]?.CS)[0] })
/** The product series isn't stored. */
export const storedSetUp = (head: Row) =>
  setUpOf({
    BJXTID: head.BJ_BJXTID,
    BJXTMC: head.BJXT_MC,
    BJPPID1: head.BJ_PPID,
    BJPPMC1: head.PPMC,
    BJPPID2: head.BJ_PPID2,
    BJPPMC2: head.PPMC2,
    OQ00000339: head.OQ00000339,
    OQ00000340: head.OQ00000340,
  })

/** What the rooms' lines show together: cooling or heating, by the system. */
function GetNJZLL(quotation: Quotation, { BJXTID }: SetUp) {
  const shown = climate[BJXTID]?.capacity
  return String(shown ? capacityOf(roomLines(quotation), shown) : 0)
}

/** The members that ask for the default material of a room, the host or the fee. */
export function defaultRequest(quotation: Quotation, section: Section, setUp: SetUp, KHDQID: string): Row {
  const { BJXTID, BJPPID1: PP, CPXLID } = setUp
  const { ZMJ } = quotation
  const own = section.room
    ? { KTZL: 'B', PP, ISFILTERMJ: 'Y', MJ: section.MJ }
    : isHost(section)
      ? { KTZL: 'A', PP, ISFILTERZLL: 'N', ZLL: GetNJZLL(quotation, setUp), MJ: ZMJ }
      : { WLZL: '3' }
  return {
    ...{ PAGEINDEX: '1', PAGESIZE: '1', WLID: '', WLMC: '', WLGG: '', WLZL: '', WLLB: '', ISTC: 'N', ISQYTC: 'N', KTZL: '', PP: '' },
    ...{ XT: BJXTID, ISFIRST: 'Y', ISFILTERZLL: 'V', ZLL: '0', ZMJ, BJXTID, ISFILTERMJ: 'N', MJ: '0', CPXL: CPXLID, KHDQID },
    ...own,
  }
}

/** The fee is paid for each indoor unit. */
export function defaultQuantity(quotation: Quotation, { BJPZID }: Section) {
  if (BJPZID !== items.fee) return '1'
  const units = roomLines(quotation)
  return units.length ? fixed(sum(units.map(({ SL }) => SL)), 2) : '0'
}

/** The rooms of floor heating take only their default. */
export const offersPicker = ({ room }: Section, system: string) => !room || system !== systems.floorHeating

/** The filters with which a section opens the package picker. */
export function pickerExtras(quotation: Quotation, section: Section, setUp: SetUp): Row {
  const { BJXTID, BJXTMC, BJPPID1, BJPPMC1, BJPPID2, BJPPMC2, CPXLID, CPXLMC, OQ00000339, OQ00000340 } = setUp
  const ofSystem = { BJXTID, BJXTMC, BJPPID: BJPPID1, BJPPMC: BJPPMC1 }
  const hosts: Record<string, Row> = {
    [systems.airConditioning]: { KTZL: 'A', KTZLMC: '空调外机', ISFILTERZLL: 'N', ZLL: GetNJZLL(quotation, setUp) },
    [systems.floorHeating]: { KTZL: 'D,E', KTZLMC: '锅炉,分水器', BJPPID: `${BJPPID1},${BJPPID2}`, BJPPMC: `${BJPPMC1},${BJPPMC2}` },
    [systems.radiators]: { KTZL: 'D', KTZLMC: '锅炉' },
  }
  const rooms: Record<string, Row> = {
    [systems.airConditioning]: { KTZL: 'B', KTZLMC: '空调内机', ISFILTERMJ: 'Y', MJ: section.MJ, ZLL: section.XQL },
    [systems.radiators]: { KTZL: 'C', KTZLMC: '散热片', BJPPID: BJPPID2, BJPPMC: BJPPMC2 },
  }
  const packages = { ISQYTC: 'Y', CPXLID: '', CPXLMC: '' }
  const bySection: Record<string, Row> = {
    [items.equipment]: packages,
    [items.materials]: packages,
    [items.host]: { ...ofSystem, ...hosts[BJXTID] },
    [items.fee]: { WLZL: '3' },
  }
  return {
    ...{ ISQYTC: 'N', KTZL: '', KTZLMC: '', WLZL: '', ISFILTERZLL: 'V', ISFILTERMJ: 'N', ZLL: '0', MJ: '0' },
    ...{ ZMJ: quotation.ZMJ, CPXLID, CPXLMC, BJPZID: section.BJPZID, OQ00000339, OQ00000340 },
    ...(climate[BJXTID] ? { BJXTID: '', BJXTMC: '', BJPPID: '', BJPPMC: '' } : ofSystem),
    ...(section.room ? { ...ofSystem, ...rooms[BJXTID] } : bySection[section.BJPZID]),
  }
}
