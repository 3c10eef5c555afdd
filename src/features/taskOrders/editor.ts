/** What the editors of the head form and the line form share: their common fields, how a business source fills them, and the save. */
import { ask, con } from '@/logic/ask'
import { company } from '@/logic/choices'
import { businessSources, isFromSale, taskSource } from '@/logic/DC/taskOrder'
import { nestedRows, textOf, type Row } from '@/logic/values'
import { usePage, type Check, type Choice, type Field, type Form, type PickerCall, type Source } from '@/kit'
import { appendsToRemark } from './remark'

/** A field that is stored under its own name in the head. */
export const stored = (name: string, label: string, more: Partial<Field> = {}): Field => ({ name, label, from: `U_GCRWD_${name}`, ...more })
export const area = (name: string, label: string) => stored(name, label, { kind: 'area', lines: 2 })

interface Edition {
  /** The form's own fields that choosing another sales order empties, and what it takes from that order. */
  emptiedBySale?: string[]
  takeSale?: (sale: Row, form: Form) => void
  /** The form's own fields that go when the business source changes. */
  emptiedBySource?: string[]
}
/** What a sales order brings, beside the address of its site. */
const ofSale: Record<string, Source> = {
  KHID: 'SO_KHID',
  KHMC: 'U_SO_KHMC',
  KHDZ: 'U_SO_KHDZ',
  KHDH: 'U_SO_KHDH',
  XTMC: ['U_SO_XTXX', 'U_GCXTFL_NAME'],
  XSGW: 'SO_TXY',
  SJS: 'U_SO_SJS',
  HKBL: 'HKBL',
}
/** The business document with all that it brings. */
const source = ['BJLLID', ...Object.keys(ofSale)]

export function useTaskEditor({ emptiedBySale = [], takeSale, emptiedBySource = [] }: Edition) {
  const page = usePage()
  const editing = page.extra('TYPE') === 'EDIT'
  const record: Row = (editing && nestedRows(page.extras.RWDXX)[0]) || {}
  const defaults: Row = (!editing && nestedRows(page.extras.jSONDEF)[0]) || {}
  const anySale = (editing ? page.extra('OQ00000167') : defaults.OQ00000167) === 'Y'
  let installingCompany = textOf(editing ? record.KJDW_AZGSID : defaults.AZGSID)
  /** The sales order that was chosen last, and the address of the site that has come with it. */
  let [saleId, site] = record.U_GCRWD_YWLX === 'B' ? [textOf(record.U_GCRWD_BJLLID), textOf(record.U_GCRWD_AZKHXX)] : []

  function sourcePicker(form: Form): PickerCall {
    const KJDWID = form.text('KJDWID') + (installingCompany && `,${installingCompany}`)
    if (form.values.YWLX === 'K') return ['html/pub/selkh', { KJDWID }]
    if (form.values.YWLX === 'T') return ['html/pub/SELGCTSD', { KJDWID, bFilterKJDW: 'N' }]
    return ['html/pub/SelSODD', { defZT: 'F', bReadonly: !anySale }]
  }

  async function GetCXSObyID(SOID: string, form: Form) {
    const [sale] = (await ask('NT_GETCXSOBYID', { SOID })) ?? []
    if (!sale) return false
    if (form.values.BJLLID !== SOID) return
    const again = SOID === saleId
    if (!again) form.clear(...emptiedBySale)
    saleId = SOID
    form.take(sale, { ...ofSale, AZKHXX: 'SO_AZDZ' }, again)
    if (form.values.AZKHXX === textOf(sale.SO_AZDZ)) site = form.values.AZKHXX
    takeSale?.(sale, form)
  }
  function takeSource({ ID, KHID, KHMC, KHDZ, KHDH, MOBILE, TXY }: Choice, form: Form) {
    if (form.values.YWLX === 'B') {
      form.set('BJLLID', ID)
      return GetCXSObyID(textOf(ID), form)
    }
    // Only an address that was typed may be this customer's site.
    if (form.values.AZKHXX === site) form.clear('AZKHXX')
    saleId = undefined
    if (form.values.YWLX !== 'K') return form.setAll({ BJLLID: ID, KHID, KHMC, KHDZ, KHDH })
    if (form.values.KHID !== textOf(KHID) || form.values.KHDZ !== textOf(KHDZ)) form.clear('XTMC', 'SJS')
    form.setAll({ BJLLID: KHID, KHID, KHMC, KHDZ, KHDH: MOBILE, XSGW: TXY })
  }

  async function takeQuotation(form: Form) {
    if (!isFromSale(form.values.YWLX, form.text('BJLLID'))) return
    const rows = await ask('DC_GCD_GETSOMXINF', con({ SOID: form.text('BJLLID') }))
    if (!rows) return
    const kept = form.text('BZ') && (await appendsToRemark()) ? `${form.text('BZ')} ` : ''
    form.enter('BZ', kept + textOf(rows[0]?.INFO))
  }

  const fields = {
    ID: stored('ID', '任务单号', { kind: 'read', star: true, hidden: !editing }),
    KJDWID: stored('KJDWID', '公司', {
      star: true,
      pick: company,
      picked: ({ AZGSID }) => (installingCompany = textOf(AZGSID)),
      empties: source.join(' '),
      locked: editing,
      value: { ID: defaults.KJDWID, MSG: defaults.KJDWJC },
      from: ['U_GCRWD_KJDWID', 'KJDW_JC'],
    }),
    YWLX: stored('YWLX', '业务来源', {
      kind: 'select',
      star: true,
      options: Object.entries(businessSources),
      value: 'B',
      empties: [...source, ...emptiedBySource].join(' '),
    }),
    BJLLID: stored('BJLLID', '业务单号', { star: true, pick: sourcePicker, picked: takeSource }),
    HKBL: stored('HKBL', '回款比例(%)', { kind: 'read' }),
    XTMC: stored('XTMC', '系统名称', { star: true, from: ['U_GCRWD_XTMC', 'U_GCXTFL_NAME'] }),
    RWLY: stored('RWLY', '任务来源', { star: true, pick: taskSource, from: ['U_GCRWD_RWLY', 'U_GCRWLY_MC'] }),
    // The office writes several lines here, which a one-line field would join.
    AZKHXX: area('AZKHXX', '安装客户信息'),
    BZ: { ...area('BZ', '备注'), link: ['报价明细', takeQuotation] } satisfies Field,
  }
  const customer = [
    stored('KHID', '客户编码', { kind: 'read', star: true }),
    stored('KHMC', '客户名称', { kind: 'read' }),
    stored('KHDZ', '客户地址', { kind: 'read', star: true }),
    stored('KHDH', '客户电话', { kind: 'read' }),
    stored('XSGW', '销售顾问', { kind: 'read' }),
    stored('SJS', '设计师', { kind: 'read', hidden: true }),
  ]

  return {
    title: editing ? '编辑工程任务单' : '新增工程任务单',
    fields,
    customer,
    /** A start value that only a new order has. */
    whenNew: (value: string) => (editing ? '' : value),
    SetHead: (form: Form) => record.U_GCRWD_ID && form.fill(record),
    async SaveData(operation: string, form: Form, members: string, checks: Check[]) {
      const common: Check[] = [
        ['KJDWID', '公司不允许为空！'],
        ['BJLLID', '业务单号不允许为空！'],
      ]
      if (!form.passes([...common, ...checks])) return
      if (await ask(operation, { TYPE: editing ? 'EDIT' : 'ADD', BDO: form.bdo(members) })) page.saved()
    },
  }
}
