/** Wholesale: distribution customers, their orders, and the client edition in which a dealer orders for an end customer. */
import type { Application } from '../../app'
import { addMenu, clientEditions } from '../../menu'
import { defineDealers } from './dealers'
import { defineOrders } from './orders'
import { seedDealers, seedOrders } from './rows'

export const needs = ['orders']

export default function wholesale(app: Application) {
  const roles = ['GCXS', 'XSJL', 'ZJL']
  // One page in two menus: dealers get it under sales, the role ZJL among the client editions.
  const ofDealers = { name: '经销商订单', url: 'html/CC/CC_FXSO/fxsolist', icon: 'wholesale.svg' }
  addMenu(app, '客户管理', { name: '分销客户', url: 'html/SO/SO_PFKH/pfkhlist', icon: 'wholesale.svg', roles, rank: 55 })
  addMenu(
    app,
    '销售管理',
    { name: '分销订单', url: 'html/SO/SO_PFSO/pfsolist', icon: 'wholesale.svg', roles, rank: 60 },
    { ...ofDealers, roles: ['FXS'] },
    { ...ofDealers, roles: ['ZJL'], folder: clientEditions },
  )
  // A function, so the warehouses are read when the permission is asked for and later ones are
  // included.
  app.permissions.KCU009 = () => app.table('CK').map(({ CK_CKID }) => CK_CKID)

  defineDealers(app)
  // Dealers come before orders, since a wholesale order refers to a customer of the kind "F".
  // defineOrders runs before seedOrders, which needs its result.
  seedDealers(app)
  seedOrders(app, defineOrders(app))
}
