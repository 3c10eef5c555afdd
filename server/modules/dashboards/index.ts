/** The widgets of both dashboards. They own only the plans and the stock of spare parts; all else is computed from documents. */
import type { Application } from '../../app'
import { addMenu } from '../../menu'
import { carMeasures } from './cars'
import { seed } from './rows'
import { salesMeasures } from './sales'

const managers = ['XSJL', 'ZJL', 'CW']
const sellers = [...managers, 'XSGW', 'GCXS']

export default function dashboards(app: Application) {
  addMenu(
    app,
    '看板',
    { name: '本月目标完成率', id: 411000130, roles: sellers },
    { name: '本月销售简报', id: 411000040, roles: sellers },
    { name: '本月指标', id: 411000010 },
    { name: '本月销售排行', id: 411000090, roles: sellers },
    { name: '跟踪状态分析', id: 411000070, roles: sellers },
    { name: '本月部门排行', id: 411000100, roles: managers },
    { name: '销售部门签约情况', id: 411000170, roles: managers },
    { name: '销售部门收款情况', id: 411000180, roles: managers },
    { name: '本年销售排行', id: 411000150, roles: sellers },
    { name: '本年部门排行', id: 411000160, roles: managers },
  )
  addMenu(app, '汽车看板', { name: '集团销售走势', id: 10000000003 })
  seed(app)
  salesMeasures(app)
  carMeasures(app)
}
