/** What installers are paid and what customers sign: settlement requests, completion settlements and service receipts. */
import type { Application } from '../../app'
import { addMenu, clientEditions } from '../../menu'
import { defineCompletions } from './completions'
import { definePrices } from './prices'
import { defineRequests } from './requests'
import { seed } from './rows'
import { defineServiceReceipts } from './serviceReceipts'

export const needs = ['taskOrders', 'taskSteps', 'signatures']

export default function settlement(app: Application) {
  definePrices(app)
  // The three define calls are arguments, so they run before the body of seed, which needs all
  // three document kinds to create its rows.
  seed(app, { requests: defineRequests(app), receipts: defineServiceReceipts(app), completions: defineCompletions(app) })

  // Shared by the three menu entries; 'CW' is added to the settlement requests alone. A role added
  // here therefore appears on all of them.
  const roles = ['AZG', 'AZDZ', 'ZJL']
  addMenu(
    app,
    '工程服务',
    { name: '工程结算申请', url: 'html/CC/CC_UYGCJSSQ/uygcjssq', icon: 'settlement.svg', roles: [...roles, 'CW'], rank: 55 },
    { name: '完工结算单', url: 'html/CC/CC_WGJSD/wgjsdlist', icon: 'settlement.svg', roles, folder: clientEditions },
    { name: '回执单', url: 'html/CC/CC_VFHZD/vfhzdlist', icon: 'receipt.svg', roles, folder: clientEditions },
  )
}
