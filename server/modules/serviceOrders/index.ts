/** New customers, the service orders of new customers and of dealers, and the matters agreed on their lines. */
import type { Application } from '../../app'
import { addMenu } from '../../menu'
import { defineMatters } from './matters'
import { defineNewCustomers } from './newCustomers'
import { defineOrders } from './orders'
import { seed } from './rows'

/**
 * Service orders look up dealers in the customers' table, and new customers' orders in a table of
 * this module.
 */
export const needs = ['customers', 'wholesale']

export default function serviceOrders(app: Application) {
  const place = { roles: ['XSGW', 'XSJL', 'ZJL'], folder: '客户服务' }
  addMenu(
    app,
    '客户管理',
    { name: '新客户信息', url: 'html/CC/CC_XKHXX/xkhxxlist', icon: 'customer.svg', ...place },
    { name: '新客户服务单', url: 'html/CC/CC_XKHFWD/xkhfwdlist', icon: 'service.svg', ...place },
    { name: '经销商服务单', url: 'html/CC/CC_JXSFWD/jxsfwdlist', icon: 'wholesale.svg', ...place },
    { name: '服务单约定事务', url: 'html/CC/CC_FWDYDSW/fwdydswlist', icon: 'schedule.svg', ...place },
  )
  // The plain key is the general value, and those with `@` apply to one post.
  app.setParameters({ OQ00000316: 'N', 'OQ00000316@XSJL': 'Y', 'OQ00000316@ZJL': 'Y' })
  // Each letter answers for one evaluating post, in the order of `posts` in the orders file. YYN
  // lets a user evaluate as the first two, but not as the third.
  app.setParameters({ OQ00000688: 'NNN', 'OQ00000688@XSJL': 'YYN', 'OQ00000688@ZJL': 'YYY' })

  // The order matters: service orders check their customers through the first result, matters read
  // the second, and the seed needs both.
  const customers = defineNewCustomers(app)
  const orders = defineOrders(app, customers)
  defineMatters(app, orders)
  seed(app, customers, orders)
}
