/** Rules of outings. */

/** The members of a save, in their order. */
export const outingMembers =
  'BFID LX BFRID BFR BMID KJDWID BFRQ BFDXDW BFDXFL BFDXZW LXFS XKKH XQCP XMMC BFDX DZ BFNR KHFL LPXQ MPH BFDT KHQY GSMJ GSRS GSXSE JYFW XQCPDL'

const always = ['BFRID', 'BMID', 'BFRQ', 'BFDX', 'LXFS', 'BFDT', 'BFNR']
const byKind: Record<string, string[]> = {
  1: ['XQCP', 'KHFL', 'BFDXFL'],
  2: ['KHQY', 'BFDXDW', 'DZ', 'XKKH', 'JYFW'],
  3: ['KHQY', 'BFDXDW', 'DZ', 'BFDXZW', 'XMMC', 'XKKH', 'XQCPDL'],
}

/** What may not be empty for a kind of party, in the order in which it is asked for. */
export const requiredFor = (kind: string) => [...always, ...(byKind[kind] ?? [])]
