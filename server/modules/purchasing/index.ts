/** Purchase requests, and the purchase documents that the phone only approves. */
import type { Application } from '../../app'
import { defineApprovals } from './approvals'
import { defineOrders } from './orders'
import { defineRequests } from './requests'
import { seedApprovals, seedOrders, seedRequests } from './rows'

export const needs = ['deliveries']

export default function purchasing(app: Application) {
  app.setParameters({ OQ00000118: 'Y', 'OQ00000118@XSGW': 'N', 'OQ00000118@GCXS': 'N', OQ00000801: '' })
  // The order matters: order lines look up an approved request by its remark, and payments and
  // returns are made for the orders that `seedOrders` hands back.
  seedRequests(app, defineRequests(app))
  const orders = seedOrders(app, defineOrders(app))
  seedApprovals(app, defineApprovals(app), orders)
}
