import type { LatLng, LatLngTuple } from 'leaflet'
import gcoord from 'gcoord'
import { tileSource } from './source'

/** The app speaks GCJ-02 everywhere; only this folder knows what its tiles are drawn in. */
export interface MapPoint { latitude: number, longitude: number }

export function toMap({ latitude, longitude }: MapPoint): LatLngTuple {
  if (tileSource()?.datum !== 'WGS-84')
    return [latitude, longitude]
  const [lng, lat] = gcoord.transform([longitude, latitude], gcoord.GCJ02, gcoord.WGS84)
  return [lat, lng]
}

export function fromMap({ lat, lng }: LatLng): MapPoint {
  if (tileSource()?.datum !== 'WGS-84')
    return { latitude: lat, longitude: lng }
  const [longitude, latitude] = gcoord.transform([lng, lat], gcoord.WGS84, gcoord.GCJ02)
  return { latitude, longitude }
}
