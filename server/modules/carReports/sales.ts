/** Reports on new cars: what was sold, ordered and is in stock, and who came to look. */
import type { Application, Row } from '../../app'
import { day, daysSince, month } from '../../dates'
import { contains, from, oneOf, until } from '../../declare'
import { admits, count, counted, grouped, highestFirst, tenThousands, within, type Grouping } from '../../grouping'
import { money, sum, text } from '../../values'
import { storeName } from '../cars'
import { byBrand, bySeries, byStore, ofLine, reportsFor } from './grouping'

/**
 * A month as both bounds takes in all its days. The default is worked out at each call, so a
 * running server moves on with the calendar.
 */
const inMonth = (date: string, of = month()) => within(date, of, of)

/** A report that leads from the brands to one brand's stores and series, and to the series at one store. */
interface Tree {
  /**
   * The order of the names matters, as `tree` takes them apart by position. `store` is the column
   * of the rows that holds the store's id; the rows also need `PIID` for the brand and `CXID` for
   * the series.
   */
  operations: [brands: string, stores: string, series: string, seriesOfStore: string]
  store: string
  rows: (members: Row) => Row[]
  figures: (rows: Row[], members: Row, key: string) => Row
}

export function sales(app: Application) {
  const report = reportsFor(app, 'html/car/sobb/')
  // Functions rather than arrays, so that each request reads the tables as they are then and not
  // as they were at start-up.
  const [orders, vehicles] = [() => app.table('CAR_SO'), () => app.table('CAR_POMX')]

  // All four levels start from the same `rows` and use the same `figures`; only the grouping and
  // the key that a row must fit differ. That is what makes a level add up to the row above it, so
  // a condition on the period belongs in `rows` and not in a single level.
  function tree({ operations: [brands, stores, series, seriesOfStore], store, rows, figures }: Tree, reports = report) {
    const level = (by: Grouping, fits: (row: Row, members: Row) => boolean) =>
      reports((members) =>
        grouped(
          rows(members).filter((row) => fits(row, members)),
          by,
          (group, key) => figures(group, members, key),
        ),
      )
    // Compares the brand column alone, whereas `ofLine` also accepts a series.
    const ofBrand = (row: Row, { PIID }: Row) => row.PIID === PIID
    app.define({
      [brands]: level(byBrand(app), () => true),
      [stores]: level(byStore(app, store), ofBrand),
      [series]: level(bySeries(app), ofBrand),
      [seriesOfStore]: level(bySeries(app), (row, { KJDWID, PIID }) => row[store] === KJDWID && admits(PIID, row.PIID)),
    })
  }

  /** A level's own range counts before the one handed down, and without either this month. */
  const invoiced = (members: Row) => (order: Row) =>
    within(order.FPRQ, members.FPRQS || members.DATES || month(), members.FPRQE || members.DATEE)
  const invoicedToday = (order: Row) => order.FPRQ === day()
  tree(
    {
      operations: ['CAR_PPXSL_RUN', 'CAR_MDXSL_RUN', 'CAR_PPCXXSL_RUN', 'CAR_CXXSL_RUN'],
      store: 'SO_KJDWID',
      // Today's sales are kept even when the period leaves them out, because `RSL` needs them, so
      // `YSL` has to test the period again. A brand with one sale today and a period that ended
      // last week shows `YSL` 0 and `RSL` 1.
      rows: (members) => orders().filter((order) => invoiced(members)(order) || invoicedToday(order)),
      figures: (rows, members) => ({ YSL: count(rows, invoiced(members)), RSL: count(rows, invoicedToday) }),
    },
    // The dashboard leads here, and everyone in the car edition has that.
    reportsFor(app, 'html/car/'),
  )

  // Every order that is not in this state counts as delivered throughout these reports.
  const isOpen = (order: Row) => order.SO_ZT === 'V'
  /** A month's orders are those delivered in it, and those placed until its end that still wait. */
  const belongsTo = (order: Row, month: string) => (isOpen(order) ? within(order.DDRQ, '', month) : inMonth(order.FPRQ, month))
  tree({
    operations: ['CAR_SODD_RUN', 'CAR_MDSO_RUN', 'CAR_CXSO_RUN', 'CAR_MDSOMX_RUN'],
    store: 'SO_KJDWID',
    rows: ({ MONTH }) => orders().filter((order) => belongsTo(order, text(MONTH))),
    // An order placed in March and still open counts in `WJZS` for March, April and May, but in
    // `DYWJ` for March alone. `DYYJ` needs no date test, since `rows` lets a delivered order
    // through only in the month of its invoice. `XSJE` adds up open and delivered orders alike.
    figures: (rows, { MONTH }) => ({
      WJZS: count(rows, isOpen),
      DYWJ: count(rows, (order) => isOpen(order) && inMonth(order.DDRQ, text(MONTH))),
      DYYJ: count(rows, (order) => !isOpen(order)),
      XSJE: money(sum(rows, 'SOMX_JE')),
    }),
  })

  // A vehicle belongs to the stock until it has a `CKRQ`, so cars still on their way are included.
  const stock = () => vehicles().filter(({ CKRQ }) => !CKRQ)
  /** How many months the stock lasts, at the sales of the last thirty days. */
  function reach(inStock: number, store: string) {
    // Today and the 29 days before it make thirty; the empty end leaves the range open.
    const sold = orders().filter((order) => order.SO_KJDWID === store && within(order.FPRQ, day(-29), '')).length
    // Six in stock and four sold come to 1.5 months. Without a sale there is nothing to divide by,
    // and the reply is empty rather than infinite.
    return sold ? money(inStock / sold) : ''
  }
  tree({
    operations: ['CAR_PPKC_RUN', 'CAR_MDKC_RUN', 'CAR_CXKC_RUN', 'CAR_MDKCMX_RUN'],
    store: 'POMX_KJDWID',
    rows: stock,
    // `RKRQ` splits the stock into arrived and on its way, so `RKSL` and `ZTSL` together are the
    // whole group. Without a `PIID` the spread adds nothing and the row has no `KXB` at all.
    figures: (rows, { PIID }, key) => ({
      RKSL: count(rows, ({ RKRQ }) => RKRQ),
      ZTSL: count(rows, ({ RKRQ }) => !RKRQ),
      KCJE: money(sum(rows, 'POMX_JE')),
      ...(PIID && { KXB: reach(rows.length, key) }),
    }),
  })

  tree({
    operations: ['CAR_DCTJ_RUN', 'CAR_MDDC_RUN', 'CAR_CXDC_RUN', 'CAR_MDPPDC_RUN'],
    store: 'POMX_KJDWID',
    // This report is fixed to the current month and takes no period from the request.
    rows: () => vehicles().filter(({ PO_PORQ }) => inMonth(PO_PORQ)),
    figures: (rows) => ({ DYDCSL: count(rows), DYDCJE: money(sum(rows, 'POMX_JE')) }),
  })

  const unreported = (order: Row) => !isOpen(order) && order.SO_SBBZ !== 'Y'
  tree({
    operations: ['CAR_JPTJ_RUN', 'CAR_MDJP_RUN', 'CAR_CXJP_RUN', 'CAR_MDPPJP_RUN'],
    store: 'SO_KJDWID',
    // Delivered orders that still wait to be reported stay in the list however old they are. One
    // invoiced this month counts in both `DYXSL` and `WBSL`, one from an earlier month in `WBSL`
    // only. `YBSL` and `WBSL` together are all rows of the group.
    rows: () => orders().filter((order) => inMonth(order.FPRQ) || unreported(order)),
    figures: (rows) => ({
      DYXSL: count(rows, ({ FPRQ }) => inMonth(FPRQ)),
      YBSL: count(rows, (order) => !unreported(order)),
      WBSL: count(rows, unreported),
    }),
  })

  // Shared by the count per store and the list of one store's visits, so both cover the same
  // period.
  const visits = ({ DJRQS, DJRQE }: Row) => app.table('CAR_KLL').filter(({ KLL_DJRQ }) => within(KLL_DJRQ, DJRQS, DJRQE))
  // The lists of single orders and cars test the date range only if one of its ends is given.
  // Without one, cars that have no `RKRQ` yet remain listed. `MONTH` uses `belongsTo`, the same
  // rule as the order statistics above the list.
  app.define({
    CAR_CXDD_RUN: report(
      ({ PIID, FPRQS, FPRQE }) =>
        orders().filter((order) => ofLine(order, PIID) && (!(FPRQS || FPRQE) || within(order.FPRQ, FPRQS, FPRQE))),
      {
        MONTH: belongsTo,
        SOZT: oneOf('SO_ZT'),
        KJDWID: oneOf('SO_KJDWID'),
        SOTXY: contains('SO_TXY'),
        CLXX: oneOf('WL_WLID'),
        DDRQS: from('DDRQ'),
        DDRQE: until('DDRQ'),
      },
      (order) => ({
        ...order,
        DDZT: isOpen(order) ? '未交车' : '已交车',
        KJDW_JC: storeName(app, order.SO_KJDWID),
        SOMX_JG: order.SOMX_JE,
      }),
    ),
    CAR_KCQK_RUN: report(
      ({ PIID, RKRQS, RKRQE }) => stock().filter((car) => ofLine(car, PIID) && (!(RKRQS || RKRQE) || within(car.RKRQ, RKRQS, RKRQE))),
      { KJDWID: oneOf('POMX_KJDWID'), CLXX: oneOf('WL_WLID') },
      (car) => ({
        ...car,
        KJDW_JC: storeName(app, car.POMX_KJDWID),
        RKSJ: car.RKRQ ? `${daysSince(car.RKRQ)}天` : '在途',
        SO_TXY: app.name('CAR_SO', 'SO_SOID', car.POMX_SOID, 'SO_TXY'),
        FCRQ: car.POMX_CLFPRQ,
      }),
    ),
    CAR_KLL_RUN: report((members) =>
      grouped(visits(members), byStore(app, 'KLL_KJDWID'), (rows) => ({
        SC: count(rows, ({ KLL_LDZT }) => KLL_LDZT === 'SC'),
        ZC: count(rows, ({ KLL_LDZT }) => KLL_LDZT !== 'SC'),
      })),
    ),
    CAR_KLL_VIEW: report(
      (members) => visits(members).filter(({ KLL_KJDWID }) => KLL_KJDWID === members.KJDWID),
      {},
      (visit) => ({ ...visit, KSSJ: `${visit.KLL_DJRQ.slice(5)} ${visit.KSSJ}`, JSSJ: `${visit.KLL_DJRQ.slice(5)} ${visit.JSSJ}` }),
    ),

    // The chart draws its first row at the bottom.
    CAR_XSL_RUN: report(({ KJDWID, CLPP, DDRQS, DDRQE }) => {
      // The dates arrive under other names and are renamed for `invoiced`, which brings its
      // default along: without a start the list begins with this month.
      const sold = orders().filter(
        (order) => invoiced({ FPRQS: DDRQS, FPRQE: DDRQE })(order) && admits(KJDWID, order.SO_KJDWID) && admits(CLPP, order.PIID),
      )
      // The store is part of the key, so two people of the same name at different stores keep
      // separate rows. The empty object keeps this made-up key out of the reply.
      const byPerson: Grouping = [(order) => `${order.SO_KJDWID} ${order.SO_TXY}`, () => ({})]
      const figures = (rows: Row[]) => ({ TXY: rows[0].SO_TXY, KJDW_JC: storeName(app, rows[0].SO_KJDWID), ...counted(rows) })
      return highestFirst(grouped(sold, byPerson, figures)).reverse()
    }),

    CAR_XSSPYW_RUN: report(({ LXID, KJDW, YFS, YFE }) => {
      const sold = orders().filter((order) => within(order.FPRQ, YFS, YFE) && admits(KJDW, order.SO_KJDWID))
      // A function, because only one of the measures needs the workshop's rows.
      const renewals = () =>
        app.table('CAR_WXGD').filter((row) => row.XBSL && within(row.WXGD_RQ, YFS, YFE) && admits(KJDW, row.WXGD_KJDWID))
      const insurerName = (id: string) => app.name('CAR_BXGS', 'U_BXGS_GSID', id, 'U_BXGS_GSMC')
      const number = (rows: Row[]) => ({ LIVAL: count(rows) })
      const amount = (column: string) => (rows: Row[]) => ({ LIVAL: tenThousands(rows, column) })
      // Rows with nothing in the column are left out first; otherwise sales without a loan, say,
      // would form a nameless group of their own. Where no `name` is given, the value itself
      // serves as the label.
      const items = (rows: Row[], column: string, figures: (rows: Row[]) => Row, name = (id: string) => id) =>
        grouped(
          rows.filter((row) => row[column]),
          [(row) => row[column], (LIID) => ({ LIID, LINAME: name(LIID) })],
          figures,
        )
      // Held as functions so that only the measure asked for is computed.
      const measures: Record<string, () => Row[]> = {
        CX_XIZB: () => items(sold, 'U_BXGS_GSID', number, insurerName),
        CX_XUZB: () => items(renewals(), 'XBGSID', number, insurerName),
        CX_DKJGSL: () => items(sold, 'SO_DKJG', number),
        CX_DKJGJE: () => items(sold, 'SO_DKJG', amount('SO_DKJE')),
        CX_DKQS: () => items(sold, 'SO_DKQS', number),
        CX_SP: () => items(sold, 'SO_SPLX', (rows) => ({ LIVAL1: count(rows), LIVAL2: tenThousands(rows, 'SO_SPF') })),
        CX_ZXFWF: () => items(sold, 'BM_MC', amount('SO_ZXFWF')),
      }
      // `LXID` comes from the request. A plain lookup would also find inherited members such as
      // `constructor`; with this test any unknown name gives an empty list.
      return Object.hasOwn(measures, LXID) ? measures[LXID]() : []
    }),
  })
}
