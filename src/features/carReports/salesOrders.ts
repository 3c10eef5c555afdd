/** A month's vehicle orders, open and delivered: by brand, store and model, down to the single order. */
import { captioned, currency } from '@/logic/formats'
import { monthOf, textOf, type Row } from '@/logic/values'
import { defineReport, defineReportFrame, type Field, type Level, type Page } from '@/kit'
import { currencyTotal, dates, measure, modelsOf, month, storesUnlessHanded, total, typed } from './parts'

/**
 * Builds the levels from two helpers: `statistics` for the counts by brand, store or model, and
 * `orders` for the list of single orders. The month starts as the current one on the brands page
 * and then goes down as `sCXYF`, where it is the first value of the next level's own month field.
 * A choice made on any of these levels therefore carries on below it. The list of orders has no
 * such field and takes the month as a fixed member.
 */
const counts = Object.entries({ WJZS: '未交总数', DYWJ: '当月新增未交', DYYJ: '当月已交' })
const monthLine = (MONTH: string) => `当前查询月份：${MONTH}`

/**
 * `start` is just the field's first value. The line above the rows and the links use the month
 * that was asked for, which may differ from it.
 */
const statistics = (operation: string, heading: string, start: string, members?: Row): Level => ({
  operation,
  size: 15,
  members,
  query: [month('MONTH', '选择月份', start)],
  checks: [['MONTH', '查询条件不允许为空，请选择']],
  line: ({ MONTH }) => monthLine(MONTH),
  heading,
  facts: [...counts.map(([member, caption]) => measure(caption, member)), measure('销售订单金额', currency('XSJE'))],
})

const states: Field = {
  name: 'SOZT',
  label: '订单状态',
  pick: ['html/pub/selcondition', { sTitle: '选择订单状态', sReEvent: 'reevent', sType: 'SOZT', sID: 'I,V', sMSG: '已交车,未交车' }],
}
/**
 * Serves the orders of a month and those at any time; `further` puts extra fields between the
 * adviser and the dates. A store handed down fills the store field and hides it, otherwise the
 * user may pick one.
 */
const orders = (page: Page, ...further: Field[]): Level => ({
  operation: 'CAR_CXDD_RUN',
  size: 10,
  members: { PIID: page.extra('xPIID'), MONTH: page.extra('xCXYF') },
  query: [
    states,
    storesUnlessHanded('销售公司', page),
    typed('SOTXY', '销售顾问'),
    ...further,
    ...dates('DDRQ', '订单日期'),
    ...dates('FPRQ', '开票日期'),
  ],
  heading: captioned('客户名称', 'U_SO_KHMC'),
  facts: [
    ['客户编码', 'SO_KHID'],
    ['订单状态', 'DDZT', 'state'],
    ['销售公司', 'KJDW_JC'],
    ['订单日期', 'DDRQ'],
    ['销售顾问', 'SO_TXY'],
    ['开票日期', 'FPRQ'],
    ['车架号', 'SOMX_VIN', 'wide'],
    ['车型名称', 'WL_MC', 'wide'],
    ['车身颜色', 'SOMX_CLYS'],
    ['成交价', 'SOMX_JG', 'money'],
  ],
  // An order can hold several vehicles, so the link needs the line `SOMX_SOXH` besides the order's
  // id.
  next: (row) => ['sodetail', { sSOID: row.SO_SOID, sSOXH: row.SOMX_SOXH }],
})

export const salesOrders = {
  top: defineReportFrame({ title: '销售统计' }),
  brands: defineReport(() => ({
    ...statistics('CAR_SODD_RUN', 'PL_MC', monthOf()),
    totals: [
      ...counts.map(([member, caption]): [string, (rows: Row[]) => unknown] => [caption, total(member)]),
      ['销售订单金额', currencyTotal('XSJE')],
    ],
    // Takes the month from the query and not from `monthOf()`, so the brand opens on the month
    // whose figures were clicked.
    next: (row, { MONTH }) => ['soddview', { sPIID: row.PL_PIID, sPPMC: row.PL_MC, sCXYF: MONTH }],
  })),

  brand: defineReportFrame({
    named: 'sPPMC',
    title: '销售统计',
    hands: 'sPIID sPPMC sCXYF',
    tabs: { soddview_md: '门店销售统计', soddview_cx: '车型销售统计' },
  }),
  stores: defineReport(({ extra }) => ({
    ...statistics('CAR_MDSO_RUN', 'KJDW_JC', extra('xCXYF'), { PIID: extra('xPIID') }),
    // The rows are stores and the brand is that of the page, hence `sPIID` comes from `extra` here
    // and not from the row.
    next: (row, { MONTH }) => ['soddmd', { sKJDWID: row.KJDW_KJDWID, sPIID: extra('xPIID'), sGSMC: row.KJDW_JC, sCXYF: MONTH }],
  })),
  models: defineReport(({ extra }) => ({
    ...statistics('CAR_CXSO_RUN', 'PL_MC', extra('xCXYF'), { PIID: extra('xPIID') }),
    // From here on `sPIID` is the model's id, no longer the brand's. The two names are joined, as
    // the next page is titled by `sPPMC` alone.
    next: (row, { MONTH }) => ['soddedit', { sPIID: row.PL_PIID, sPPMC: extra('xPPMC') + textOf(row.PL_MC), sCXYF: MONTH }],
  })),

  store: defineReportFrame({ named: 'sGSMC', title: '订单统计', hands: 'sPIID sKJDWID sGSMC sCXYF' }),
  modelsOfStore: defineReport(({ extra }) => ({
    ...statistics('CAR_MDSOMX_RUN', 'PL_MC', extra('xCXYF'), { KJDWID: extra('xKJDWID'), PIID: extra('xPIID') }),
    // Opens the same page as the models of a brand, but adds the store, which then holds for the
    // list of orders. The name begins with the store instead of the brand.
    next: (row, { MONTH }) => [
      'soddedit',
      { sPIID: row.PL_PIID, sPPMC: extra('xGSMC') + textOf(row.PL_MC), sKJDWID: extra('xKJDWID'), sCXYF: MONTH },
    ],
  })),

  model: defineReportFrame({ named: 'sPPMC', title: '销售订单', hands: 'sPIID sKJDWID sCXYF' }),
  orders: defineReport((page) => ({
    ...orders(page),
    order: 'PAGEINDEX PAGESIZE SOZT KJDWID PIID SOTXY DDRQS DDRQE FPRQS FPRQE MONTH',
    // Replaces nothing in `orders`, which has no line of its own: without a month field, the
    // page's parameter is the one source for it.
    line: () => monthLine(page.extra('xCXYF')),
  })),

  modelAtAnyTime: defineReportFrame({ named: 'sPPMC', title: '销售订单', hands: 'sPIID sPPMC' }),
  ordersAtAnyTime: defineReport((page) => ({
    ...orders(page, modelsOf('车型信息', page.extra('xPIID'))),
    order: 'PAGEINDEX PAGESIZE SOZT KJDWID PIID SOTXY CLXX DDRQS DDRQE FPRQS FPRQE',
  })),
}
