/** The head of a delivery note, as every editor and the cart's order form fill it in. */
import { toast } from '@/platform/dialogs'
import { insist } from '@/logic/ask'
import { company } from '@/logic/choices'
import { textOf, today, type Row } from '@/logic/values'
import { useForm, type Choice, type Field } from '@/kit'
import { departmentsOf, drawingDepartment, salesOrder, warehousesOf, type Department, type Source } from './editions'

export interface HeadOptions {
  department?: Department
  source?: Source
  /** The consultant's id is saved, and the defaults name the collector. */
  clientEdition?: boolean
  /** The note may go without order and consultant. */
  free?: () => boolean
  locked?: () => boolean
  /** Runs when another warehouse has been chosen; false when what it has could not be read. */
  moved?: () => Promise<boolean>
}

const one = { sMulti: 'N' }

export function useNoteHead({ department = drawingDepartment, source = salesOrder, clientEdition, free, locked, moved }: HeadOptions) {
  const bound = () => !free?.()

  const basic: Field[] = [
    { name: 'THDID', label: '发货单号', hidden: true, from: 'SOTH_THDID' },
    {
      name: 'KJDWID',
      label: '公司',
      star: true,
      from: ['SOTH_KJDWID', 'KJDW_JC'],
      pick: company,
      empties: `BMID CKID ${source.name}`,
    },
    {
      name: 'BMID',
      label: department.label,
      star: true,
      from: ['SOTH_BMID', 'BM_MC'],
      pick: ({ values }) => departmentsOf(values.KJDWID, department, one),
    },
    {
      name: 'CKID',
      label: '仓库',
      star: true,
      from: ['SOTH_CKID', 'CK_MC'],
      pick: ({ values }) => warehousesOf(values.KJDWID, one),
      picked: ({ again }) => again || moved?.(),
    },
    { name: 'TDRQ', label: '开发货单日期', kind: 'date', star: true, value: today(), from: 'TDRQ' },
    { name: 'JHRQ', label: '计划发货日期', kind: 'date', star: true, value: today(), from: 'JHRQ' },
    {
      name: source.name,
      label: source.label,
      star: bound,
      from: source.column,
      pick: ({ values }) => (values.KJDWID ? source.pick(values.KJDWID) : void toast('公司不允许为空！')),
      picked: takeSource,
      empties: 'KHID KHXX TXY TXYID LXR TEL SHDD',
    },
    { name: 'KHID', label: '客户编码', kind: 'read', from: 'SOTH_KHID' },
    { name: 'KHXX', label: '客户信息', kind: 'read', from: 'KH_MC' },
    { name: 'TXY', label: '销售顾问', star: bound, from: 'SOTH_TXY' },
    // The id counts with the name that it came with.
    { name: 'TXYID', label: '', hidden: true, from: ['SOTH_TXYID', 'SOTH_TXY'] },
  ]
  const shipping: Field[] = [
    {
      name: 'THRID',
      label: '提货人',
      from: ['U_SOTH_THRID', 'U_SOTH_THR'],
      pick: ['html/pub/selRYJBXX'],
      // Without a stored number, the one that was typed for him stays.
      picked: ({ RYDH, again }) => textOf(RYDH) && form.setAll({ THRDH: RYDH }, again),
      empties: 'THRDH',
    },
    { name: 'THRDH', label: '提货人电话', kind: 'phone', from: 'U_SOTH_THRDH' },
    { name: 'LXR', label: '联系人', from: 'SOTH_LXR' },
    { name: 'TEL', label: '联系人电话', kind: 'phone', from: 'SOTH_TEL' },
    { name: 'YSFS', label: '运输方式', kind: 'area', lines: 2, from: 'SOTH_YSFS' },
    { name: 'SHDD', label: '交货地点', kind: 'area', lines: 2, from: 'SOTH_SHDD' },
    { name: 'BZ', label: '备注', kind: 'area', lines: 4, from: 'SOTH_BZ' },
  ]
  const form = useForm([...basic, ...shipping].map((field) => Object.assign(field, { locked })))

  async function takeSource({ ID, again }: Choice) {
    const [operation, code, address] = source.customer
    form.set(source.name, ID)
    const [row] = (await insist(operation, { [source.name]: ID })) ?? []
    if (!row) return false
    const facts = {
      KHID: row[code],
      KHXX: row.KH_MC,
      SHDD: row[address],
      LXR: textOf(row.KH_LXR, textOf(row.KH_MC)),
      TEL: textOf(row.KH_TEL, textOf(row.KH_MOBILE)),
      // A consultant who stays keeps his id.
      ...(textOf(row.KH_TXY) && !(again && form.text('TXY')) && { TXY: row.KH_TXY, TXYID: { ID: row.KH_TXYID, MSG: row.KH_TXY } }),
    }
    form.setAll(facts, again)
  }

  return {
    form,
    basic,
    shipping,
    /** The server's start values of a new note; a task's view adds the order to them. */
    takeDefaults(row: Row = {}) {
      form.suggest('KJDWID', { ID: row.KJDWID, MSG: row.KJDWJC })
      // They may come late, when the user has chosen another company.
      if (form.values.KJDWID === textOf(row.KJDWID)) {
        form.suggest('BMID', { ID: row.BMID, MSG: row.BMMC })
        form.suggest('CKID', { ID: row.CKID, MSG: row.CKMC })
      }
      if (clientEdition) {
        form.suggest('THRID', { ID: row.THRID, MSG: row.THRMC })
        form.suggest('THRDH', textOf(row.THRDH))
      }
      const ID = textOf(row[source.name])
      if (ID) void form.choose(source.name, { ID, MSG: ID })
    },
    passes: () =>
      form.passes(
        basic
          .filter(({ star }) => star === true || (star && bound()))
          .map(({ name, label }) => [name, `${label}不允许为空！`] as [string, string]),
      ),
    bdo: () =>
      JSON.stringify([
        {
          ...form.members(`THDID KJDWID BMID CKID TDRQ JHRQ ${source.name} TXY`),
          ...(clientEdition && { TXYID: form.text('TXY') === form.shown('TXYID').trim() ? form.text('TXYID') : '' }),
          THR: form.shown('THRID').trim(),
          ...form.members('THRID THRDH LXR TEL YSFS SHDD BZ'),
        },
      ]),
  }
}
export type NoteHead = ReturnType<typeof useNoteHead>
