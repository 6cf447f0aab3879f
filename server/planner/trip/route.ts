import type { City } from '@contract/records/city'
import type { Wish } from '../wish'
import type { Area } from './areas'
import type { Leg } from './legs'
import { chance } from '../../chance'
import { cityOf, shortName } from '../../services/gazetteer/cities'
import { dishes } from '../../services/gazetteer/tables'
import { distance } from '../../services/geometry'
import { isInSeason } from '../days/habits'
import { Refusal } from '../refusal'
import { isAboutTravel } from '../wish/refusals'
import { areaOfCity, areaOfTown, cityAreas, isTown, splitArea } from './areas'
import { inOrder, Scales } from './legs'

interface Route {
  legs: Leg[]
  /** What became of the wish where it wasn't followed to the letter. */
  remarks: string[]
}

/** Two hours by train at most. */
const NEIGHBOUR = 330_000
const MOST_STOPS = 5
/** So many days people stay where they wanted to, whatever there is to see. */
const PATIENT = 5
/** So far apart, two cities are no day. */
const DAY_TRIP = 160_000

const length = (areas: readonly Area[]) => areas.slice(1).reduce((sum, area, i) => sum + distance(areas[i]!.city, area.city), 0)

const isWanted = ({ withoutCities }: Wish, city: City) => withoutCities.every(({ code }) => code !== city.code)

/** Where the trip leads, and for how many days each. Areas that were found for it stand beside those on record. */
export async function chooseRoute(wish: Wish, found: readonly Area[] = []): Promise<Route> {
  const areaOf = (city: City) => areaOfCity(city) ?? found.find(area => area.city.code === city.code)
  const { areas, pool, missing } = areasOfWish(wish, areaOf)
  const remarks = [
    ...missing.length ? [`${missing.join('、')}还没有收录地点，需要自己补充`] : [],
    ...found.length ? [`${found.map(area => area.name).join('、')}的地点来自地图，门票和开放时间出发前再确认一下`] : [],
  ]
  if (wish.days && areas.length > wish.days && length(inOrder(areas)) > DAY_TRIP)
    throw new Refusal(`${areas.map(area => area.name).join('、')}离得远，${wish.days}天走不完，至少要${areas.length}天。少选一两座城市，或者多留几天`)
  const regions = wish.aims.flatMap(({ named }) => named.kind === 'region' ? [named.name] : [])
  if (wish.days && regions.length > 1 && regions.length * 2 > wish.days)
    throw new Refusal(`${regions.join('、')}${wish.days}天走不过来，先挑一处，或者多留几天`)
  const scales = new Scales(wish)

  const own = wish.aims.flatMap(({ named, days }) => named.kind === 'city' && days ? [{ area: areaOf(named.city), days }] : [])
  if (areas.length > 1 && own.length === areas.length && own.every(({ area }) => area))
    return { legs: own as Leg[], remarks }

  const asked = Math.max(wish.days ?? usualDays(areas, pool, wish), areas.length)
  const compared = [...areas, ...pool]
  await scales.prepare(compared, Math.min(asked - Math.max(areas.length - 1, 0), 7))
  const first = areas.length ? areas : [bestStart(pool, scales, asked)]
  const chosen = pool.length ? widen(first, pool, scales, asked) : wish.isOrdered ? first : inOrder(first, wish.from ?? first[0]!.city)

  const patience = wish.hours.leaves !== undefined ? asked : PATIENT
  const lasting = chosen.map(area => Math.max(scales.enough(area, Math.min(asked, 7)), Math.min(Math.ceil(asked / chosen.length), patience)))
  let spare = asked - lasting.reduce((sum, days) => sum + days, 0)
  if (spare <= 0) {
    const legs = chosen.length > 1 ? scales.share(chosen, asked).legs : [{ area: chosen[0]!, days: asked }]
    return { legs: withTowns(legs, scales), remarks }
  }

  // The places are seen before the days are over.
  const legs: Leg[] = chosen.map((area, i) => ({ area, days: lasting[i]! }))
  while (spare > 0 && legs.length < MOST_STOPS) {
    const next = nextDoor(legs.map(leg => leg.area), scales, spare)
    if (!next)
      break
    const days = scales.enough(next, Math.min(spare, 7))
    legs.push({ area: next, days })
    spare -= days
  }
  const names = chosen.map(area => area.name).join('、')
  const added = legs.slice(chosen.length)
  const stay = lasting.reduce((sum, days) => sum + days, 0)
  if (added.length)
    remarks.unshift(`${names}${stay}天能玩透，之后去${added.map(({ area, days }) => `${area.name}${days}天`).join('、')}`)
  else
    remarks.unshift(`${names}值得去的地方${stay}天就能看完，没有硬排到${asked}天`)
  return { legs, remarks }
}

function areasOfWish(wish: Wish, areaOf: (city: City) => Area | undefined): { areas: Area[], pool: Area[], missing: string[] } {
  const areas = new Set<Area>()
  const pool = new Set<Area>()
  const missing: string[] = []
  const add = (city: City, name = shortName(city)) => {
    const area = areaOf(city)
    if (area)
      areas.add(area)
    else
      missing.push(name)
  }
  for (const { named } of wish.aims) {
    if (named.kind === 'city')
      add(named.city)
    else if (named.kind === 'town')
      areas.add(areaOfTown(named.name))
    else if (named.kind === 'sight')
      add(cityOf(named.sight.city_code))
    else if (named.kind === 'stranger')
      missing.push(named.name)
    else if (named.kind === 'region')
      named.cities.filter(city => isWanted(wish, city)).flatMap(city => areaOfCity(city) ?? []).forEach(area => pool.add(area))
  }
  // 云南的大理 is about 大理 alone.
  if ([...areas].some(area => pool.has(area)))
    pool.clear()
  if (!areas.size && !pool.size) {
    const regions = wish.aims.flatMap(({ named }) => named.kind === 'region' ? [named.name] : [])
    const unknown = [...missing, ...regions, ...wish.unknownAim ? [wish.unknownAim] : []]
    if (unknown.length)
      throw new Refusal(`${unknown.join('、')}还没有收录地点，暂时排不出行程${alternative(wish)}`)
    if (!wish.from && !isAboutTravel(wish.text))
      throw new Refusal('没看懂想去哪里。说说城市和天数就行，比如“厦门三天，喜欢海边”')
    areas.add(anywhere(wish))
  }
  return { areas: [...areas], pool: [...pool].filter(area => !areas.has(area)), missing }
}

/** A city with places that lies near the one without. */
function alternative({ aims }: Wish): string {
  const city = aims.flatMap(({ named }) => named.kind === 'city' ? [named.city] : named.kind === 'stranger' ? [named.near] : named.kind === 'region' ? named.cities.slice(0, 1) : [])[0]
  const nearest = city && cityAreas.reduce((best, area) => distance(city, area.city) < distance(city, best.city) ? area : best)
  return nearest ? `，附近可以试试${nearest.name}` : ''
}

/** What people long for without naming a city; the notes on places and dishes tell where it is. */
const longings = /[辣佛瓷雪江面]|海鲜|羊肉|火锅|早茶|米粉|草原|沙漠|水乡|石窟|溶洞|瀑布|竹林|樱花|红叶|茶园|沙滩|发呆|安静/g

/** Notes name the thing that one does there. */
const alsoTold: Record<string, string> = { 沙漠: '骑骆驼' }

/** Nobody said where: the city that answers the wish best, another one for another wish. */
function anywhere(wish: Wish): Area {
  const { text, from, days = 3, likes, season, topics } = wish
  const reach = !from ? Infinity : /周边|附近|近一点|不远/.test(text) || days <= 2 ? 320_000 : 900_000
  const near = cityAreas.filter(area => isWanted(wish, area.city)).filter(area => !from || (area.city.code !== from.code && distance(from, area.city) < reach))
  // Whoever brings children wants the sea or the mountains first, and something for them there.
  const wanted = likes.filter(({ name }) => name !== '亲子')
  const words = (text.match(longings) ?? []).flatMap(word => [word, alsoTold[word] ?? word])
  const luck = wanted.length || words.length || topics.size ? 60 : 300

  const worth = ({ name, city, sights }: Area) => {
    const open = sights.filter(sight => isInSeason(sight, season.month))
    const fame = open.map(({ hot }) => hot - 60).sort((a, b) => b - a).slice(0, 4 + days).reduce((sum, hot) => sum + hot, 0)
    const suits = open.flatMap(sight => wanted.map(interest => interest.suits(sight))).sort((a, b) => b - a).slice(0, 6).reduce((sum, suits) => sum + suits, 0)
    const notes = [...open, ...dishes.filter(dish => dish.city_code === city.code)].map(({ name, note }) => name + note)
    const spoken = open.reduce((sum, sight) => sum + (topics.get(sight) ?? 0), 0)
    const told = notes.filter(note => words.some(word => note.includes(word))).length
    return (words.length ? 0.3 : 1) * fame + suits * (words.length ? 15 : 40) + Math.min(told, 6) * 60 + Math.min(spoken, 5) * 90 + luck * chance(`${text} in ${name}`)
  }
  return (near.length ? near : cityAreas).reduce((best, area) => worth(area) > worth(best) ? area : best)
}

function usualDays(areas: readonly Area[], pool: readonly Area[], { aims }: Wish): number {
  if (!areas.length)
    return Math.min(2 + pool.length, 6)
  const isOneSight = aims.length === 1 && aims[0]!.named.kind === 'sight'
  return areas.length > 1 ? areas.length * 2 : isOneSight ? 2 : 3
}

function bestStart(pool: readonly Area[], scales: Scales, days: number) {
  return pool.reduce((best, area) => scales.worth(area, Math.min(days, 3)) > scales.worth(best, Math.min(days, 3)) ? area : best)
}

/** Of a province, as many cities as make the trip better. */
function widen(areas: readonly Area[], pool: readonly Area[], scales: Scales, days: number): Area[] {
  const { wish } = scales
  let chosen = inOrder(areas, wish.from)
  let worth = scales.share(chosen, days).worth
  while (chosen.length < Math.min(MOST_STOPS, Math.ceil(days / 2))) {
    const options = pool.filter(area => !chosen.includes(area)).map((area) => {
      const order = shortest([...chosen, area], wish.from)
      return { order, worth: scales.share(order, days).worth - length(order) / 20_000 }
    })
    const best = options.sort((a, b) => b.worth - a.worth)[0]
    if (!best || best.worth <= worth)
      return chosen
    chosen = best.order
    worth = best.worth
  }
  return chosen
}

/** The way through all of them that is shortest, from the end that is easier to reach. */
function shortest(areas: readonly Area[], from?: City): Area[] {
  const orders = areas.map(area => inOrder(areas, from ?? area.city))
  const reach = ([first]: readonly Area[]) => Math.max(...first!.sights.filter(({ label }) => label === '机场').map(({ hot }) => hot), 0)
  return orders.reduce((best, order) => length(order) < length(best) - 1 || (length(order) < length(best) + 1 && reach(order) > reach(best)) ? order : best)
}

function nextDoor(areas: readonly Area[], scales: Scales, days: number): Area | undefined {
  const last = areas.at(-1)!
  const rest = isTown(last) ? splitArea(areaOfCity(last.city)!)?.[0] : undefined
  if (rest && !areas.some(area => area.name === rest.name))
    return rest
  const near = cityAreas.filter(area => areas.every(({ city }) => city.code !== area.city.code) && isWanted(scales.wish, area.city) && distance(last.city, area.city) < NEIGHBOUR)
  const worth = (area: Area) => scales.worth(area, Math.min(days, 3)) - distance(last.city, area.city) / 2500
  return near.length ? near.reduce((best, area) => worth(area) > worth(best) ? area : best) : undefined
}

/** Nights in a town far out, where they save long ways. */
function withTowns(legs: readonly Leg[], scales: Scales): Leg[] {
  return legs.flatMap((leg) => {
    const split = leg.days > 2 ? splitArea(leg.area) : undefined
    const shared = split && scales.share(split, leg.days, 0)
    return shared && shared.worth > scales.worth(leg.area, leg.days) ? shared.legs : [leg]
  })
}
