import type { City, CityGroup, OpenCity } from '../records/city'
import { z } from 'zod'
import { call, id, number, text } from '../call'
import { pair } from './map'

const group = z.literal('plan').optional()

export const cityCalls = {
  /** Every city, by letter. */
  'task/Map getCityList': call({ group }).answers<CityGroup[]>(),
  'task/Map getHotCityList': call({ group }).answers<City[]>(),

  // Cities with places on record.
  'city/Config getOpenList': call({}).answers<OpenCity[]>(),
  'city/Config searchCity': call({ city: text }).answers<OpenCity[]>(),
  'city/Group getHotList': call({}).answers<OpenCity[]>(),
  'city/Group getProvinceList': call({}).answers<{ id: number, province_name: string }[]>(),
  'city/Group getCityList': call({ province_name: text }).answers<OpenCity[]>(),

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
  }>(),
}

export interface PlanArea { name: string, latitude: number, longitude: number, plan_count: number }
