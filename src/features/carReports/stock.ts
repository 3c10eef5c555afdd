/** New vehicles in stock or on their way: by brand, store and model, down to the single vehicle. */
import { coded, currency } from '@/logic/formats'
import { textOf, type Row } from '@/logic/values'
import { defineReport, defineReportFrame, type Level } from '@/kit'
import { added, currencyTotal, dates, measure, modelsOf, storesUnlessHanded, total } from './parts'

/**
 * Shows the stock in the same four figures on each level of brands, stores and models, and then
 * lists the vehicles one by one. `figures` joins captions to values by position, so it needs
 * exactly four captions in the order total, amount, in stock, on the way. The total is computed
 * from the row: 5 in `RKSL` and 2 in `ZTSL` make 7. Ids and names go down through `next`, and no
 * month or range goes with them.
 */
const figures = (...captions: string[]) =>
  [added('RKSL', 'ZTSL'), currency('KCJE'), 'RKSL', 'ZTSL'].map((value, place) => measure(captions[place], value))
const facts = figures('库存总数', '库存金额', '入库数', '在途数')
/**
 * The heading is a model's or brand's name unless the caller sets another. Callers must spread
 * this first, or it would overwrite their own heading and facts.
 */
const summary = (operation: string, members?: Row): Level => ({ operation, size: 15, members, heading: 'PL_MC', facts })

export const stock = {
  top: defineReportFrame({ title: '库存情况' }),
  brands: defineReport(() => ({
    ...summary('CAR_PPKC_RUN'),
    totals: [
      ['库存总数', total('RKSL', 'ZTSL')],
      ['库存金额', currencyTotal('KCJE')],
      ['入库总数', total('RKSL')],
      ['在途总数', total('ZTSL')],
    ],
    // The name goes along with the id because the brand's page is titled by it and the models
    // below put it before their own names.
    next: (row) => ['kcqkview', { sPIID: row.PL_PIID, sPPMC: row.PL_MC }],
  })),

  brand: defineReportFrame({
    named: 'sPPMC',
    title: '库存',
    hands: 'sPIID sPPMC',
    tabs: { kcqkview_sub_mdkc: '门店库存', kcqkview_sub_cxkc: '车型库存' },
  }),
  stores: defineReport(({ extra }) => ({
    ...summary('CAR_MDKC_RUN', { PIID: extra('xPIID') }),
    heading: 'KJDW_JC',
    facts: [...facts, measure('库销比', 'KXB')],
    // The brand's id comes from the page, as the rows are stores. The store's page needs both to
    // list the models of one brand in one store.
    next: (row) => ['kcqkmdkc', { sKJDWID: row.KJDW_KJDWID, sPIID: extra('xPIID'), sGSMC: row.KJDW_JC }],
  })),
  models: defineReport(({ extra }) => ({
    ...summary('CAR_CXKC_RUN', { PIID: extra('xPIID') }),
    // Sends the model's id as `sPIID` and no store, so the list of vehicles lets the user choose
    // one.
    next: (row) => ['kcqkedit', { sPIID: row.PL_PIID, sPPMC: extra('xPPMC') + textOf(row.PL_MC) }],
  })),

  store: defineReportFrame({ named: 'sGSMC', title: '库存', hands: 'sPIID sKJDWID sGSMC' }),
  modelsOfStore: defineReport(({ extra }) => ({
    ...summary('CAR_MDKCMX_RUN', { KJDWID: extra('xKJDWID'), PIID: extra('xPIID') }),
    facts: figures('当前库存数量', '当前库存金额', '入库总数量', '在途总数量'),
    // With `sKJDWID` in the link, the store field of the vehicle list is filled and hidden. The
    // title joins store and model, where the link from the brand's models joins brand and model.
    next: (row) => ['kcqkedit', { sPIID: row.PL_PIID, sPPMC: extra('xGSMC') + textOf(row.PL_MC), sKJDWID: extra('xKJDWID') }],
  })),

  model: defineReportFrame({ named: 'sPPMC', title: '库存', hands: 'sPIID sKJDWID' }),
  vehicles: defineReport((page) => ({
    operation: 'CAR_KCQK_RUN',
    size: 10,
    members: { PIID: page.extra('xPIID') },
    query: [storesUnlessHanded('公司', page), modelsOf('车辆信息', page.extra('xPIID')), ...dates('RKRQ', '入库日期')],
    heading: 'WL_MC',
    facts: [
      ['车架号', 'POMX_VIN', 'wide'],
      ['车身颜色', 'POMX_CSYS'],
      ['订车公司', 'KJDW_JC'],
      ['入库日期', 'RKRQ'],
      ['仓库信息', 'CK_MC'],
      ['库位信息', 'KWXX_KWMC'],
      measure('库龄', 'RKSJ'),
      ['销售单号', 'POMX_SOID'],
      ['销售顾问', 'SO_TXY'],
      ['分车日期', 'FCRQ'],
      ['分车类型', coded('POMX_CLFPLX', { SO: '分配销售订单', BM: '分配到门店' })],
      ['备注', 'POMX_BZ', 'wide'],
    ],
  })),
}
