import type { MapLine } from './types'
import L from 'leaflet'
import { toMap } from './datum'

/** Draws the lines and answers how to take them away again. */
export function drawLines(map: L.Map, lines: MapLine[]) {
  const group = L.layerGroup().addTo(map)
  for (const { points, color = '#3a7bfd', width = 6, arrowLine, dotted } of lines) {
    const path = points.map(toMap)
    L.polyline(path, { color: '#fff', weight: width + 3, opacity: 0.8, interactive: false }).addTo(group)
    L.polyline(path, { color, weight: width, interactive: false, dashArray: dotted ? `1 ${width * 2}` : undefined }).addTo(group)
    if (arrowLine)
      arrows(path).forEach(arrow => arrow.addTo(group))
  }
  return () => void group.remove()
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
