/** Stands in for the map service, and finds the customers near a point. */
import { refuse, type Application, type Row } from '../../app'
import { ownRows } from '../../rights'
import { isNumber, number, text } from '../../values'
import { tile } from './tiles'
import { addressAt, metresBetween, places } from './town'

const json = (answer: Row) => ({ type: 'application/json; charset=utf-8', bytes: Buffer.from(JSON.stringify(answer)) })
/**
 * Gives a point just when both values are numbers, so callers have a single `undefined` to handle
 * for bad input.
 */
const pointOf = (longitude: unknown, latitude: unknown) =>
  isNumber(longitude) && isNumber(latitude) ? { longitude: number(longitude), latitude: number(latitude) } : undefined

export default function maps(app: Application) {
  app.offer({
    '/map/tile'(query) {
      // Whole zoom levels from 0 to 20 are drawn, and a request beyond them gets the nearest
      // level. At zoom z the world is 2 ** z tiles wide and high, which is what the next line
      // wraps by: at zoom 3, column 9 becomes column 1.
      const zoom = Math.min(20, Math.max(0, Math.trunc(number(query.get('z')))))
      const [x, y] = ['x', 'y'].map((name) => number(query.get(name)) % 2 ** zoom)
      return { type: 'image/svg+xml', bytes: Buffer.from(tile(x, y, zoom)) }
    },
    '/map/geocode/regeo'(query) {
      const [longitude, latitude] = text(query.get('location')).split(',')
      const point = pointOf(longitude, latitude)
      if (!point) return json({ info: 'INVALID_PARAMS' })
      // `number` is the house number here and hides the imported helper throughout this handler,
      // so the conversion of coordinates has to stay in `pointOf`.
      const { text: formatted_address, province, city, district, street, number } = addressAt(point)
      const addressComponent = { province, city, district, streetNumber: { street, number } }
      return json({ info: 'OK', regeocode: { formatted_address, addressComponent } })
    },
    '/map/assistant/inputtips'(query) {
      // Searches the whole address including the name, so a district finds its places too. An
      // empty keyword matches every place.
      const tips = places
        .filter((place) => addressAt(place).text.includes(text(query.get('keywords'))))
        .map(({ name, province, city, district, street, number, longitude, latitude }) => ({
          name,
          district: province + city + district,
          address: street + number,
          location: `${longitude},${latitude}`,
        }))
      return json({ info: 'OK', tips })
    },
  })

  app.define({
    SO_KHWH_FJKH({ RANGE, JD, WD }, caller) {
      const centre = pointOf(JD, WD) ?? refuse('请先选择位置！')
      if (number(RANGE) <= 0) refuse('范围必须是大于0的数字！')
      // Holds the names of the customers that `ownRows` gives this caller. An address whose
      // customer is not in the map is dropped below, which keeps other customers out of the
      // answer.
      const names = new Map(ownRows(app, caller, 'KH').map(({ KH_KHID, KH_MC }) => [KH_KHID, KH_MC]))
      const near = app.table('U_KHDZ').flatMap(({ U_KHDZ_KHID, U_KHDZ_JD, U_KHDZ_WD, U_KHDZ_MAPDZ }) => {
        const [point, name] = [pointOf(U_KHDZ_JD, U_KHDZ_WD), names.get(U_KHDZ_KHID)]
        // Infinity stands for an address without a usable point or a known name, as it exceeds any
        // finite range.
        const metres = point && name ? Math.round(metresBetween(centre, point)) : Infinity
        // RANGE is in kilometres and DISTANCE in metres: 1.5 admits up to 1500. A customer with
        // several addresses nearby appears once for each, in table order and not by distance.
        return metres <= number(RANGE) * 1000 ? [{ U_KHDZ_JD, U_KHDZ_WD, U_KHDZ_MAPDZ, DISTANCE: String(metres), name }] : []
      })
      return near.length ? near : refuse('附近没有客户！')
    },
  })
}
