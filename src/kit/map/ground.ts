import type { Map, Polyline } from 'leaflet'
import L from 'leaflet'
import { tileSource } from './source'

/** Lands and cities for maps without a tile server, loaded with the first such map. */
export async function drawGround(map: Map) {
  const tiles = tileSource()
  if (tiles) {
    L.tileLayer(tiles.url, { maxZoom: 20, maxNativeZoom: tiles.maxZoom ?? 18, attribution: tiles.attribution }).addTo(map)
    return
  }
  const [{ default: china }, { default: cities }] = await Promise.all([import('echarts/map/json/china.json'), import('./cities.json')])
  const land = L.canvas({ padding: 0.5 })
  for (const { geometry } of china.features as unknown as Feature[]) {
    L.polygon(ringsOf(geometry), { renderer: land, interactive: false, color: '#c3cfdd', weight: 1, fillColor: '#f7f8f3', fillOpacity: 1 }).addTo(map)
  }
  drawNames(map, cities as City[])
}

interface Feature { geometry: { type: 'Polygon' | 'MultiPolygon', coordinates: any[], encodeOffsets: any[] } }

function ringsOf({ type, coordinates, encodeOffsets }: Feature['geometry']): Parameters<Polyline['setLatLngs']>[0] {
  const polygons = type === 'Polygon' ? [coordinates] : coordinates
  const offsets = type === 'Polygon' ? [encodeOffsets] : encodeOffsets
  return polygons.map((rings: string[], at: number) => rings.map((ring, index) => decodeRing(ring, offsets[at][index])))
}

/** The outlines come packed: each character is a step from the point before, in 1/1024 of a degree. */
export function decodeRing(packed: string, [x, y]: [number, number]): [number, number][] {
  const step = (at: number) => {
    const value = packed.charCodeAt(at) - 64
    return (value >> 1) ^ -(value & 1)
  }
  const ring: [number, number][] = []
  for (let at = 0; at < packed.length; at += 2) {
    x += step(at)
    y += step(at + 1)
    ring.push([y / 1024, x / 1024])
  }
  return ring
}

type City = [name: string, latitude: number, longitude: number, capital: 0 | 1]

/** Names of capitals from afar, of all cities from nearer; a name that would cover another is left out. */
function drawNames(map: Map, cities: City[]) {
  const names = L.layerGroup().addTo(map)
  const ranked = [...cities].sort((a, b) => b[3] - a[3])
  const redraw = () => {
    names.clearLayers()
    const zoom = map.getZoom()
    const view = map.getBounds().pad(0.1)
    const taken: L.Point[] = []
    for (const [name, latitude, longitude, capital] of zoom < 4 ? [] : ranked) {
      if (!(capital || zoom >= 6.5) || !view.contains([latitude, longitude]))
        continue
      const at = map.latLngToContainerPoint([latitude, longitude])
      if (taken.some(other => Math.abs(other.x - at.x) < 44 && Math.abs(other.y - at.y) < 16))
        continue
      taken.push(at)
      L.marker([latitude, longitude], { interactive: false, keyboard: false, zIndexOffset: -1000, icon: L.divIcon({ className: 'map-city', html: name, iconSize: [80, 16] }) }).addTo(names)
    }
  }
  map.on('moveend', redraw)
  if (map.getSize().x)
    redraw()
}
