import type { City, CityGroup } from '../records/city'
import type { MapPlace } from '../records/place'
import type { Point } from '../records/point'
import { z } from 'zod'
import { call, number, pair, text } from '../call'

/** A way between two points: the line's first pair are degrees, the later ones steps in millionths. */
interface WayAnswer {
  /** Minutes. */
  time: number
  timeStr: string
  /** Metres. */
  distance: number
  distanceStr: string
  price: number
  polyline?: number[]
  step_line?: WayStep[]
}

export interface WayStep {
  vehicle: string
  vehicle_str: string
  title: string
  geton: { title: string, location: { lat: number, lng: number } }
  getoff: { title: string, location: { lat: number, lng: number } }
  time: string
  distanceStr: string
  price: number
}

const group = z.literal('plan').optional()

export const taskCalls = {
  /** Every city by letter, or for the group "plan" those of which something is known. */
  'task/Map getCityList': call({ group }).answers<CityGroup[]>(),
  'task/Map getHotCityList': call({ group }).answers<City[]>(),
  'task/Map getMapList': call({ region: text, keyword: z.string().max(500) }).answers<{
    data: MapPlace[]
    /** Where words that find nothing lead, if they name a city or a district. */
    around?: Point
  }>(),
  'task/Map aiFileTime': call({ from: pair, to: pair, group: text, showPolyline: number.optional() }).answers<WayAnswer>(),
}
