/** What the workshops sell beside their repairs: by brand group, by product and by store. */
import type { Row } from '@/logic/values'
import { defineReport, defineReportFrame, type Level } from '@/kit'
import { handedMonths, isInsured, measure, months, monthsDown } from './parts'

/**
 * The keys are both the reply's columns and the ids handed to the next page, so they have to match
 * the server's names; their order is that of the rows.
 */
const products = { XBSL: '续保', YBSL: '延保', HHS: '划痕修复', BLX: '玻璃险', CZK: '储值卡' }
const facts = [measure('数量', 'SL')]

/** The reply's one row counts all products. */
const productsOf = (brandGroup?: Row): Level => ({
  operation: 'CAR_SPYWLX_RUN',
  // Turns columns into rows: { XBSL: 3, YBSL: 1 } begins with { id: 'XBSL', name: '续保', SL: 3 }.
  // Without a row the list is empty.
  rows: ([counts]) => (counts ? Object.entries(products).map(([id, name]) => ({ id, name, SL: counts[id] })) : []),
  heading: 'name',
  facts,
  // Without a brand group the spread adds nothing, and only the product and the months are handed
  // on.
  next: ({ id }, asked) => ['spywview', { sID: id, ...brandGroup, ...monthsDown(asked) }],
})

export const addOns = {
  top: defineReportFrame({ title: '水平业务', tabs: { spywlist_pp: '品牌分类', spywlist_lx: '业务分类' } }),
  brandGroups: defineReport(() => ({
    operation: 'CAR_SPYWPP_RUN',
    query: months(),
    heading: 'KJDWLX_LXMC',
    facts,
    // Here `sID` is the brand group; `productsOfBrandGroup` passes it on as `sKJDWLXID`, because
    // from there `sID` names the product.
    next: (row, asked) => ['spywpp_lx', { sID: row.KJDWLX_LXID, sNAME: row.KJDWLX_LXMC, ...monthsDown(asked) }],
  })),
  products: defineReport(() => ({ ...productsOf(), query: months() })),

  brandGroup: defineReportFrame({ named: 'sNAME', title: '水平业务', hands: 'sID sNAME sYFS sYFE' }),
  productsOfBrandGroup: defineReport((page) => ({
    ...productsOf({ sKJDWLXID: page.extra('xID'), sKJDWLXMC: page.extra('xNAME') }),
    members: { KJDWLX: page.extra('xID') },
    query: handedMonths(page),
  })),

  product: defineReportFrame({ named: 'sKJDWLXMC', title: '门店水平业务', keyless: '门店水平业务', hands: 'sID sKJDWLXID sYFS sYFE' }),
  stores: defineReport((page) => ({
    operation: 'CAR_SPYWV_RUN',
    members: { LXID: page.extra('xID'), KJDWLX: page.extra('xKJDWLXID') },
    query: handedMonths(page),
    heading: 'KJDW_JC',
    facts,
    arrow: isInsured,
  })),
}
