import type { Point } from '@contract/records/point'
import type { MapLine } from '@/kit/map'
import { api, isLost, map, tools } from '@/utils/core/fun'

/** From one stop to the next, as the map draws it, and how far it is. */
export interface Way extends MapLine {
  distanceStr: string
  /** Minutes, and the same as text; nobody knows them for a straight line. */
  time?: number
  timeStr?: string
}

const look = { color: '#3A7CEC', width: 6 }

export function straightWay(from: Point, to: Point): Way {
  const metres = tools.calcDistanceLine(from.latitude, from.longitude, to.latitude, to.longitude)
  return { points: [from, to], distanceStr: tools.distanceToStr(metres), ...look }
}

export const pairText = ({ latitude, longitude }: Point) => `${latitude},${longitude}`

/** There is no such way; nobody could say; the user is being led to the login. */
type NoWay = 'none' | 'lost' | 'signedOut'

export async function findWay(from: Point, to: Point, group: 'walking' | 'driving'): Promise<Way | NoWay> {
  const reply = await api.loginPost('task/Map', 'aiFileTime', { from: pairText(from), to: pairText(to), group, showPolyline: 1 })
  if (reply.code !== 1)
    return reply.code === 401 ? 'signedOut' : isLost(reply) ? 'lost' : 'none'
  const { polyline = [], distanceStr, time, timeStr } = reply.data
  return { points: map.mapDecode(polyline), distanceStr, time, timeStr, ...look }
}
