/** What the editors of the editions QVR and PRUL share: the record that they start from, their common rows and checks, and the save. */
import { ask } from '@/logic/ask'
import { firstRow } from '@/logic/CC/CC_KHBB/khbb'
import { company, ownUser } from '@/logic/choices'
import { homeAreas } from '@/logic/SO/SO_KHWH/customer'
import { textOf, type Row } from '@/logic/values'
import { blankWithout, useForm, usePage, type Check, type Field, type Form } from '@/kit'
import { changesOf, shaped, startOwner } from '../customers/fields'
import { exceptOn, retailDepartment } from './fields'

export const phoneFields: Field[] = [
  { name: 'TEL', label: '手机号', kind: 'phone', star: true, from: 'U_KHDH_TEL' },
  { name: 'TEL1', label: '手机号(二)', kind: 'phone', from: 'U_KHDH_TEL1' },
]
export const area: Field = { name: 'MJ', label: '面积', from: ['U_KHDZ_MJ', 'U_FWMJ_NAME'], lookUp: homeAreas }
/** Chosen only for a new customer. */
export const ownerFields: Field[] = [
  {
    name: 'KJDWID',
    label: '公司',
    star: true,
    from: ['KH_KJDWID', 'KJDW_JC'],
    pick: company,
    empties: 'BMID TDR',
  },
  {
    name: 'BMID',
    label: '销售部门',
    star: true,
    from: ['U_KH_BMID', 'BM_MC'],
    pick: ({ values }) => retailDepartment(values.KJDWID, 'XS'),
  },
  {
    name: 'TXYID',
    label: '销售顾问',
    star: true,
    from: ['KH_TXYID', 'KH_TXY'],
    pick: ({ values: { KJDWID } }) => ['html/pub/selUSERS', { KJDWID, LX: 'A' }],
  },
]

export const headChecks: Check[] = [
  ['MC', '客户名称不允许为空！'],
  ['TXYID', '销售顾问不允许为空！'],
  ['BMID', '销售部门不允许为空！'],
  ['FL', '客户分类不允许为空！'],
  ['XXLY', '信息来源不允许为空！'],
]
export const contactChecks = (form: Form): Check[] => [
  ['TEL', '手机号不允许为空！'],
  shaped(form, 'TEL', /^\d+(,\d+)*$/, '手机号只能为全数字！'),
  shaped(form, 'TEL1', /^\d+$/, '手机号(二)只能为全数字！'),
  ['DQ', '地区不允许为空！'],
  ['XQ', '小区不允许为空！'],
]

/** The stored customer that the page was handed; empty for a new one. */
export function useHanded() {
  const page = usePage()
  const editing = page.extra('TYPE') === 'EDIT'
  const { KH, KHDZ, KHDH }: Row = (editing && page.extras.KH?.[1]) || {}
  const home = firstRow(KHDZ)
  return { editing, home, stored: { ...firstRow(KH), ...home, ...firstRow(KHDH) } as Row }
}

/** `settled` names the fields that this customer no longer lets change. */
export function useEditionForm({ editing, stored }: ReturnType<typeof useHanded>, fields: Field[], settled: string[]) {
  const defaults: Row | undefined = usePage().extras.jSONDEF?.[1]
  const locked = (name: string) => settled.includes(name) || (editing && ownerFields.some((field) => field.name === name))
  const form = useForm(
    // A stored customer without a code stays without one.
    fields.map((field) => ({
      ...(editing && field.lookUp && { blank: blankWithout(stored[field.from![0]]) }),
      ...field,
      locked: locked(field.name),
    })),
    { KHID: stored.KH_KHID },
  )
  if (editing) form.fill(stored)
  else if (defaults) {
    form.take(defaults, startOwner)
    form.set('TXYID', ownUser())
  }
  if (!editing) form.set('FL', '010')

  const isChanged = changesOf(form)
  /** A text made of these fields. Until one of them changes it goes back as it is stored, and not at all when the record lacks it. */
  function made(parts: string, text: string, ...columns: string[]) {
    if (!editing || isChanged(parts)) return text
    const column = columns.find((name) => name in stored)
    return column ? textOf(stored[column]) : text || undefined
  }
  const addressParts = 'DQ XQ NO UNIT ROOM free'
  /** An edit judges only what it changes: all else could be stored. */
  const judged = (name: string) =>
    !editing || isChanged([addressParts, 'XXLY TDR'].find((names) => names.split(' ').includes(name)) ?? name)

  const place = () => [form.shown('DQ').trim(), form.shown('XQ').trim()]
  const doors = () => ['NO', 'UNIT', 'ROOM'].map(form.text)
  const GETDZ = (DZ: string) =>
    JSON.stringify([
      {
        ...form.members('KHID KJDWID'),
        XH: textOf(stored.U_KHDZ_XH, '1'),
        DZ: made(addressParts, DZ, 'U_KHDZ_DZ', 'KH_DZ'),
        ZY: 'Y',
        ...form.members('HX MJ'),
        QY: form.text('DQ'),
        ...form.members('XQ NO UNIT ROOM'),
      },
    ])
  const GETDH = () => JSON.stringify([{ KHID: form.text('KHID'), XH: textOf(stored.U_KHDH_XH, '1'), ...form.members('KJDWID TEL TEL1') }])
  function GETBDO(members: string, DZ: string) {
    const MOBILE = [form.text('TEL'), form.text('TEL1')].filter(Boolean).join(',')
    form.setAll({ MOBILE, DZ, TXY: form.shown('TXYID') })
    return JSON.stringify([
      {
        ...form.members(members),
        MOBILE: made('TEL TEL1', MOBILE, 'KH_MOBILE'),
        DZ: made(addressParts, DZ, 'KH_DZ'),
        DQ: made('DQ', form.text('DQ'), 'KH_DQ'),
      },
    ])
  }

  return {
    form,
    title: editing ? '编辑客户报备' : '新增客户报备',
    place,
    doors,
    /** With both dashes, whatever is empty. */
    fullAddress: () => place().join('') + doors().join('-'),
    passes: (checks: Check[]) => form.passes(exceptOn((name) => !judged(name), checks)),
    /** Gives the saved customer's key, or undefined when nothing was saved. */
    async SaveData(operation: string, members: string, headAddress: string, rowAddress = headAddress) {
      const TYPE = editing ? 'EDIT' : 'ADD'
      const rows = await ask(operation, { TYPE, BDO: GETBDO(members, headAddress), U_KHDZ: GETDZ(rowAddress), U_KHDH: GETDH() })
      return rows && textOf(rows[0]?.KHID)
    },
  }
}
