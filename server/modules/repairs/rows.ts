/** The demo's repair requests: new ones, those under way and those that are done. */
import type { Application, Row } from '../../app'
import { day } from '../../dates'
import type { Documents } from '../../declare'
import { demoPhotos } from '../../photos'
import type { Scene } from '../../pictures'
import { turn } from '../../rows'
import { end } from '../../workflow'

/**
 * The remaining entries of a tuple are its scenes. The last problem has none, and its requests get
 * Y in `GCBX_BYBZ` instead of photos.
 */
const problems: [problem: string, remedy: string, ...photos: Scene[]][] = [
  ['壁挂炉点火失败，反复显示故障代码', '更换点火电极，试机正常', 'boiler'],
  ['主卧地暖不热，其他房间正常', '主卧回路排气并清洗过滤器', 'manifold', 'floorPipes'],
  ['客厅室内机出风口滴水', '疏通冷凝水管，补做保温', 'indoorUnit'],
  ['温控器黑屏，无法开机', '重新压接电源线', 'thermostat'],
  ['外机运行时震动和噪声大', '紧固支架，加装减震垫', 'outdoorUnit', 'sleeves'],
  ['分水器下方阀门渗水', '更换球阀，打压无渗漏', 'valve'],
  ['采暖季前预约系统保养', '已完成年度保养'],
]
/**
 * Also sets the oldest age: index 0 is 28 days old and index 27 one day.
 */
const count = 28

export function seed(app: Application, requests: Documents) {
  app.seed('GCBX')
  // Customers and work orders must be seeded already, since requests borrow their names, addresses
  // and ids.
  const customers = app.table('KH').filter(({ KH_KHLX, KH_KJDWID }) => KH_KHLX === 'L' && KH_KJDWID === '01')
  const workOrders = app.table('U_GCRWD').filter(({ U_GCRWD_TYPE, U_GCRWD_ZT }) => U_GCRWD_TYPE === 'W' && U_GCRWD_ZT === '2')

  for (let index = 0; index < count; index++) {
    const daysAgo = count - index
    const [GCBX_WTMS, remedy, ...scenes] = turn(problems, index)
    // The older the request, the further it is: indexes 0 to 11 are Y, 12 and 13 W, 14 and 15 S,
    // and 16 to 27 N.
    const GCBX_CLZT = index < 12 ? 'Y' : index < 14 ? 'W' : index < 16 ? 'S' : 'N'
    const order: Row | undefined = GCBX_CLZT === 'W' ? turn(workOrders, index) : undefined
    // A request with a work order takes that order's customer, so that the two do not name
    // different people.
    const customer = (order && app.find('KH', 'KH_KHID', order.U_GCRWD_KHID)) ?? turn(customers, index)
    const reporter = app.user(turn(['HEMIN', 'SALES', 'HEMIN', 'CAILI'], index))
    // Handling falls on the day after the report: the first request is 28 days old and was handled
    // 27 days ago. Other states get no handling columns at all.
    const request = {
      ...{ GCBX_KJDWID: '01', GCBX_RQ: day(-daysAgo), GCBX_WTMS, GCBX_CLZT, GCBX_RWDID: order?.U_GCRWD_ID ?? '' },
      ...{ GCBX_KHMC: customer.KH_MC, GCBX_KHDZ: customer.KH_DZ, GCBX_LXFS: customer.KH_MOBILE },
      ...{ GCBX_BXRID: reporter.USRID, GCBX_BMID: reporter.BM, GCBX_SJLY: turn(['2', '3', '2', '4', '1'], index) },
      ...{ GCBX_KHKJBZ: turn(['Y', 'Y', 'N'], index), GCBX_BYBZ: scenes.length ? 'N' : 'Y' },
      ...(GCBX_CLZT === 'Y' && { GCBX_CLRQ: day(1 - daysAgo), GCBX_CLR: '高翔', GCBX_CLYJ: remedy }),
      GCBX_IMAGE: demoPhotos(app, 'GCBX', scenes, { daysAgo }),
    }
    // Any state but N has finished its process. Of the N ones, indexes 19, 23 and 27 wait at step
    // 0020, and the others are still at 0010.
    requests.create(request, reporter, { daysAgo, step: GCBX_CLZT !== 'N' ? end : index % 4 === 3 ? '0020' : '0010' })
  }
}
