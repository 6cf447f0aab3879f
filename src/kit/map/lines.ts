import type { ShallowRef } from 'vue'
import type { MapLine } from './types'
import L from 'leaflet'
import { watch } from 'vue'
import { toMap } from './datum'

/** Draws lines; those that stay the same are left as they are while others come and go. */
export function useLines(map: ShallowRef<L.Map | undefined>, lines: () => readonly MapLine[]) {
  const drawn = new Map<MapLine, L.LayerGroup>()

  function draw(on: L.Map, { points, color = '#3a7bfd', width = 6, arrowLine, dotted }: MapLine) {
    const path = points.map(toMap)
    const edge = L.polyline(path, { color: '#fff', weight: width + 3, opacity: 0.8, interactive: false })
    const line = L.polyline(path, { color, weight: width, interactive: false, dashArray: dotted ? `1 ${width * 2}` : undefined })
    const group = L.layerGroup([edge, line, ...arrowLine ? arrows(path) : []]).addTo(on)
    // Below all lines, so that none is cut where the next one begins.
    edge.bringToBack()
    return group
  }

  watch(() => [map.value, lines()] as const, ([on, wanted]) => {
    if (!on)
      return
    const kept = new Set(wanted)
    for (const [line, group] of drawn) {
      if (!kept.has(line)) {
        group.remove()
        drawn.delete(line)
      }
    }
    for (const line of kept) {
      if (!drawn.has(line))
        drawn.set(line, draw(on, line))
    }
  })
}

/** One arrow in the middle of each leg of the line. */
function arrows(path: L.LatLngTuple[]) {
  return path.slice(1).map(([lat, lng], index) => {
    const [fromLat, fromLng] = path[index]!
    const turn = Math.atan2(fromLat - lat, (lng - fromLng) * Math.cos(lat * Math.PI / 180)) * 180 / Math.PI
    const icon = L.divIcon({ className: '', iconSize: [10, 10], html: `<svg viewBox="0 0 10 10" style="transform:rotate(${turn}deg)"><path d="M3 1l4 4-4 4" fill="none" stroke="#fff" stroke-width="2"/></svg>` })
    return L.marker([(lat + fromLat) / 2, (lng + fromLng) / 2], { icon, interactive: false })
  })
}
