import type { City } from '@contract/records/city'
import type { Sight } from '../../services/gazetteer/tables'
import { distance } from '@contract/records/point'
import { cityOf, shortName } from '../../services/gazetteer/cities'
import { sights } from '../../services/gazetteer/tables'
import { lodgingOf } from '../days/lodging'
import { towns } from '../names'

/** A city, or a town far out, where one sleeps some nights to see what lies around. */
export interface Area {
  name: string
  city: City
  sights: readonly Sight[]
  lodging: Sight
}

/** Beyond it, a town is worth nights of its own. */
const FAR = 40_000

function areaOf(name: string, city: City, sights: readonly Sight[]): Area {
  return { name, city, sights, lodging: lodgingOf(sights) }
}

export const cityAreas: Area[] = [...new Set(sights.map(sight => sight.city_code))].map((code) => {
  const city = cityOf(code)
  return areaOf(shortName(city), city, sights.filter(sight => sight.city_code === code))
})

/** For somebody who wants to see these places alone. */
export const narrowArea = ({ name, city }: Area, sights: readonly Sight[]) => areaOf(name, city, sights)

export const areaOfCity = (city: City) => cityAreas.find(area => area.city.code === city.code)

const townAreas = towns.map(town => areaOf(town.name, town.city, town.sights))

export const areaOfTown = (name: string) => townAreas.find(area => area.name === name)!

/** The city in two: its town far out, and the rest. */
export function splitArea(area: Area): Area[] | undefined {
  const town = townAreas.find(town => town.city.code === area.city.code && area.name !== town.name && distance(town.lodging, area.lodging) > FAR)
  return town && [areaOf(area.name, area.city, area.sights.filter(sight => !town.sights.includes(sight))), town]
}
