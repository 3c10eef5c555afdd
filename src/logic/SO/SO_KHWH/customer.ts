/** How customers of every kind read: states, masked phones, brand registration; and the pickers of their code tables. */
import { ask } from '../../ask'
import { answeredAs, openTable, tableChoice } from '../../choices'
import { getCurUser } from '../../records'
import { textOf, type Row } from '../../values'

/** The codes of `U_KH_GDZT` with their names, in the order in which they are offered. */
export const customerStates: Record<string, string> = {
  意向: '初步意向',
  初始: '初始',
  有效: '有效信息',
  无效: '无效信息',
  成功: '合同签约',
  失败: '死单',
}
export const stateName = ({ U_KH_GDZT }: Row) => customerStates[U_KH_GDZT] ?? textOf(U_KH_GDZT)

/** One number or a comma list of them, as "138****5678"; masked, a list shows its first five. Dialling takes the unmasked one. */
export function maskPhones(numbers: unknown, masked = true) {
  if (!masked) return textOf(numbers)
  const shown = textOf(numbers).split(',').filter(Boolean).slice(0, 5)
  return shown.map((number) => `${number.slice(0, 3)}****${number.slice(-4)}`).join(',')
}

/** `PPDLZTXX` is a letter, a separator and a text. */
export function brandState({ PPDLZTXX }: Row) {
  const state = textOf(PPDLZTXX)
  return { N: '未审核', Y: `成功,${state.slice(2)}`, V: `失败${state.slice(2)}` }[state[0]] ?? '未登录'
}
/** The choices of a list's condition `PPZT`. */
export const brandStates: [string, string][] = [
  ['ALL', '全部'],
  ['', '未登录'],
  ['N', '未审核'],
  ['Y', '成功'],
  ['V', '失败'],
]

export const isOwnCustomer = ({ KH_TXYID, KH_CJRID }: Row) => [KH_TXYID, KH_CJRID].some((id) => textOf(id) === getCurUser().userid)

type LookUp = [rows: () => Promise<Row[] | undefined>, code: string, caption: string]

/** Entries in use of a code table, for a select's `lookUp`. */
const codesInUse = (table: string, code: string, name: string): LookUp => [
  () => openTable(table, `${code},${name}`, { [`${table}_TYBZ`]: 'N' }, code),
  code,
  name,
]
export const grades = codesInUse('KHDJ', 'KHDJ_ID', 'KHDJ_MC')
export const occupations = codesInUse('U_KHZY', 'U_KHZY_ZYBM', 'U_KHZY_ZYMC')
export const followUpStates = codesInUse('U_KHZT', 'U_KHZT_ZTBM', 'U_KHZT_ZTMC')
export const homeLayouts = codesInUse('U_FWHX', 'U_FWHX_ID', 'U_FWHX_NAME')
export const homeAreas = codesInUse('U_FWMJ', 'U_FWMJ_ID', 'U_FWMJ_NAME')
export const retailClasses: LookUp = [() => ask('NT_GETKHFLBYKHLX', { KHLX: 'L' }), 'KHFL_FLID', 'KHFL_FLMC']

/** Entries in use of a code table to pick from; `more` names further columns of the answer's rows. */
export const codeChoice = (type: string, title: string, table: string, code: string, name: string, more = '') =>
  answeredAs(type, tableChoice(title, table, `${code} as ID, ${name} as MSG${more}`, { [`${table}_TYBZ`]: 'N' }, code))

export const sources = (more = '') => codeChoice('XXLY', '信息来源', 'U_XXLY', 'U_XXLY_ID', 'U_XXLY_MC', more)
/** The communities in use, of the region when there is one; `more` names further columns of the answer's rows. */
export function communityChoice(region = '', more = '') {
  const wanted = { U_XQWH_TYBZ: 'N', ...(region && { U_XQWH_KHDQ: region }) }
  return answeredAs('XQ', tableChoice('小区', 'U_XQWH', `U_XQWH_ID as ID, U_XQWH_MC as MSG${more}`, wanted, 'U_XQWH_ID'))
}
/** Brands that take registrations. */
export const registrableBrands = (many = false) =>
  answeredAs(
    'PP',
    tableChoice('品牌', 'U_PPWH', 'U_PPWH_ID as ID, U_PPWH_NAME as MSG', { U_PPWH_TYBZ: 'N', U_PPWH_BBBZ: 'Y' }, 'U_PPWH_NAME', many),
  )
