import type { City } from '@contract/records/city'
import type { Sight } from '../../services/gazetteer/tables'
import type { Wish } from '../wish'
import type { Area } from './areas'
import { distance } from '@contract/records/point'
import { cityOf, shortName } from '../../services/gazetteer/cities'
import { seenWith } from '../days/habits'
import { Refusal } from '../refusal'
import { isAboutTravel } from '../wish/refusals'
import { any } from '../words'
import { anywhere } from './anywhere'
import { areaOfCity, areaOfTown, cityAreas, farTowns, narrowArea } from './areas'

/** Where the wish leads. */
interface Asked {
  /** These he sees. */
  areas: Area[]
  /** Of the region that he named, some of these. */
  pool: Area[]
  remarks: string[]
}

/** Of several cities each counts for what it has itself: nobody sees 长沙 twice for sleeping in 株洲. */
function ownArea(city: City): Area | undefined {
  const area = areaOfCity(city)
  return area && area.sights.some(({ city_code }) => city_code !== city.code) ? narrowArea(area, area.sights.filter(({ city_code }) => city_code === city.code)) : area
}

const isWanted = ({ withoutCities }: Wish, city: City) => withoutCities.every(({ code }) => code !== city.code)

/** The cities, towns and regions that he names, or else those that answer him; `found` are some that only the map knows. */
export function askedAreas(wish: Wish, found: readonly Area[]): Asked {
  const areas = new Set<Area>()
  const pool = new Set<Area>()
  const missing: string[] = []
  const add = (city: City) => {
    const area = areaOfCity(city) ?? found.find(area => area.city.code === city.code)
    if (area)
      areas.add(area)
    else
      missing.push(shortName(city))
  }
  // 阳朔三天，遇龙河漂流: he stays in the town that he named.
  const isInTown = (sight: Sight) => wish.aims.some(({ named }) => named.kind === 'town' && named.sights.includes(sight))
  for (const { named } of wish.aims) {
    if (named.kind === 'city')
      add(named.city)
    else if (named.kind === 'town')
      areas.add(areaOfTown(named.name))
    else if (named.kind === 'sight' && !isInTown(named.sight))
      add(cityOf(named.sight.city_code))
    else if (named.kind === 'stranger')
      missing.push(named.name)
    else if (named.kind === 'region')
      named.cities.filter(city => isWanted(wish, city)).flatMap(city => ownArea(city) ?? []).flatMap(farTowns).forEach(area => pool.add(area))
    // 清华毕业十年，回去看看: a place that no table has tells the city all the same.
    if (named.kind === 'stranger' && named.within)
      add(named.within)
  }
  if (wish.isEither && areas.size > 1) {
    const answers = ({ name, sights }: Area) => wish.longings.filter(({ cities }) => cities.includes(name)).length + wish.aims.filter(({ named }) => named.kind === 'sight' && sights.includes(named.sight)).length
    const best = [...areas].reduce((best, area) => answers(area) > answers(best) ? area : best)
    areas.forEach(area => area === best || areas.delete(area))
  }
  // 云南的大理 is about 大理 alone.
  if ([...pool].some(({ city }) => [...areas].some(area => area.city === city)))
    pool.clear()
  const remarks = [
    ...missing.length ? [`${missing.join('、')}还没有收录地点，需要自己补充`] : [],
    ...found.length ? [`${found.map(area => area.name).join('、')}的地点来自地图，门票和开放时间出发前再确认一下`] : [],
  ]
  if (areas.size || pool.size) {
    return { areas: [...areas].map(area => onlyAsked(besideTowns(area, [...areas]), wish)), pool: [...pool].filter(area => !areas.has(area)), remarks }
  }
  const regions = wish.aims.flatMap(({ named }) => named.kind === 'region' ? [named.name] : [])
  const unknown = [...missing, ...regions, ...wish.unknownAim ? [wish.unknownAim] : []]
  if (unknown.length)
    throw new Refusal(`${unknown.join('、')}还没有收录地点，暂时排不出行程${alternative(wish)}`)
  if (!wish.from && !isAboutTravel(wish.text) && !(wish.longings.length && wish.days))
    throw new Refusal('没看懂想去哪里。说说城市和天数就行，比如“厦门三天，喜欢海边”')
  const { area, why } = anywhere(wish)
  return { areas: [area], pool: [], remarks: [why] }
}

/** 桂林和阳朔: what lies in the town is seen from there. */
function besideTowns(area: Area, areas: readonly Area[]): Area {
  const towns = areas.filter(({ city, sights }) => city === area.city && sights.length < area.sights.length)
  return towns.length ? narrowArea(area, area.sights.filter(sight => !towns.some(({ sights }) => sights.includes(sight)))) : area
}

/** 别的地方都不想去: he stays at the place that he named. */
function onlyAsked(area: Area, { aims, limits }: Wish): Area {
  const asked = area.sights.filter(sight => aims.some(({ named }) => named.kind === 'sight' && seenWith(named.sight) === sight))
  return limits.isOnly && asked.length ? narrowArea(area, asked) : area
}

/** A city with places that lies near the one without. */
function alternative({ aims }: Wish): string {
  const city = aims.flatMap(({ named }) => named.kind === 'city' ? [named.city] : named.kind === 'stranger' ? [named.near] : named.kind === 'region' ? named.cities.slice(0, 1) : [])[0]
  const nearest = city && cityAreas.reduce((best, area) => distance(city, area.city) < distance(city, best.city) ? area : best)
  return nearest ? `，附近可以试试${nearest.name}` : ''
}

/** So far apart, two cities are no day. */
const DAY_TRIP = 160_000

/** Ways to get about in a city that lead to no other one, or slowly, and how far they do in a day. */
const slow = any('走路 走着 步行 徒步 跑步 跑着 骑车 骑行 骑 单车 自行车 电动车 三轮车? 拖拉机 马车 滑板 轮椅 划船 (?<![计规策])划 游泳 (?<![日天夜晚由旅边行家出])游 地铁 公交车? 推(?!荐)')
const onFoot = new RegExp(`${slow}[^，。,、\\s]{0,4}(?:[从去到]|过去)|从[^，。,、\\s]{2,6}${slow}[^，。,、\\s]{0,3}[去到回]`)
const SLOW_DAY = 100_000

/** Throws where nobody can go so far in that time. */
export function mustBeInReach({ aims, days, from, text }: Wish, areas: readonly Area[]): void {
  const names = areas.map(area => area.name).join('、')
  const way = areas.slice(1).reduce((sum, { lodging }, i) => sum + distance(areas[i]!.lodging, lodging), 0)
  if (days && areas.length > days && way > DAY_TRIP)
    throw new Refusal(`${names}离得远，${days}天走不完，至少要${areas.length}天。少选一两座城市，或者多留几天`)
  if (from && onFoot.test(text) && areas.some(({ city }) => distance(from, city) > Math.max(DAY_TRIP, SLOW_DAY * (days ?? 1))))
    throw new Refusal(`从${shortName(from)}到${names}太远了，走不过去。换成火车或飞机，再说说想玩几天`)
  const regions = aims.flatMap(({ named }) => named.kind === 'region' ? [named.name] : [])
  if (days && regions.length > 1 && regions.length * 2 > days)
    throw new Refusal(`${regions.join('、')}${days}天走不过来，先挑一处，或者多留几天`)
}
