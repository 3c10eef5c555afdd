/** What the editors of both editions do alike: the head, the order behind it, and lines taken from that order. */
import { toast } from '@/platform/dialogs'
import { isYes, refusal } from '@/logic/ask'
import type { Line } from '@/logic/lines'
import { rightsOf } from '@/logic/SO/SO_SO/SO'
import { masked, newMaterial, type LineRules } from '@/logic/SO/SO_SOBG/SOBG'
import { commaList, listHolds, rowsOf, textOf, type Row } from '@/logic/values'
import { useForm, useLines, usePage, type Field, type LineNames } from '@/kit'

export const lineNames: LineNames = ['WLXX', 'editXH', 'delXH']

interface Edition {
  /** The pages that pick the order and edit the lines. */
  picker: string
  lineEditor: string
  rules: LineRules
  /** The change time of a new change. */
  time: string
  intention?: boolean
  readOrder: (SOID: string) => Promise<Row | undefined>
  /** Further extras of the picker of order lines, and of the line editor. */
  linePickerExtras?: Row
  lineEditorExtras: () => Row | Promise<Row>
}

/** The head's members, with their columns in an order. */
const orderColumns = {
  LLDID: 'U_SO_LLDID',
  KHID: 'SO_KHID',
  KHMC: 'U_SO_KHMC',
  KHDZ: 'U_SO_KHDZ',
  KHDH: 'U_SO_KHDH',
  BMMC: 'BM_MC',
  TXY: 'SO_TXY',
  DDRQ: 'DDRQ',
}

export type ChangeEditor = ReturnType<typeof useChangeEditor>

export function useChangeEditor(edition: Edition) {
  const page = usePage()
  const TYPE = page.extra('TYPE', 'ADD')
  const editing = TYPE === 'EDIT'
  /** The stored change, or the extras of a new one; both bring the parameters. */
  const start: Row = editing ? (rowsOf(page.extras.SOBG)[1] ?? {}) : page.extras
  const rights = rightsOf({ ZWTU013: start.ZWTU013, OQ00000141: start.OQ00000141 })

  const lines = useLines({
    start: 0,
    editor: edition.lineEditor,
    names: lineNames,
    hand: edition.rules.handed,
    extras: edition.lineEditorExtras,
  })
  const add = (added: Row[]) => lines.add(added.map((line) => masked(line, rights)))

  const fields: Field[] = [
    {
      name: 'SOID',
      label: '报价单号',
      star: true,
      from: 'U_SOBG_SOID',
      pick: () => (lines.lines.length ? void toast('明细不为空，报价单号不可变更！') : [edition.picker]),
      picked: ({ ID }) => loadOrder(ID),
    },
    { name: 'LLDID', label: '意向单号', kind: 'read', from: 'U_SOBG_LLDID', hidden: !edition.intention },
    { name: 'KHID', label: '客户编码', kind: 'read', from: 'U_SOBG_KHID' },
    { name: 'KHMC', label: '客户名称', kind: 'read', from: 'U_SOBG_KHMC' },
    { name: 'KHDZ', label: '客户地址', kind: 'read', from: 'U_SOBG_KHDZ' },
    { name: 'KHDH', label: '客户电话', kind: 'read', from: 'U_SOBG_KHDH' },
    { name: 'BMMC', label: '销售部门', kind: 'read', from: 'BM_MC' },
    { name: 'TXY', label: '销售顾问', kind: 'read', from: 'U_SOBG_TXY' },
    { name: 'DDRQ', label: '报价日期', kind: 'read', from: 'DDRQ' },
    { name: 'BGRQ', label: '变更时间', kind: 'read', from: 'BGRQ', value: edition.time },
    { name: 'BZ', label: '备注', kind: 'area', from: 'U_SOBG_BZ', lines: 4 },
    { name: 'SOBGID', label: '变更单号', from: 'U_SOBG_ID', hidden: true },
  ]
  const form = useForm(fields)
  if (editing) {
    form.fill(start)
    lines.fill(rowsOf(start.SOBGMX).map((row) => masked(edition.rules.stored(row), rights) as Line))
  }

  /** False when the order could not be read. */
  async function loadOrder(SOID: string) {
    const order = await edition.readOrder(SOID)
    if (!order) return false
    form.set('SOID', SOID)
    form.take(order, orderColumns)
  }

  async function takeOrderLines() {
    const taken = lines.lines.filter(({ SOXH }) => SOXH && SOXH !== newMaterial)
    const extras = { REMOVESOXHLIST: commaList(taken, 'SOXH'), SOID: form.text('SOID'), ...edition.linePickerExtras }
    const picked = await page.pick('html/pub/selmultiSOMX', extras)
    if (!picked?.ID) return
    if (!isYes(picked.SOMX)) return toast(refusal(picked.SOMX))
    add(picked.SOMX.flatMap((row) => (listHolds(picked.ID, textOf(row.SOMX_SOXH)) ? [edition.rules.ordered(row)] : [])))
  }

  return {
    editing,
    start,
    form,
    lines,
    add,
    loadOrder,
    takeOrderLines,
    hasOrder: () => form.passes([['SOID', '报价单号 不允许为空！']]),
    saved: () => ({ TYPE, BDO: form.bdo('SOBGID SOID BZ'), SOBGMX: lines.text(edition.rules.saved) }),
  }
}
