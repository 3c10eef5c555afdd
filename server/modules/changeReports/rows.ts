/** The demo's construction changes; the approved ones name their order change. */
import type { Application, Row } from '../../app'
import { day } from '../../dates'
import type { Documents } from '../../declare'
import { turn } from '../../rows'
import { end } from '../../workflow'

const descriptions = [
  '客户要求书房增加一路地暖，分水器由 5 路改为 6 路',
  '吊顶高度不足，主卧室内机改为超薄型',
  '物业不允许外机挂在南墙，改到北侧设备平台，铜管加长 6 米',
  '卫生间增加一组毛巾架散热器',
  '承重梁不能开孔，新风管改走过梁器',
]

export function seed(app: Application, reports: Documents, ofOrder: (order: Row) => Row) {
  app.seed('SGGCBG')
  // Takes the first change of the same sales order whose process has ended.
  const changeOf = ({ U_GCRWD_BJLLID }: Row) =>
    app.table('SOBG').find(({ U_SOBG_SOID, U_SOBG_WPID }) => U_SOBG_SOID === U_GCRWD_BJLLID && U_SOBG_WPID === end)
  // Orders without such a change are left out, which is what allows the ! further down.
  const orders = app.table('U_GCRWD').filter((order) => order.U_GCRWD_NEW !== 'Y' && changeOf(order))

  for (let index = 0; index < 14; index++) {
    const [order, daysAgo] = [turn(orders, index), 14 - index]
    // Reports 0 to 7 have ended; of the rest, 9 and 12 are with the manager and 8, 10, 11 and 13
    // are still being written. As daysAgo falls from 14 to 1, the open ones are the newest.
    const step = index < 8 ? end : index % 3 ? '0010' : '0020'
    const report = {
      ...ofOrder(order),
      SGGCBG_BGDID: step === end ? changeOf(order)!.U_SOBG_ID : '',
      SGGCBG_BGSM: turn(descriptions, index),
      CJRQ: day(-daysAgo),
    }
    reports.create(report, app.user(index % 7 === 4 ? 'GAOX' : turn(['LINF', 'SALES'], index)), { daysAgo, step })
  }
}
