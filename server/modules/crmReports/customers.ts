/** The analyses of retail customers and their follow-ups. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { day } from '../../dates'
import { documentsOf, equals, filtered, from, list, nestedText, oneOf, until } from '../../declare'
import { houseTypeName, userName } from '../../names'
import { ownRows } from '../../rights'
import { number, text } from '../../values'
import { addressesOf, followUpsOf, mainAddress } from '../customers/customer'

const isOpen = ({ U_KH_GDZT }: Row) => !['成功', '失败', '无效'].includes(U_KH_GDZT)
/**
 * These run on analysed rows: FWHX exists only there, not in KH.
 */
const filters = { BMID: oneOf('U_KH_BMID'), FWHX: equals('FWHX'), TXYID: equals('KH_TXYID') }
/**
 * `range('CJRQ', 'CJSJ')` makes the filters CJRQS and CJRQE, both on CJSJ.
 */
const range = (member: string, column: string) => ({ [`${member}S`]: from(column), [`${member}E`]: until(column) })

export function customerAnalyses(app: Application) {
  function analysed(customer: Row): Row {
    const { KH_KHID, KH_KJDWID, KH_MC, KH_MOBILE, KH_DZ, KH_YXJE, KH_TXYID, U_KH_BMID, U_KH_GDZT } = customer
    // The first entry counts as the latest follow-up. Customers without any get an empty object,
    // and `text` below keeps the missing values strings, which the sorting with `localeCompare`
    // needs.
    const [last = {}] = followUpsOf(app, KH_KHID)
    const { U_KHDZ_DZ, U_KHDZ_HX } = mainAddress(addressesOf(app, KH_KHID)) ?? {}
    return {
      ...{ KH_KHID, KH_KJDWID, KH_MC, KH_MOBILE, KH_DZ, KH_YXJE, KH_TXYID, U_KH_BMID, U_KH_GDZT, U_KHDZ_DZ },
      FWHX: text(U_KHDZ_HX),
      U_FWHX_NAME: houseTypeName(app, U_KHDZ_HX),
      KH_TXY: userName(app, KH_TXYID),
      KH_XZRMC: userName(app, customer.KH_XZRID),
      CJSJ: text(customer.U_KH_CJSJ),
      ZHGZRQ: text(last.GZRQ),
      ZHGZZT: text(last.U_KHZT_ZTMC),
      ZHZTBZ: text(last.KHGZ_BZ),
      XCGZRQ: text(last.XCGZRQ),
    }
  }
  // The menu decides which customers the caller's rights cover, so each report passes its own.
  const customers = (caller: Caller, menu: string) =>
    ownRows(app, caller, 'KH', menu)
      .filter(({ KH_KHLX }) => KH_KHLX === 'L')
      .map(analysed)

  function followed({ TYPE }: Row, caller: Caller) {
    const rows = customers(caller, 'RF_KHGZFX/')
      .filter(({ U_KH_GDZT }) => U_KH_GDZT !== '无效')
      .sort((a, b) => number(b.KH_YXJE) - number(a.KH_YXJE))
    // Sorting is stable, so customers with equal FWHX stay in the order of falling KH_YXJE made
    // above.
    if (TYPE === 'FWHX') return rows.filter(({ FWHX }) => FWHX).sort((a, b) => b.FWHX - a.FWHX)
    return TYPE === 'XZKH' ? rows.filter(({ KH_XZRMC }) => KH_XZRMC) : rows
  }

  /** A tab's own range is only sent while it is chosen; meanwhile it counts from today, as it would begin. */
  function newCustomers(members: Row, caller: Caller) {
    const all = customers(caller, 'RF_XZKHQKFX/')
    // `filter` makes a new array, so sorting `all` in place below leaves this order, earliest date
    // first, intact. The same holds for the reversed copy of overdue rows.
    const planned = all.filter((row) => isOpen(row) && row.XCGZRQ).sort((a, b) => a.XCGZRQ.localeCompare(b.XCGZRQ))
    const tabs: [type: string, rows: Row[], range: object, start: Row][] = [
      ['XZKH', all.sort((a, b) => b.CJSJ.localeCompare(a.CJSJ)), range('CJRQ', 'CJSJ'), { CJRQS: day() }],
      ['GZQK', planned, range('XCGZRQ', 'XCGZRQ'), { XCGZRQS: day() }],
      ['CQWGJ', planned.filter(({ XCGZRQ }) => XCGZRQ < day()).reverse(), {}, {}],
    ]
    // All three lists are built on each call because every tab shows its count. With TYPE "GZQK",
    // the new customers are counted from today through CJRQS, while the chosen tab uses only the
    // range that was sent.
    const lists = tabs.map(([type, rows, dates, start]) =>
      filtered(rows, { ...filters, ...dates }, { ...members, ...(type !== members.TYPE && start) }, caller),
    )
    // An unknown TYPE gives place -1, where no list exists, and is refused.
    const chosen = lists[tabs.findIndex(([type]) => type === members.TYPE)] ?? refuse('报表类型无效！')
    // ZT1 to ZT3 follow the order of `tabs`, so reordering those would swap the counts. They are
    // taken from the whole lists, before the chosen one passes through `list`.
    const counts = lists.map((rows, place) => [`ZT${place + 1}`, String(rows.length)])
    return {
      ZTXX: JSON.stringify([Object.fromEntries(counts)]),
      KHXX: nestedText(() => list({ rows: () => chosen })(members, caller) as Row[]),
    }
  }

  app.define({
    RF_KHGZFX_RUN: list({ rows: followed, filters: { ...filters, ...range('CJRQ', 'CJSJ'), ...range('GZRQ', 'ZHGZRQ') } }),
    RF_XZKHQKFX_RUN: newCustomers,
    DLG_KHGZMX_RUN: list({
      // The customer must be offered to the caller before any follow-ups are read. Reversing puts
      // the latest at the end.
      rows: (members, caller) => followUpsOf(app, documentsOf(app, 'KH').findOffered(members, caller).KH_KHID).reverse(),
    }),
  })
}
