/** A map and what is drawn on it. This file brings the map library, so it is loaded when a map is first shown. */
import * as L from 'leaflet'
import styles from 'leaflet/dist/leaflet.css?inline'
import type { Position } from '@/platform/position'
import { defaultCentre, tileAddress } from '@/logic/places'
import type { Mark, Viewport } from './marks'
import { drawTrack, latLng } from './track'

// As a style sheet of its own it would join the one that every start loads.
document.head.prepend(Object.assign(document.createElement('style'), { textContent: styles }))

/** The library reads texts as markup, so it gets elements. */
function paragraphs(lines: string[]) {
  const block = document.createElement('div')
  // `textContent` keeps characters such as "<" as plain text.
  block.append(...lines.map((textContent) => Object.assign(document.createElement('p'), { textContent })))
  return block
}
/**
 * `closeOnClick` is off because the bubble of a pin must survive a tap on the map; those of tapped
 * marks are cleared by the map's own click handler.
 */
const bubble = ({ point, lines }: Mark) =>
  L.popup({ offset: [0, -24], maxWidth: 240, closeButton: false, closeOnClick: false, autoPanPadding: [12, 12] })
    .setLatLng(latLng(point))
    .setContent(paragraphs(lines))
/**
 * The anchor is the middle of the lower edge, so the tip stands on the point. The offset lifts the
 * pin above marks and the navigator, and taps go through it.
 */
const pinAt = (point: Position) =>
  L.marker(latLng(point), {
    icon: L.divIcon({ className: 'map-pin', iconSize: [24, 30], iconAnchor: [12, 30] }),
    interactive: false,
    keyboard: false,
    zIndexOffset: 1000,
  })

export function createMap(element: HTMLElement, doubleTapped: (point: Position) => void) {
  const map = L.map(element, { attributionControl: false, zoomControl: false, doubleClickZoom: false, minZoom: 4, maxZoom: 18 })
  map.setView(latLng(defaultCentre), 11)
  L.tileLayer(tileAddress()).addTo(map)
  L.control.zoom({ position: 'bottomright', zoomInTitle: '放大', zoomOutTitle: '缩小' }).addTo(map)
  // Leaflet remembers the size of its element and must be told when that changes.
  const resizes = new ResizeObserver(() => map.invalidateSize())
  resizes.observe(element)

  // One layer per concern, so each is replaced without touching the others; `tapped` is shared by
  // marks and track nodes. The methods below have the same names, but a bare `me` or `pin` inside
  // them still means the layer.
  const [me, pin, marks, track, tapped] = Array.from({ length: 5 }, () => L.layerGroup().addTo(map))
  map.on('click', () => tapped.clearLayers())
  map.on('dblclick', ({ latlng }) => {
    // After panning round the globe a longitude may be 476.4; `wrap` makes it 116.4.
    const { lng, lat } = latlng.wrap()
    doubleTapped({ longitude: Number(lng.toFixed(6)), latitude: Number(lat.toFixed(6)) })
  })

  function markerOf(mark: Mark) {
    const icon = L.icon({ iconUrl: mark.picture ?? '', iconSize: [19, 31], iconAnchor: [9, 31], className: 'map-mark' })
    const marker = L.marker(latLng(mark.point), { icon, alt: mark.label })
    // An interactive label passes its taps on to the marker, so they open the bubble too.
    if (mark.label)
      marker.bindTooltip(paragraphs([mark.label]), { permanent: true, interactive: true, direction: 'bottom', offset: [0, -5] })
    return marker.on('click', () => tapped.clearLayers().addLayer(bubble(mark)))
  }

  return {
    view: (view?: Viewport) => view && map.setView(latLng(view.centre), view.zoom, { animate: false }),
    me(point?: Position) {
      me.clearLayers()
      const icon = L.divIcon({ className: 'map-me', iconSize: [20, 20] })
      if (point) L.marker(latLng(point), { icon, interactive: false, keyboard: false }).addTo(me)
    },
    pin(mark?: Mark) {
      pin.clearLayers()
      if (mark) pin.addLayer(pinAt(mark.point))
      if (mark?.lines.length) pin.addLayer(bubble(mark))
    },
    marks(shown: Mark[] = []) {
      // An open bubble may belong to a mark that is about to go.
      for (const group of [marks, tapped]) group.clearLayers()
      for (const mark of shown) marks.addLayer(markerOf(mark))
    },
    track(nodes: Mark[] = []) {
      for (const group of [track, tapped]) group.clearLayers()
      // Without nodes there are no bounds to fit, so an empty track just clears the layer.
      if (nodes.length) drawTrack(map, track, nodes, (node) => tapped.clearLayers().addLayer(pinAt(node.point)).addLayer(bubble(node)))
    },
    // Order matters: the observer must not reach a removed map, and clearing the track ends its
    // animation and its `moveend` handler while the map still exists.
    remove() {
      resizes.disconnect()
      track.clearLayers()
      // The timer that ends a zoom would outlive the map.
      Object.assign(map.stop(), { _animatingZoom: false }).remove()
    },
  }
}
export type Drawing = ReturnType<typeof createMap>
