/** The lines of an expense claim of the first version, in the members that its line editor knows. */
import { reactive } from 'vue'
import { lineNumbers, linesText, membersOf, type Line } from '../../lines'
import { fixed, listHolds, numberOf, rowsOf, sum, textOf, type Row } from '../../values'

const storedAs = {
  XH: 'FYBXDMX_XH',
  FYXMID: 'FYBXDMX_FYXMID',
  XMMC: 'FYXM_FYXMMC',
  FYMXJE: 'FYBXDMX_YBFYJE',
  FFYMXRQ: 'MXFFYRQ',
  LFYMXRQ: 'MXLFYRQ',
  MXBZ: 'FYBXDMX_BZ',
  ZFDX: 'FYBXDMX_ZFDX',
  ZFDXID: 'FYBXDMX_ZFDXID',
  ZFDXMC: 'FYBXDMX_ZFDXMC',
}
const storedLine = (row: Row) => Object.fromEntries(Object.entries(storedAs).map(([name, column]) => [name, textOf(row[column])])) as Line
const itemOf = (id: unknown, name: unknown) => ({ FYXMID: textOf(id), XMMC: textOf(name) })
const freshLine = (item: Row, period: Row): Row => ({ ...item, FYMXJE: '0', ...period, MXBZ: '' })

export function claimLines() {
  const lines = reactive<Line[]>([])
  let numbers = lineNumbers()
  /** The item that an added line gets. */
  let lastItem: Row | undefined

  const replace = (others: Line[]) => void lines.splice(0, lines.length, ...others)
  const spent = () => lines.filter(({ FYMXJE }) => numberOf(FYMXJE) !== 0)

  return {
    lines,
    /** The lines that count. */
    spent,
    /** In cents, unless an amount is finer. */
    total() {
      const total = sum(lines.map(({ FYMXJE }) => FYMXJE))
      return Number(fixed(total, 2)) === total ? fixed(total, 2) : String(total)
    },
    fill(stored: Row[]) {
      replace(numbers.kept(stored.map(storedLine)))
      const last = lines.at(-1)
      lastItem = last && itemOf(last.FYXMID, last.XMMC)
    },
    /** One line without an amount for each item of a claim type, in place of all there were. */
    propose(items: Row[], period: Row) {
      numbers = lineNumbers(0)
      replace(items.map((item) => numbers.next(freshLine(itemOf(item.BXDDYXM_FYXMID, item.FYXM_FYXMMC), period))))
      const last = items.at(-1)
      lastItem = last && itemOf(last.FYXM_FYXMID, last.FYXM_FYXMMC)
    },
    /** A further line for the line editor, none while no item is known. It joins the others when it comes back. */
    further: (period: Row) => (lastItem ? [numbers.next(freshLine(lastItem, period))] : []),
    /** Takes the line editor's answer. */
    take({ editID, delID }: Row) {
      replace(lines.filter(({ XH }) => !listHolds(delID, XH)))
      for (const edited of rowsOf(editID)) {
        const line = lines.find(({ XH }) => XH === edited.XH)
        if (line) Object.assign(line, edited)
        else lines.push({ XH: edited.XH, ...lastItem, ...edited })
      }
    },
    /** The lines of a save; each carries the payee. Stored lines may name different ones, and keep them until another is `chosen` for all. */
    text: (payee: Row, chosen: boolean) =>
      linesText(
        spent().map(({ XH, FYXMID, FFYMXRQ: FFYRQ, LFYMXRQ: LFYRQ, FYMXJE: YBFYJE, MXBZ: BZ, ...line }) => ({
          XH,
          FYXMID,
          FFYRQ,
          LFYRQ,
          YBFYJE,
          ...(chosen || !line.ZFDX ? payee : membersOf(line, 'ZFDX ZFDXID ZFDXMC')),
          BZ,
        })),
      ),
  }
}
