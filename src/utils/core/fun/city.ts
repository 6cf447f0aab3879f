import type { City, CityGroup } from '@contract/records/city'
import { findCity } from '@contract/records/city'
import { storage, switchTab } from '@/kit'
import { api } from './api'

/** A city that one page hands to another: its full record, or a name alone: 全国 for none, or one that was typed. */
export type ChosenCity = City | { name: string }

declare module '@/kit/storage/keys' {
  interface Stored {
    /** The city just chosen, for the page that asked: it takes the value out when it shows. */
    selectCity: ChosenCity
    /** The last one that was handed over so. */
    indexCity: ChosenCity
  }
}

let index: Promise<CityGroup[]> | undefined

/** Every city by letter, asked for once. */
function cityIndex(): Promise<CityGroup[]> {
  index ??= api.post('task/Map', 'getCityList', {}).then((reply) => {
    if (reply.code === 1)
      return reply.data
    index = undefined
    return []
  })
  return index
}

const isWhole = (value: unknown): value is City => typeof value === 'object' && value !== null && 'latitude' in value

/** The full record of what a page or the storage holds of a city; null for none, such as 全国. */
export async function resolveCity(value: unknown): Promise<City | null> {
  const cities = (await cityIndex()).flatMap(group => group.list)
  // Without a line, a whole record has to do as it was stored.
  return cities.length || !isWhole(value) ? findCity(cities, value) : value
}

/** Hands the city to the city tab, which needs its whole record. */
export async function visitCity(city: City | { city_code?: string, name: string }): Promise<void> {
  const whole = 'latitude' in city ? city : await resolveCity(city.city_code || city.name)
  if (!whole)
    return
  storage.set('indexCity', whole)
  storage.set('selectCity', whole)
  await switchTab('/pages/index/map')
}
