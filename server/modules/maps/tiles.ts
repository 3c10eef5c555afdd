/** Plain map tiles, drawn as they are asked for. */
import { block, places, streetName } from './town'

const size = 256

export function tile(column: number, row: number, zoom: number) {
  // The width of the whole world in pixels at this zoom, 512 at zoom 1. The functions below work
  // in these world pixels and subtract the tile's own offset, so results below 0 or above 256 lie
  // outside the tile.
  const world = size * 2 ** zoom
  const x = (longitude: number) => ((longitude + 180) / 360) * world - column * size
  // Web Mercator: pixels grow towards the south while latitude grows towards the north, hence the
  // subtraction from 0.5.
  const y = (latitude: number) => (0.5 - Math.asinh(Math.tan((latitude * Math.PI) / 180)) / (2 * Math.PI)) * world - row * size
  // This and `latitudeAt` undo `x` and `y`. A change to the projection has to be made in both
  // directions, or the streets chosen would no longer fit the tile.
  const longitudeAt = (pixel: number) => ((column * size + pixel) / world) * 360 - 180
  const latitudeAt = (pixel: number) => (Math.atan(Math.sinh(Math.PI * (1 - (2 * (row * size + pixel)) / world))) * 180) / Math.PI

  // From further away only every second, fourth, ... street shows.
  const every = 2 ** Math.max(0, 15 - zoom)
  // At zoom 15 and above a step is one block of 0.002 degrees; at zoom 13 it is four, 0.008. Below
  // 15 a tile therefore stays about 5.5 steps wide instead of filling with lines.
  const step = block * every
  /** The streets between two degrees, with those beside them whose edge or name reaches in. */
  const streets = (from: number, to: number) =>
    Array.from({ length: Math.ceil((to - from) / step) + 3 }, (_, index) => Math.floor(from / step) - 1 + index)
  const avenues = streets(longitudeAt(0), longitudeAt(size))
  // The bottom edge comes first because it has the smaller latitude. Avenues and roads are counts
  // of steps, to be multiplied by `step` for degrees.
  const roads = streets(latitudeAt(size), latitudeAt(0))
  const crossings = avenues.flatMap((avenue) => roads.map((road) => [avenue, road]))

  // Streets are 2 wide up to zoom 14, then 3 at 15 and 9 at 17. Each fourth one is drawn 1.6 times
  // as wide.
  const width = Math.max(2, (zoom - 14) * 3)
  const line = (count: number, path: string) =>
    `<path d="${path}" stroke="${count % 4 ? '#fff' : '#fbe7b8'}" stroke-width="${count % 4 ? width : width * 1.6}"/>`
  const label = (left: number, top: number, text: string, colour: string) => `<text x="${left}" y="${top}" fill="${colour}">${text}</text>`

  /** A block has three by four plots, and most are built on. */
  const houses = ([avenue, road]: number[]) =>
    Array.from({ length: 12 }, (_, plot) => {
      // Offsets are fractions of a block. Plot 7 lies in column 1 and row 2, so it starts at 0.38
      // and 0.54. The last column ends at 0.92 and the last row at 0.88, which keeps houses inside
      // their block.
      const [west, south] = [avenue + 0.08 + (plot % 3) * 0.3, road + 0.1 + Math.floor(plot / 3) * 0.22]
      const corners = `M${x(west * step)} ${y(south * step)}H${x((west + 0.24) * step)}V${y((south + 0.12) * step)}H${x(west * step)}`
      return (avenue + road * 3 + plot * plot) % 5 ? `<path d="${corners}" fill="#dfe2df"/>` : ''
    })

  // The order is the painting order: coloured blocks, houses, streets, street names, places. Names
  // moved before the streets would be covered by them. Street names wait for zoom 17, where a step
  // is one block, so `streetName` gets the same count as in `addressAt`.
  const shapes = [
    ...crossings.map(([avenue, road]) => {
      // Remainders 0 and 1 give green, 2 gives blue, and the other twenty give no colour. The
      // choice depends on the block's counts alone, so neighbouring tiles of one zoom agree on a
      // block they share.
      const colour = ['#d5e8cf', '#d5e8cf', '#cfe2f2'][Math.abs(avenue * avenue * 7 + road * road * 13 + avenue * road) % 23]
      const corners = `M${x(avenue * step)} ${y(road * step)}H${x((avenue + 1) * step)}V${y((road + 1) * step)}H${x(avenue * step)}`
      return colour ? `<path d="${corners}" fill="${colour}"/>` : ''
    }),
    ...(zoom >= 17 ? crossings : []).flatMap(houses),
    ...avenues.map((avenue) => line(avenue, `M${x(avenue * step)} 0v${size}`)),
    ...roads.map((road) => line(road, `M0 ${y(road * step)}h${size}`)),
    ...(zoom >= 17 ? crossings : []).map(([avenue, road]) =>
      label(x((avenue + 0.5) * step), y(road * step) + 4, streetName(road), '#7b8594'),
    ),
    ...(zoom >= 12 ? places : []).map(
      ({ longitude, latitude, name }) =>
        `<circle cx="${x(longitude)}" cy="${y(latitude)}" r="3" fill="#7b8594"/>` + label(x(longitude), y(latitude) + 24, name, '#505c6c'),
    ),
  ]
  const frame = `xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${size} ${size}" font-family="sans-serif" font-size="12" text-anchor="middle"`
  return `<svg ${frame}><rect width="${size}" height="${size}" fill="#eceeea"/>${shapes.join('')}</svg>`
}
