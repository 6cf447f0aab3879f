import type { City } from '@contract/records/city'
import type { Sight } from '../../services/gazetteer/tables'
import type { Wish } from '../wish'
import type { Area } from './areas'
import type { Leg } from './legs'
import { distance } from '@contract/records/point'
import { cityOf, shortName } from '../../services/gazetteer/cities'
import { stationLabels } from '../../services/labels'
import { at } from '../days/clock'
import { isInSeason, seenWith } from '../days/habits'
import { ride } from '../days/travel'
import { Refusal } from '../refusal'
import { isAboutTravel } from '../wish/refusals'
import { any } from '../words'
import { anywhere } from './anywhere'
import { areaOfBase, areaOfCity, areaOfTown, baseFor, cityAreas, farTowns, narrowArea, townsOf } from './areas'
import { withNightOnTop } from './dawn'
import { townWith } from './detours'
import { gateOf } from './gates'
import { inOrder, Scales } from './legs'
import { withOneBed } from './oneBed'
import { withRests } from './rests'
import { roundFor, stretched } from './rounds'
import { daysAstray, isAsTold, staysIn, toldOn } from './told'
import { inToldBed } from './toldBed'

interface Route {
  legs: Leg[]
  /** What became of the wish where it wasn't followed to the letter. */
  remarks: string[]
}

/** Nobody goes on much farther for one more thing, unless there are so many days for each city. */
const MOST_ON = 600_000
const DAYS_FAR = 3
/** In days, metres from the city that he named, the days there, and points of fame. */
const LEISURE = 5
const BEYOND = 250_000
const NIGHT_OUT = 2
const WORTH_A_NIGHT = 80
const MOST_STOPS = 7
/** Farther apart for each day, two cities are two journeys. */
const REACH = 110_000
const MOST_COMPARED = 8
/** Metres that one goes farther to begin at an airport that is one point better known. */
const REACHED = 20_000
const SMALL = 45
/** In one city. */
const MOST_DAYS = 10
/** What can be seen from a place without sleeping elsewhere. */
const AROUND = 90_000
/** Minutes to a place that one rather sleeps at. */
const FAR = 45
/** Minutes to what belongs to a place, and to what lies around it. */
const BESIDE = 40
const AROUND_IT = 80
const CALM = 50
/** Minutes to what one sees in a day from the city that one named. */
const OUTING = 105
/** Metres around the middle of a city, and points of fame. */
const SEAT = 25_000
const AS_GOOD = 4
/** So many days one stays where one wanted to, though it be little. */
const SHORT = 3
/** Another room in the same city must be worth packing for. */
const REPACK = 220
/** So far apart, two cities are no day. */
const DAY_TRIP = 160_000

/** Ways to get about in a city that lead to no other one, or slowly, and how far they do in a day. */
const slow = any('走路 走着 步行 徒步 跑步 跑着 骑车 骑行 骑 单车 自行车 电动车 三轮车? 拖拉机 马车 滑板 轮椅 划船 (?<![计规策])划 游泳 (?<![日天夜晚由旅边行家出])游 地铁 公交车? 推(?!荐)')
const onFoot = new RegExp(`${slow}[^，。,、\\s]{0,4}(?:[从去到]|过去)|从[^，。,、\\s]{2,6}${slow}[^，。,、\\s]{0,3}[去到回]`)
const SLOW_DAY = 100_000

const length = (areas: readonly Area[]) => areas.slice(1).reduce((sum, area, i) => sum + distance(areas[i]!.lodging, area.lodging), 0)

const isWanted = ({ withoutCities }: Wish, city: City) => withoutCities.every(({ code }) => code !== city.code)

/** Where the trip leads, and for how many days each. Areas that were found for it stand beside those on record. */
export async function chooseRoute(wish: Wish, found: readonly Area[] = []): Promise<Route> {
  const scales = new Scales(wish)
  const { legs: chosen, remarks } = await chooseStays(wish, found)
  const legs = joined(chosen.map(leg => ({ ...leg, area: bearable(aroundNamed(leg, scales), wish) })))
  const bed = withOneBed(inToldBed(legs, wish), wish)
  return { legs: withNightOnTop(withRests(bed.legs, wish), wish), remarks: [...bed.remarks, ...remarks] }
}

/** Two stays in the same bed are one. */
function joined(legs: readonly Leg[]): Leg[] {
  return legs.reduce<Leg[]>((stays, leg) => {
    const before = stays.at(-1)
    if (before?.area.lodging !== leg.area.lodging)
      return [...stays, leg]
    const sights = [...new Set([...before.area.sights, ...leg.area.sights])]
    return [...stays.slice(0, -1), { ...leg, from: before.from, days: before.days + leg.days, area: { ...before.area, sights } }]
  }, [])
}

/** Who gets sick on boats doesn't sleep on an island, nor who fears thin air on a pass, where there is anything else. */
function bearable(area: Area, { needs, aims }: Wish): Area {
  const isBad = (sight: Sight) => needs.some(({ isAtNight, rulesOut }) => isAtNight && rulesOut(sight))
  const others = isBad(area.lodging) && !aims.some(({ named }) => named.kind === 'sight' && named.sight === area.lodging) ? area.sights.filter(sight => !isBad(sight)) : []
  return others.some(({ label }) => !stationLabels.includes(label)) ? { ...narrowArea(area, others), sights: area.sights } : area
}

/** Who names a town or a place in the country stays around it, as long as that fills his days. */
function aroundNamed({ area, days }: Leg, scales: Scales): Area {
  const { aims, pace } = scales.wish
  const isNamed = aims.some(({ named }) => named.kind === 'town' ? area.name === named.name : named.kind === 'sight' && ride(area.lodging, named.sight) < BESIDE)
  if (!isNamed || !areaOfBase(area.name) || aims.some(({ named }) => named.kind === 'city' || named.kind === 'region'))
    return area
  const around = { ...area, sights: area.sights.filter(sight => ride(area.lodging, sight) < (pace === 'slow' ? CALM : AROUND_IT)) }
  return scales.fills(around, days, undefined, false) && (pace === 'slow' || scales.enough(around, days) >= days) ? around : area
}

/** Nobody plans a stay day by day for longer, and the time that this takes grows with the cube of it. */
const LONGEST_STAY = 15
const noLonger = (legs: readonly Leg[]) => legs.map(leg => ({ ...leg, days: Math.min(leg.days, LONGEST_STAY) }))

async function chooseStays(wish: Wish, found: readonly Area[]): Promise<Route> {
  const areaOf = (city: City) => areaOfCity(city) ?? found.find(area => area.city.code === city.code)
  const { areas, pool: all, remarks: missing } = areasOfWish(wish, areaOf)
  const pool = bestKnown(all, wish)
  const remarks = [
    ...missing,
    ...found.length ? [`${found.map(area => area.name).join('、')}的地点来自地图，门票和开放时间出发前再确认一下`] : [],
  ]
  if (wish.days && areas.length > wish.days && length(inOrder(areas)) > DAY_TRIP)
    throw new Refusal(`${areas.map(area => area.name).join('、')}离得远，${wish.days}天走不完，至少要${areas.length}天。少选一两座城市，或者多留几天`)
  const { from } = wish
  if (from && onFoot.test(wish.text) && areas.some(({ city }) => distance(from, city) > Math.max(DAY_TRIP, SLOW_DAY * (wish.days ?? 1))))
    throw new Refusal(`从${shortName(from)}到${areas.map(area => area.name).join('、')}太远了，走不过去。换成火车或飞机，再说说想玩几天`)
  const regions = wish.aims.flatMap(({ named }) => named.kind === 'region' ? [named.name] : [])
  if (wish.days && regions.length > 1 && regions.length * 2 > wish.days)
    throw new Refusal(`${regions.join('、')}${wish.days}天走不过来，先挑一处，或者多留几天`)
  const isBeyond = ({ city }: Area) => areas.length > 1 && wish.aims.every(({ named }) => named.kind === 'city' && named.city !== city)
  const stays = staysIn(areas, wish).map(({ area, stay }) => ({ area, stay: stay || (isBeyond(area) ? NIGHT_OUT : 0) }))
  const scales = new Scales(wish, { stays: new Map(stays.flatMap(({ area, stay }) => stay ? [[area, stay] as const] : [])), on: toldOn(wish) })

  const asked = Math.max(wish.days ?? usualDays(areas, pool, wish), areas.length)
  // Who leaves by noon doesn't move on that morning.
  const isHurried = (wish.hours.leaves ?? Infinity) < at(15)
  const round = roundThrough(areas, pool, isHurried ? asked - 1 : asked, scales)
  if (round) {
    const legs = noLonger(stretched(noLonger(isHurried ? round.with(-1, { ...round.at(-1)!, days: round.at(-1)!.days + 1 }) : round), asked, scales))
    if (isAsTold(legs, wish))
      return { legs, remarks }
  }
  // What nobody fills needn't be weighed.
  const days = Math.min(asked, MOST_DAYS * (areas.length + pool.length))
  const own = stays.map(({ area }) => area)
  const compared = [...own, ...pool]
  await scales.prepare(compared, Math.min(days - Math.max(own.length - 1, 0), 7))
  const chosen = pool.length ? widen(own.length ? own : [bestStart(pool, scales, days)], pool, scales, days) : own

  const legs = noLonger(pool.length ? scales.share(chosen, asked).legs : scales.shareOut(chosen, asked))
  // 西安3天，华山1天: that day is for the mountain, and not for its prefecture.
  const isForSight = ({ area }: Leg) => wish.aims.some(({ named, days }) => days && named.kind === 'sight' && area.sights.includes(named.sight))
  let start = 0
  const near = legs.flatMap((leg) => {
    const parts = scales.told.stays.has(leg.area) && !isForSight(leg) ? [leg] : (legs.length > 1 && ownRound(leg, scales, start)) || nearAsked(leg, scales, start)
    start += leg.days
    return parts
  })
  return { legs: near, remarks }
}

/** Of a large province, one part is a journey: the best known cities that lie together. */
function bestKnown(pool: readonly Area[], { season, days = 6 }: Wish): Area[] {
  const fame = ({ sights }: Area) => sights.flatMap(sight => isInSeason(sight, season.month) ? [Math.max(0, sight.hot - 70) ** 2] : []).sort((a, b) => b - a).slice(0, 4).reduce((sum, hot) => sum + hot, 0)
  const [best, ...others] = pool.map(area => ({ area, fame: fame(area) })).sort((a, b) => b.fame - a.fame).map(({ area }) => area)
  return best ? [best, ...others.filter(({ lodging }) => distance(best.lodging, lodging) < days * REACH).slice(0, MOST_COMPARED - 1)] : []
}

/** Of several cities each counts for what it has itself: nobody sees 长沙 twice for sleeping in 株洲. */
function ownArea(city: City): Area | undefined {
  const area = areaOfCity(city)
  return area && area.sights.some(({ city_code }) => city_code !== city.code) ? narrowArea(area, area.sights.filter(({ city_code }) => city_code === city.code)) : area
}

function areasOfWish(wish: Wish, areaOf: (city: City) => Area | undefined): { areas: Area[], pool: Area[], remarks: string[] } {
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
  if (areas.size && wish.aims.every(({ named }) => named.kind === 'sight'))
    goOn(areas, wish)
  else if (areas.size === 1 && !pool.size && (wish.days ?? 0) >= LEISURE)
    goBeyond(areas, wish)
  // 云南的大理 is about 大理 alone.
  if ([...pool].some(({ city }) => [...areas].some(area => area.city === city)))
    pool.clear()
  if (!areas.size && !pool.size) {
    const regions = wish.aims.flatMap(({ named }) => named.kind === 'region' ? [named.name] : [])
    const unknown = [...missing, ...regions, ...wish.unknownAim ? [wish.unknownAim] : []]
    if (unknown.length)
      throw new Refusal(`${unknown.join('、')}还没有收录地点，暂时排不出行程${alternative(wish)}`)
    if (!wish.from && !isAboutTravel(wish.text) && !(wish.longings.length && wish.days))
      throw new Refusal('没看懂想去哪里。说说城市和天数就行，比如“厦门三天，喜欢海边”')
    const { area, why } = anywhere(wish)
    return { areas: [...goOn(new Set([area]), wish)], pool: [], remarks: [why] }
  }
  return { areas: [...areas].map(area => onlyAsked(besideTowns(area, [...areas]), wish)), pool: [...pool].filter(area => !areas.has(area)), remarks: missing.length ? [`${missing.join('、')}还没有收录地点，需要自己补充`] : [] }
}

/** 想看天安门和大海，八天: who names no city goes on to where the other thing is. */
function goOn(areas: Set<Area>, wish: Wish): Set<Area> {
  const [first] = areas
  for (const { cities, places } of wish.isEither ? [] : wish.longings) {
    const days = (wish.days ?? 0) / (areas.size + 1)
    const reach = days >= DAYS_FAR ? Infinity : MOST_ON
    const isThere = [...areas].some(({ sights }) => sights.some(sight => places.has(sight)))
    const near = cityAreas.filter(area => cities.includes(area.name) && isWanted(wish, area.city) && distance(area.city, first!.city) < reach).sort((a, b) => distance(a.city, first!.city) - distance(b.city, first!.city))[0]
    if (places.size && !isThere && near && days >= 2)
      areas.add(near)
  }
  return areas
}

/** What people travel on for; 求婚 is done in any city. */
const landscapes = /沙漠|草原|海|雪/

/** 呼和浩特5天，想看沙漠: with so many days for one city, there is a night for what it lacks. */
function goBeyond(areas: Set<Area>, wish: Wish): void {
  const [first] = areas
  for (const { places } of wish.longings.filter(({ word }) => landscapes.test(word))) {
    const isThere = [...areas].some(({ sights }) => sights.some(sight => places.has(sight)))
    const near = cityAreas.filter(area => isWanted(wish, area.city) && distance(area.city, first!.city) < BEYOND && area.sights.some(sight => places.has(sight) && sight.hot >= WORTH_A_NIGHT && isInSeason(sight, wish.season.month)))
    const [next] = near.sort((a, b) => distance(a.city, first!.city) - distance(b.city, first!.city))
    if (places.size && !isThere && next)
      areas.add(next)
  }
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

function usualDays(areas: readonly Area[], pool: readonly Area[], { aims }: Wish): number {
  if (!areas.length)
    return Math.min(2 + pool.length, 6)
  const isOneSight = aims.length === 1 && aims[0]!.named.kind === 'sight'
  return areas.length > 1 ? areas.length * 2 : isOneSight ? 2 : 3
}

function bestStart(pool: readonly Area[], scales: Scales, days: number) {
  return pool.reduce((best, area) => scales.draw(area, Math.min(days, 3)) > scales.draw(best, Math.min(days, 3)) ? area : best)
}

/** Nobody wants to have been in 湖南 and not in 张家界. */
const renownOf = (areas: readonly Area[]) => areas.flatMap(({ sights }) => sights).reduce((sum, { hot }) => sum + Math.max(0, hot - 88) * 25, 0)

/** Of a province, as many cities as make the trip better. */
function widen(areas: readonly Area[], pool: readonly Area[], scales: Scales, days: number, most = Math.max(Math.floor(days / 2), days - 4)): Area[] {
  const { wish } = scales
  let chosen = inOrder(areas, wish.from)
  let worth = scales.share(chosen, days).worth + renownOf(chosen)
  while (chosen.length < Math.min(MOST_STOPS, most)) {
    const options = pool.filter(area => !chosen.includes(area)).map((area) => {
      const order = shortest([...chosen, area], wish.from)
      return { order, worth: scales.share(order, days).worth + renownOf(order) - length(order) / 40_000 }
    })
    const best = options.sort((a, b) => b.worth - a.worth)[0]
    if (!best || best.worth <= worth)
      return chosen
    chosen = best.order
    worth = best.worth
  }
  return chosen
}

/** The way through all of them that is shortest, rather from where the large airport is. */
function shortest(areas: readonly Area[], from?: City): Area[] {
  const orders = areas.map(area => inOrder(areas, from ?? area.lodging))
  const detour = (order: readonly Area[]) => {
    const airport = gateOf(order[0]!, '机场')
    return length(order) - (airport?.city_code === order[0]!.city.code ? Math.max(airport.hot, SMALL) : SMALL) * REACHED
  }
  return orders.reduce((best, order) => detour(order) < detour(best) ? order : best)
}

/** 福建6天，厦门和泉州: the province only tells where the places are that he named, as long as they fill his days. */
function roundThrough(areas: readonly Area[], pool: readonly Area[], days: number, scales: Scales): Leg[] | undefined {
  const { wish } = scales
  const round = roundFor(wish, days)
  const own = wish.aims.filter(({ named }) => named.kind !== 'region')
  const isAstray = round?.some(({ area }) => areas.every(({ city }) => city !== area.city))
  const isAlone = isAstray && !pool.length && own.length > 1 && own.length === wish.aims.length - 1 && own.every(({ days }) => !days)
  return isAlone && areas.reduce((sum, area) => sum + scales.enough(area, days), 0) >= days ? roundFor({ ...wish, aims: own }, days) : round
}

/** 南宁桂林6天: where one stays for some days, one goes round as those do who go there alone. */
function ownRound({ area, days }: Leg, scales: Scales, start: number): Leg[] | undefined {
  const { wish } = scales
  const aims = wish.aims.filter(({ named }) => named.kind === 'city' && named.city === area.city)
  const round = days >= SHORT && aims.length ? roundFor({ ...wish, aims }, days) : undefined
  if (!round || round.some(({ from, to }) => from ?? to))
    return undefined
  // 西安洛阳6天: nobody moves out to the mountains and back while the city itself has enough for him.
  if (round.length > 1 && round[0]!.area.name === round.at(-1)!.area.name && scales.enough(round[0]!.area, days) >= days)
    return undefined
  // The car of the round waits there: to the city itself one goes as one gets there best.
  const legs = stretched(round.with(0, { ...round[0]!, isHired: false }), days, scales)
  return daysAstray(legs, scales.told.on, start) ? undefined : legs
}

/** The town that the city is named for, where it has as much as the others: 黄冈 is 黄州, and not the mountains behind. */
function seatOf({ city }: Area, towns: readonly Area[]): Area | undefined {
  const best = ({ sights }: Area) => Math.max(...sights.map(({ hot }) => hot))
  const seat = towns.reduce((near, town) => distance(city, town.lodging) < distance(city, near.lodging) ? town : near)
  return distance(city, seat.lodging) < SEAT && best(seat) >= Math.max(...towns.map(best)) - AS_GOOD ? seat : undefined
}

/** Who names a place stays around it. In a city that takes a day to cross he sleeps there, and where he names none, in the best of its towns. */
function nearAsked(leg: Leg, scales: Scales, start: number): Leg[] {
  const { aims } = scales.wish
  const asked = new Set(aims.flatMap(({ named }) => named.kind === 'sight' ? [seenWith(named.sight)] : []))
  // Nobody looks at his own town: 从成都出发，去平乐古镇.
  const { city, sights, lodging } = leg.area
  const away = asked.size && scales.wish.from?.code === city.code ? sights.filter(sight => asked.has(sight) || (ride(lodging, sight) > FAR && [...asked].some(one => ride(one, sight) < OUTING))) : []
  if (away.length > asked.size)
    return [{ ...leg, area: narrowArea(leg.area, away) }]
  // 郑州三天，想看少林寺 is a day out from one bed.
  const isOuting = (sight: Sight) => !leg.area.sights.includes(sight) || ride(leg.area.lodging, sight) < OUTING
  if (asked.size && [...asked].every(isOuting) && aims.some(({ named }) => named.kind === 'city' && named.city === leg.area.city))
    return [leg]
  const atBases = besideAsked(leg, [...asked], scales, start)
  if (atBases)
    return atBases
  const towns = townsOf(leg.area)
  const named = towns.filter(({ sights }) => sights.some(sight => asked.has(sight)))
  const isLarge = farTowns(leg.area).length > 1
  if (named.length > 1)
    return isLarge && named.length <= leg.days ? scales.shareOut(named, leg.days, start, REPACK) : [leg]
  const town = towns.length > 1 ? named[0] ?? (isLarge ? seatOf(leg.area, towns) ?? bestStart(towns, scales, leg.days) : undefined) : undefined
  const near = town && narrowArea(town, leg.area.sights.filter(sight => distance(sight, town.lodging) < AROUND))
  // It is called by the town of the bed, which may be the next one.
  const around = near && { ...near, name: towns.find(({ sights }) => sights.includes(near.lodging))?.name ?? near.name }
  if (around && scales.fills(around, leg.days))
    return [{ ...leg, area: around }]
  return [around && isLarge ? { ...leg, area: { ...around, sights: leg.area.sights } } : leg]
}

/** Who comes for a place in the country sleeps beside it, and in the city too where he asked for that or has days left for it. */
function besideAsked({ area, days }: Leg, asked: readonly Sight[], scales: Scales, start: number): Leg[] | undefined {
  const isFar = (sight: Sight) => ride(area.lodging, sight) > FAR
  const own = asked.filter(sight => area.sights.includes(sight))
  const isCityAsked = scales.wish.aims.some(({ named }) => named.kind === 'city' && named.city.code === area.city.code) || own.some(sight => !isFar(sight))
  const stays = [...new Set(own.filter(isFar).flatMap(sight => baseFor(sight) ?? (isCityAsked && farTowns(area).length > 1 ? townWith(sight) : [])))]
  if (!stays.length || days < 2)
    return undefined
  const [base] = stays
  if (!isCityAsked && stays.length === 1 && scales.fills(base!, days, undefined, false) && (days <= SHORT || scales.enough(base!, days) >= days - 1))
    return [{ area: base!, days }]
  const all = [...stays, ...isCityAsked || stays.length === 1 ? [area] : []]
  if (all.length > days)
    return undefined
  // Each place is seen from the bed that it lies next to.
  const isNext = (sight: Sight, { lodging }: Area) => all.every(other => distance(sight, other.lodging) >= distance(sight, lodging))
  return scales.shareOut(all.map(area => ({ ...area, sights: area.sights.filter(sight => isNext(sight, area)) })), days, start)
}
