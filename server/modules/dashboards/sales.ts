/** The HVAC dashboard. An order counts on the day of its confirmation, a receipt on the day it is booked. */
import { refuse, type Application, type Caller, type Operation, type Row } from '../../app'
import { month, thisYear } from '../../dates'
import { admits, count, grouped, highestFirst, tenThousands } from '../../grouping'
import { menuOf } from '../../menu'
import { departmentName, userName } from '../../names'
import { hasModule, ownRows } from '../../rights'
import { money, percent, sum, text } from '../../values'
import { followUpsOf } from '../customers/customer'
import { total } from '../orders'

/** An amount with its day, department and seller. */
type Booking = { date: string; amount: string; department: string; seller: string }
/**
 * Dates are compared as text, so one filter serves months and years: "2024-05" takes the days of
 * that May, "2024" the whole year. A booking with an empty date falls into no period.
 */
const during = (bookings: Booking[], period: string) => bookings.filter(({ date }) => date.startsWith(period))
const amountOf = (bookings: Booking[]) => money(sum(bookings, 'amount'))

export function salesMeasures(app: Application) {
  // Only orders in state F count as sales. Both dashboards' measures of orders below start from
  // here, and the date that places them is QRRQ, not the order's own DDRQ.
  const signed = (caller: Caller) => ownRows(app, caller, 'SO').filter(({ SO_ZT }) => SO_ZT === 'F')
  const sales = (caller: Caller): Booking[] =>
    signed(caller).map((row) => ({ date: text(row.QRRQ), amount: total(app, row.SO_SOID), department: row.SO_BMID, seller: row.SO_TXYID }))
  const receipts = (caller: Caller): Booking[] =>
    ownRows(app, caller, 'XSSKZB')
      .filter(({ XSSKZB_ZT }) => XSSKZB_ZT === 'Y')
      .map((row) => ({ date: text(row.JZRQ), amount: row.XSSKZB_SKJE, department: row.XSSKZB_BMID, seller: row.XSSKZB_YWYID }))

  /** For those whose menu has one of these widgets, or the report that shows the same. */
  const measure =
    (ids: number[], operation: Operation, report: string[] = []): Operation =>
    (members, caller) => {
      // One of the ids is enough. The check runs on each call and before the operation, so a
      // refused caller causes no figures to be computed.
      const granted = menuOf(app, caller.user).some(({ ORMDID }) => ids.includes(ORMDID)) || hasModule(app, caller.user, report)
      return granted ? operation(members, caller) : refuse('没有此模块的权限！')
    }

  // The pair of ids belongs to the month's and the year's widget of the same ranking; `by` picks
  // the booking's member that forms the groups, and `named` turns its id into the columns shown.
  const ranking = ([ofMonth, ofYear]: number[], by: 'seller' | 'department', named: (id: string) => Row): Operation => {
    // The period comes as a function because the operations are built once, when the module is set
    // up. A value taken then would go on naming the old month after the month has turned.
    const best =
      (period: () => string): Operation =>
      (_, caller) => {
        const rows = grouped(during(sales(caller), period()), [(row) => row[by], named], (rows) => ({ XSJE: tenThousands(rows, 'amount') }))
        // Cut only after sorting, so that the eight rows kept are the leading ones; with fewer
        // groups there are simply fewer rows.
        return highestFirst(rows, 'XSJE').slice(0, 8)
      }
    // TYPE chooses the period and the widget whose right is needed together, so a grant for the
    // month's ranking doesn't open the year's. Whatever isn't "2", a missing TYPE included, means
    // the month.
    return (members, caller) =>
      (text(members.TYPE) === '2' ? measure([ofYear], best(thisYear)) : measure([ofMonth], best(month)))(members, caller)
  }

  /** A month of each department beside the same month a year earlier and the month before. */
  const comparison =
    (key: string, main: typeof sales, [member, counterpart]: [string, typeof sales]): Operation =>
    ({ YF, BMID }, caller) => {
      // QY moves all three periods back by one month. In May 2024 they are 2024-05, 2023-05 and
      // 2024-04; with QY they become 2024-04, 2023-04 and 2024-03.
      const offset = YF === 'QY' ? -1 : 0
      const periods = { BQ: month(offset), TQ: month(offset - 12), SQ: month(offset - 1) }
      // Not yet narrowed to a period: a department that booked something at another time still
      // gets its row, with nothing in the current month.
      const all = main(caller).filter(({ department }) => admits(BMID, department))
      // Not filtered by BMID, as each row below picks its own department from it. A department
      // with bookings only on this side gets no row.
      const others = during(counterpart(caller), periods.BQ)
      const rows = grouped(all, [(row) => row.department, (id) => ({ [key]: id, BM_MC: departmentName(app, id) })], (rows, id) => {
        const own = rows as Booking[]
        // Each period gives two columns named after its key, such as BQJE and BQZB. The share is
        // measured against the departments that BMID admits: with 30 of their 120 a department has
        // a quarter, whatever the others sold.
        const figures = Object.entries(periods).flatMap(([name, period]) => {
          const amount = amountOf(during(own, period))
          return [
            [`${name}JE`, amount],
            [`${name}ZB`, `${percent(amount, amountOf(during(all, period)))}%`],
          ]
        })
        // The year's total takes its year from the current period, not from today. In January 2024
        // with QY the period is 2023-12, so BNZJE sums 2023.
        return {
          ...Object.fromEntries(figures),
          [member]: amountOf(others.filter(({ department }) => department === id)),
          BNZJE: amountOf(during(own, periods.BQ.slice(0, 4))),
        }
      })
      return highestFirst(rows, 'BQJE')
    }

  // Asks for the month anew at each call, for the same reason as the rankings do.
  const inMonth = (date: unknown) => text(date).startsWith(month())
  app.define({
    RF_CXDYZB_RUN: measure([411000010, 411000130], (_, caller) => ({
      JHJE: money(sum(ownRows(app, caller, 'XSJH'), 'XSJH_JE')),
      SOZJE: amountOf(during(sales(caller), month())),
      HKJE: amountOf(during(receipts(caller), month())),
    })),

    RF_CXDYXSJB_RUN: measure([411000040], (_, caller) => {
      const customers = ownRows(app, caller, 'KH')
      // Narrowed by the day of confirmation. From these, QDKH counts different customers and QDSO
      // the orders themselves: two orders of one customer make 1 and 2.
      const orders = signed(caller).filter(({ QRRQ }) => inMonth(QRRQ))
      return {
        NEWKH: count(customers, ({ U_KH_CJSJ }) => inMonth(U_KH_CJSJ)),
        QDKH: String(new Set(orders.map(({ SO_KHID }) => SO_KHID)).size),
        FAILKH: count(customers, ({ KH_KHID, U_KH_GDZT }) => U_KH_GDZT === '失败' && inMonth(followUpsOf(app, KH_KHID)[0]?.GZRQ)),
        ZWTU045: app.parameter('ZWTU045', caller.user),
        DQDSO: count(ownRows(app, caller, 'SO'), ({ SO_ZT, DDRQ }) => SO_ZT === 'I' && inMonth(DDRQ)),
        QDSO: count(orders),
      }
    }),

    RF_CXGZZTFX_RUN: measure([411000070], (_, caller) => {
      // Follow-ups are read from the whole table, so this set is what confines them to the
      // caller's own customers.
      const customers = new Set(ownRows(app, caller, 'KH').map(({ KH_KHID }) => KH_KHID))
      const followUps = app.table('KHGZ').filter(({ KHGZ_KHID, GZRQ }) => customers.has(KHGZ_KHID) && inMonth(GZRQ))
      // The fourth week takes the month's last days too.
      const weekOf = ({ GZRQ }: Row) => String(Math.min(4, Math.ceil(Number(GZRQ.slice(8, 10)) / 7)))
      const states = app.table('U_KHZT')
      // A customer counts once for a state and week however often he was contacted, but again
      // under another state or in another week. A state without follow-ups adds no rows.
      const counts = states.flatMap(({ U_KHZT_ZTBM, U_KHZT_ZTMC }) =>
        grouped(
          followUps.filter(({ KHGZ_GZZT }) => KHGZ_GZZT === U_KHZT_ZTBM),
          [weekOf, (WEEK) => ({ U_KHZT_ZTMC, WEEK })],
          (rows) => ({ CNT: String(new Set(rows.map(({ KHGZ_KHID }) => KHGZ_KHID)).size) }),
        ),
      )
      // Both lists travel as JSON text inside the reply. The states are sent in full, also those
      // for which nothing was counted.
      return { KHZT: JSON.stringify(states), ZTXX: JSON.stringify(counts) }
    }),

    RF_CXXSETOP_RUN: ranking([411000090, 411000150], 'seller', (id) => ({ USRNAME: userName(app, id) })),
    RF_CXBMXSETOP_RUN: ranking([411000100, 411000160], 'department', (id) => ({ BM_MC: departmentName(app, id) })),
    SO_XSBMQYQK_RUN: measure([411000170], comparison('SO_BMID', sales, ['BQSKJE', receipts]), ['RF_XSBMQYQK/']),
    SC_XSBMSKQK_RUN: measure([411000180], comparison('XSSKZB_BMID', receipts, ['BQHTJE', sales]), ['RF_XSBMSKQK/']),
  })
}
