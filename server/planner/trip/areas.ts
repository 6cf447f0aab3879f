import type { City } from '@contract/records/city'
import type { Sight } from '../../services/gazetteer/tables'
import { distance } from '@contract/records/point'
import { cityOf, resolveCity, shortName, sightsOf } from '../../services/gazetteer/cities'
import { bases, sights } from '../../services/gazetteer/tables'
import { stationLabels } from '../../services/labels'
import { findSight } from '../days/habits'
import { lodgingOf } from '../days/lodging'
import { ride } from '../days/travel'
import { remembering } from '../maps'
import { towns } from '../names'

/** A city, or a town far out, where one sleeps some nights to see what lies around. */
export interface Area {
  name: string
  city: City
  sights: readonly Sight[]
  lodging: Sight
}

/** From one town to the next, and as far as one goes for a day. */
const NEXT = 30_000
const DAY_OUT = 90_000
/** So few places fill no days: what lies around is seen from there as well. */
const FEW = 8
const ENOUGH = 10
const AROUND = 50_000

function areaOf(name: string, city: City, sights: readonly Sight[]): Area {
  return { name, city, sights, lodging: lodgingOf(sights) }
}

/** Farther apart, the towns of a city are places to go to for themselves. */
const FARTHEST = 150_000

export const isSight = ({ label }: Sight) => !stationLabels.includes(label)

/** Of the cities beside it, where there is little else to see: the nearest, and no more than fill the days. */
function neighboursOf(own: readonly Sight[], lodging: Sight): Sight[] {
  const count = own.filter(isSight).length
  const { province } = cityOf(lodging.city_code)
  const around = count < FEW ? sights.filter(sight => sight.city_code !== lodging.city_code && isSight(sight) && cityOf(sight.city_code).province === province && distance(sight, lodging) < AROUND) : []
  return around.sort((a, b) => distance(a, lodging) - distance(b, lodging)).slice(0, ENOUGH - count)
}

export const cityAreas: Area[] = [...new Set(sights.map(sight => sight.city_code))].map((code) => {
  const city = cityOf(code)
  const own = sights.filter(sight => sight.city_code === code)
  const area = areaOf(shortName(city), city, own)
  return { ...area, sights: [...own, ...neighboursOf(own, area.lodging)] }
})

/** For somebody who wants to see these places alone. */
export const narrowArea = ({ name, city }: Area, sights: readonly Sight[]) => areaOf(name, city, sights)

export const areaOfCity = (city: City) => cityAreas.find(area => area.city.code === city.code)

/** As far as one goes from a town in the country for a day, and as near as one sleeps to what one came for. */
const FROM_BASE = 70_000
const BESIDE = 25_000

const baseAreas = bases.filter(base => !base.for).map(({ name, city, place }): Area => {
  const lodging = findSight(city, place)
  const own = sightsOf(lodging.city_code).filter(sight => distance(sight, lodging) < FROM_BASE)
  return { name, city: cityOf(lodging.city_code), lodging, sights: [...own, ...neighboursOf(own, lodging)] }
})

export const areaOfBase = (name: string) => baseAreas.find(area => area.name === name)

/** One sleeps in the town itself, and not in the middle of what lies around it. */
const townAreas = towns.map((town) => {
  const area = areaOf(town.name, town.city, town.sights)
  return { ...area, lodging: areaOfBase(town.name)?.lodging ?? area.lodging }
})

export const areaOfTown = (name: string) => townAreas.find(area => area.name === name)!

/** A city, a town of its own, or a place between them where people sleep. */
export function areaCalled(name: string): Area {
  const city = resolveCity(name)
  return areaOfBase(name) ?? (city && areaOfCity(city)) ?? areaOfTown(name)
}

/** Where people stay who come for this place: at its gate, in the village beside it, on the island. */
export function baseFor(sight: Sight): Area | undefined {
  const near = baseAreas.filter(({ city, lodging }) => city.code === sight.city_code && distance(lodging, sight) < BESIDE)
  return near.sort((a, b) => distance(a.lodging, sight) - distance(b.lodging, sight))[0]
}

const peoples = /(?:土家|布依|仡佬|哈尼|纳西|傈僳|拉祜|朝鲜|锡伯|景颇|普米|裕固|保安|东乡|撒拉|达斡尔|鄂温克|独龙|毛南|仫佬|布朗|[各苗瑶侗壮回彝黎畲藏羌满白傣佤水怒土])族|塔吉克|哈萨克|蒙古/g

/** 凤凰 for 凤凰县, 酉阳 for 酉阳土家族苗族自治县; the districts of a city are called by its own name. */
function townName({ district }: Sight, { name }: Area): string {
  const short = district.replace(/(?:自治)?[县市旗]$/, '').replace(peoples, '')
  return district.endsWith('区') || !district ? name : short.length > 1 ? short : district
}

/** The towns that a city consists of, each around the best of its places: large prefectures take days to cross. */
export const townsOf = remembering((area: Area): Area[] => {
  const own = area.sights.filter(isSight).sort((a, b) => b.hot - a.hot)
  const towns = [...new Set(own.map(({ district }) => district))].map(district => own.filter(sight => sight.district === district))
  // Districts side by side are one town, and one or two places are a day out from the next one.
  for (const town of towns.toSorted((a, b) => a.length - b.length)) {
    const away = (other: Sight[]) => distance(town[0]!, other[0]!)
    const [next] = towns.filter(other => other !== town && away(other) < (town.length < 3 ? DAY_OUT : NEXT)).sort((a, b) => away(a) - away(b))
    if (next)
      next.push(...towns.splice(towns.indexOf(town), 1)[0]!)
  }
  return towns.map((sights) => {
    const town = areaOf('', area.city, sights)
    return { ...town, name: townName(town.lodging, area) }
  })
}, new WeakMap())

/** From where one goes to see it: the next town may lie behind a mountain. */
export function townFor(sight: Sight): Area {
  return townsOf(areaOfCity(cityOf(sight.city_code))!).reduce((best, town) => ride(town.lodging, sight) < ride(best.lodging, sight) ? town : best)
}

/** A city that takes a day to cross is as many places to go to as it has towns. */
export function farTowns(area: Area): readonly Area[] {
  const towns = townsOf(area)
  const isLarge = towns.some(({ lodging }) => towns.some(other => distance(lodging, other.lodging) > FARTHEST))
  return isLarge ? towns : [area]
}
