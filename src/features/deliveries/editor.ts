/** What the editors of delivery notes share, however they let the user change the lines. */
import { ask, insist } from '@/logic/ask'
import type { Line } from '@/logic/lines'
import { knowsEnough } from '@/logic/needs'
import { headOf, linesOf, pickedLine, storedLine } from '@/logic/SD/SD_FCSOTH/FCSOTH'
import { commaList, nestedRows, textOf, type Row } from '@/logic/values'
import { usePage } from '@/kit'
import { useNoteHead, type HeadOptions } from './head'

export interface EditorOptions extends HeadOptions {
  /** What the title calls the note. */
  name: string
  save: string
  /** The member that holds the lines, in the view and in the save. */
  table?: string
  /** The extras of the material picker. */
  materials: Row
  /** The operation that looks materials up, and its `ISQYTC` for those that are on the note already. */
  lookUp?: [operation: string, again: string]
  /** What a new line takes from its material besides the usual, or in place of it. */
  derive?: (material: Row, line: Row) => Row
}
interface EditedLines {
  lines: Line[]
  fill: (stored: Line[]) => void
  add: (added: Row[]) => void
}

/** `restock` gives the line at an index what another warehouse has of its material. */
export function useNoteEditor(options: EditorOptions, lines: EditedLines, restock: (index: number, material: Row) => void) {
  const { table = 'SOTHMX', lookUp: [operation, again] = ['SD_FCSOTH_SELWL', 'N'] } = options
  const page = usePage()
  const TYPE = page.extra('TYPE', 'ADD')
  const head = useNoteHead({ ...options, moved })

  if (TYPE === 'EDIT') {
    const holder = nestedRows(page.extras.SOTH)[0] ?? {}
    head.form.fill(headOf(holder) ?? {})
    lines.fill(linesOf(holder, table).map((row) => storedLine(row, table)))
  } else head.takeDefaults(nestedRows(page.extras.jSONDEF)[0])

  const lookUp = (WLID: string, ISQYTC: string) => insist(operation, { ...head.form.members('KJDWID CKID'), WLID, ISQYTC })

  async function moved() {
    const materials = lines.lines.length ? await lookUp(commaList(lines.lines, 'WLID'), again) : []
    for (const material of materials ?? [])
      lines.lines.forEach(({ WLID }, index) => WLID === textOf(material.WL_WLID) && restock(index, material))
    return !!materials
  }

  return {
    head,
    title: `${TYPE === 'EDIT' ? '编辑' : '新增'}${options.name}`,
    async add() {
      // On a slow line the parameter that says whether an order is required may still be on its way.
      if (!(await knowsEnough(page.window)) || !page.window.inView || !head.passes()) return
      const choice = await page.pick('html/pub/selmultiWL', options.materials)
      if (!choice?.ID) return
      const materials = await lookUp(choice.ID, 'Y')
      if (!materials) return
      const added = materials.map((material) => [material, pickedLine(material, choice.SL ?? {})])
      lines.add(added.map(([material, line]) => ({ ...line, ...options.derive?.(material, line) })))
    },
    async save(linesText: string) {
      if (await ask(options.save, { TYPE, BDO: head.bdo(), [table]: linesText })) page.saved()
    },
  }
}

export const noteTabs = { head: '基本信息', lines: '发货明细' }
