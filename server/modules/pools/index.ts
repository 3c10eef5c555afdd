/** What lies around the customer master: communities, prospects, the public pool, related customers, brokers, maintenance customers. */
import type { Application } from '../../app'
import { addMenu } from '../../menu'
import { defineCommunities } from './communities'
import { defineProspects } from './prospects'
import { definePublicPool, defineRelated } from './publicPool'
import { defineBrokers, defineMaintenance } from './registers'
import { seed } from './rows'

export const needs = ['customers', 'partners']

export default function pools(app: Application) {
  const sellers = ['XSGW', 'XSJL', 'ZJL']
  addMenu(
    app,
    '客户管理',
    { name: '蓄水客户', url: 'html/SO/SO_XSKH/xskhlist', icon: 'reserve.svg', roles: sellers, rank: 20 },
    { name: '客户公海', url: 'html/SO/SO_KHGH/ghkhlist', icon: 'customer-pool.svg', roles: sellers, rank: 20 },
    { name: '经纪人', url: 'html/SO/SO_JJR/jjrlist', icon: 'broker.svg', roles: sellers, rank: 60 },
    { name: '维保客户', url: 'html/SO/SO_WBKH/wbkhlist', icon: 'service.svg', roles: ['KF', 'XSJL', 'ZJL'], rank: 60 },
    { name: '小区', url: 'html/SO/SO_XQWH/xqwhlist', icon: 'customers.svg', roles: ['XSJL', 'ZJL'], rank: 60 },
  )
  app.setParameters({
    // A prospect needs its information state, a broker a phone; managers choose a broker's adviser.
    OQ00000549: 'Y',
    OQ00000155: 'Y',
    'ZWTU029@XSJL': 'Y',
    'ZWTU029@ZJL': 'Y',
  })
  defineCommunities(app)
  definePublicPool(app)
  defineRelated(app)
  defineBrokers(app)
  defineMaintenance(app)
  seed(app, defineProspects(app))
}
