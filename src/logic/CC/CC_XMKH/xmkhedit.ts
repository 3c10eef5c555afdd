/** The lines of a project assessment. */
import { numberOf, rowsOf, textOf, type Row } from '../../values'

/** `KHNRJB` is "1" for a heading and "2" for a scored line. */
export type ScoreLine = Record<'XH' | 'KHNR' | 'BZFZ' | 'JFBF' | 'SJFZ' | 'KHNRJB', string>

/** A heading has no score unless someone has entered one. */
export const storedLines = (lines: unknown) =>
  rowsOf(lines).map((line): ScoreLine => {
    const of = (name: string) => textOf(line[`XMKHMX_${name}`])
    const SJFZ = of('KHNRJB') === '1' && !numberOf(of('SJFZ')) ? '' : of('SJFZ')
    return { XH: of('XH'), KHNR: of('KHNR'), BZFZ: of('BZFZ'), JFBF: of('JFBF'), SJFZ, KHNRJB: of('KHNRJB') }
  })

export const standardLines = (items: Row[]) =>
  items.map((item, index): ScoreLine => {
    const of = (name: string) => textOf(item[`XMKHBZMX_${name}`])
    const [SJFZ, KHNRJB] = of('KHNR1') ? ['', '1'] : ['0', '2']
    return { XH: String(index + 1), KHNR: of('KHNR1') || of('KHNR2'), BZFZ: of('BZFZ'), JFBF: of('JFBF'), SJFZ, KHNRJB }
  })

/** The standard score, where the actual one exceeds it. Texts without a leading number are not compared. */
export function exceededCap({ SJFZ, BZFZ }: ScoreLine) {
  const cap = Number.parseFloat(BZFZ)
  return Number.parseFloat(SJFZ) > cap ? String(cap) : undefined
}
