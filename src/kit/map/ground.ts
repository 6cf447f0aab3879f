import type { Map, Polyline } from 'leaflet'
import type { TileSource } from './source'
import L from 'leaflet'
import { tileSource } from './source'

/** Tiles that haven't come by now may never come. */
const PATIENCE = 3000

export function drawGround(map: Map) {
  const tiles = tileSource()
  if (tiles)
    drawTiles(map, tiles)
  else
    drawLand(map)
}

/** Where tiles are late or fail, land and cities show beneath them. */
function drawTiles(map: Map, { url, maxZoom = 18, attribution }: TileSource) {
  const layer = L.tileLayer(url, { maxZoom: 20, maxNativeZoom: maxZoom, attribution })
  let late = 0
  let drawn = false
  const drawBeneath = () => {
    if (!drawn)
      drawLand(map)
    drawn = true
  }
  const wait = () => {
    clearTimeout(late)
    late = window.setTimeout(drawBeneath, PATIENCE)
  }
  const again = () => layer.redraw()

  layer.on({ loading: wait, load: () => clearTimeout(late), tileerror: drawBeneath }).addTo(map)
  window.addEventListener('online', again)
  map.on('unload', () => {
    clearTimeout(late)
    window.removeEventListener('online', again)
  })
}

/** Provinces and cities from bundled data, loaded with the first map that needs them; such a map does without them when they don't come. */
async function drawLand(map: Map) {
  const data = await Promise.all([import('./outlines/china.json'), import('./cities.json')]).catch(() => undefined)
  // The map may be gone by now.
  if (!data || !map.getContainer().isConnected || !map.getPane('mapPane'))
    return
  const [{ default: china }, { default: cities }] = data
  map.createPane('land').style.zIndex = '100'
  const land = L.canvas({ padding: 0.5, pane: 'land' })
  for (const { geometry } of china.features as unknown as Feature[])
    L.polygon(ringsOf(geometry), { pane: 'land', renderer: land, interactive: false, color: '#c3cfdd', weight: 1, fillColor: '#f7f8f3', fillOpacity: 1 }).addTo(map)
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
      L.marker([latitude, longitude], { pane: 'land', interactive: false, keyboard: false, zIndexOffset: 1e6, icon: L.divIcon({ className: 'map-city', html: name, iconSize: [80, 16] }) }).addTo(names)
    }
  }
  map.on('moveend', redraw)
  if (map.getSize().x)
    redraw()
}
