/** Rules of customer visits, which work logs share. */
import { textOf, type Row } from '../../values'

/** Positions of the person met. */
export const positions = { ZJL: '总经理', DZ: '店长', CG: '采购', WY: '文员', QT: '其他' }

/** In the order of the table, whichever order they are stored in. */
export const positionNames = (codes: unknown) =>
  Object.entries(positions)
    .flatMap(([code, name]) => (textOf(codes).includes(code) ? [name] : []))
    .join(',')

/** The head of a save; a new customer's address is made of its parts when one of them has `changed`. */
export function visitHead(values: Row, region: string, community: string, changed: boolean) {
  const { XKHBZ, NO, UNIT, ROOM, KHDZ } = values
  const address = XKHBZ === 'Y' && changed ? [region.trim() + community.trim(), NO, UNIT, ROOM].join('-') : KHDZ
  return Object.fromEntries(Object.entries({ ...values, KHDZ: address }).map(([name, value]) => [`KHBF_${name}`, value]))
}
