/** The demo world's geography: its places, and a made-up grid of streets that covers the earth. */
import { rowsFrom } from '../../rows'

export interface Point {
  longitude: number
  latitude: number
}
export interface Place extends Point {
  name: string
  province: string
  city: string
  district: string
  street: string
  number: string
}

export const places = rowsFrom(
  'name province city district street number longitude latitude',
  `
上海暖通徐汇门店|上海市||徐汇区|漕溪北路|398号|121.4372|31.1886
上海暖通静安门店|上海市||静安区|江宁路|420号|121.4528|31.2352
翠湖天地|上海市||徐汇区|天钥桥路|188弄|121.4412|31.1905
东方曼哈顿|上海市||徐汇区|虹桥路|188弄|121.4329|31.1951
申江置业|上海市||徐汇区|肇嘉浜路|789号|121.4492|31.1988
宜山路建材市场|上海市||徐汇区|宜山路|450号|121.4262|31.1858
静安府|上海市||静安区|平型关路|1083弄|121.4583|31.2816
虹桥晶典苑|上海市||长宁区|天山西路|388弄|121.3628|31.2183
中山公园|上海市||长宁区|长宁路|780号|121.4196|31.2212
人民广场|上海市||黄浦区|人民大道|120号|121.4752|31.2286
仁恒滨江园|上海市||浦东新区|浦明路|99弄|121.5081|31.2272
张江软件园|上海市||浦东新区|博云路|2号|121.6032|31.2026
万科城花新园|上海市||闵行区|七莘路|1507弄|121.3661|31.1324
湖畔天城|江苏省|苏州市|工业园区|星湖街|218号|120.7285|31.2762
西溪诚园|浙江省|杭州市|西湖区|文二西路|780号|120.0712|30.2807
王府井|北京市||东城区|王府井大街|255号|116.4108|39.9138`,
).map((row) => ({ ...row, longitude: Number(row.longitude), latitude: Number(row.latitude) }) as Place)

export const placeNamed = (name: string) => places.find((place) => place.name === name)

/** Along the surface; good enough within a country. */
export function metresBetween(a: Point, b: Point) {
  const narrowing = Math.cos(((a.latitude + b.latitude) * Math.PI) / 360)
  return Math.hypot((a.longitude - b.longitude) * narrowing, a.latitude - b.latitude) * 111_195
}

/** Degrees from one street to the next. */
export const block = 0.002
const streetNames = '桂林 柳州 田林 吴中 古北 延安 华山 淮海 复兴 建国 永嘉 新华 法华 安福 长乐 康定 武宁'.split(' ')
/** The streets that run from west to east, counted from the equator. */
export const streetName = (count: number) => `${streetNames[Math.abs(count) % streetNames.length]}路`

/** A known place when one is near, otherwise a house on the grid, in the district of the nearest place. */
export function addressAt(point: Point) {
  const distances = places.map((place) => metresBetween(place, point))
  const metres = Math.min(...distances)
  const nearest = places[distances.indexOf(metres)]
  const house = {
    name: '',
    street: streetName(Math.round(point.latitude / block)),
    number: `${(Math.abs(Math.round(point.longitude * 1e4)) % 900) + 1}号`,
  }
  const region = metres > 80_000 && { province: '', city: '演示市', district: '' }
  const place = { ...nearest, ...(metres > 250 && house), ...region }
  return { ...place, text: [place.province, place.city, place.district, place.street, place.number, place.name].join('') }
}
