/** The working days of the demo's users: their check-ins, and their rounds through town. */
import type { Application, Row } from '../../app'
import { day, now } from '../../dates'
import { demoOfficePhotos } from '../../photos'
import type { Scene } from '../../pictures'
import { turn } from '../../rows'
import { addressAt, placeNamed, places, type Point } from '../maps/town'

/**
 * The position in this list matters: it shifts each person's times, places and rounds below, so a
 * changed order changes the demo's data.
 */
const users = ['BOSS', 'SALES', 'MANAGER', 'INSTALL', 'STORE', 'FINANCE', 'CAR', 'YANGC', 'CAILI']
const shop = places[0]
const scenes: Scene[] = ['outdoorUnit', 'indoorUnit', 'boiler']

/**
 * Turns a minute of the day into a timestamp, with seconds derived from the minute so that they
 * vary. Minute 510 gives 08:30, and 510 * 7 % 60 gives 30 seconds: 08:30:30.
 */
const timeAt = (daysAgo: number, minute: number) =>
  `${day(-daysAgo)} ${[Math.floor(minute / 60), minute % 60, (minute * 7) % 60].map((part) => String(part).padStart(2, '0')).join(':')}`
/** From the day longest ago. */
const daysAgo = (first: number, last: number) => Array.from({ length: first - last + 1 }, (_, index) => first - index)

/** None of today, so that everybody can sign in. */
export function checkIns(app: Application): Row[] {
  // Three sets with one, two and no pictures, made once and shared by the rows, so that some
  // check-ins away from the shop have no photo.
  const photos = [1, 2, 0].map((count) => demoOfficePhotos(app, 'QD', scenes.slice(0, count)))
  const rows = daysAgo(14, 1).flatMap((ago) =>
    users.flatMap((QDMX_USERID, person) =>
      ['D', 'T'].map((QDMX_QDLX) => {
        // On each day three of the nine users are away. The kind plays no part, so a person signs
        // in and out at the same place.
        const away = (ago + person) % 3 === 1
        const place = away ? turn(places.slice(2, 8), ago) : shop
        // Sign-ins start from minute 510 (08:30) and sign-outs from 1085 (18:05), each up to 27
        // minutes later. For the first person 14 days ago the shift is 154 % 28 = 14, so the
        // sign-in falls at 08:44.
        return {
          QDMX_QDID: app.next('QDMX'),
          QDMX_USERID,
          QDMX_QDLX,
          QDMX_QDSJ: timeAt(ago, (QDMX_QDLX === 'D' ? 510 : 1085) + ((ago * 11 + person * 5) % 28)),
          QDMX_ADD: addressAt(place).text,
          QDMX_HZB: String(place.latitude),
          QDMX_ZZB: String(place.longitude),
          QDMX_SM: away ? { D: '直接到客户现场', T: '现场结束，不回门店' }[QDMX_QDLX] : '',
          QDMX_YCBZ: QDMX_QDLX === 'D' && !away ? '是' : '否',
          QDMX_TPLJ: away ? turn(photos, ago) : '',
        }
      }),
    ),
  )
  // The rows arise from the oldest day on, with 'D' before 'T'. Reversed, each person's latest
  // check-in comes first, which the choice of the next kind relies on.
  return rows.reverse()
}

/**
 * Each name must be one that placeNamed finds: the exclamation mark only quiets the type check,
 * and a missing place would fail later when its coordinates are read.
 */
const stops = ['翠湖天地', '申江置业', '人民广场', '上海暖通静安门店', '中山公园', '东方曼哈顿', '宜山路建材市场'].map((name) =>
  placeNamed(name)!,
)

/** Four reports on the way, first eastwards and then northwards as the streets run, and one on arrival. */
const way = (from: Point, to: Point): Point[] =>
  [
    [0.4, 0],
    [0.9, 0.1],
    [1, 0.4],
    [0.95, 0.75],
    [1, 1],
  ].map(([east, north]) => ({
    longitude: from.longitude + (to.longitude - from.longitude) * east,
    latitude: from.latitude + (to.latitude - from.latitude) * north,
  }))

/** Today's round goes as far as the clock has come. */
export function positions(app: Application): Row[] {
  const photos = [1, 2, 3].map((count) => demoOfficePhotos(app, 'USERPOS', scenes.slice(0, count)))
  const rows = daysAgo(4, 0).flatMap((ago) =>
    users.flatMap((USERPOS_USERID, person) => {
      // A round starts at the shop and has four stops. Day and person shift the choice, so a
      // person's round changes from day to day.
      const round = [shop, ...[0, 1, 2, 4].map((step) => turn(stops, ago + person + step))]
      // Slicing off the shop makes index lag one behind, so round[index] is the place just left.
      // Each leg adds five points, which with the start makes 1 + 4 * 5 = 21.
      const points = [shop, ...round.slice(1).flatMap((stop, index) => way(round[index], stop))]
      // Reports come every 25 minutes from 08:40, later by one minute per person. The last of the
      // 21 falls at minute 520 + 500 = 1020, which is 17:00 for the first person.
      return points.map((point, index) => {
        // The fifth point of each leg is the stop itself, so indexes 5, 10, 15 and 20 are
        // arrivals. Index 0 is the start at the shop and has to be left out. Arrivals count as
        // manual reports with a remark and photos, the others as automatic ones.
        const arrived = index > 0 && index % 5 === 0
        return {
          USERPOS_ID: app.next('USERPOS'),
          USERPOS_USERID,
          USERPOS_WHSJ: timeAt(ago, 520 + person + index * 25),
          USERPOS_JD: point.longitude.toFixed(6),
          USERPOS_WD: point.latitude.toFixed(6),
          USERPOS_ADDR: addressAt(point).text,
          USERPOS_SBLX: arrived ? 'M' : 'A',
          USERPOS_SM: arrived ? turn(['已到现场，业主在家', '复核室外机位', '送样品和报价单'], index) : '',
          USERPOS_TPLJ: arrived ? turn(photos, index) : '',
        }
      })
    }),
  )
  const present = now()
  // Times are compared as text, which works as both begin with the date. Only today's rows can be
  // dropped here; the reversal then puts each person's latest report first.
  return rows.filter(({ USERPOS_WHSJ }) => USERPOS_WHSJ <= present).reverse()
}
