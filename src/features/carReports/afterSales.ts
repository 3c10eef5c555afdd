/** One tree for four measures of the workshops: brand groups, stores, business types, repair types, insurers. */
import { currency } from '@/logic/formats'
import { difference, formatCurrency, numberOf, plain, sum, type Row } from '@/logic/values'
import { defineReport, defineReportFrame, type Level } from '@/kit'
import { currencyTotal, handedMonths, isInsured, measure, months, monthsDown, total, withShares } from './parts'

/**
 * Turns the description of one measure into a tree of page frames and report levels, and does so
 * four times, for output value, workshop entries, average ticket and gross profit. A click on a
 * row runs `next`, which names the page to open and packs ids, names and months under names with
 * an "s" in front; the levels of that page read them through `page.extra` with an "x" instead. The
 * chosen months go down the tree this way, so a lower level starts with the range asked for above
 * it. A parameter renamed in `next` must therefore be renamed in the frame's `hands` and in the
 * readers as well.
 */
interface Measure {
  /** The report's folder, with which its pages begin. */
  name: string
  /**
   * Only the top page bears this title; the lower ones take theirs from `endings`.
   */
  title: string
  /** How the titles of the lower levels end. */
  endings: [ofStore: string, ofBusinessType: string, ofRepairType: string]
  /**
   * Taken apart by position, so the order is fixed: a swapped pair still compiles, as each entry
   * is a string, but sends a level's request to the wrong operation.
   */
  operations: [brandGroups: string, stores: string, businessTypes: string, repairTypes: string, insurers: string]
  figures: Pick<Level, 'rows' | 'facts'>
  totals?: Level['totals']
  /** The name under which the store's short name travels below the business types. */
  storeName: 'KJDWMC' | 'KJDWJC'
  /** The insurers' title names no store. */
  brief?: boolean
  /** The business types lead no further, and the insurers are those of a whole store. */
  shallow?: boolean
}

/**
 * The store's short name changes its parameter on the way down. It leaves the store's page as
 * `sKJDWJC`, the business type's `hands` turns it into "x" + `storeName`, and the repair types
 * send it on as "s" + `storeName`. With 'KJDWMC' that is `sKJDWJC`, `xKJDWMC`, `sKJDWMC`.
 */
function afterSales({ name, title, endings, operations, figures, totals, storeName, brief, shallow }: Measure) {
  const [byBrandGroup, byStore, byBusinessType, byRepairType, byInsurer] = operations
  const down = (sID: unknown, sNAME: unknown, asked: Row) => ({ sID, sNAME, ...monthsDown(asked) })
  const businessTypes = (store?: Row): Level => ({
    ...figures,
    operation: byBusinessType,
    heading: 'GDLX_LXMC',
    // At the top there is no `store`, and spreading undefined adds nothing, so the link carries
    // just the type and the months. Below a store it also carries the store's id and short name. A
    // shallow measure gives false in place of a link.
    next: (row, asked) => !shallow && [`${name}view`, { ...down(row.GDLX_LXID, row.GDLX_LXMC, asked), ...store }],
  })

  // The two levels of business types share one builder. The top one starts with this month and
  // shows the totals, while the one below a store is limited to that store and starts with the
  // months handed down.
  return {
    top: defineReportFrame({ title, tabs: { [`${name}list_pp`]: '品牌分类', [`${name}list_lx`]: '业务分类' } }),
    brandGroups: defineReport(() => ({
      ...figures,
      operation: byBrandGroup,
      query: months(),
      totals,
      heading: 'KJDWLX_LXMC',
      // The group's id travels as `sID`, and the stores read it as `xID` to filter by `KJDWLX`.
      next: (row, asked) => [`${name}list_gs`, down(row.KJDWLX_LXID, row.KJDWLX_LXMC, asked)],
    })),
    businessTypes: defineReport(() => ({ ...businessTypes(), query: months(), totals })),

    brandGroup: defineReportFrame({ named: 'sNAME', title: `门店${endings[0]}`, hands: 'sID sYFS sYFE' }),
    stores: defineReport((page) => ({
      ...figures,
      operation: byStore,
      members: { KJDWLX: page.extra('xID') },
      query: handedMonths(page),
      heading: 'KJDW_JC',
      // Here `sID` is a store. Its page reads it as `xID` and passes it on as `sKJDWID`, because
      // `sID` is needed for the business type one level further down.
      next: (row, asked) => [`${name}gs_lx`, down(row.KJDW_KJDWID, row.KJDW_JC, asked)],
    })),

    store: defineReportFrame({ named: 'sNAME', title: endings[0], hands: 'sID sNAME sYFS sYFE' }),
    businessTypesOfStore: defineReport((page) => ({
      ...businessTypes({ sKJDWID: page.extra('xID'), sKJDWJC: page.extra('xNAME') }),
      members: { KJDW: page.extra('xID') },
      query: handedMonths(page),
    })),

    businessType: defineReportFrame({ named: 'sKJDWJC sNAME', title: endings[1], hands: `sID sKJDWID x${storeName}=sKJDWJC sYFS sYFE` }),
    repairTypes: defineReport((page) => ({
      ...figures,
      operation: byRepairType,
      members: { KJDW: page.extra('xKJDWID'), LXID: page.extra('xID') },
      query: handedMonths(page),
      heading: 'WXLX_LXMC',
      // Only rows whose repair type is 3 lead on to the insurers. These filter by business type
      // through `xID`, so the link sends the row's `WXGD_GDLX` and not its repair type. A shallow
      // measure sends the repair type, as its insurers are filtered by store alone.
      next: (row, asked) =>
        isInsured(row) && [
          'bxlpsg',
          {
            ...down(shallow ? row.WXLX_LXID : row.WXGD_GDLX, row.WXLX_LXMC, asked),
            sKJDWID: page.extra('xKJDWID'),
            [`s${storeName}`]: page.extra(`x${storeName}`),
          },
        ],
    })),

    repairType: defineReportFrame({
      named: brief ? 'sNAME' : `s${storeName} sNAME`,
      title: endings[2],
      hands: `sID sKJDWID s${storeName} sYFS sYFE`,
    }),
    insurers: defineReport((page) => ({
      ...figures,
      operation: byInsurer,
      members: { KJDW: page.extra('xKJDWID'), ...(!shallow && { GDLX: page.extra('xID') }) },
      query: handedMonths(page),
      heading: 'U_BXGS_GSMC',
    })),
  }
}

/**
 * Rows of 300 and 100 get the shares 75.0% and 25.0%. The total behind the shares drops the
 * fraction of each row, while the row's own value keeps it.
 */
export const outputValue = afterSales({
  name: 'flcz',
  title: '售后分类产值',
  endings: ['售后产值', '产值', ''],
  operations: ['CAR_FLCZPP_RUN', 'CAR_FLCZGS_RUN', 'CAR_FLCZLX_RUN', 'CAR_FLCZV_RUN', 'CAR_BXLPSG_RUN'],
  figures: { rows: withShares('REVALUE'), facts: [measure('产值', currency('REVALUE')), measure('占比', 'share')] },
  totals: [['总产值', currencyTotal('REVALUE')]],
  storeName: 'KJDWMC',
})

export const workshopEntries = afterSales({
  name: 'jctc',
  title: '进厂台次',
  endings: ['进厂台次', '台次', ''],
  operations: ['CAR_JCTCPP_RUN', 'CAR_JCTCGS_RUN', 'CAR_JCTCLX_RUN', 'CAR_JCTCV_RUN', 'CAR_TCBXLPSG_RUN'],
  figures: { rows: withShares('SL'), facts: [measure('台次', 'SL'), measure('占比', 'share')] },
  totals: [['总台次', total('SL')]],
  storeName: 'KJDWMC',
  brief: true,
})

/**
 * Without entries the ticket is 0, which also avoids a division by zero. A `REVALUE` of 1000 over
 * an `SL` of 3 gives 333.
 */
const ticket = ({ REVALUE, SL }: Row) => (numberOf(SL) ? Math.round(plain(numberOf(REVALUE) / numberOf(SL))) : 0)
/**
 * There are no totals here: the averages of single rows don't add up to an average of the whole.
 */
export const averageTicket = afterSales({
  name: 'kdj',
  title: '客单价',
  endings: ['客单价', '客单价', '客单价'],
  operations: ['CAR_KDJPP_RUN', 'CAR_KDJGS_RUN', 'CAR_KDJLX_RUN', 'CAR_KDJV_RUN', 'CAR_KDJBXLPSG_RUN'],
  figures: { facts: [measure('客单价', ticket)] },
  storeName: 'KJDWJC',
  brief: true,
})

/**
 * Rounded for each row before anything is added, so the total equals the sum of the figures on
 * display: two rows of 10.4 show 10 each and make 20, not 21.
 */
const profit = ({ HJJE, CBJE }: Row) => Math.round(difference(HJJE, CBJE))
export const grossProfit = afterSales({
  name: 'ywml',
  title: '售后分类毛利',
  endings: ['售后毛利', '毛利', '毛利'],
  operations: ['CAR_YWMLPP_RUN', 'CAR_YWMLGS_RUN', 'CAR_YWMLLX_RUN', 'CAR_YWMLV_RUN', 'CAR_YWMLBXLPSG_RUN'],
  figures: { facts: [measure('毛利', (row) => formatCurrency(profit(row)))] },
  totals: [['总毛利', (rows) => formatCurrency(sum(rows.map(profit)))]],
  storeName: 'KJDWJC',
  shallow: true,
})
