/** Purchases and sales of used cars: the phone only reads and approves them. */
import type { Application, Row } from '../../app'
import { contains, declare, from, until } from '../../declare'
import { byScope } from '../../rights'
import { seedUsedCars } from './rows/usedCars'
import { approvalOf, defineApproval } from './world'

/**
 * One filter serves both lists below, so purchases and sales have to carry the vehicle under the
 * same E_CLJBXX_ columns.
 */
const vehicle = contains('E_CLJBXX_CLCX', 'E_CLJBXX_VID', 'E_CLJBXX_CPH')

export function usedCars(app: Application) {
  defineApproval(app, 'E_POWH', '二手车收购审批', 'uc/escsgtj/escsgview')
  defineApproval(app, 'E_SO', '二手车销售审批', 'uc/escxstj/escxsview')
  seedUsedCars(app)

  // The state is worked out anew from the sale, the E_PO_RKRQ date and the approval, tested in
  // that order. A car with an E_PO_RKRQ and a sale therefore shows 已售, not 在库, and a rejected
  // purchase falls through to 已评估.
  function showPurchase(row: Row): Row {
    const { step, name, approved } = approvalOf(app, row.E_PO_WFINST)
    const sale = app.find('E_SO', 'E_SO_POID', row.E_PO_POID)
    const state = sale ? '已售' : row.E_PO_RKRQ ? '在库' : approved ? '待入库' : '已评估'
    return { ...row, E_PO_WPID: step, WFSTATE: name, E_PO_ZT: state, E_CLJBXX_PGJG: row.E_PO_PGJG, E_SO_ZJE: sale?.E_SO_ZJE ?? '' }
  }
  declare(app, 'CAR_ESCSG', {
    title: '收购单',
    table: 'E_PO',
    key: 'E_PO_POID',
    id: 'POID',
    menu: 'html/car/uc/escsgtj/',
    approval: { process: 'E_POWH' },
    filters: {
      SWLX: byScope(app, 'E_PO_WFINST'),
      CLXX: vehicle,
      DDRQS: from('E_PO_DDRQ'),
      DDRQE: until('E_PO_DDRQ'),
      RKRQS: from('E_PO_RKRQ'),
      RKRQE: until('E_PO_RKRQ'),
    },
    show: showPurchase,
    // The same shown row is sent three times, as a list in CL, as JSON text in PG and as a list in
    // ZH, which stays empty without an E_CLJBXX_ZHCLCX.
    view(row) {
      const purchase = showPurchase(row)
      return { ...purchase, CL: [purchase], PG: JSON.stringify([purchase]), ZH: purchase.E_CLJBXX_ZHCLCX ? [purchase] : [] }
    },
  })

  // An E_SO_QRRQ outranks the approval. Without one, an approved sale shows 待交车, and an open or
  // rejected one shows the name that approvalOf gives, such as 经理审批 or 已否决.
  function showSale(row: Row): Row {
    const { step, name, approved } = approvalOf(app, row.E_SO_WFINST)
    return { ...row, E_SO_WPID: step, E_SO_ZT: row.E_SO_QRRQ ? '已成交' : approved ? '待交车' : name }
  }
  declare(app, 'CAR_ESCXS', {
    title: '销售单',
    table: 'E_SO',
    key: 'E_SO_SOID',
    id: 'SOID',
    menu: 'html/car/uc/escxstj/',
    approval: { process: 'E_SO' },
    filters: {
      SWLX: byScope(app, 'E_SO_WFINST'),
      CLXX: vehicle,
      DDRQS: from('E_SO_DDRQ'),
      DDRQE: until('E_SO_DDRQ'),
      CJRQS: from('E_SO_QRRQ'),
      CJRQE: until('E_SO_QRRQ'),
    },
    show: showSale,
    view(row) {
      // Each sale must name an existing purchase: without one, reading its columns just below
      // would throw.
      const bought = app.find('E_PO', 'E_PO_POID', row.E_SO_POID)!
      // The purchase's values are repeated under the column names this view sends. The spread
      // comes first, so the renamed ones win over columns of the same name.
      const origin = { ...bought, E_SO_POID: row.E_SO_POID, E_CLJBXX_CZMC: bought.E_KH_KHMC, E_CLJBXX_LXFS: bought.E_KH_PHONE1 }
      const appraisal = { ...bought, E_CLJBXX_PGJG: bought.E_PO_PGJG, E_CLJBXX_QWJG: bought.E_PO_KHQWJG }
      return { ...showSale(row), FYMX: JSON.stringify([row]), CGXX: [origin], PGXG: [appraisal] }
    },
  })
}
