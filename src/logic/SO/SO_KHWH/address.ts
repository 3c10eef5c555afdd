/**
 * Rules of customers' addresses. `ZWTX152` is the address mode: under "1" the text is typed, under "2" it is composed
 * from its parts, unless the community is one of self-built houses. In a form, `useCommunity` of `features/customers`
 * keeps region and community together.
 */
import { ask, con } from '../../ask'
import { textOf, type Row } from '../../values'

/** Region, street and community run together, then those of building, unit and room that are there, with "-" between them. */
export const composeAddress = (place: unknown[], door: unknown[]) =>
  place.map((part) => textOf(part)).join('') +
  door
    .map((part) => textOf(part))
    .filter(Boolean)
    .join('-')

/** A community's region (`U_XQWH_KHDQ`, `KHDQ_DQMC`), street (`U_XQWH_DZ`) and `U_XQWH_ZJFBZ`; undefined when they could not be read. */
export const communityOf = async (ID: string): Promise<Row | undefined> => (await ask('DLG_SELXQWH_RUN', con({ ID })))?.[0]

/** The extra `DQMS` for a value of the parameter `OQ00000792`. */
export const regionMode = (parameter: unknown) => ({ 2: 'DJQJ', 3: 'ALL' })[textOf(parameter)] ?? 'QJ'

/** Of a path "a,b,c,d": "ALL" keeps "abcd", "DJQJ" keeps "c,d", any other mode "d". */
export const shortenRegion = (path: string, mode: string) =>
  mode === 'ALL'
    ? path.replaceAll(',', '')
    : path
        .split(',')
        .slice(mode === 'DJQJ' ? -2 : -1)
        .join(',')

/** The names from the top down to a region, joined by ","; undefined when they could not be read, twice. */
export async function regionPath(DQID: string) {
  const read = () => ask('DLG_WZKHDQ_RUN', con({ DQID }))
  const [row] = (DQID && ((await read()) ?? (await read()))) || []
  return row ? textOf(row.KHDQMC) : undefined
}

/** What a picked region is called in a mode; undefined when its path could not be read. */
export async function regionName({ ID, MSG }: Row, mode: string): Promise<string | undefined> {
  if (mode === 'QJ') return MSG
  const path = await regionPath(ID)
  return path && shortenRegion(path, mode)
}

/** The extras with which the map pages show a point. */
export const pointExtras = (JD: unknown, WD: unknown, DZ: unknown) => ({ PASS_JD: textOf(JD), PASS_WD: textOf(WD), PASS_DZ: textOf(DZ) })

interface DoorRules {
  /** `OQ00000505`, where addresses are composed. */
  required: boolean
  /** `OQ00000296` */
  leadingZero: boolean
  /** `OQ00000541` */
  plainOnly: boolean
}
/** What can be wrong with `NO`, `UNIT` and `ROOM` of an address, in the order of checking. */
export function doorFaults({ required, leadingZero, plainOnly }: DoorRules): [fails: (address: Row) => boolean, message: string][] {
  const anyPart = (fails: (part: string) => boolean) => (address: Row) =>
    ['NO', 'UNIT', 'ROOM'].some((name) => fails(textOf(address[name])))
  return [
    [anyPart((part) => required && !part), '幢、单元、室不允许为空！'],
    [anyPart((part) => !leadingZero && part.startsWith('0')), '幢、单元、室不允许为0开头！'],
    [anyPart((part) => plainOnly && /[^A-Za-z0-9]/.test(part)), '幢、单元、室只能为字母或者数字！'],
  ]
}
