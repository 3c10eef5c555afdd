/** The car edition: a dealer group with tables of its own, from which its reports are computed too. */
import type { Application } from '../../app'
import { equals, from, list, until } from '../../declare'
import { addMenu } from '../../menu'
import { defineFor } from '../../rights'
import { allocation } from './allocation'
import { vehicleOrders } from './orders'
import { prospects } from './prospects'
import { seedCatalogue } from './rows/catalogue'
import { seedService } from './rows/service'
import { towing } from './towing'
import { usedCars } from './usedCars'

export * from './world'

export const needs = ['organisation', 'customers']

/**
 * `vehicleOrders` runs before `allocation`, since the documents it declares are what `allocation`
 * is built on. The same call also seeds `CAR_SO` and `CAR_POMX`.
 */
export default function cars(app: Application) {
  addMenu(
    app,
    '汽车业务',
    { name: '潜客', url: 'html/car/qcso/khyx/khyxlist', icon: 'intention.svg', rank: 10 },
    { name: '整车订单', url: 'html/car/qcso/sozc/sozclist', icon: 'car.svg', rank: 10 },
    { name: '车辆分配', url: 'html/car/qcso/clfp/clfplist', icon: 'car-key.svg', rank: 10 },
    { name: '拖车管理', url: 'html/car/qcso/tc/tclist', icon: 'delivery.svg', rank: 10 },
    { name: '车辆收购统计', url: 'html/car/uc/escsgtj/escsglist', icon: 'purchase.svg', rank: 20 },
    { name: '车辆销售统计', url: 'html/car/uc/escxstj/escxslist', icon: 'sales-stats.svg', rank: 20 },
  )
  seedCatalogue(app)
  seedService(app)
  allocation(app, vehicleOrders(app))
  prospects(app)
  towing(app)
  usedCars(app)

  // Gives back a function, so the table is read when a query asks for it and not while the edition
  // is being set up.
  const rowsOf = (table: string) => () => app.table(table)
  // Whoever works in the car edition sees the whole group, and nobody else any of it.
  defineFor(app, 'html/car/', {
    CAR_PUB_KJDW: rowsOf('CAR_KJDW'),
    CAR_PUB_TCR: rowsOf('CAR_TCRY'),
    // Brands alone: `seedCatalogue` leaves `PL_SJID` empty for brand "01" and fills it with "01"
    // for series "0101", which is therefore dropped.
    CAR_PUB_CLPP: () => app.table('CAR_PL').filter(({ PL_SJID }) => !PL_SJID),
    CAR_PUB_CLXX: list({ rows: rowsOf('CAR_WL'), filters: { PIID: ({ PIID, CXID }, wanted) => [PIID, CXID].includes(wanted) } }),
    CAR_SELKWXX_RUN: list({ rows: rowsOf('CAR_KWXX'), filters: { CKID: equals('CK_CKID') } }),
    CAR_SELVIN_RUN: list({
      // Vehicles that are allocated but not yet delivered. One in stock has an empty
      // `POMX_CLFPRQ`, and a delivered one has `CKRQ` filled from its order's `FPRQ`, so both fall
      // out.
      rows: () => app.table('CAR_POMX').filter(({ POMX_CLFPRQ, CKRQ }) => POMX_CLFPRQ && !CKRQ),
      filters: { FPRQS: from('POMX_CLFPRQ'), FPRQE: until('POMX_CLFPRQ') },
    }),
  })
}
