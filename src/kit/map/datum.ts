import type { LatLng, LatLngTuple } from 'leaflet'
import gcoord from 'gcoord'

/** The app speaks GCJ-02 everywhere; only this folder knows what its tiles are drawn in. */
export interface MapPoint { latitude: number, longitude: number }

export interface TileSource {
  /** With {x}, {y}, {z} and perhaps {s}. */
  url: string
  datum: 'GCJ-02' | 'WGS-84'
  maxZoom?: number
  attribution?: string
}

let source: TileSource | undefined

export const tileSource = () => source

/** For maps created from now on; without one, a map draws coast, provinces and cities by itself. */
export function setTileSource(tiles: TileSource | undefined) {
  source = tiles
}

export function toMap({ latitude, longitude }: MapPoint): LatLngTuple {
  if (source?.datum !== 'WGS-84')
    return [latitude, longitude]
  const [lng, lat] = gcoord.transform([longitude, latitude], gcoord.GCJ02, gcoord.WGS84)
  return [lat, lng]
}

export function fromMap({ lat, lng }: LatLng): MapPoint {
  if (source?.datum !== 'WGS-84')
    return { latitude: lat, longitude: lng }
  const [longitude, latitude] = gcoord.transform([lng, lat], gcoord.WGS84, gcoord.GCJ02)
  return { latitude, longitude }
}
