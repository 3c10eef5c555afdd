/** Reports on used cars: the stock, who appraised and sold most, and trade-ins. */
import type { Application, Row } from '../../app'
import { day, daysSince } from '../../dates'
import { contains, from, until } from '../../declare'
import { count, counted, grouped, highestFirst, within, type Grouping } from '../../grouping'
import { text } from '../../values'
import { reportsFor } from './grouping'

/**
 * `days` is the highest age a bucket takes, and the first that fits wins, so the order must stay
 * ascending. An age of 8 fails 7 and fits 15, which gives ID 2. `Infinity` catches whatever is
 * older than 90 days.
 */
const buckets = [
  { ID: '1', NAME: '库龄7天以内', days: 7 },
  { ID: '2', NAME: '库龄8-15天', days: 15 },
  { ID: '3', NAME: '库龄16-30天', days: 30 },
  { ID: '4', NAME: '库龄31-90天', days: 90 },
  { ID: '5', NAME: '库龄90天以上', days: Infinity },
]
const vehicle = contains('E_CLJBXX_CLCX', 'E_CLJBXX_VID', 'E_CLJBXX_CPH')

export function usedCars(app: Application) {
  const report = reportsFor(app, 'html/car/uc/esckc/', 'html/car/uc/pgsph/', 'html/car/uc/xsyph/', 'html/car/uc/zxb/')
  const [purchases, sales] = [() => app.table('E_PO'), () => app.table('E_SO')]

  /** The cars of a bucket that had come in and were not yet sold on that day. */
  function stock(bucket: unknown, date: unknown) {
    // Without a date the stock is that of today.
    const on = text(date) || day()
    // Only sales confirmed up to that day remove a car, which lets a past stock be rebuilt. A car
    // that came in on 1 March and was sold on 20 March is still there on 10 March, nine days old
    // and so in bucket 2.
    const gone = new Set(sales().flatMap((sale) => (within(sale.E_SO_QRRQ, '', on) ? [sale.E_SO_POID] : [])))
    const bucketOf = (car: Row) => buckets.find(({ days }) => daysSince(car.E_PO_RKRQ, on) <= days)?.ID
    return purchases().filter((car) => within(car.E_PO_RKRQ, '', on) && !gone.has(car.E_PO_POID) && bucketOf(car) === bucket)
  }
  const appraised = ({ PGRQS, PGRQE }: Row) => purchases().filter(({ E_PO_PGRQ }) => within(E_PO_PGRQ, PGRQS, PGRQE))
  // Both ranges must hold, the one on the order's date and the one on its confirmation.
  const sold = ({ DDRQS, DDRQE, CJRQS, CJRQE }: Row) =>
    sales().filter((sale) => within(sale.E_SO_DDRQ, DDRQS, DDRQE) && within(sale.E_SO_QRRQ, CJRQS, CJRQE))
  // `person` is the column of the name, and the id is expected in the column of that name plus
  // `ID`, as with `E_PO_PGR` and `E_PO_PGRID`. Grouping by id keeps namesakes apart; the name is
  // taken from the group's first row.
  function ranking(rows: Row[], person: string) {
    const byPerson: Grouping = [(row) => row[`${person}ID`], (id) => ({ [`${person}ID`]: id })]
    return highestFirst(grouped(rows, byPerson, (own) => ({ [person]: own[0][person], ...counted(own) })))
  }

  // The first report goes through the buckets rather than the cars, so an empty bucket still has
  // its row. The two rankings share `appraised` and `sold` with their detail lists, which compare
  // `INDEX` with the same id.
  app.define({
    CAR_ESCKC_RUN: report(({ CJRQE }) => buckets.map(({ ID, NAME }) => ({ ID, NAME, ...counted(stock(ID, CJRQE)) }))),
    CAR_ESCKCMX_RUN: report(({ INDEX, CJRQE }) => stock(text(INDEX), CJRQE), {
      CLXX: vehicle,
      KHMC: contains('E_KH_KHMC'),
      FWGW: contains('E_KH_XSGW'),
      PGR: contains('E_PO_PGR'),
      SOLX: contains('E_PO_XSLX'),
      XXLY: contains('E_PO_XXLY'),
      PGRQS: from('E_PO_PGRQ'),
      PGRQE: until('E_PO_PGRQ'),
    }),
    CAR_PGSPH_RUN: report((members) => ranking(appraised(members), 'E_PO_PGR')),
    CAR_PGSPHMX_RUN: report((members) => appraised(members).filter(({ E_PO_PGRID }) => E_PO_PGRID === members.INDEX), {
      CLXX: vehicle,
      KHMC: contains('E_KH_KHMC'),
    }),
    CAR_XSYPH_RUN: report((members) => ranking(sold(members), 'E_SO_XSGW')),
    CAR_XSYPHMX_RUN: report(
      (members) => sold(members).filter(({ E_SO_XSGWID }) => E_SO_XSGWID === members.INDEX),
      { CLXX: vehicle, KHMC: contains('E_SO_CZMC') },
      (sale) => ({ ...sale, E_KH_KHMC: sale.E_SO_CZMC }),
    ),
    CAR_ZXB_RUN: report(({ FPRQS, FPRQE }) => {
      const invoiced = app.table('CAR_SO').filter(({ FPRQ }) => within(FPRQ, FPRQS, FPRQE))
      // Trade-ins are dated by the day the car came in, new sales by their invoice, both within
      // the same period.
      const tradedIn = purchases().filter((car) => car.E_PO_XXLY === '新车置换' && within(car.E_PO_RKRQ, FPRQS, FPRQE))
      // Starts from the stores, so one with neither sales nor trade-ins is listed with two zeros.
      return app.table('CAR_KJDW').map(({ KJDW_KJDWID, KJDW_JC }) => ({
        KJDW_KJDWID,
        KJDW_JC,
        XSL: count(invoiced, ({ SO_KJDWID }) => SO_KJDWID === KJDW_KJDWID),
        JLS: count(tradedIn, ({ E_PO_KJDWID }) => E_PO_KJDWID === KJDW_KJDWID),
      }))
    }),
  })
}
