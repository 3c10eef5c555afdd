/** Reports on the workshop orders, and on the staff. */
import type { Application, Row } from '../../app'
import { month } from '../../dates'
import { admits, count, grouped, groupsOf, highestFirst, within, type Grouping } from '../../grouping'
import { money, sum, text } from '../../values'
import { byCode, byStore, reportsFor } from './grouping'

/**
 * One line per measure. The place within a line decides which report a name becomes, as the loop
 * below takes them apart by position: brand groups, stores, business types, repair types,
 * insurers.
 */
const measures = [
  ['CAR_FLCZPP_RUN', 'CAR_FLCZGS_RUN', 'CAR_FLCZLX_RUN', 'CAR_FLCZV_RUN', 'CAR_BXLPSG_RUN'],
  ['CAR_JCTCPP_RUN', 'CAR_JCTCGS_RUN', 'CAR_JCTCLX_RUN', 'CAR_JCTCV_RUN', 'CAR_TCBXLPSG_RUN'],
  ['CAR_KDJPP_RUN', 'CAR_KDJGS_RUN', 'CAR_KDJLX_RUN', 'CAR_KDJV_RUN', 'CAR_KDJBXLPSG_RUN'],
  ['CAR_YWMLPP_RUN', 'CAR_YWMLGS_RUN', 'CAR_YWMLLX_RUN', 'CAR_YWMLV_RUN', 'CAR_YWMLBXLPSG_RUN'],
]
/**
 * These names serve both as columns of the work orders, which are summed, and as values of LXID by
 * which a client asks for one product.
 */
const addOns = ['XBSL', 'YBSL', 'HHS', 'BLX', 'CZK']

export function afterSales(app: Application) {
  const report = reportsFor(app, 'html/car/sh/')
  // The common selection of work orders by period, company and brand group. KJDWID falls back to
  // KJDW only if it is missing altogether; an empty one is passed on as it is.
  const orders = ({ YFS, YFE, KJDW, KJDWID = KJDW, KJDWLX }: Row) =>
    app
      .table('CAR_WXGD')
      .filter((row) => within(row.WXGD_RQ, YFS, YFE) && admits(KJDWID, row.WXGD_KJDWID) && admits(KJDWLX, row.KJDWLX_LXID))
  const brandGroup = byCode(app, 'KJDWLX_LXID', 'CAR_KJDWLX', 'KJDWLX_LXID')
  const store = byStore(app, 'WXGD_KJDWID')

  /** The four measures' reports read different members of the same rows. */
  const level = (by: Grouping, fits: (row: Row, members: Row) => boolean = () => true) =>
    report((members) =>
      grouped(
        orders(members).filter((row) => fits(row, members)),
        by,
        (rows) => {
          // The sum appears under two names, REVALUE and HJJE, so that each report finds the
          // member it reads.
          const value = money(sum(rows, 'HJJE'))
          // WXGD_GDLX repeats the LXID of the request and isn't taken from the rows.
          return { WXGD_GDLX: text(members.LXID), SL: count(rows), REVALUE: value, HJJE: value, CBJE: money(sum(rows, 'CBJE')) }
        },
      ),
    )
  // Each measure gets the same five reports, some of them narrowed by what the request names.
  // Stores need an exactly matching KJDWLX and repair types an exactly matching LXID, so without
  // it they stay empty. The insurers leave out orders that have none.
  for (const [brandGroups, stores, businessTypes, repairTypes, insurers] of measures)
    app.define({
      [brandGroups]: level(brandGroup),
      [stores]: level(store, (row, { KJDWLX }) => row.KJDWLX_LXID === KJDWLX),
      [businessTypes]: level(byCode(app, 'GDLX_LXID', 'CAR_GDLX', 'GDLX_LXID')),
      [repairTypes]: level(byCode(app, 'WXLX_LXID', 'CAR_WXLX', 'WXLX_LXID'), (row, { LXID }) => row.GDLX_LXID === LXID),
      [insurers]: level(
        byCode(app, 'U_BXGS_GSID', 'CAR_BXGS', 'U_BXGS_GSID'),
        (row, { GDLX }) => !!row.U_BXGS_GSID && admits(GDLX, row.GDLX_LXID),
      ),
    })

  // Adds up one or more product columns over all rows and gives text, like the other figures. Two
  // rows with XBSL 1 and 2 and a BLX of 1 in one of them give '4' for both products together.
  const sold = (rows: Row[], ...products: string[]) => String(products.reduce((all, product) => all + sum(rows, product), 0))
  app.define({
    CAR_SPYWPP_RUN: report((members) => grouped(orders(members), brandGroup, (rows) => ({ SL: sold(rows, ...addOns) }))),
    CAR_SPYWLX_RUN: report((members) => {
      // The answer is a single row with one member per product, so products that sold nothing are
      // there too, with '0'.
      const rows = orders(members)
      return [Object.fromEntries(addOns.map((product) => [product, sold(rows, product)]))]
    }),
    CAR_SPYWV_RUN: report((members) =>
      addOns.includes(members.LXID)
        ? grouped(orders(members), store, (rows, WXHZ_KJDWID) => ({ WXHZ_KJDWID, SL: sold(rows, members.LXID) }))
        : [],
    ),
  })

  // The member's name is both the key under which the figure is stored and the one sorted by, so
  // the two can't differ.
  const topTen = (member: string, figure: (rows: Row[]) => string) =>
    report(({ MONTH }) => {
      // Without a MONTH the current one is taken. The same month as start and end limits the
      // orders to that month.
      const asked = text(MONTH) || month()
      const stores = grouped(orders({ YFS: asked, YFE: asked }), store, (rows) => ({ [member]: figure(rows) }))
      // Sorting has to come before the cut, or the first ten stores in group order would be shown
      // instead of the ten highest.
      return highestFirst(stores, member).slice(0, 10)
    })
  // The last of these gives its figure in units of ten thousand with one decimal: a total of
  // 123456 becomes '12.3'.
  app.define({
    CAR_JDTOP_RUN: topTen('WXHZ_V001', count),
    // What is sold beside a repair gets a work order of its own.
    CAR_GDTOP_RUN: topTen('WXHZ_V003', (rows) => String(rows.length + Number(sold(rows, ...addOns)))),
    CAR_CZTOP_RUN: topTen('WXHZ_V004', (rows) => (sum(rows, 'HJJE') / 10_000).toFixed(1)),
  })

  /** Class A came four times or more within the period, B twice or more, C once. */
  const classes = (member: (letter: string) => string) => (rows: Row[]) => {
    // One letter per customer, from the number of their orders among the given rows. Customers
    // with 5, 2 and 1 orders give A, B and C.
    const letters = groupsOf(rows, (row) => row.WXGD_KHID).map(([, { length }]) => (length > 3 ? 'A' : length > 1 ? 'B' : 'C'))
    // Runs over the three letters and not over those found, so a class without customers is still
    // reported, as '0'. The caller chooses the members' names, because one report reads ASL and
    // another SLA.
    return Object.fromEntries([...'ABC'].map((letter) => [member(letter), String(letters.filter((own) => own === letter).length)]))
  }
  const letterFirst = classes((letter) => `${letter}SL`)
  // Without a company these reports stay empty and don't ask orders for a selection that names
  // none.
  const ofStore = (members: Row) => (members.KJDWID ? orders(members) : [])
  // A grouping is a pair: the first function gives a row's key, the second turns the key into
  // members of the result.
  const carAge: Grouping = [
    ({ WXGD_GCNF }) => {
      // Counts calendar years, not full years of age: with a difference of 0 to 2 a car is in the
      // first group, with 3 to 5 in the second, and from 6 on in the last.
      const years = new Date().getFullYear() - WXGD_GCNF
      return years < 3 ? '1-2年' : years < 6 ? '3-5年' : '6年及以上'
    },
    (N1) => ({ N1 }),
  ]
  // The three lead from one to the next: all stores, then the brands of one store with the highest
  // C first, then the car ages of one brand, whose name comes back as CXMC.
  app.define({
    CAR_SHJPTJ_RUN: report((members) => grouped(orders(members), store, letterFirst)),
    CAR_SHJPTJ_VIEW: report((members) =>
      highestFirst(grouped(ofStore(members), [(row) => row.PPTOVIN_PPMC, (PPTOVIN_PPMC) => ({ PPTOVIN_PPMC })], letterFirst), 'CSL'),
    ),
    CAR_SHJPTJ_NF: report((members) =>
      grouped(
        ofStore(members).filter((row) => row.PPTOVIN_PPMC === members.CXMC),
        carAge,
        classes((letter) => `SL${letter}`),
      ),
    ),
  })

  // Sums SL instead of counting rows, since a row of CAR_RY can stand for several people.
  const heads = (rows: Row[]) => ({ SL: String(sum(rows, 'SL')) })
  // The category must match exactly, while the company goes through admits as with the work
  // orders.
  const staff = ({ FLID, KJDW }: Row) => app.table('CAR_RY').filter((row) => row.RSGWFL_FLID === FLID && admits(KJDW, row.KJDW_KJDWID))
  // The first report covers the whole table and ignores the request; the other two break down the
  // one category that FLID names, by store and by post.
  app.define({
    CAR_RY_RUN: report(() => grouped(app.table('CAR_RY'), byCode(app, 'RSGWFL_FLID', 'CAR_RSGWFL', 'RSGWFL_FLID'), heads)),
    CAR_RYV_RUN: report((members) => grouped(staff(members), byStore(app, 'KJDW_KJDWID'), heads)),
    CAR_RYLX_RUN: report((members) => grouped(staff(members), byCode(app, 'RSGWSZ_GWID', 'CAR_RSGWSZ', 'RSGWSZ_GWID'), heads)),
  })
}
