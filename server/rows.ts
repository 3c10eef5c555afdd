import type { Row } from './app'

/** Rows from a text: one a line, values between "|", columns named once. */
export function rowsFrom(columns: string, text: string): Row[] {
  const names = columns.split(' ')
  return text
    .trim()
    .split('\n')
    .map((line) => Object.fromEntries(line.split('|').map((value, index) => [names[index], value.trim()])))
}

/** The ids of a comma list; an empty one has none. */
export const idsOf = (list: unknown) =>
  String(list ?? '')
    .split(',')
    .filter(Boolean)

/** The entry at a position, starting over at the end: seeds vary without chance. */
export const turn = <T>(list: T[], position: number): T => list[position % list.length]
