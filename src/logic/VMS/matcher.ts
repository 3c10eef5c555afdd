/**
 * Counts goods by the serial barcodes on them. A line names one or more prefixes, and a unit counts when a barcode has
 * been taken for each. The barcodes of counted units are the serial rows that are saved with the document.
 */
import { numberOf, textOf, type Row } from '../values'

export interface ScanLine {
  XH: string
  WLID: string
  /** The prefixes, joined by ",". */
  SNID: string
  /** The quantity due, and the scanned one. */
  DSHSL: string
  SL: string
  /** "Y" or "N": the line isn't scanned this time; it takes a barcode more than once. */
  NOSCAN: string
  SAME: string
}
export type ScanSettings = Omit<ScanLine, 'WLID' | 'SNID'>

interface Prefix {
  line: ScanLine
  code: string
  seen: boolean
  /** How many barcodes it has taken. */
  count: number
}

export const refusals = {
  elsewhere: '该条码不存在于当前仓库中！',
  foreign: '该条码不存在于当前订单中！',
  complete: '该条码对应物料已经扫描完成！',
  limit: (code: string) => `条码头[${code}]扫描数量已达到上限！`,
  repeated: '不允许扫描相同条码！',
}

const whole = (quantity: string) => Math.trunc(numberOf(quantity))
const repeats = ({ SAME }: ScanLine) => SAME === 'Y'
export const isComplete = ({ SL, DSHSL }: ScanLine) => numberOf(SL) === numberOf(DSHSL)

export class Matcher {
  /** Barcodes that lie in another warehouse are refused. */
  OQ00000664 = 'Y'
  private otherWarehouses = new Set<string>()
  /** All prefixes of the document, and those of the lines that are still open. */
  private sWLSNLIST: Prefix[] = []
  private sWLSN: Prefix[] = []
  /** Barcodes that wait for the rest of their unit. */
  private sSCANSN: { barcode: string; line: ScanLine }[] = []
  /** Every barcode taken, also for earlier documents, with the line that took it first. */
  private readonly sScanAllSN = new Map<string, ScanLine>()
  /** The barcodes of counted units with their lines, each once. */
  private readonly samewlsn = new Map<string, ScanLine>()

  constructor(readonly variant: 'receiving' | 'issue') {}

  /** Begins a document. `sALLWLSN` has the barcodes of its own warehouse and, after a ";", those of the others. */
  load(lines: ScanLine[], sALLWLSN = '') {
    // Half a unit has not been booked with the others, so it may be scanned again.
    for (const { barcode } of this.sSCANSN) if (!this.samewlsn.has(barcode)) this.sScanAllSN.delete(barcode)
    this.sSCANSN = []
    this.samewlsn.clear()
    this.sWLSNLIST = []
    this.sWLSN = []
    this.otherWarehouses = new Set(sALLWLSN.split(';')[1]?.split(',').filter(Boolean))
    for (const line of lines) this.InsertWLSN(line)
  }

  /** The document is given up unbooked, so its goods may be scanned again. */
  giveUp() {
    const own = new Set(this.sWLSNLIST.map(({ line }) => line))
    for (const [barcode, line] of this.sScanAllSN) if (own.has(line)) this.sScanAllSN.delete(barcode)
  }

  /** The serial rows of a save. */
  get sWLSNJSON(): Row[] {
    const number = this.variant === 'issue' ? 'THDXH' : 'POXH'
    return [...this.samewlsn].map(([WLSN, { XH, WLID }]) => ({ [number]: XH, WLID, WLSN }))
  }

  /** Takes a barcode and gives its line, or changes nothing and says why. */
  InsertSCANSN(scanned: string): { line?: ScanLine; refusal?: string } {
    const issuing = this.variant === 'issue'
    const barcode = issuing ? scanned.replace('\n', '') : scanned
    if (issuing && this.OQ00000664 === 'Y' && this.otherWarehouses.has(barcode)) return { refusal: refusals.elsewhere }

    const matches = ({ code }: Prefix) => barcode.includes(code)
    const prefix = this.sWLSN.find(matches)
    if (!prefix) return { refusal: this.sWLSNLIST.some(matches) ? refusals.complete : refusals.foreign }
    const { line } = prefix
    if (prefix.count >= numberOf(line.DSHSL)) return { refusal: refusals.limit(prefix.code) }
    if (!repeats(line) && this.sScanAllSN.has(barcode)) return { refusal: refusals.repeated }

    this.UpdateSCANBZ(prefix, barcode)
    const unit = this.sWLSN.filter((other) => other.line === line)
    if (unit.every(({ seen }) => seen)) {
      for (const part of unit) this.consume(part)
      this.AddSL(line)
    }
    return { line }
  }

  /** Takes over what the user has set for a line. Its count stays the matcher's own: scans may have come meanwhile. */
  apply(line: ScanLine, { DSHSL, NOSCAN, SAME }: ScanSettings) {
    Object.assign(line, { NOSCAN, SAME, DSHSL: numberOf(DSHSL) < numberOf(line.SL) ? line.SL : DSHSL })
    if (NOSCAN === 'Y') line.SL = line.DSHSL
    if (!isComplete(line)) return
    this.DeleteWLSN(line)
    this.release(line)
  }

  /** Undoes the scanning of a line. */
  clear(line: ScanLine) {
    line.SL = '0'
    for (const [barcode, owner] of this.samewlsn) if (owner === line) this.samewlsn.delete(barcode)
    this.release(line)
    const own = this.sWLSNLIST.filter((prefix) => prefix.line === line)
    for (const prefix of own) Object.assign(prefix, { seen: false, count: 0 })
    if (!isComplete(line) && !this.sWLSN.includes(own[0])) this.sWLSN.push(...own)
  }

  private InsertWLSN(line: ScanLine) {
    // An empty prefix would match every barcode.
    for (const code of textOf(line.SNID).split(',').filter(Boolean)) {
      const prefix = { line, code, seen: false, count: 0 }
      this.sWLSNLIST.push(prefix)
      // A line of which nothing is due would keep the goods from the next line of the same material.
      if (!isComplete(line)) this.sWLSN.push(prefix)
    }
  }

  private DeleteWLSN(line: ScanLine) {
    this.sWLSN = this.sWLSN.filter((prefix) => prefix.line !== line)
  }

  /** What leaves the warehouse under one barcode for all units has no serials. */
  private hasSerials = (line: ScanLine) => this.variant === 'receiving' || !repeats(line)

  private UpdateSCANBZ(prefix: Prefix, barcode: string) {
    const { line } = prefix
    prefix.seen = true
    if (this.hasSerials(line)) prefix.count++
    this.sSCANSN.push({ barcode, line })
    if (!this.sScanAllSN.has(barcode)) this.sScanAllSN.set(barcode, line)
  }

  private consume(prefix: Prefix) {
    const { line, code } = prefix
    const [first, next] = this.sSCANSN.filter((pending) => pending.line === line && pending.barcode.includes(code))
    prefix.seen = !!next
    if (!first) return
    this.sSCANSN.splice(this.sSCANSN.indexOf(first), 1)
    if (this.hasSerials(line) && !this.samewlsn.has(first.barcode)) this.samewlsn.set(first.barcode, line)
  }

  private AddSL(line: ScanLine) {
    if (whole(line.DSHSL) > whole(line.SL)) line.SL = String(whole(line.SL) + 1)
    if (whole(line.DSHSL) === whole(line.SL)) this.DeleteWLSN(line)
  }

  /** The line's barcodes that are in no serial row may be scanned again. */
  private release(line: ScanLine) {
    this.sSCANSN = this.sSCANSN.filter((pending) => pending.line !== line)
    for (const [barcode, owner] of this.sScanAllSN) if (owner === line && !this.samewlsn.has(barcode)) this.sScanAllSN.delete(barcode)
  }
}
