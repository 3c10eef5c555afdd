/** A purchase request in its editor. Its lines are materials or come from sales orders (`LY` "X"), never both. */
import { watch } from 'vue'
import { askYesOrNo, toast } from '@/platform/dialogs'
import { ask, con, insist } from '@/logic/ask'
import { membersOf } from '@/logic/lines'
import { materialLine, orderLine, orderLineKey, savedMembers, storedLine } from '@/logic/PO/PO_PLCGSQ/request'
import { getCurUser } from '@/logic/records'
import { datePart, nestedRows, rowsOf, textOf, today, type Row } from '@/logic/values'
import { useForm, usePage, type Check, type Field, type Form, type LineFormSet, type Lines } from '@/kit'
import { companyField, requestingDepartments } from './fields'

interface Edition {
  save: string
  /** The page that picks sales orders. */
  orders: string
  materialExtras: () => Row
  /** The client edition: lines keep names of their own, and there is no pick-up due date. */
  client?: boolean
}

function headFields(editing: boolean, client: boolean, defaults: Row, leaveOrders: Field['picked']): Field[] {
  const stored = (name: string, label: string, more: Partial<Field> = {}): Field => ({ name, label, from: `DLXQCG_${name}`, ...more })
  return [
    stored('ID', '申请单号', { kind: 'read', hidden: !editing }),
    {
      ...companyField('KJDWID'),
      star: true,
      value: { ID: defaults.KJDWID, MSG: defaults.KJDWJC },
      from: ['DLXQCG_KJDWID', 'KJDW_JC'],
      picked: leaveOrders,
      empties: 'SQBMID',
    },
    {
      name: 'SQBMID',
      label: '申请部门',
      star: true,
      value: { ID: defaults.BMID, MSG: defaults.BMMC },
      from: ['DLXQCG_SQBMID', 'BM_MC'],
      pick: ({ values }) => requestingDepartments(values.KJDWID, { sMulti: 'N' }),
    },
    stored('XQRQ', '需求日期', { kind: 'date', star: true, value: today() }),
    stored('BBXMBM', '报备项目编码'),
    stored('BBXMMC', '报备项目名称'),
    stored('BBXMDZ', '报备项目地址'),
    stored('SQR', '申请人', { value: getCurUser().username }),
    stored('SQRQ', '申请日期', { kind: 'date', value: today() }),
    stored('TDDQR', '提单到期日', { kind: 'datetime', hidden: client }),
    stored('LY', '生成方式', { hidden: true }),
    stored('BZ', '备注', { kind: 'area', lines: 2 }),
  ]
}

export function useRequestEditor(lines: Lines | LineFormSet, { save, orders, materialExtras, client = false }: Edition) {
  const page = usePage()
  const TYPE = page.extra('TYPE', 'ADD')
  const editing = TYPE === 'EDIT'
  const row = nestedRows(page.extras[editing ? 'DLXQCG' : 'jSONDEF'])[0] ?? {}
  const form: Form = useForm(headFields(editing, client, editing ? {} : row, leaveOrders))
  /** A line knows its source, which decides the rows that it shows. */
  const add = (added: Row[]) => lines.add(added.map((line) => ({ ...line, LY: form.values.LY })))

  if (editing) {
    form.fill(row)
    lines.fill(rowsOf(row.DLXQCGMX).map((line) => ({ ...storedLine(line, client), LY: form.values.LY })))
  }
  watch(
    () => lines.lines.length,
    (count) => count || form.set('LY', 'Z'),
  )
  let company = form.text('KJDWID')
  /** Lines of sales orders name the company whose orders they are; a stored one that doesn't is of the request's. */
  async function leaveOrders() {
    const KJDWID = form.text('KJDWID')
    const isForeign = ({ SOID, KJDWIDZD }: Row) => !!SOID && textOf(KJDWIDZD, company) !== KJDWID
    if (KJDWID !== company && lines.lines.some(isForeign)) {
      if (!(await askYesOrNo('更换公司会删除原公司销售订单的明细，是否继续？'))) return false
      lines.remove(isForeign)
    }
    company = KJDWID
  }

  const checks: Check[] = [
    ['KJDWID', '公司不允许为空！'],
    ['SQBMID', '申请部门不允许为空！'],
    ['XQRQ', '需求日期不允许为空！'],
    [() => datePart(form.text('XQRQ')) < today(), '需求日期不允许小于当前日期！'],
  ]
  const DataVaild = () => form.passes(checks)
  const mayAdd = () => (form.values.LY === 'X' ? void toast('销售订单生成的采购申请单，不允许新增！') : DataVaild())

  async function GETWLXX() {
    const choice = mayAdd() && (await page.pick('html/pub/selmultiWL', { QYTC: 'Y', ...materialExtras() }))
    if (!choice || !choice.ID) return
    const rows = await insist('PO_PLCGSQ_SELWL', { KJDWID: form.text('KJDWID'), WLID: choice.ID, ISQYTC: 'Y' })
    if (rows) add(rows.map((material) => materialLine(material, choice.SL ?? {})))
  }

  const projectText = () => form.bdo('BBXMBM BBXMMC BBXMDZ')
  /** The project that sales orders have brought. */
  let ordersProject = ''
  async function GETSOMXBYSOID() {
    if (lines.lines.length && form.values.LY !== 'X') return toast('申请明细不为空，不允许按销售订单开！')
    const KJDWID = form.text('KJDWID')
    const choice = await page.pick(orders, { KJDWID, KJDWMC: form.shown('KJDWID'), Multi: 'N' })
    if (!choice?.SOID) return
    const rows = await insist('PO_PLCGSQSOMX_RUN', con({ SOID: choice.SOID, KJDWID }))
    if (!rows?.length) return rows && toast('所选销售订单没有可申请的明细！')
    // A line that is in the request already keeps its quantity: of a stored one the server says too little is left.
    const known = new Set(lines.lines.map(orderLineKey))
    const added = rows.map((sold) => orderLine(sold, choice.KJDWID)).filter((line) => !known.has(orderLineKey(line)))
    if (!added.length) return toast('所选销售订单的明细都已在申请中！')
    const source = `按销售订单开，订单号:${choice.SOID}`
    const remark = form.text('BZ')
    const BZ = remark.includes(source) ? remark : [remark, source].filter(Boolean).join('；')
    form.setAll({ XQRQ: datePart(choice.XQRQ), LY: 'X', BZ })
    const project = membersOf(choice, 'BBXMBM BBXMMC BBXMDZ')
    // Orders without a project leave one that was typed or stored, but not that of former orders.
    if (Object.values(project).some(Boolean) || projectText() === ordersProject) {
      form.setAll(project)
      ordersProject = projectText()
    }
    form.set('SQBMID', { ID: choice.BMID, MSG: choice.BMMC })
    add(added)
  }

  async function SaveData() {
    if (!DataVaild() || ('passes' in lines && !lines.passes())) return
    const BDO = form.bdo(`ID KJDWID SQBMID XQRQ LY BBXMBM BBXMMC BBXMDZ SQR SQRQ ${client ? '' : 'TDDQR'} BZ`)
    const DLXQCGMX = lines.text((line) => membersOf(line, client ? `${savedMembers} WLMC WLGG` : savedMembers))
    if (await ask(save, { TYPE, BDO, DLXQCGMX })) page.saved()
  }

  return {
    form,
    /** What the page's `Screen` takes. */
    screen: {
      title: editing ? '编辑采购申请' : '新增采购申请',
      action: '保存',
      run: SaveData,
      tabs: { head: '基本信息', lines: '申请明细' },
    },
    OQ00000118: textOf(row.OQ00000118, 'N'),
    addMaterials: GETWLXX,
    addFromOrders: GETSOMXBYSOID,
    addLine: (line: Row) => mayAdd() && add([line]),
  }
}
