/** What customers owe: their confirmed orders, less what has been received on them. */
import { refuse, type Application, type Caller, type Row } from '../../app'
import { contains, equals, filtered, list, oneOf, type Filter } from '../../declare'
import { groupsOf, highestFirst } from '../../grouping'
import { departmentName, ownCompany, userName } from '../../names'
import { defineFor, ownRows } from '../../rights'
import { sum, text } from '../../values'
import { total } from '../orders'
import { booked, cents, linesIn, yuan } from '../receipts/ledger'

/**
 * The same text is handed to `ownRows` for reading the orders and to `defineFor` for the
 * operations, so both go by one menu entry.
 */
const menu = 'RF_CXXSZHHZB/'
/** The columns that each kind of summary groups by. */
const summaries = new Map(
  Object.entries({ KH: ['KHID'], TXY: ['TXYID'], TXYKH: ['TXYID', 'KHID'], BMIDTXY: ['BMID', 'TXYID'], KHDZ: ['KHID', 'KHDZ'] }),
)
/**
 * These name columns of the rows that `accounts` builds, not of the stored orders, so they can be
 * applied only after it and before the grouping.
 */
const filters: Record<string, Filter> = {
  KJDWID: equals('KJDWID'),
  BMID: oneOf('BMID'),
  KHID: equals('KHID'),
  KHDZ: contains('KHDZ'),
  TXY: contains('TXY'),
}

/** The month before the range and its last one, as "yyyy-MM"; before January lies "00". */
function rangeOf({ YEAR, MONTHB, MONTHE }: Row) {
  // Months are compared as text further on, which is right only while the year has exactly four
  // digits and the month two.
  if (!/^\d{4}$/.test(text(YEAR))) refuse('年度必须是四位数字！')
  if (![MONTHB, MONTHE].every((month) => /^(0?[1-9]|1[0-2])$/.test(text(month)))) refuse('月份必须是1到12的整数！')
  if (Number(MONTHB) > Number(MONTHE)) refuse('起始月份不能大于截止月份！')
  // With YEAR 2026, MONTHB 3 and MONTHE 5 this gives "2026-02" and "2026-05". For MONTHB 1 the
  // first is "2026-00", which as text comes after "2025-12" and before "2026-01".
  return [MONTHB - 1, Number(MONTHE)].map((month) => `${text(YEAR)}-${String(month).padStart(2, '0')}`)
}

export function debts(app: Application) {
  function accounts(members: Row, caller: Caller): Row[] {
    const orders = ownRows(app, caller, 'SO', menu).filter(({ SO_ZT }) => SO_ZT === 'F')
    const [before, last] = rangeOf(members)
    // A receipt's date stands on its head, so it is copied to each line once here instead of being
    // looked up for each order.
    const payments = linesIn(app, 'Y').map((line): Row => ({ ...line, JZRQ: app.name('XSSKZB', 'XSSKZB_ZBXH', line.XSSK_ZBXH, 'JZRQ') }))
    // What an order still owed at the end of a month, worked back from today's figures. An order
    // confirmed after that month counts as 0.
    function owedAfter(month: string, { SO_SOID, SO_YDKJE, QRRQ }: Row) {
      if (text(QRRQ).slice(0, 7) > month) return 0
      const later = payments.filter(({ XSSK_SOID, JZRQ }) => XSSK_SOID === SO_SOID && JZRQ.slice(0, 7) > month)
      // `SO_YDKJE` holds all receipts so far, so those dated after the month are added back. A
      // total of 1000 with 600 received, 200 of it later, leaves 1000 - 600 + 200 = 600 owed at
      // the time.
      return cents(total(app, SO_SOID)) - cents(SO_YDKJE) + sum(later, booked)
    }
    return orders.map((order) => {
      const customer = app.find('KH', 'KH_KHID', order.SO_KHID) ?? {}
      // With `AKHTXY` at "Y" the debt goes to the customer's present adviser, or to the order's
      // own if the customer has none.
      const TXYID = (members.AKHTXY === 'Y' && customer.KH_TXYID) || order.SO_TXYID
      return {
        KJDWID: order.SO_KJDWID,
        BMID: order.SO_BMID,
        KHID: order.SO_KHID,
        KHMC: customer.KH_MC ?? order.U_SO_KHMC,
        KHDZ: text(order.U_SO_KHDZ || customer.KH_DZ),
        FXKHMC: text(order.SO_ZDKHMC),
        TXYID,
        TXY: userName(app, TXYID),
        opening: owedAfter(before, order),
        closing: owedAfter(last, order),
      }
    })
  }

  function rows(members: Row, caller: Caller) {
    // An order settled within the range stays, since its opening amount isn't 0. Only those with
    // nothing owed at both ends drop out.
    const owing = filtered(accounts(members, caller), filters, members, caller).filter((row) => row.opening || row.closing)
    // An empty `HZFS` means by customer, while an unknown one is refused.
    const columns = summaries.get(text(members.HZFS) || 'KH') ?? refuse('汇总方式无效！')
    const lines = groupsOf(owing, (row) => columns.map((column) => row[column]).join('|')).map(([, group]) => {
      const [first] = group
      const names: Row = { KHID: first.KHMC, TXYID: first.TXY, BMID: departmentName(app, first.BMID), KHDZ: first.KHDZ }
      // Distinct values that aren't empty, in the order in which the group's rows bring them.
      const all = (column: string) => [...new Set(group.map((row) => row[column]).filter(Boolean))].join(',')
      const ofCustomer = (column: string) => (columns.includes('KHID') ? all(column) : '')
      return {
        HZXM: columns.map((column) => names[column]).join(' '),
        TXY: all('TXY'),
        KHID: ofCustomer('KHID'),
        KHDZ: ofCustomer('KHDZ'),
        FXKHMC: ofCustomer('FXKHMC'),
        QCHJQKJE: yuan(sum(group, 'opening')),
        QMHJQKJE: yuan(sum(group, 'closing')),
      }
    })
    return highestFirst(lines, 'QMHJQKJE')
  }

  defineFor(app, menu, {
    RF_CXXSZHHZB_ADD: (_, { user }) => ownCompany(app, user),
    RF_CXXSZHHZB_RUN: list({ rows }),
  })
}
