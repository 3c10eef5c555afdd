/**
 * What all kinds of customers share: retail ("L"), dealers ("F") and builders ("D") are rows of `KH`, with addresses in `U_KHDZ`,
 * one row of phones in `U_KHDH` and follow-ups in `KHGZ`. `KH_DZ` and `KH_MOBILE` repeat the main address and the phones.
 *
 * Another edition spreads `customerKind` and names what differs (`menu`, `only`, `save`). It shows a head with `shownCustomer`,
 * its lists with `customerLists` of `lists.ts`, and saves with `headColumns`, `addressColumns`, `phoneColumns` and `contactColumns`.
 */
import { refuse, type Application, type Row } from '../../app'
import { dayOf, now } from '../../dates'
import type { Kind } from '../../declare'
import {
  brandName,
  campaignName,
  companyName,
  customerName,
  departmentName,
  gradeName,
  houseTypeName,
  namesOf,
  referrerName,
  regionName,
  systemName,
  userName,
} from '../../names'
import { idsOf } from '../../rows'
import { columns, mustBeFilled, sentRows, text } from '../../values'

/** The modules whose views act on a customer. */
const customerModules = ['SO/SO_KHWH/', 'SO/SO_KHGH/', 'CC/CC_KHBB', 'SO/SO_PFKH/', 'SO/SO_GZKH/', 'SO/SO_GZXM/']

const progressName = (app: Application, id: unknown) => app.name('U_KHZT', 'U_KHZT_ZTBM', id, 'U_KHZT_ZTMC')

export const shownAddress = (app: Application, address: Row): Row => ({
  U_XQWH_MC: '',
  ...app.find('U_XQWH', 'U_XQWH_ID', address.U_KHDZ_XQ),
  ...address,
  KHDQ_DQMC: regionName(app, address.U_KHDZ_QY),
  U_FWHX_NAME: houseTypeName(app, address.U_KHDZ_HX),
  U_FWMJ_NAME: app.name('U_FWMJ', 'U_FWMJ_ID', address.U_KHDZ_MJ, 'U_FWMJ_NAME'),
})
export const customerOf = (app: Application, id: unknown): Row => app.find('KH', 'KH_KHID', id) ?? {}
export const addressesOf = (app: Application, id: unknown) => app.table('U_KHDZ').filter(({ U_KHDZ_KHID }) => U_KHDZ_KHID === id)
/** The one marked as main, otherwise the first. */
export const mainAddress = (addresses: Row[]): Row | undefined => addresses.find(({ U_KHDZ_ZY }) => U_KHDZ_ZY === 'Y') ?? addresses[0]
export const phonesOf = (app: Application, id: unknown) => app.table('U_KHDH').filter(({ U_KHDH_KHID }) => U_KHDH_KHID === id)
export const numbersOf = (phones: Row = {}) => ['', '1', '2', '3', '4'].map((place) => text(phones[`U_KHDH_TEL${place}`])).filter(Boolean)

/** The newest first. */
export const followUpsOf = (app: Application, id: unknown) =>
  app
    .table('KHGZ')
    .filter(({ KHGZ_KHID }) => KHGZ_KHID === id)
    .sort((a, b) => b.KHGZ_XH - a.KHGZ_XH)
    .map((row): Row => ({ ...row, U_KHZT_ZTMC: progressName(app, row.KHGZ_GZZT) }))

/** Where the newest brand registration stands, and the customer's place among the approved ones of that brand. */
function brandState(app: Application, id: unknown) {
  const newest = app.table('PPDL').findLast(({ PPDL_KHID }) => PPDL_KHID === id)
  if (!newest) return { PPDLZTXX: '', DLZT: '' }
  const brand = brandName(app, newest.PPDL_PPID)
  const approved = app.table('PPDL').filter(({ PPDL_PPID, PPDL_SHBZ }) => PPDL_PPID === newest.PPDL_PPID && PPDL_SHBZ === 'Y')
  const place = approved.indexOf(newest) + 1
  return { PPDLZTXX: `${newest.PPDL_SHBZ},${newest.PPDL_SHBZ === 'V' ? `(${brand})` : brand}`, DLZT: place ? `${brand} 第${place}位` : '' }
}

/** A head with the names behind its ids, and with what its follow-ups and brand registrations say. */
export function shownCustomer(app: Application, row: Row): Row {
  const [last = {}] = followUpsOf(app, row.KH_KHID)
  const systems = namesOf(app, systemName, row.KH_XTXX)
  const source = app.find('U_XXLY', 'U_XXLY_ID', row.KH_XXLY) ?? {}
  return {
    ...row,
    KJDW_JC: companyName(app, row.KH_KJDWID),
    BM_MC: departmentName(app, row.U_KH_BMID),
    KH_TXY: userName(app, row.KH_TXYID),
    KH_XZRMC: userName(app, row.KH_XZRID),
    U_KH_CJR: userName(app, row.KH_CJRID),
    KHFL_FLMC: app.name('KHFL', 'KHFL_FLID', row.KH_FL, 'KHFL_FLMC'),
    KHDJ_MC: gradeName(app, row.KH_KHDJ),
    U_KHZY_ZYMC: app.name('U_KHZY', 'U_KHZY_ZYBM', row.KH_ZY, 'U_KHZY_ZYMC'),
    U_XXLY_MC: text(source.U_XXLY_MC),
    U_XXLY_KH: source.U_XXLY_KH ?? 'N',
    // A referrer is a broker or another customer.
    U_SJSWH_SJSMC: row.KH_TDR ? referrerName(app, row.KH_TDR) || customerName(app, row.KH_TDR) : '',
    U_SCHDSQ_HDMC: campaignName(app, row.KH_YXHD),
    XTXX: systems,
    GCXTMC: systems,
    U_PPWH_NAME: namesOf(app, brandName, row.KH_YXPP),
    CJRQ: dayOf(row.U_KH_CJSJ),
    YJQYRQ: text(row.KH_YJQYRQ),
    CSRQ: text(row.KH_CSRQ),
    KH_GZZT: text(last.KHGZ_GZZT),
    U_KHZT_ZTMC: text(last.U_KHZT_ZTMC),
    KH_ZHGZRQ: text(last.KHGZ_WHSJ),
    XCGZRQ: text(last.XCGZRQ),
    ...brandState(app, row.KH_KHID),
  }
}

/** What the server gives a new customer of a kind. */
export const newCustomer = (type: string, user: Row): Row => ({
  KH_KHLX: type,
  KH_TYBZ: 'N',
  U_KH_GDZT: '意向',
  KH_CJRID: user.USRID,
  U_KH_CJSJ: now(),
})
export const headColumns = (head: Row): Row => ({
  ...columns('KH_', 'KJDWID MC FL XXLYSM XXLY TDR YXHD ZY LXR TXYID XZRID XTXX XMID YJQYRQ KHDJ CSRQ KHSR KHGS CPH CYH', head),
  ...columns('KH_', 'QQ WX EMAIL BZ YXJE SCKHYX YXPP', head),
  ...columns('U_KH_', 'BMID SFZID XB', head),
})
export const addressColumns = (sent: Row) => columns('U_KHDZ_', 'XH DZ ZY HX MJ QY XQ FJ NO UNIT ROOM JD WD MAPDZ GCZT ZSGS', sent)
export const phoneColumns = (sent: Row): Row => ({ ...columns('U_KHDH_', 'TEL TEL1 TEL2 TEL3 TEL4', sent), U_KHDH_XH: '1' })
/** What the head repeats of its stored addresses and phones. */
export function contactColumns(addresses: Row[], phones?: Row): Row {
  const home = mainAddress(addresses)
  return { KH_DZ: text(home?.U_KHDZ_DZ), KH_DQ: text(home?.U_KHDZ_QY), ...(phones && { KH_MOBILE: numbersOf(phones).join(',') }) }
}

/** The parts tell whether two addresses are one, since editions compose their texts differently. */
function samePlace(a: Row, b: Row) {
  const parts = (row: Row) => ['XQ', 'NO', 'UNIT', 'ROOM'].map((part) => text(row[`U_KHDZ_${part}`])).join('|')
  return text(a.U_KHDZ_XQ) && text(a.U_KHDZ_ROOM) ? parts(a) === parts(b) : !!text(a.U_KHDZ_DZ) && a.U_KHDZ_DZ === b.U_KHDZ_DZ
}
/** Other customers that have one of these phone numbers, and one of these addresses. */
export function repeats(app: Application, ownId: unknown, addresses: Row[], numbers: string[]) {
  const others = app.table('KH').filter(({ KH_KHID }) => KH_KHID !== ownId)
  return {
    byPhone: others.filter(({ KH_MOBILE }) => idsOf(KH_MOBILE).some((number) => numbers.includes(number))),
    byAddress: others.filter(({ KH_KHID }) => addressesOf(app, KH_KHID).some((other) => addresses.some((own) => samePlace(own, other)))),
  }
}

/** By the rule `OQ00000115`; under "5" the editor only warns. */
function mustNotRepeat(app: Application, rule: string, { byPhone, byAddress }: ReturnType<typeof repeats>) {
  const both = byPhone.filter((row) => byAddress.includes(row))
  const [other] = { 1: byPhone, 2: both, 3: byAddress, 4: [...byPhone, ...byAddress] }[rule] ?? []
  if (other) refuse(`客户信息与${userName(app, other.KH_TXYID)}的客户重复，不允许保存！`)
}

const namedBy = { U_KHYXDJ: 'U_KHYXDJ_KHID', SO: 'SO_KHID', U_GCRWD: 'U_GCRWD_KHID', XSSKZB: 'XSSKZB_KHID' }

/** The retail customer. */
export const customerKind = (app: Application): Kind => ({
  title: '客户',
  table: 'KH',
  key: 'KH_KHID',
  id: 'KHID',
  prefix: 'KH',
  only: ({ KH_KHLX }) => KH_KHLX === 'L',
  menu: customerModules,
  company: 'KH_KJDWID',
  lines: {
    KHDZ: { table: 'U_KHDZ', parent: 'U_KHDZ_KHID', sent: 'U_KHDZ', save: addressColumns, show: (row) => shownAddress(app, row) },
    KHDH: { table: 'U_KHDH', parent: 'U_KHDH_KHID', sent: 'U_KHDH', save: phoneColumns },
    KHGZ: { table: 'KHGZ', parent: 'KHGZ_KHID' },
    PPDL: { table: 'PPDL', parent: 'PPDL_KHID' },
  },
  show: (row) => shownCustomer(app, row),
  inUse({ KH_KHID }) {
    if (app.find('GCXM', 'GCXM_KHID', KH_KHID)) return '该客户已有工装项目，不允许删除！'
    if (Object.entries(namedBy).some(([table, column]) => app.find(table, column, KH_KHID))) return '该客户已有业务单据，不允许删除！'
  },
  save(head, members, { user }, stored) {
    mustBeFilled(head, { MC: '客户名称' })
    if (!app.find('BM', 'BM_BMID', head.BMID)) refuse('销售部门不允许为空！')
    if (!app.find('USERS', 'USRID', head.TXYID)) refuse('销售顾问不允许为空！')
    const addresses = sentRows(members.U_KHDZ).map(addressColumns)
    const [phones = {}] = sentRows(members.U_KHDH).map(phoneColumns)
    mustNotRepeat(app, app.parameter('OQ00000115', user), repeats(app, stored?.KH_KHID, addresses, numbersOf(phones)))
    // Only an assignment changes the adviser, and it may have come since the editor opened.
    const fixed = stored ? { KH_KJDWID: stored.KH_KJDWID, KH_TXYID: stored.KH_TXYID } : newCustomer('L', user)
    return { ...headColumns(head), ...contactColumns(addresses, phones), ...fixed }
  },
})
