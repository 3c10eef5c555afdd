/** Visits of the last weeks: most to customers with an order, some to people who aren't customers yet. */
import type { Application } from '../../app'
import { day } from '../../dates'
import type { Documents } from '../../declare'
import { communityName, regionName } from '../../names'
import { demoPhotos } from '../../photos'
import type { Scene } from '../../pictures'
import { turn } from '../../rows'
import { addressAt, placeNamed, places } from '../maps/town'

const remarks = [
  '上门量房，确认了室内机位置和吊顶高度，周末出方案。',
  '讲解地暖与散热器的区别，业主倾向全屋地暖。',
  '复核室外机平台尺寸，需要物业同意后再加装支架。',
  '送报价单，客户希望再比较两个品牌，下周回访。',
  '水电已进场，和工长约好了隐蔽工程的时间。',
  '售后回访，运行正常，提醒入冬前清洗过滤器。',
]
/**
 * Two neighbours from this list become the photos of a visit, scenes index and index + 1, so both
 * pictures of one visit differ and the next visit shares one of them.
 */
const scenes: Scene[] = ['indoorUnit', 'outdoorUnit', 'floorPipes', 'boiler']

export function seed(app: Application, visits: Documents) {
  app.seed('KHBF')
  // Few orders, signed before the first visit, so that customers have figures and are visited again.
  const orders = app
    .table('SO')
    .filter(({ SO_LX, SO_ZT, SO_KJDWID, DDRQ }) => SO_LX === 'L' && SO_ZT === 'F' && SO_KJDWID === '01' && DDRQ < day(-35))
    .slice(0, 11)
  // One visit a day: index 0 lies 35 days back and index 35 is today. The eleven or fewer orders
  // are reused in turn, so a customer is met again about every eleventh visit.
  for (let index = 0; index < 36; index++) {
    const order = turn(orders, index)
    // Every fourth visit is written by one of the listed users instead of the order's own adviser.
    // index / 4 is a whole number exactly in those cases: index 8 gives place 2, MANAGER.
    const writer = app.user(index % 4 ? order.SO_TXYID : turn(['BOSS', 'SALES', 'MANAGER', 'SALES'], index / 4))
    // Without a stored address the visit is still made; its address fields stay undefined.
    const home = app.find('U_KHDZ', 'U_KHDZ_KHID', order.SO_KHID) ?? {}
    const community = communityName(app, home.U_KHDZ_XQ)
    const daysAgo = 35 - index
    // False for five visits out of six, and spreading false adds nothing. For index 5, 11, 17 and
    // so on it blanks the customer and order ids and replaces name, phone and address, while
    // district, community and house number stay those of the order's home.
    const newcomer = index % 6 === 5 && {
      KHBF_XKHBZ: 'Y',
      KHBF_KHID: '',
      KHBF_SOID: '',
      KHBF_KHMC: turn(['顾先生', '陆女士', '范先生', '施女士', '严先生'], index),
      KHBF_KHDH: `137${61204400 + index * 3571}`,
      KHBF_UNIT: '1',
      KHBF_KHDZ: `${regionName(app, home.U_KHDZ_QY)}${community}-${home.U_KHDZ_NO}-1-${home.U_KHDZ_ROOM}`,
    }
    // The remarks are taken in steps of five. As 5 and 6 share no factor, all six still occur, but
    // in another order than the photos and visit targets, which step by one.
    const visit = {
      KHBF_KJDWID: order.SO_KJDWID,
      KHBF_BMID: order.SO_BMID,
      KHBF_XKHBZ: 'N',
      KHBF_SOID: order.SO_SOID,
      KHBF_KHID: order.SO_KHID,
      KHBF_KHMC: order.U_SO_KHMC,
      KHBF_KHDZ: order.U_SO_KHDZ,
      KHBF_KHDH: order.U_SO_KHDH,
      KHBF_QY: home.U_KHDZ_QY,
      KHBF_XQ: home.U_KHDZ_XQ,
      KHBF_NO: home.U_KHDZ_NO,
      KHBF_ROOM: home.U_KHDZ_ROOM,
      KHBF_BFDXZW: turn(['QT', 'ZJL', 'CG,QT'], index),
      KHBF_LOCATION: addressAt(placeNamed(community) ?? places[0]).text,
      KHBF_BFRQ: day(-daysAgo),
      KHBF_BZ: turn(remarks, index * 5),
      KHBF_WHR: writer.USRNAME,
      WHRQ: day(-daysAgo),
      KHBF_IMAGE: demoPhotos(app, 'KHBF', [turn(scenes, index), turn(scenes, index + 1)], { daysAgo }),
    }
    // The newcomer's fields are spread last because they must replace those of the order.
    visits.create({ ...visit, ...newcomer }, writer)
  }
}
