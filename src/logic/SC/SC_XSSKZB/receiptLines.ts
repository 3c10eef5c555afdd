/** The lines of a sales receipt, and the forms in which they travel. */
import { toast } from '@/platform/dialogs'
import { membersOf, type Line } from '../../lines'
import { numberOf, readNumber, textOf, type Row } from '../../values'

/** What the editor and the line page hand each other, in this order. */
export const lineMembers = 'SOID SOSKXH DFDS XSJE YSJE YHKJE SKJE YSCJJE CJBMID CJYWXH CJMXXH BZ DZ AZDZ'
export const deductionMembers = 'YSCJJE CJBMID CJYWXH CJMXXH'
export const noDeductions = '[{}]'

export function storedLine(row: Row): Line {
  const own = Object.fromEntries(lineMembers.split(' ').map((name) => [name, textOf(row[`XSSKMX_${name}`] ?? row[name])]))
  const address = textOf(row.U_SO_KHDZ)
  return { ...own, XH: row.XSSKMX_ZBMXXH, DFDS: own.DFDS === 'Y' ? 'Y' : 'N', DZ: address, AZDZ: address }
}

/** The server wants the number and line of an advance as numbers. */
const numbered = (line: Row): Row => ({ ...line, CJYWXH: numberOf(line.CJYWXH), CJMXXH: numberOf(line.CJMXXH) })

export const sentLine = (line: Line) =>
  membersOf({ ...numbered(line), ZBMXXH: line.XH }, `ZBMXXH SOID SOSKXH DFDS SKJE ${deductionMembers} BZ`)

/** "[{A:1,B:},{A:2,B:x}]". Nothing in it is quoted, so a value that would read as further members is refused: the user is told, and there is no text. */
export function compactList(lines: Row[], names: string): string | undefined {
  const items: string[] = []
  for (const line of lines) {
    const pairs: string[] = []
    for (const [name, value] of Object.entries(membersOf(numbered(line), names))) {
      const bare = name.endsWith('JE') ? readNumber(value) : value.trim()
      if (bare === undefined || /[,:{}[\]]/.test(bare)) return void toast(`收款明细中的“${value}”无法提交，请修改！`)
      pairs.push(`${name}:${bare}`)
    }
    items.push(`{${pairs.join(',')}}`)
  }
  return items.length ? `[${items.join(',')}]` : ''
}

/** The deductions of those lines that have one. */
export function deductionText(lines: Row[], names = deductionMembers) {
  const deducting = lines.filter(({ CJBMID }) => textOf(CJBMID))
  return deducting.length ? compactList(deducting, names) : noDeductions
}
