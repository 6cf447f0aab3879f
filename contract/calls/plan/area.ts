import { call, id, number, pair, text } from '../../call'

interface PlanArea { name: string, latitude: number, longitude: number, plan_count: number }

export const planAreaCalls = {
  // How many plans everybody can read lead to an area, and which cities lie on a way.
  'plan/Area getProvinceList': call({}).answers<(PlanArea & { id: number })[]>(),
  'plan/Area getCityList': call({ pid: id }).answers<PlanArea[]>(),
  'plan/Area pathPlanning': call({ from: pair, to: pair, group: text, showPolyline: number.optional() }).answers<{
    polyline: number[]
    cities: { name: string, plan_count: number }[]
    time: number
    time_str: string
    distance: number
    distanceStr: string
    /** Reckoned for now: asked again later, the real road may be known. */
    is_estimate: boolean
  }>(),
}
