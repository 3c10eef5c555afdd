/** One tree without filters for two counts of this month, vehicles ordered and vehicles reported: by brand, store and model. */
import { formatCurrency, type Row } from '@/logic/values'
import { defineReport, defineReportFrame, type Level } from '@/kit'
import { currencyTotal, measure, total, whole } from './parts'

interface Count extends Pick<Level, 'facts' | 'totals'> {
  /** The report's folder, with which its pages begin. */
  name: string
  operations: [brands: string, stores: string, models: string, modelsOfStore: string]
  title: string
  /** How the levels below the brands page, when that isn't by 15 rows. */
  pages?: Pick<Level, 'size' | 'paging'>
}

function thisMonth({ name, operations: [byBrand, byStore, byModel, byModelOfStore], title, facts, totals, pages }: Count) {
  const lower = (operation: string, members: Row): Level => ({
    operation,
    size: 15,
    ...pages,
    members,
    heading: 'PL_MC',
    facts,
  })
  return {
    top: defineReportFrame({ title }),
    brands: defineReport(() => ({
      operation: byBrand,
      size: 15,
      totals,
      heading: 'PL_MC',
      facts,
      next: (row) => [`${name}view`, { sPIID: row.PL_PIID, sPPMC: row.PL_MC }],
    })),

    brand: defineReportFrame({
      named: 'sPPMC',
      title,
      hands: 'sPIID sPPMC',
      tabs: { [`${name}view_md`]: `门店${title}`, [`${name}view_cx`]: `车型${title}` },
    }),
    stores: defineReport(({ extra }) => ({
      ...lower(byStore, { PIID: extra('xPIID') }),
      heading: 'KJDW_JC',
      next: (row) => [`${name}edit`, { sKJDWID: row.KJDW_KJDWID, sPIID: extra('xPIID'), sGSMC: row.KJDW_JC }],
    })),
    models: defineReport(({ extra }) => lower(byModel, { PIID: extra('xPIID') })),

    store: defineReportFrame({ named: 'sGSMC', title, hands: 'sPIID sKJDWID sGSMC' }),
    modelsOfStore: defineReport(({ extra }) => lower(byModelOfStore, { KJDWID: extra('xKJDWID'), PIID: extra('xPIID') })),
  }
}

export const ordering = thisMonth({
  name: 'dctj',
  operations: ['CAR_DCTJ_RUN', 'CAR_MDDC_RUN', 'CAR_CXDC_RUN', 'CAR_MDPPDC_RUN'],
  title: '订车统计',
  facts: [measure('当月订车量', 'DYDCSL'), measure('订车金额', ({ DYDCJE }) => formatCurrency(whole(DYDCJE)))],
  totals: [
    ['订车总量', total('DYDCSL')],
    ['金额总计', currencyTotal('DYDCJE')],
  ],
})

export const customerBase = thisMonth({
  name: 'jptj',
  operations: ['CAR_JPTJ_RUN', 'CAR_MDJP_RUN', 'CAR_CXJP_RUN', 'CAR_MDPPJP_RUN'],
  title: '基盘统计',
  facts: [measure('当月销售量', 'DYXSL'), measure('当月上报量', 'YBSL'), measure('未报总数', 'WBSL')],
  totals: [
    ['当月销售量合计', total('DYXSL')],
    ['当月上报合计', total('YBSL')],
    ['历史未报总计', total('WBSL')],
  ],
  // The server alone knows its page size, so any page with a row may have another behind it.
  pages: { size: 1, paging: ({ index }) => ({ PAGEINDEX: String(index) }) },
})
