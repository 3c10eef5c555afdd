/** A task line as its installer sees it. */
import { numberOf, rowsOf, textOf, type Row } from '../../values'
import { holdsPhotos } from '../taskOrder'

export interface Step {
  /** The steps of two templates may share their keys. */
  key: string
  /** Its place on the timeline, from 0, which no other step has. */
  place: number
  name: string
  type: string
  /** "I" without photos, "N" while they await approval, "Y" once approved. */
  state: 'I' | 'N' | 'Y'
  /** The order's own step; a template's has none. */
  row?: Row
}

const placeOf = (sortNumber: unknown) => numberOf(sortNumber) && numberOf(sortNumber) - 1

/** Photos lie in ten lists. */
const isPhotographed = (row: Row) => Object.keys(row).some((column) => /^GCRWDJD_IMAGE\d*$/.test(column) && holdsPhotos(row[column]))

const ownStep = (row: Row): Step => ({
  key: textOf(row.GCRWDJD_RWDJDID),
  place: placeOf(row.GCRWDJD_PXXH),
  name: textOf(row.GCRWDJD_XTJDMC),
  type: textOf(row.GCRWDJD_RWLX),
  state: !isPhotographed(row) ? 'I' : row.GCRWDJD_ZT === 'F' ? 'Y' : 'N',
  row,
})
const standardStep = (row: Row): Step => ({
  key: textOf(row.GCXTJDMX_XTJDXH),
  place: placeOf(row.ROWXH),
  name: textOf(row.GCXTJDMX_XTJDMC),
  type: textOf(row.GCXTJDMX_RWLX),
  state: 'I',
})

/** An order without steps of its own brings those of its template. */
export function stepsOf({ IMG }: Row) {
  const rows = rowsOf(IMG)
  const steps = rows.map(rows[0]?.GCXTJDMX_XTJDID === undefined ? ownStep : standardStep)
  // Only steps with a share of the work are numbered; the others have the number of the one before.
  let free = 0
  for (const step of [...steps].sort((one, other) => one.place - other.place)) {
    step.place = Math.max(step.place, free)
    free = step.place + 1
  }
  return steps
}
/** The step to be reported next. */
export const nextStep = (steps: Step[]) => steps.find(({ state }) => state === 'I') ?? steps.at(-1)
/** Finds a step on a timeline that was read anew: others may have come before it, and a template's step may have got a key of its own. */
export function sameStep(steps: Step[], { key, place, name }: Step) {
  const named = steps.filter((step) => step.name === name)
  const known = named.filter((step) => step.key === key)
  if (known.length) return known.find((step) => step.place === place) ?? known[0]
  return named.length === 1 ? named[0] : undefined
}

/** The last row tells type and acceptance; photos and completion count on any row. */
export function lineOf({ GCMX }: Row) {
  const rows = rowsOf(GCMX)
  const last = rows.at(-1) ?? {}
  return {
    type: textOf(last.GCRWDMX_RWLX),
    typeName: textOf(last.U_RWLX_NAME),
    accepted: last.GCRWDMX_JDBZ === 'Y',
    completed: rows.some(({ GCRWDMX_RWWGBZ }) => GCRWDMX_RWWGBZ === 'Y'),
    photographed: rows.some(({ GCRWDMX_TPSC }) => GCRWDMX_TPSC === 'Y'),
    note: textOf(last.GCRWDMXWG_BZ),
  }
}
