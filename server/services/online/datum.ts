import type { Point } from '@contract/records/point'
import gcoord from 'gcoord'

/** Services outside speak WGS-84, the app GCJ-02; the two differ in China alone. */
export function toOutside({ latitude, longitude }: Point): Point {
  const [lng, lat] = gcoord.transform([longitude, latitude], gcoord.GCJ02, gcoord.WGS84)
  return { latitude: Number(lat.toFixed(6)), longitude: Number(lng.toFixed(6)) }
}

export function fromOutside([longitude, latitude]: [longitude: number, latitude: number]): Point {
  const [lng, lat] = gcoord.transform([longitude, latitude], gcoord.WGS84, gcoord.GCJ02)
  return { latitude: Number(lat.toFixed(6)), longitude: Number(lng.toFixed(6)) }
}
