/** The PRUL edition: its saved head, and how building, unit and room are typed. */
import type { Row } from '../../values'

export const headMembers = 'KHID FL MC MOBILE DQ DZ XTXX XXLY TDR KHDJ KJDWID BMID TXY TXYID YJQYRQ XZRID BZ'

export function typedDoor(text: string, { OQ00000541, OQ00000296 }: Row) {
  const kept = OQ00000541 === 'Y' ? text.replace(/[^A-Za-z0-9/]/g, '') : text
  return OQ00000296 === 'Y' ? kept : kept.replace(/^0+/, '')
}
