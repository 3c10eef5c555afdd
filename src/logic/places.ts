/** The map service: tiles, the address of a point, and places by name. Without settings the application server is asked in its place. */
import { network } from '@/platform/http'
import type { Position } from '@/platform/position'
import { getServerRootURL } from './records'
import { readNumber, rowsOf, textOf, type Row } from './values'

const { VITE_MAP_TILES, VITE_MAP_SERVICE, VITE_MAP_KEY: key = '' } = import.meta.env
const standIn = () => `${getServerRootURL()}map`

export const tileAddress = (): string => (VITE_MAP_TILES || `${standIn()}/tile?x={x}&y={y}&z={z}`).replace('{key}', encodeURIComponent(key))

/** Where a map stands that knows no better place. */
export const defaultCentre: Position = { longitude: 116.3974357341, latitude: 39.908557422 }

/** The point of two stored values; none unless both are degrees. */
export function pointOf(...values: [longitude: unknown, latitude: unknown]): Position | undefined {
  const [longitude, latitude] = values.map((value) => Number(readNumber(textOf(value).trim()) || NaN))
  return Math.abs(longitude) <= 180 && Math.abs(latitude) <= 90 ? { longitude, latitude } : undefined
}

async function askService(path: string, members: Record<string, string>): Promise<Row | undefined> {
  const url = `${VITE_MAP_SERVICE || standIn()}/${path}?${new URLSearchParams({ key, ...members })}`
  const answer = await network.read(url).catch(() => undefined)
  return answer?.info === 'OK' ? answer : undefined
}
/** The service gives an empty list for a text that it doesn't have. */
const said = (value: unknown) => (typeof value === 'string' ? value : '')

async function describe({ longitude, latitude }: Position): Promise<Row | undefined> {
  return (await askService('geocode/regeo', { location: `${longitude.toFixed(6)},${latitude.toFixed(6)}`, city: '010' }))?.regeocode
}

/** Undefined when the service doesn't know or doesn't answer. */
export const addressOf = async (point: Position) => said((await describe(point))?.formatted_address) || undefined

/** The address without the names of places: province, city, district, street and number. */
export async function streetAddressOf(point: Position) {
  const { province, city, district, streetNumber } = (await describe(point))?.addressComponent ?? {}
  return [province, city, district, streetNumber?.street, streetNumber?.number].map(said).join('')
}

export interface Place {
  name: string
  address: string
  point: Position
}

/** Only places that lie somewhere; undefined when the service doesn't answer. */
export async function findPlaces(keywords: string): Promise<Place[] | undefined> {
  const answer = await askService('assistant/inputtips', { keywords })
  if (!answer) return undefined
  return rowsOf(answer.tips).flatMap(({ name, district, address, location }) => {
    const [longitude, latitude] = said(location).split(',')
    const point = pointOf(longitude, latitude)
    return point ? [{ name: said(name), address: said(district) + said(address), point }] : []
  })
}
