/** A track: its line, nodes that can be tapped, and a navigator that runs along it in a loop. */
import * as L from 'leaflet'
import type { Position } from '@/platform/position'
import type { Mark } from './marks'

export const latLng = ({ latitude, longitude }: Position) => L.latLng(latitude, longitude)

/** 10000 km/h. */
const metresPerMillisecond = 10_000 / 3600
/** At that speed a walk round the block would only flicker. */
const shortestLap = 3000
/** Pixels between the nodes of a long track. */
const nodeSpacing = 28

/** Of a long track the ends, and of the points in view those that keep their distance; zooming in brings the others. */
function keyPoints(map: L.Map, points: L.LatLng[]) {
  const all = [...points.keys()]
  if (points.length < 100) return all
  const inView = map.getBounds().pad(0.1)
  const pixels = points.map((point) => map.project(point))
  const kept = [0, points.length - 1]
  for (const index of all)
    if (inView.contains(points[index]) && kept.every((other) => pixels[other].distanceTo(pixels[index]) >= nodeSpacing)) kept.push(index)
  return kept
}

function navigatorOn(points: L.LatLng[]) {
  const reached = [0]
  for (let index = 1; index < points.length; index++) reached.push(reached[index - 1] + points[index - 1].distanceTo(points[index]))
  const length = reached.at(-1)!
  const lap = Math.max(shortestLap, length / metresPerMillisecond)
  const icon = L.divIcon({ className: 'map-navigator', iconSize: [14, 14] })
  const marker = L.marker(points[0], { icon, interactive: false, keyboard: false, zIndexOffset: 500 })

  const start = performance.now()
  let frame = 0
  function run() {
    const metres = (((performance.now() - start) % lap) / lap) * length
    const next = reached.findIndex((distance) => distance > metres)
    const [from, to] = [points[next - 1], points[next]]
    const share = (metres - reached[next - 1]) / (reached[next] - reached[next - 1])
    marker.setLatLng([from.lat + (to.lat - from.lat) * share, from.lng + (to.lng - from.lng) * share])
    frame = requestAnimationFrame(run)
  }
  return length ? marker.on({ add: run, remove: () => cancelAnimationFrame(frame) }) : undefined
}

/** Everything ends when the layer is cleared. */
export function drawTrack(map: L.Map, layer: L.LayerGroup, marks: Mark[], tap: (mark: Mark) => void) {
  const points = marks.map(({ point }) => latLng(point))
  map.fitBounds(L.latLngBounds(points), { padding: [40, 40], maxZoom: 17, animate: false })
  const line = L.polyline(points, { color: 'green', weight: 4, interactive: false }).addTo(layer)

  const nodes = L.layerGroup().addTo(layer)
  const icon = L.divIcon({ className: 'map-node', iconSize: [32, 32] })
  function drawNodes() {
    nodes.clearLayers()
    for (const index of keyPoints(map, points))
      L.marker(points[index], { icon, title: marks[index].lines.join('') })
        .on('click', () => tap(marks[index]))
        .addTo(nodes)
  }
  drawNodes()
  map.on('moveend', drawNodes)
  line.on('remove', () => map.off('moveend', drawNodes))
  navigatorOn(points)?.addTo(layer)
}
