/** Reports on stock, deliveries, debts and customers. The two on departments are the dashboard's widgets in full. */
import type { Application } from '../../app'
import { addMenu } from '../../menu'
import { customerAnalyses } from './customers'
import { debts } from './debts'
import { goods } from './goods'

const managers = ['XSJL', 'ZJL', 'CW']
const sellers = ['XSJL', 'ZJL', 'XSGW', 'GCXS']
const report = (name: string, page: string, icon: string, roles: string[]) => ({
  name,
  url: `html/crmreport/${page}`,
  icon: `${icon}.svg`,
  roles,
})

export default function crmReports(app: Application) {
  // Early enough to be among the dashboard's tiles.
  addMenu(
    app,
    '客户管理',
    { ...report('客户跟踪分析', 'RF_KHGZFX/khgzfxlist', 'report', sellers), rank: 30 },
    { ...report('新增客户分析', 'RF_XZKHQKFX/xzkhqkfxlist', 'trend', sellers), rank: 30 },
  )
  addMenu(
    app,
    '经营报表',
    report('库存查询', 'RF_CXWLKC/kccx', 'stock', [...sellers, 'CW', 'CKGLY']),
    report('发货单明细', 'RF_THDMXCX/thdmxcxlist', 'delivery', [...managers, 'CKGLY']),
    report('客户欠款查询', 'RF_CXXSZHHZB/CXXSZHHZB', 'wallet', managers),
    report('部门签约情况', 'RF_XSBMQYQK/xsbmqyqklist', 'contract', managers),
    report('部门收款情况', 'RF_XSBMSKQK/xsbmskqklist', 'receipt', managers),
  )
  goods(app)
  debts(app)
  customerAnalyses(app)
}
