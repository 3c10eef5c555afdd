/** The generic pickers and the pickers that many fields share, as a field's `pick` or `page.pick` take them. */
import { toast } from '@/platform/dialogs'
import type { Values } from '@/platform/windows'
import { ask } from './ask'
import { departmentsInUse, where, type Condition } from './conditions'
import { getCurUser } from './records'
import { rowsOf, textOf, type Row } from './values'

/** A picker's page and extras, as a field's `pick` and `page.pick` take them. */
export type PickerCall = [path: string, extras?: Values]

/** The members of `SYS_DOOPENDATA`: `fields` names the table's columns, "COLUMN as NAME" where they get another name. */
export function tableMembers(table: string, fields: string, condition: Condition = '', order = '') {
  return { TYPE: 'OPEN', TABLENAME: table, FIELDNAME: fields, WHERE: where(condition), ORDER: order }
}
/** Rows of a server table. */
export const openTable = (...question: Parameters<typeof tableMembers>) => ask('SYS_DOOPENDATA', tableMembers(...question))

/** Rows of a table to choose from; the columns are named "as ID" and "as MSG". */
export function tableChoice(title: string, table: string, fields: string, condition: Condition = '', order = '', many = false): PickerCall {
  const extras = { sTitle: title, sReEvent: 'reevent', sType: table, sTABLENAME: table, sFIELDNAME: fields, sORDER: order }
  return [many ? 'html/pub/selwebdatamui' : 'html/pub/selwebdata', { ...extras, sWHERE: where(condition) }]
}

/** The row that was chosen there, with its further columns. The answer has the whole reply, whose first element is its status. */
export const chosenRow = ({ ID, jsonobj }: Row): Row | undefined =>
  rowsOf(jsonobj)
    .slice(1)
    .find((row) => textOf(row.ID) === textOf(ID))

/** A choice whose picker gets further extras. */
export const withExtras = ([path, extras]: PickerCall, more: Values): PickerCall => [path, { ...extras, ...more }]
/** A choice that is answered under another `type`. */
export const answeredAs = (type: string, choice: PickerCall) => withExtras(choice, { sType: type })

/** A fixed list to choose from: codes and captions, each joined by ",". */
export function fixedChoice(title: string, codes: string, captions: string, one = false): PickerCall {
  return [
    one ? 'html/pub/selconditionradio' : 'html/pub/selcondition',
    { sTitle: title, sReEvent: 'reevent', sType: '', sID: codes, sMSG: captions },
  ]
}
/** As `fixedChoice`, from captions by their codes. */
export const captionChoice = (title: string, captions: Record<string, string>, one = false) =>
  fixedChoice(title, Object.keys(captions).join(','), Object.values(captions).join(','), one)
/** An empty code among others is an entry; an empty text of codes is an empty list. */
export function fixedItems(codes = '', captions = '') {
  const texts = captions.split(',')
  return codes ? codes.split(',').map((id, index) => ({ id, text: texts[index] ?? '' })) : []
}

/** Companies to choose from: those of an id list or permission code. */
export const companies = (of: string): PickerCall => ['html/pub/selKJDW', { sWHERE: where({ KJDW_KJDWID: of }) }]
/** The companies that the user may use. */
export const company = companies('ZWTU026')
/** The user's own company and department, and the user, as the start values of picked fields. */
export const ownCompany = () => ({ ID: getCurUser().kjdwid, MSG: getCurUser().kjdwmc })
export const ownDepartment = () => ({ ID: getCurUser().bmid, MSG: getCurUser().bmmc })
export const ownUser = () => ({ ID: getCurUser().userid, MSG: getCurUser().username })
const anyCompany: PickerCall = ['html/pub/selKJDW', { sWHERE: '' }]
/** The condition of pickers that start with their opener's company and go on with any. */
export const openersCompany = (extra: (name: string) => string) => ({
  name: 'KJDWID',
  label: '公司',
  pick: anyCompany,
  value: { ID: extra('KJDWID'), MSG: extra('KJDWMC') },
  live: true,
})
/** The departments that the user may see; several may be chosen unless told otherwise. */
export const departments = (extras: Values = {}): PickerCall => ['html/pub/selBM', { BMCS: 'HJU006', ...extras }]
/** The retail departments of all the user's companies. */
export const retailDepartments = departments({ KJDWID: 'ZWTU026', CON: departmentsInUse.retail })
/** One department of the form's company, which has to be chosen first. */
export const companyDepartment =
  (CON: string) =>
  ({ values: { KJDWID } }: { values: Values }) =>
    KJDWID ? departments({ sMulti: 'N', KJDWID, CON }) : void toast('公司不允许为空!')

/** Brands that are still sold. */
export const brands = (order: string, many = false) =>
  tableChoice('选择品牌', 'U_PPWH', 'U_PPWH_ID as ID, U_PPWH_NAME as MSG', { U_PPWH_TYBZ: 'N' }, order, many)

export const materialKinds: Record<string, string> = { 1: '主设备', 2: '辅材', 3: '工程费用', 4: '其他', 5: '控制' }
/** The captions of the kinds that a code text names, in the order of the kinds. */
export const materialKindNames = (codes: string) =>
  Object.keys(materialKinds)
    .filter((code) => codes.includes(code))
    .map((code) => materialKinds[code])
    .join(',')
