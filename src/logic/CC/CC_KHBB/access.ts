/**
 * Who may change what in a registration. `RYSX` is the user's side: "CJ" closes sales, "KF" is customer service, and
 * anybody else ("TZ") finds customers. Controls are named as the members that they fill.
 */
import { textOf, type Row } from '../../values'
import { isVoid } from './khbb'

interface Situation {
  RYSX: string
  editing: boolean
  /** Whoever found the stored customer also closes the sale. */
  onePerson: boolean
  /** Since the registration was created. */
  hours: number
}

const people = 'TZBMID TZRYID BMID TXYID'
const address = 'DQ XQ NO UNIT ROOM'

export function closedControls({ RYSX, editing, onePerson, hours }: Situation, { OQ00000696, OQ00000638, OQ00000687 }: Row) {
  const late = editing && textOf(OQ00000687) && hours > (Number(OQ00000687) || 0)
  const rules = [
    editing && `FWLX PDLX FBID ${people}`,
    { KF: 'KHDJ', CJ: `${people} TZKHDJ FBID` }[RYSX] ?? 'BMID TXYID KHDJ',
    RYSX === 'CJ' && editing && onePerson && 'FL HX DDYX MC MOBILE TEL TEL2 WX XXLYSM YXJE XTXX YXHD YJQYRQ',
    OQ00000638 !== 'Y' && 'TZRYID',
    late && 'XTXX YXHD XXLY TDR YJQYRQ FL HX DDYX XXLYSM YXJE',
  ]
  const administrator = OQ00000696 === 'Y'
  return new Set([editing && address, ...(administrator ? [] : rules)].flatMap((names) => (names ? names.split(' ') : [])))
}

/** The values of `PDLX_PDFS`. */
export const dispatch = { assigned: '1', rotation: '2', self: '3' }

/** What choosing a dispatch type does: whether the user becomes the closer, and whether one can be picked (undefined: as before). */
export function dispatched(RYSX: string, mode: string): { self: boolean; pickable?: boolean } {
  if (RYSX === 'CJ') return { self: true }
  const known = Object.values(dispatch).includes(mode)
  return { self: RYSX === 'KF' && mode === dispatch.self, pickable: known ? mode === dispatch.assigned : undefined }
}

/** A registration that is older than grade B is valid can't return to it. */
export function gradesOffered(current: string, days: number, validityOfB: number) {
  const grades = ['A', 'B', 'C', 'D']
  return grades.includes(current) ? grades.filter((grade) => grade !== 'B' || current === 'B' || days <= validityOfB) : []
}

export function mayMove(head: Row, user: string, hours: number, { OQ00000696, OQ00000687 }: Row) {
  const late = !!textOf(OQ00000687) && Math.floor(hours) > Math.floor(Number(OQ00000687))
  return !isVoid(head) && (OQ00000696 === 'Y' || ((head.RYSX === 'TZ' || textOf(head.KH_TZRYID) === user) && !late))
}
