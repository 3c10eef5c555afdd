/** Customer cases: the sites that task orders have worked on, with their photos, for showing to other customers. */
import type { Application, Caller, Row } from '../../app'
import { contains, filtered, from, list, until } from '../../declare'
import { addMenu, clientEditions } from '../../menu'
import { photosOf } from '../../photos'
import { mustHaveModule } from '../../rights'
import { hasPhotos, isLineForm, partsOf, shown, taskOrders, typeName } from '../taskOrders/order'

const menu = 'html/CC/CC_KHAL/'
/**
 * A customer with two addresses has two sites, and orders with the same customer and address share
 * one.
 */
const siteOf = (order: Row) => `${order.U_GCRWD_KHID} ${order.U_GCRWD_KHDZ}`

export default function cases(app: Application) {
  const roles = ['XSGW', 'GCXS', 'XSJL', 'ZJL', 'SJS']
  addMenu(app, '销售管理', { name: '客户案例', url: `${menu}khallist`, icon: 'photo.svg', roles, folder: clientEditions })

  // Both operations below start here, so the check for the module covers them both. Orders in
  // state 4 and those without a task type never become cases.
  function orders(caller: Caller) {
    mustHaveModule(app, caller.user, menu)
    return taskOrders(app)
      .offered(caller)
      .filter(({ U_GCRWD_ZT, U_GCRWD_RWLX }) => U_GCRWD_ZT !== '4' && U_GCRWD_RWLX)
  }

  /** The line form has photos by step; the head form has up to ten lists for each task type, which are sent without gaps. */
  function photoGroups(order: Row): Row[] {
    if (isLineForm(order))
      return partsOf(app, order, 'GCRWDJD')
        .filter(hasPhotos)
        .map(({ GCRWDJD_XTJDMC, GCRWDJD_IMAGE }) => ({ GCRWDJD_XTJDMC, MIMAGE: GCRWDJD_IMAGE }))
    return partsOf(app, order, 'MIMAGE').flatMap((group) => {
      // Only columns with at least one photo count, and they are renumbered by position. If just
      // the first and third lists are filled, they go out as MIMAGE and MIMAGE2. A group without
      // photos yields an empty array, which flatMap drops.
      const lists = Object.keys(group).filter((column) => column.startsWith('MIMAGE_IMAGE') && photosOf(group[column]).length)
      const members = lists.map((column, index) => [`MIMAGE${index ? index + 1 : ''}`, group[column]])
      return lists.length ? { ...Object.fromEntries(members), U_RWLX_NAME: typeName(app, group.MIMAGE_RWLXID) } : []
    })
  }

  const filters = {
    KHXX: contains('U_GCRWD_KHID', 'U_GCRWD_KHMC', 'U_GCRWD_KHDZ'),
    TXYXX: contains('U_GCRWD_XSGWID', 'U_GCRWD_XSGW'),
    FWRYXX: contains('U_GCRWD_DQFWR'),
    QDRQS: from('signed'),
    QDRQE: until('signed'),
    FWRQS: from('U_GCRWD_FWRQ'),
    FWRQE: until('U_GCRWD_FWRQ'),
  }

  app.define({
    /** A row for each site, told by its newest order with photos, or else by its newest. */
    CC_KHAL_RUN: list({
      rows(members, caller) {
        // The set is built from all the caller's orders before any filter, so a site is marked Y
        // even when the filters leave only its orders without photos.
        const pictured = new Set(orders(caller).flatMap((order) => (photoGroups(order).length ? siteOf(order) : [])))
        // The filters QDRQS and QDRQE read signed, which the task order itself does not hold, so
        // it is fetched from the sales order first.
        const dated = orders(caller).map((order): Row => ({ ...order, signed: app.name('SO', 'SO_SOID', order.U_GCRWD_BJLLID, 'QRRQ') }))
        // Filtering precedes the choice of one order per site. The other way round, a site would
        // vanish whenever its chosen order missed the filter though another of its orders matched.
        const found = filtered(dated, filters, members, caller)
        // Orders with photos are put in front of the full list, and the first entry of each site
        // is kept. With A1 and B1 bare and A2 pictured, the list A2, A1, A2, B1 comes down to A2
        // and B1. Pictured sites therefore lead the result.
        const best = [...found.filter((order) => photoGroups(order).length), ...found]
        return best
          .filter((order, index) => best.findIndex((other) => siteOf(other) === siteOf(order)) === index)
          .map((order) => ({ ...order, KH_IMAGEBZ: pictured.has(siteOf(order)) ? 'Y' : 'N' }))
      },
      filters: { IMAGEBZ: contains('KH_IMAGEBZ') },
      // Only these columns leave the server, with the customer's renamed; the rest of the order
      // stays behind.
      show(order) {
        const { U_GCRWD_KHID, U_GCRWD_KHMC, U_GCRWD_KHDZ, U_GCXTFL_NAME, U_RWLX_NAME, U_GCRWD_FWRQ, U_GCRWD_FWRQE, KH_IMAGEBZ } = shown(
          app,
          order,
        )
        const site = { KH_KHID: U_GCRWD_KHID, KH_MC: U_GCRWD_KHMC, U_KHDZ_DZ: U_GCRWD_KHDZ }
        return { ...site, U_GCXTFL_NAME, U_RWLX_NAME, U_GCRWD_FWRQ, U_GCRWD_FWRQE, KH_IMAGEBZ }
      },
    }),
    // Without a KHDZ, the orders at all of the customer's addresses are shown.
    CC_KHAL_VIEW: ({ KHID, KHDZ }, caller) =>
      orders(caller)
        .filter(({ U_GCRWD_KHID, U_GCRWD_KHDZ }) => U_GCRWD_KHID === KHID && (!KHDZ || U_GCRWD_KHDZ === KHDZ))
        .flatMap((order) => {
          const { U_GCRWD_ID, U_GCRWD_NEW = 'N', XTMC } = shown(app, order)
          // Each photo group becomes a row that repeats its order's columns, so an order without
          // photos adds nothing.
          return photoGroups(order).map((group) => ({ U_GCRWD_ID, U_GCRWD_NEW, XTXXMC: XTMC, ...group }))
        }),
  })
}
