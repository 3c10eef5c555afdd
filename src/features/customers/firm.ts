/** What the pages of customers that are firms share: those of dealers and those of builders. */
import { ref } from 'vue'
import { ask, con } from '@/logic/ask'
import { company, companyDepartment, ownUser, withExtras } from '@/logic/choices'
import { named } from '@/logic/formats'
import { customerTypes } from '@/logic/SO/SO_PFKH/pfkh'
import { today, type Row } from '@/logic/values'
import { blankWithout, useForm, usePage, type Check, type Fact, type Field } from '@/kit'
import { startOwner } from './fields'

export const firmQuery: Field[] = [
  { name: 'KJDWID', label: '公司', pick: company, live: true },
  { name: 'KHXX', label: '客户信息', live: true },
  { name: 'TXY', label: '销售顾问', live: true },
]
export const inUseCondition: Field = {
  name: 'TYBZ',
  label: '停用',
  kind: 'select',
  blank: '全部',
  options: Object.entries({ Y: '已停用', N: '未停用' }),
  value: 'N',
  live: true,
}

export const firmCardFacts: Fact[] = [
  ['客户编码', 'KH_KHID'],
  ['销售顾问', 'KH_TXY'],
]

/** How the details of a view begin. */
export const firmIdentity: Fact[] = [
  ['公司', 'KJDWMC'],
  ['销售部门', 'BM_MC'],
  ['客户名称', 'KH_MC'],
  ['客户简称', 'KH_JC'],
  ['地址', 'KH_DZ'],
  ['地区', 'KHDQ_DQMC'],
]
export const firmFacts: Fact[] = [
  ['客户类型', named('KH_KHLX', customerTypes)],
  ['内部公司', 'NBGSMC'],
  ['开户行', 'KH_YH'],
  ['账号', 'KH_YHZH'],
  ['税号', 'KH_SH'],
  ['传真', 'KH_FAX'],
  ['Email', 'KH_EMAIL'],
  ['联系人', 'KH_LXR'],
  ['启用日期', 'QYRQ'],
]

export const identityChecks: Check[] = [
  ['KJDWID', '公司不允许为空！'],
  ['BMID', '销售部门不允许为空！'],
  ['MC', '客户名称不允许为空！'],
  ['JC', '客户简称不允许为空！'],
]

interface FirmEditor {
  /** The condition on the departments that may be chosen. */
  departments: string
  categories: () => Promise<Row[] | undefined>
  /** The field that has a star only in this editor. */
  starred: 'KHID' | 'DQ'
  phones: Field[]
  /** What ends the first section. */
  more?: Field[]
}

/** The column holds 20 code units; half a character at its end would be no text. */
const shortName = (name: string) => name.slice(0, 20).replace(/[\uD800-\uDBFF]$/, '')

/** The form of an editor, filled from the page's extras. */
export function useFirmEditor({ departments, categories, starred, phones, more = [] }: FirmEditor) {
  const page = usePage()
  const TYPE = page.extra('TYPE', 'ADD')
  const editing = TYPE === 'EDIT'
  /** The stored customer, or the defaults of a new one. */
  const start: Row = (editing ? page.extras.KH : page.extras.jSONDEF)?.[1] ?? {}
  /** Only a name that the server counts among the group's own companies lets the type be chosen. */
  const typeOpen = ref(false)

  const main: Field[] = [
    { name: 'KHID', label: '客户编码', kind: 'read', star: starred === 'KHID', from: 'KH_KHID', hidden: !editing },
    {
      name: 'KJDWID',
      label: '公司',
      star: true,
      from: ['KH_KJDWID', 'KJDWMC'],
      pick: withExtras(company, { TYPE: 'KJDWID' }),
      locked: editing,
      empties: 'BMID',
    },
    { name: 'BMID', label: '销售部门', star: true, from: ['U_KH_BMID', 'BM_MC'], pick: companyDepartment(departments) },
    { name: 'MC', label: '客户名称', star: true, from: 'KH_MC', typed: ({ values }) => (values.JC = shortName(values.MC)), left: IsNBGS },
    { name: 'JC', label: '客户简称', star: true, from: 'KH_JC' },
    { name: 'DZ', label: '地址', from: 'KH_DZ' },
    { name: 'DQ', label: '地区', star: starred === 'DQ', from: ['KH_DQ', 'KHDQ_DQMC'], pick: ['html/pub/seldq'] },
    ...phones,
    {
      name: 'FL',
      label: '客户分类',
      star: true,
      from: ['KH_FL', 'KHFL_FLMC'],
      lookUp: [categories, 'KHFL_FLID', 'KHFL_FLMC'],
      blank: blankWithout(start[editing ? 'KH_FL' : 'KHFLID']),
    },
    {
      name: 'TXYID',
      label: '销售顾问',
      star: true,
      from: ['KH_TXYID', 'KH_TXY'],
      pick: ['html/pub/selUSERS'],
      locked: editing || start.OQ00000106 !== 'Y',
    },
    { name: 'FRDB', label: '法人代表', from: 'KH_FRDB' },
    { name: 'ZIP', label: '邮政编码', from: 'KH_ZIP' },
    ...more,
  ]
  const other: Field[] = [
    {
      name: 'KHLX',
      label: '客户类型',
      kind: 'select',
      from: 'KH_KHLX',
      options: Object.entries(customerTypes),
      value: 'G',
      empties: 'NBGSID',
      locked: () => !typeOpen.value,
    },
    {
      name: 'NBGSID',
      label: '内部公司',
      from: ['KH_NBGSID', 'NBGSMC'],
      pick: ['html/pub/selKJDW', { sWHERE: '', TYPE: 'NBGS' }],
      locked: ({ values }) => values.KHLX !== 'N',
    },
    { name: 'YH', label: '开户行', from: 'KH_YH' },
    { name: 'YHZH', label: '账号', from: 'KH_YHZH' },
    { name: 'SH', label: '税号', from: 'KH_SH' },
    { name: 'FAX', label: '传真', kind: 'phone', from: 'KH_FAX' },
    { name: 'EMAIL', label: 'Email', from: 'KH_EMAIL' },
    { name: 'LXR', label: '联系人', from: 'KH_LXR' },
    { name: 'QYRQ', label: '启用日期', kind: 'date', from: 'QYRQ', value: today() },
  ]
  const remark: Field = { name: 'BZ', label: '备注', kind: 'area', from: 'KH_BZ' }

  const form = useForm([...main, ...other, remark].map((field) => ({ ...field, untrimmed: true })))
  if (editing) form.fill(start)
  else {
    form.take(start, { ...startOwner, FL: 'KHFLID' })
    form.set('TXYID', ownUser())
  }

  let nameCheck: Promise<unknown> | undefined
  /** Without the waiting box, which would swallow the tap that leaves the name. */
  function IsNBGS() {
    const { MC } = form.values
    nameCheck = ask('SO_PFKH_ISNBGS', con({ MC }), { box: false }).then(([row] = []) => {
      if (!row || MC !== form.values.MC) return
      typeOpen.value = row.NBGS === 'Y'
      if (typeOpen.value) return
      form.set('KHLX', 'G')
      form.clear('NBGSID')
    })
  }

  /** The tap on "保存" may itself have left the name, so the save waits for that check. */
  async function saveAs(operation: string, members: string) {
    await nameCheck
    form.set('TXY', form.shown('TXYID'))
    if (await ask(operation, { TYPE, BDO: form.bdo(members) })) page.saved()
  }

  return { editing, form, main, other, remark, saveAs }
}
