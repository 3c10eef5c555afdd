/** The demo's prospects with their follow-ups, and its towing requests. */
import type { Application } from '../../../app'
import { day } from '../../../dates'
import type { Documents } from '../../../declare'
import { turn } from '../../../rows'
import { money, yesNo } from '../../../values'
import { bays, drivers, models, stores } from './catalogue'
import { stockVehicle } from './sales'
import { consultantOf, stepAt, variety, writerAt } from './variety'

/**
 * In the sequence in which they happen: a prospect takes them from the start, so the first contact
 * is a visit to the showroom.
 */
const talks = [
  ['来店', '首次到店看车，试驾后对空间和油耗比较满意，回去和家人商量。'],
  ['电话', '告知本月金融政策，客户关心两年免息和置换补贴。'],
  ['短信', '邀请参加周末团购会，客户回复会带家人到店。'],
]
const firms = ['上海申达物流有限公司', '上海云帆信息科技有限公司', '浦东新区园林养护中心']

export function seedProspects(app: Application, prospects: Documents) {
  app.seed('CAR_KHYX')
  app.seed('CAR_KHYXGZ')
  // Counts down so that the oldest prospect is created first and the newest last.
  for (let index = 23; index >= 0; index--) {
    const some = variety(10, index)
    // 1, 3, 5 and so on up to 47 days, so none is of today.
    const age = index * 2 + 1
    // Users see their own store's, which is the first.
    const store = index % 4 === 3 ? some.among(stores.slice(1)) : stores[0]
    const [isFirm, hasCar] = [index % 4 === 0, index % 3 !== 2]
    // One to three talks on successive days from the registration on: index 2 is 5 days old and
    // has talks 5, 4 and 3 days ago. There is at least one, which `at(-1)!` below relies on, and
    // none lies in the future.
    const followUps = talks.slice(0, Math.min(age, 1 + (index % 3))).map(([way, talk], later) => ({
      KHYXGZ_KSSJ: day(later - age),
      KHYXGZ_JSSJ: day(later - age),
      KHYXGZ_GTFS: way,
      KHYXGZ_GTNR: talk,
    }))
    // The first seven are all still open, so there are enough to work with; older ones take turns
    // between open, won and lost.
    const prospect = {
      KHYX_KJDWID: store.KJDW_KJDWID,
      BM_MC: some.among(['销售一部', '销售二部']),
      KHYX_XSGW: consultantOf(stores.indexOf(store), index),
      KHYX_KHMC: some.person(),
      KHYX_PHONE: some.mobile(),
      KHYX_KHDJ: turn(['A', 'B', 'C'], index),
      KHYX_KHLX: isFirm ? '公司' : '个人',
      KHYX_ZT: index < 7 ? '意向' : turn(['意向', '成交', '失败'], index),
      KHYX_DJRQ: day(-age),
      KHYX_GZRQ: followUps.at(-1)!.KHYXGZ_JSSJ,
      KHYX_CITY: '上海',
      KHYX_DZ: `${some.among(['浦东新区锦绣路', '闵行区莘松路', '杨浦区国权路'])}${100 + some.below(900)}号`,
      ...(isFirm && {
        KHYX_GSMC: turn(firms, index),
        KHYX_GSXZ: index % 3 === 2 ? '事业单位' : '私企',
        KHYX_GSDH: `021-5880${1000 + index}`,
      }),
      KHYX_SFYC: yesNo(hasCar),
      KHYX_SFZH: yesNo(index % 3 === 0),
      ...(hasCar && { KHYX_CLXX: '大众速腾 1.4T', KHYX_CPH: some.plate(), KHYX_CLND: day(-2000 - index * 60).slice(0, 4) }),
      KHYX_YXCX: some.among(models.filter(({ PIID }) => PIID === store.PIID)).WL_MC,
      KHYX_JPCX: some.among(models.filter(({ PIID }) => PIID !== store.PIID)).WL_MC,
      KHYX_JPCS: '安排对比试驾，强调保值率和置换补贴',
      KHYX_CLYS: some.colour(),
      KHYX_NSYS: '黑色',
      KHYX_BZ: index % 2 ? '' : '工作日白天不方便接电话。',
    }
    // `reverse` changes the array itself, so it must come after `KHYX_GZRQ` has been read from its
    // last element. It puts the latest talk first, as `CAR_ADDKHYXGZ` does.
    prospects.create(prospect, {}, { lines: { YXGZ: followUps.reverse() } })
  }
}

export function seedTowing(app: Application, requests: Documents) {
  app.seed('CAR_TCGL')
  for (let index = 11; index >= 0; index--) {
    // Ages of 20 to 75 days. A vehicle has a bay from 12 days on, so each of these stands
    // somewhere it can be towed from, and all are among the 130 that `seedSales` puts into
    // `CAR_POMX`.
    const car = stockVehicle(20 + index * 5)
    // The target is in another warehouse than the car. The other two have 48 bays together, and
    // the highest place asked for is 11 * 4 = 44.
    const target = bays.filter(({ CK_CKID }) => CK_CKID !== car.CLXX_CKID)[index * 4]
    // The five newest requests have no driver yet, and their two driver columns stay empty.
    const driver = index > 4 ? turn(drivers, index) : undefined
    const writer = writerAt(app, stepAt(index))
    // The wanted date runs from five days ahead for the newest request, through today for index 5,
    // to six days ago for the oldest.
    const request = {
      TCGL_KJDWID: car.POMX_KJDWID,
      TCGL_SQR: writer.USRNAME,
      TCGL_VIN: car.POMX_VIN,
      CLXX_CLLX: car.WL_MC,
      CLXX_CSYS: car.POMX_CSYS,
      TCGL_CKID: car.CLXX_CKID,
      CK_MC: car.CK_MC,
      TCGL_CKWZ: car.CLXX_CKWZ,
      YKWMC: car.KWXX_KWMC,
      TCGL_MDCKWZ: target.KWXX_KWID,
      MKWMC: target.KWXX_KWMC,
      YQTCRQ: day(5 - index),
      TCGL_LQFYJE: money(40 + 15 * (index % 4)),
      TCGL_RYFYJE: '35.00',
      TCGL_TCLX: `${car.CK_MC}—外环高速—${target.CK_MC}`,
      TCGL_BZ: index % 2 ? '' : '客户次日看车，请在中午前送到。',
      TCGL_TCRID: driver?.TCRY_RYGH ?? '',
      TCGL_TCR: driver?.TCRY_RYMC ?? '',
    }
    // Takes the same `stepAt(index)` that chose the writer, so that the two fit together.
    requests.create(request, writer, { daysAgo: index, step: stepAt(index) })
  }
}
