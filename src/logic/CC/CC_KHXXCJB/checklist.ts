/** A checklist's parts as they come from the server, and its lines as they are shown and saved. */
import { isYes } from '../../ask'
import { rowsOf, textOf, type Row } from '../../values'

/** The rows of the view's head or lines, each a reply of its own; undefined when that was refused. */
export function partOf(holder: Row | undefined, member: 'KHXXCJB' | 'GCTK') {
  const reply = rowsOf(holder?.[member])
  return isYes(reply) ? reply.slice(1) : undefined
}

export interface Line {
  XH: string
  YJFL: string
  EJFL: string
  NR: string
  WCBZ: 'Y' | 'N'
  MS: string
  /** Who last changed it, and when. */
  WHR?: string
  WHSJ?: string
}

export const storedLine = (row: Row): Line => ({
  XH: textOf(row.GCTK_XH),
  YJFL: textOf(row.GCTK_YJFL),
  EJFL: textOf(row.GCTK_EJFL),
  NR: textOf(row.GCTK_NR),
  WCBZ: row.GCTK_WCBZ === 'Y' ? 'Y' : 'N',
  MS: textOf(row.GCTK_MS),
  WHR: textOf(row.GCTK_WHR),
  WHSJ: textOf(row.WHSJ),
})
export const templateLine = (row: Row) =>
  storedLine({ GCTK_XH: row.ROWS, GCTK_YJFL: row.GCTKLX_YJFL, GCTK_EJFL: row.GCTKLX_EJFL, GCTK_NR: row.GCSGTK_NR })

/** `RWDID` is the task order of reminders; for a customer's checklist it carries the template's name. */
export const savedLines = (lines: Line[], RWDID: string, KJDWID: string) =>
  JSON.stringify(lines.map(({ XH, YJFL, EJFL, NR, WCBZ, MS }) => ({ RWDID, KJDWID, XH, YJFL, EJFL, NR, WCBZ, MS: MS.trim() })))
