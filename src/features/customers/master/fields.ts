/** The tables of the customer editor's form. */
import { chosenRow, company, companyDepartment } from '@/logic/choices'
import { departmentsInUse, textFor } from '@/logic/conditions'
import { grades, occupations, registrableBrands, sources } from '@/logic/SO/SO_KHWH/customer'
import { phoneLabels, sexes } from '@/logic/SO/SO_KHWH/KHWH'
import type { Row } from '@/logic/values'
import { blankWithout, type Choice, type Field, type Form, type PickerCall, type Source } from '@/kit'
import { campaignField, customerClass } from '../fields'
import type { Edition } from './edition'

interface Situation {
  edition: Edition
  editing: boolean
  start: Row
  adviserFree: boolean
  /** The parameters that come after the page has opened. */
  settings: Row
}

/**
 * The returned table carries state: `sourceChosen` and `referrers` share `fromCustomer`, so each
 * form needs its own call. For a new customer it starts false, meaning a broker, until a source is
 * picked. When editing, the source is locked, so the starting value stays: true only if the
 * edition has `keepsSourceKind` and the stored `U_XXLY_KH` is 'Y'.
 */
export function basicFields({ edition, editing, start, adviserFree, settings }: Situation): Field[] {
  /** Some sources of information are other customers; then the referrer is one, otherwise a broker. */
  let fromCustomer = editing && !!edition.keepsSourceKind && start.U_XXLY_KH === 'Y'
  // The referrer is cleared only when the kind changes. Going from a source with `KHBZ` 'Y' to
  // another with 'Y' keeps it; going to one without 'Y' drops it, since a customer's id would mean
  // nothing among brokers. The comparison has to come before `fromCustomer` is overwritten.
  function sourceChosen(answer: Choice, form: Form) {
    const now = chosenRow(answer)?.KHBZ === 'Y'
    if (now !== fromCustomer) form.clear('TDR')
    fromCustomer = now
  }
  // A function rather than a fixed call, because both the company and `fromCustomer` can change
  // after the table is built. The company is part of either call, which is why picking another
  // company empties `TDR` too.
  const referrers = ({ values: { KJDWID }, shown }: Form): PickerCall =>
    fromCustomer
      ? ['html/pub/selkh', { KJDWID, CSlist: 'ZWTU026', WHERE: textFor.selkh(edition.referrers) }]
      : ['html/pub/selTDR', { KJDWID, KJDWMC: shown('KJDWID') }]

  return [
    {
      name: 'KJDWID',
      label: '公司',
      star: true,
      from: ['KH_KJDWID', 'KJDW_JC'],
      pick: company,
      locked: editing,
      empties: 'BMID TDR',
    },
    { name: 'BMID', label: '销售部门', star: true, from: ['U_KH_BMID', 'BM_MC'], pick: companyDepartment(departmentsInUse.retail) },
    { name: 'MC', label: '客户名称', star: true, from: 'KH_MC' },
    { ...customerClass, blank: editing ? blankWithout(start.KH_FL) : undefined },
    { name: 'YJQYRQ', label: '预计签约日期', kind: 'date', from: 'YJQYRQ' },
    {
      name: 'XXLY',
      label: '信息来源',
      star: true,
      from: ['KH_XXLY', 'U_XXLY_MC'],
      pick: sources(', U_XXLY_KH as KHBZ'),
      locked: editing,
      picked: sourceChosen,
    },
    { name: 'XXLYSM', label: '信息来源说明', from: 'KH_XXLYSM' },
    {
      name: 'TDR',
      label: '推单人',
      from: ['KH_TDR', 'U_SJSWH_SJSMC'],
      pick: referrers,
      // The customer picker answers with `KHID` and `KHMC`, not with members named after this
      // field, so they are copied into `TDR` as id and text. For an answer of another type nothing
      // is set here.
      picked: ({ type, KHID, KHMC }, form) => type === 'KH' && form.set('TDR', { ID: KHID, MSG: KHMC }),
    },
    campaignField(),
    { name: 'XTXX', label: '系统', star: true, from: ['KH_XTXX', 'GCXTMC'], pick: ['html/pub/selxtxx'] },
    {
      name: 'YXPP',
      label: '意向品牌',
      // Read through a function because `settings` is filled later; a plain value would freeze the
      // state at opening. The same object must therefore be filled in place, not replaced. The
      // lock of `KHDJ` relies on this as well.
      star: () => settings.OQ00000706 === 'Y',
      from: start.KH_YXPP ? ['KH_YXPP', 'U_PPWH_NAME'] : undefined,
      pick: registrableBrands(true),
    },
    {
      name: 'TXYID',
      label: '销售顾问',
      star: true,
      from: ['KH_TXYID', 'KH_TXY'],
      pick: ['html/pub/selUSERS', { LX: 'A' }],
      locked: !adviserFree,
    },
    { name: 'XZRID', label: '协作人', from: ['KH_XZRID', 'KH_XZRMC'], pick: ['html/pub/selUSERS', { LX: 'B' }] },
    { name: 'XMID', label: '项目编码', from: 'KH_XMID' },
    { name: 'LXR', label: '联系人', from: 'KH_LXR' },
    { name: 'KHDJ', label: '客户等级', from: ['KH_KHDJ', 'KHDJ_MC'], lookUp: grades, blank: '', locked: () => settings.OQ00000817 === 'Y' },
    { name: 'YXJE', label: '意向金额', from: 'KH_YXJE' },
    { name: 'SCKHYX', label: '是否需要设计师', kind: 'switch' },
  ]
}

/**
 * Nothing here depends on the situation, so one constant table serves all forms and must not be
 * altered by any of them.
 */
export const personalFields: Field[] = [
  { name: 'XB', label: '客户性别', kind: 'select', options: Object.entries(sexes), value: '1', from: 'U_KH_XB' },
  { name: 'ZY', label: '客户职业', from: ['KH_ZY', 'U_KHZY_ZYMC'], lookUp: occupations, blank: '' },
  { name: 'CSRQ', label: '客户生日', kind: 'date', from: 'CSRQ' },
  { name: 'KHSR', label: '客户收入', from: 'KH_KHSR' },
  { name: 'SFZID', label: '身份证号', from: 'U_KH_SFZID' },
  { name: 'KHGS', label: '客户归属', from: 'KH_KHGS' },
  { name: 'CPH', label: '车牌号', from: 'KH_CPH' },
  { name: 'CYH', label: '车友会', from: 'KH_CYH' },
  { name: 'QQ', label: 'QQ', from: 'KH_QQ' },
  { name: 'WX', label: '微信', from: 'KH_WX' },
  { name: 'EMAIL', label: '邮箱', from: 'KH_EMAIL' },
  { name: 'BZ', label: '备注', kind: 'area', lines: 2, from: 'KH_BZ' },
]

/**
 * The order of `phoneLabels` matters beyond display: `fromProspect` numbers these fields by
 * position, so the first is filled from `ZXXQXX_TEL1`, the second from `ZXXQXX_TEL2`. Reordering
 * the labels would put a prospect's numbers into the wrong fields.
 */
export const phoneFields = Object.entries(phoneLabels).map(([name, label]): Field => ({
  name,
  label,
  kind: 'phone',
  star: name === 'TEL',
  from: `U_KHDH_${name}`,
}))

/** What a new customer takes over from a prospect. */
export const fromProspect: Record<string, Source> = {
  KJDWID: ['ZXXQXX_KJDWID', 'KJDW_JC'],
  BMID: ['ZXXQXX_BMID', 'BM_MC'],
  MC: 'ZXXQXX_KHMC',
  FL: 'ZXXQXX_KHFL',
  XXLY: ['ZXXQXX_XXLY', 'U_XXLY_MC'],
  TXYID: ['ZXXQXX_TXYID', 'TXYMC'],
  KHDJ: 'KH_KHDJ',
  ZY: 'ZXXQXX_KHZY',
  ...Object.fromEntries(phoneFields.map(({ name }, index) => [name, `ZXXQXX_TEL${index + 1}`])),
}
