/** The lines of a settlement request and the workers' shares in them: prices, amounts, and what is stored and sent. */
import { amountOf, membersOf, type Line } from '../../lines'
import { numberOf, onPaper, sum, textOf, today, unpadded, type Row } from '../../values'

/** Prices and amounts are shown only once the approval has ended. */
export const showsAmounts = (step: unknown) => step === 'ZZZZ'
/** Such a line was carried over from the request for the concealed work. */
export const isConcealed = ({ YBJSID }: Row) => !!textOf(YBJSID)

export const hasCompletionDate = (type: string) => type !== '010'
export const hasConcealedDate = (type: string) => !['020', '030'].includes(type)

export const portion = (amount: unknown, percent: unknown) => onPaper((numberOf(amount) * numberOf(percent)) / 100, 2)
export function lineAmounts({ JSJG, BCSL, JSBL }: Row) {
  const JSJE = amountOf(BCSL, JSJG)
  return { JSJE, BCJE: portion(JSJE, JSBL) }
}
export function changeLine(line: Row, changes: Row) {
  Object.assign(line, changes)
  return Object.assign(line, lineAmounts(line))
}

const priceIn = (row: Row, process: string) => textOf(process === 'BZGY' ? row.GCJSJGMX_BZGYJSJ : row.GCJSJGMX_JGGYJSJ)

/** A line for a priced material, at the head's process and ratio; `own` brings its quantity and what else differs. */
export function newLine(row: Row, { SGGY, JSBL }: Row, own: Row) {
  const material = { WLID: textOf(row.WL_WLID), WLMC: row.WL_MC, WLGG: row.WL_GG }
  return changeLine({ SFZX: 'N', ...material, JSJG: priceIn(row, SGGY), JSBL }, own)
}
/** A line whose material has no price in the table keeps its own. */
export function reprice(lines: Row[], table: Row[], process: string) {
  for (const line of lines) {
    const row = table.find(({ GCJSJGMX_WLID }) => textOf(GCJSJGMX_WLID) === line.WLID)
    if (row) changeLine(line, { JSJG: priceIn(row, process) })
  }
}

/** The quotation's lines that the request already has. */
export const importedLines = (lines: Row[]) =>
  lines
    .map(({ SOXH }) => textOf(SOXH))
    .filter((SOXH) => SOXH && SOXH !== '-1')
    .join(',')

export const newShare = (worker: Row, { JSLX, RWLX, JSBL }: Row): Row => ({
  RWDMXID: worker.U_GCRWPG_RWDMXID,
  RWDID: worker.U_GCRWPG_ID,
  FWR: worker.U_GCRWPG_RYMC,
  FWRID: worker.U_GCRWPG_RYID,
  RYJSBL: worker.U_GCRWPG_RYJSBL,
  ...{ JSBZ: 'WLID', JSLX, JSDX: '1', SCFS: '1', RWLX, JSBL, JSSL: '1' },
})
/** The shares with the amounts that follow from these lines. */
export function sharedOut(shares: Row[], lines: Row[]) {
  const [JSJG, JSJE] = ['JSJE', 'BCJE'].map((amount) => sum(lines.map((line) => line[amount])))
  return shares.map((share) => ({ ...share, JSJG, JSJE, RYJSJE: portion(JSJE, share.RYJSBL) }))
}

const lineMembers = 'XH SFZX WLID WLMC WLGG BCSL JSJG JSJE JSBL BCJE SOID SOXH YBJSID YBJSXH'
const shareMembers = 'RWDMXID RWDID JSBZ JSLX RWDLX JSDX FWR FWRID RYJSBL SCFS RWLX JSBL JSSL JSJG JSJE RYJSJE'

export const storedLine = (row: Row) =>
  ({ ...membersOf(row, lineMembers, 'GCJSSQMX_'), WLMC: row.WL_MC, WLGG: row.WL_GG, BCJE: row.GCJSSQMX_BCJSJE }) as Row as Line
export const storedShare = (row: Row): Row => ({ ...membersOf(row, shareMembers, 'U_GCRWDJSMX_'), JSRQ: textOf(row.JSRQ) })
export const sentLine = (ID: string, line: Row) => ({ ID, ...membersOf(line, lineMembers) })
export const sentShare = (GCJSSQID: string, share: Row) => ({
  GCJSSQID,
  ...membersOf(share, shareMembers),
  JSRQ: textOf(share.JSRQ, unpadded(today())),
})
