/** The customer editor's rules: its parameters, its address rows, and what must hold before a save. */
import { textOf, type Row } from '../../values'
import { doorFaults } from './address'

export const sexes: Record<string, string> = { 1: '男', 2: '女' }
export const phoneLabels = { TEL: '电话(一)', TEL1: '电话(二)', TEL2: '电话(三)', TEL3: '电话(四)', TEL4: '电话(五)' }

/** The saved head, in the server's order. */
export const headMembers = `KHID KJDWID BMID MC FL XXLYSM XXLY TDR YXHD ZY SFZID LXR TXYID TXY XZRID XTXX XMID YJQYRQ KHDJ XB CSRQ KHSR KHGS
  CPH CYH QQ WX EMAIL BZ YXJE SCKHYX YXPP`

/** What the parameters of the editor's start reply ask for; some concern only a new customer. */
export function rulesOf(start: Row, editing: boolean) {
  const addressMode = textOf(start.ZWTX152, '1')
  // Building, unit and room are hidden then, so nobody could correct those of a prospect.
  const typed = addressMode === '1'
  return {
    addressMode,
    adviserFree: !editing && start.OQ00000106 === 'Y',
    designerUsual: !editing && start.OQ00000519 === 'Y',
    mustLocate: !editing && start.OQ00000455 === 'Y',
    phoneNeeded: editing || start.OQ00000482 !== 'N',
    repeatsAllowed: textOf(start.OQ00000115) === '5',
    required: addressMode === '2' && start.OQ00000505 === 'Y',
    leadingZero: typed || start.OQ00000296 === 'Y',
    plainOnly: !typed && start.OQ00000541 === 'Y',
  }
}
type Rules = ReturnType<typeof rulesOf>

/** The members of an address row, in the order in which the address editor answers them, with their columns in a view's reply. */
const addressColumns = {
  XH: 'U_KHDZ_XH',
  DZ: 'U_KHDZ_DZ',
  ZYDZ: 'U_KHDZ_ZY',
  HX: 'U_KHDZ_HX',
  HXMC: 'U_FWHX_NAME',
  MJ: 'U_KHDZ_MJ',
  MJMC: 'U_FWMJ_NAME',
  QY: 'U_KHDZ_QY',
  QYMC: 'KHDQ_DQMC',
  XQ: 'U_KHDZ_XQ',
  XQMC: 'U_XQWH_MC',
  FJ: 'U_KHDZ_FJ',
  NO: 'U_KHDZ_NO',
  UNIT: 'U_KHDZ_UNIT',
  ROOM: 'U_KHDZ_ROOM',
  MAPJD: 'U_KHDZ_JD',
  MAPWD: 'U_KHDZ_WD',
  MAPDZ: 'U_KHDZ_MAPDZ',
  GCZT: 'U_KHDZ_GCZT',
  ZSGS: 'U_KHDZ_ZSGS',
}
const members = Object.keys(addressColumns)
/** A row's members as texts in their order; `renamed` gives some another name, and drops those with an empty one. */
const written = (address: Row, renamed: Record<string, string> = {}): Row =>
  Object.fromEntries(members.flatMap((member) => (renamed[member] === '' ? [] : [[renamed[member] ?? member, textOf(address[member])]])))

export const storedAddress = (row: Row): Row =>
  Object.fromEntries(Object.entries(addressColumns).map(([member, column]) => [member, textOf(row[column])]))

/** The one address of a prospect that becomes a customer. */
export function prospectAddress(prospect: Row): Row {
  const parts = ['HX', 'MJ', 'QY', 'XQ', 'NO', 'UNIT', 'ROOM'].map((part) => [part, textOf(prospect[`ZXXQXX_${part}`])])
  const address: Row = { ...storedAddress(prospect), ...Object.fromEntries(parts), XH: '1', ZYDZ: 'Y' }
  return { ...address, DZ: `${address.QYMC}${address.XQMC}${address.NO}-${address.UNIT}-${address.ROOM}` }
}

/** The extra `KHDZ` of the address editor, and its answer `EDITKHDZ`. */
export const handedAddress = (address: Row) => JSON.stringify([written(address, { ZYDZ: 'ZY' })])
export const answeredAddress = (address: Row) => JSON.stringify([written(address)])

/** The addresses as the save and the test for repeats send them. */
export function GETMX(addresses: Row[]) {
  const renamed = { ZYDZ: 'ZY', MAPJD: 'JD', MAPWD: 'WD', HXMC: '', MJMC: '', QYMC: '', XQMC: '' }
  return addresses.length ? JSON.stringify(addresses.map((address) => written(address, renamed))) : ''
}

/** One main address at most, and a lone address is the main one. */
export function SetZYDZ(addresses: Row[], changed: Row) {
  if (changed.ZYDZ === 'Y' || addresses.length === 1) for (const address of addresses) address.ZYDZ = address === changed ? 'Y' : 'N'
}

/** The first rule that an address breaks, with the first address that breaks it. The first `stored` ones can't be changed, so none stops a save. */
export function addressFault(addresses: Row[], rules: Rules, stored = 0) {
  const unlocated = ({ MAPJD, MAPWD, MAPDZ }: Row) => rules.mustLocate && !(MAPJD && MAPWD && MAPDZ)
  for (const [fails, message] of [[unlocated, '请定位！'] as const, ...doorFaults(rules)]) {
    const index = addresses.findIndex((address, place) => place >= stored && fails(address))
    if (index >= 0) return `地址[${index + 1}]${message}`
  }
  return ''
}

export const phonePattern = /^[0-9]{7,11}$/
export const amountPattern = /^[-+]?(\d+\.?\d*|\.\d+)(e[-+]?\d+)?$/i

export const repeatQuestion = ({ CFLX, KH_TXY }: Row = {}) =>
  ({
    KHDH: `您报备客户电话号与${textOf(KH_TXY)}的客户电话号码重复，请注意！是否继续保存？`,
    KHDZ: `您报备客户地址与${textOf(KH_TXY)}的客户地址重复，请注意！是否继续保存？`,
  })[textOf(CFLX)] ?? ''
