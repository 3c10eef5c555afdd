/** The car edition's reports. They own only the staff and the targets; all else is computed from the tables of `cars`. */
import type { Application } from '../../app'
import { addMenu } from '../../menu'
import { afterSales } from './afterSales'
import { seed } from './rows'
import { sales } from './sales'
import { usedCars } from './usedCars'

/**
 * `seed` works out staff and targets from the rows of `CAR_KJDW`, so these must exist by then.
 * With no stores both tables would be seeded empty.
 */
export const needs = ['cars']

/**
 * Keyed by menu folder. A page is completed to a path such as `html/car/uc/zxb/zxblist`, and the
 * reports name the start of such paths, here `html/car/uc/zxb/`, to decide who may call them.
 * Moving a page therefore needs the same change where `reportsFor` is called.
 */
const menu: Record<string, [name: string, page: string, icon: string][]> = {
  销售报表: [
    ['品牌销售量', 'sobb/xstjrb/xstjrb', 'trend'],
    ['销售统计', 'sobb/sodd/soddlist', 'sales-stats'],
    ['库存情况', 'sobb/kcqk/kcqklist', 'stock'],
    ['门店客流量', 'sobb/kll/klllist', 'visit'],
    ['订车统计', 'sobb/dctj/dctjlist', 'purchase'],
    ['基盘统计', 'sobb/jptj/jptjlist', 'customers'],
    ['销售水平业务', 'sobb/spyw/spywlist', 'insurance'],
    ['销售员销售量', 'sobb/xsyxsl/xsl', 'ranking'],
  ],
  售后报表: [
    ['售后分类产值', 'sh/flcz/flczlist', 'report'],
    ['进厂台次', 'sh/jctc/jctclist', 'repair'],
    ['客单价', 'sh/kdj/kdjlist', 'receipt'],
    ['售后分类毛利', 'sh/ywml/ywmllist', 'wallet'],
    ['水平业务', 'sh/spyw/spywlist', 'insurance'],
    ['售后基盘统计', 'sh/shjptj/shjptjlist', 'customers'],
    ['售后综合月报', 'sh/shzhyb/shzhyblist', 'trend'],
    ['人员', 'sh/ry/rylist', 'contacts'],
  ],
  二手车报表: [
    ['二手车库存统计', 'uc/esckc/esckclist', 'warehouse'],
    ['评估师排行榜', 'uc/pgsph/pgsphlist', 'ranking'],
    ['销售员排行榜', 'uc/xsyph/xsyphlist', 'ranking'],
    ['置销比', 'uc/zxb/zxblist', 'target'],
  ],
}

export default function carReports(app: Application) {
  // Each folder becomes one `addMenu` call, and its entries are given to the role `QCXS`.
  for (const [folder, entries] of Object.entries(menu))
    addMenu(
      app,
      '汽车业务',
      ...entries.map(([name, page, icon]) => ({ name, url: `html/car/${page}`, icon: `${icon}.svg`, folder, roles: ['QCXS'] })),
    )
  seed(app)
  afterSales(app)
  sales(app)
  usedCars(app)
}
