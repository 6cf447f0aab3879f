import type { ProposalItem, ProposedPlace } from '@contract/records/proposal'
import type { Sight } from '../../services/gazetteer/tables'
import type { Wish } from '../wish'
import type { Longing } from '../wish/longings'
import type { Area } from './areas'
import type { Leg } from './legs'
import { distance } from '@contract/records/point'
import { cityOf, shortName } from '../../services/gazetteer/cities'
import { at, readHours } from '../days/clock'
import { climbs, cool, isInSeason, isWithin, lifts, seenWith } from '../days/habits'
import { greatSights, isTooDear } from '../days/stops'
import { ride } from '../days/travel'
import { holidayText } from '../holidays'
import { longings as wishedNames } from '../names'
import { bestFor, isTimeFor, seasonAt } from '../wish/longings'
import { asksForRain } from '../wish/needs'
import { areaOfCity, cityAreas } from './areas'
import { fearsHeat } from './checklist'
import { heightText } from './heights'
import { seasonOf } from './rounds'
import { freeDay, plainName } from './texts'

/** Minutes to a place that takes a day. */
const FAR = 80
/** So many metres farther, what is known for it is the better answer. */
const WORTH_MORE = 100_000
/** The same for each point of fame. */
const FAMOUS = 4000
/** When he is there. */
function hoursOf(item: ProposalItem): readonly [begins: number, ends: number] {
  const [begins = 0, ends = 0] = item.type === 'location' ? item.note.slice(0, 11).split('-').map(time => Number(time.slice(0, 2)) * 60 + Number(time.slice(3))) : []
  return [begins, ends]
}
const minutesOf = (item: ProposalItem) => hoursOf(item)[1] - hoursOf(item)[0]

/** More than an hour of it lies between noon and three. */
function isOutsideAtNoon(item: ProposalItem, seen: readonly Sight[]): boolean {
  if (seen.some(sight => sight.name === (item as ProposedPlace).name && cool.has(sight)))
    return false
  const [begins, ends] = hoursOf(item)
  return Math.min(ends, at(15)) - Math.max(begins, at(12)) > 60
}

/** Nobody misses a place that he hasn't heard of. */
const KNOWN = 80
/** 胡同 is answered by a street, though it is no old town. */
const ALMOST = 0.6

function priceText(price: number, { company, purse, from, car }: Wish): string {
  const who = `${'零一两三四五六七八九十'[company.people] ?? company.people}个人`
  const over = purse.budget !== undefined && price > purse.budget ? `，比预算多${price - purse.budget}元` : ''
  return `${who}大约${price}元${over}，${from ? `含从${shortName(from)}来回的${car && !car.isRented ? '油费和过路费' : '车票'}` : car ? car.isRented ? '不含来回机票和租车' : '不含来回的油费和过路费' : '不含来回车票'}`
}

/** So many minutes are no day, and so long a stay may leave some like that. Two hours by train at most lead elsewhere. */
const [LITTLE, LONG, NEIGHBOUR] = [150, 5, 330_000]

/** Days on which there is nothing that he wants to see, and where there is more when a stay is longer than the place deserves. */
function freeText(journey: readonly ProposalItem[][], areas: readonly Area[], { withoutCities, limits }: Wish): string[] {
  const free = journey.flatMap((items, i) => items.includes(freeDay) ? [i + 1] : [])
  const thin = journey.slice(1, -1).filter(items => items.reduce((sum, item) => sum + minutesOf(item), 0) < LITTLE)
  const { city } = areas.at(-1)!
  const away = (other: Area) => distance(city, other.city)
  const isOpen = (other: Area) => away(other) < NEIGHBOUR && [...areas.map(area => area.city), ...withoutCities].every(({ code }) => code !== other.city.code)
  const [next] = thin.length > 1 && areas.length < 2 && journey.length > LONG && !limits.isOnly && !limits.idle.length ? cityAreas.filter(isOpen).sort((a, b) => away(a) - away(b)) : []
  return [...free.length ? [`第${free.join('、')}天没有安排，留给你自己`] : [], ...next ? [`有${thin.length}天排得松，也可以去附近的${next.name}`] : []]
}

/** Whether it says so itself; of what is seen within another place, only the name is told. */
const speaksOf = (sight: Sight, word: string) => `${sight.label} ${sight.name} ${seenWith(sight) === sight ? sight.note : ''}`.includes(word)

/** 3月到4月, or 7月 */
const monthsText = (months: readonly number[]) => [...new Set(months)].map(month => `${month}月`).join('到')

/** What he longs for: the place that answers it, where its own words don't tell, or else why there is none, and the nearest one that has it. */
function answers({ aims, longings, likes, season, cycling }: Wish, areas: readonly Area[], seen: readonly Sight[]): string[] {
  const own = areas.flatMap(area => area.sights)
  const where = areas.map(({ name }) => name).join('、')
  const wished = aims.flatMap(({ named, word = '' }) => named.kind === 'sight' && seen.includes(named.sight) && wishedNames.some(([name]) => name === word) ? [{ word, months: undefined, cities: [] as string[], places: new Map([[named.sight, 1]]) }] : [])
  const told = [...wished, ...longings].flatMap((longing: Pick<Longing, 'word' | 'months' | 'seasons' | 'cities' | 'places' | 'isEverywhere'>) => {
    const { word, months, cities, places } = longing
    const isTime = (sight: Sight) => isTimeFor(longing, sight, season.month)
    const inTime = seen.filter(isTime)
    const [best] = bestFor({ places }, own).toSorted((a, b) => Number(seen.includes(b)) - Number(seen.includes(a)) || b.hot - a.hot)
    // Each place has its own time; where none has one, there is that of most of the country.
    if (best ? !own.some(sight => places.has(sight) && isTime(sight)) : months && !isWithin(months, season.month))
      return [`“${word}”${best && longing.seasons?.has(best) ? `在${plainName(best)}是` : '一般在'}${monthsText(best ? seasonAt(longing, best) : months!)}，这次可能赶不上`]
    if (!places.size || inTime.some(sight => places.has(sight) && speaksOf(sight, word)))
      return []
    const found = bestFor({ places }, inTime)[0] ?? inTime.find(sight => speaksOf(sight, word))
    if (found)
      return [`“${word}”在${plainName(found)}`]
    // By bicycle: that is no place.
    if (cycling && word.startsWith('骑'))
      return cycling === 'tour' ? [] : ['近的地方骑车去，远的坐车']
    const there = bestFor({ places }, own)
    // In winter all of 长春 is white.
    if (months && !there.length && areas.some(({ name }) => cities.includes(name)))
      return []
    if (there.length)
      return [`“${word}”没有排进去：${there.some(sight => isInSeason(sight, season.month)) ? `这几天排不下${plainName(there[0]!)}` : `${season.month}月不是时候`}`]
    const away = (sight: Sight) => distance(sight, areas[0]!.lodging) - places.get(sight)! * WORTH_MORE - sight.hot * FAMOUS
    const [nearest] = [...places.keys()].sort((a, b) => away(a) - away(b))
    return [`“${word}”没有排进去：${where}没有收录合适的地方${longing.isEverywhere ? '，到了再找' : `，最近的是${shortName(cityOf(nearest!.city_code))}的${nearest!.name}`}`]
  })
  // 周一想逛博物馆; what can be refused is a kind of its own.
  const kinds = told.length ? [] : likes.filter(({ rulesOut, suits }) => rulesOut && !seen.some(sight => suits(sight) >= ALMOST && seenWith(sight) === sight))
  return [...told, ...kinds.map(({ name, suits }) => {
    const part = seen.find(sight => suits(sight) === 1)
    if (part)
      return `${name}有${plainName(part)}`
    const there = own.filter(sight => suits(sight) === 1)
    const [closed] = season.weekday === undefined ? [] : there.flatMap(({ open }) => open.match(/周.闭馆/) ?? [])
    return there.length ? `${name}没有排进去：${closed ?? '这几天排不下'}` : `${where}没有收录${name}`
  })]
}

/** Why a place isn't seen on the day that was named for it. */
function moved({ aims, season: { weekday } }: Wish, journey: readonly ProposalItem[][]): string[] {
  return aims.flatMap(({ named, on }) => {
    if (named.kind !== 'sight' || on === undefined)
      return []
    const { name, open } = seenWith(named.sight)
    const told = on < 0 ? journey.length + on : on
    const day = journey.findIndex(items => items.some(item => item.type === 'location' && item.name === name))
    const isClosed = weekday !== undefined && readHours(open)?.closedOn.includes((weekday + told) % 7)
    return day < 0 || day === told ? [] : [`${name}${isClosed ? open.match(/周.闭馆/)?.[0] ?? '那天不开' : `第${told + 1}天来不及`}，换了一天`]
  })
}

/** What everybody else sees there, and somebody who comes along can't. */
function barred(wish: Wish, areas: readonly Area[], seen: readonly Sight[]): string[] {
  const left = new Set(areas.flatMap(area => area.sights).filter(sight => sight.hot >= KNOWN && !seen.includes(sight)).sort((a, b) => b.hot - a.hot))
  const dear = [...left].filter(sight => isTooDear(sight, wish)).slice(0, 2)
  return [...dear.length ? [`${dear.map(sight => `${plainName(sight)}（门票${sight.price}元）`).join('、')}没有排：预算不够`] : [], ...wish.needs.flatMap(({ says, rulesOut }) => {
    const all = says ? [...left].filter(rulesOut).slice(0, 2) : []
    all.forEach(sight => left.delete(sight))
    return all.length ? [`${all.map(plainName).join('、')}没有排：${says}`] : []
  })]
}

/** What he can't bear, and wants to see all the same; what a cable car spares old knees. */
function daring({ aims, needs, pace, sleepsHigh }: Wish, seen: readonly Sight[]): string[] {
  const asked = aims.flatMap(({ named }) => named.kind === 'sight' && seen.includes(named.sight) ? [named.sight] : [])
  const lifted = pace === 'slow' && !sleepsHigh ? seen.filter(sight => climbs.has(sight) && lifts.has(sight)).slice(0, 2) : []
  return [
    ...asked.flatMap((sight) => {
      const need = needs.find(({ says, rulesOut }) => says && rulesOut(sight))
      return need ? [`${plainName(sight)}${need.says}：你点名要去才排的，别勉强`] : []
    }),
    ...lifted.length ? [`${lifted.map(plainName).join('、')}坐景区车或者索道上下，只走平的一段，不舒服就早点下来`] : [],
  ]
}

/** What he asked for and can't have, or not wholly. */
function unkept({ text, limits }: Wish, legs: readonly Leg[], seen: readonly Sight[], journey: readonly ProposalItem[][]): string[] {
  const beds = [...new Set(legs.map(({ area }) => area.name))]
  const noons = journey.flatMap((items, i) => items.some(item => isOutsideAtNoon(item, seen)) ? [i + 1] : [])
  return [
    ...!limits.oneBed ? [] : beds.length > 1 ? [`中间要换${beds.length - 1}次住处：只住一处的话，时间都花在${beds.join('和')}之间的路上`] : [`一直住${beds[0]}，不换酒店`],
    ...fearsHeat.test(text) ? [noons.length ? `天热：第${noons.join('、')}天中午在户外，撑不住就先找地方吹空调，太阳低了再去` : '天热：中午都排在室内或者路上，清早和傍晚再出门'] : [],
  ]
}

/** Who asks what to do when it rains gets places with a roof, those that he sees anyway at last. */
function underRoofs({ text, needs }: Wish, areas: readonly Area[], seen: readonly Sight[]): string[] {
  const hasRoof = ({ label, note }: Sight) => label === '博物馆' || /下雨[^，。]{0,4}[也来或]|雨天[也来]/.test(note)
  const roofs = areas.flatMap(area => area.sights).filter(sight => hasRoof(sight) && !needs.some(({ rulesOut }) => rulesOut(sight))).sort((a, b) => Number(seen.includes(a)) - Number(seen.includes(b)) || b.hot - a.hot)
  return asksForRain.test(text) && roofs.length ? [`下雨那天就换成${roofs.slice(0, 2).map(plainName).join('或')}`] : []
}

/** Why a place that was asked for isn't in the trip. */
function leftOut({ aims, season }: Wish, legs: readonly Leg[], seen: readonly Sight[]): string[] {
  const missing = aims.flatMap(({ named }) => named.kind === 'sight' && !seen.includes(named.sight) ? [named.sight] : [])
  const passed = aims.flatMap(({ named }) => named.kind === 'city' && legs.some(({ area }) => area.city === named.city) && seen.every(({ city_code }) => city_code !== named.city.code) ? [`${shortName(named.city)}只够路过，想多看看就多留一天`] : [])
  return [...passed, ...missing.map((sight) => {
    const closed = season.weekday === undefined ? undefined : sight.open.match(/周.闭馆/)?.[0]
    const why = !isInSeason(sight, season.month) ? `${season.month}月不开放，或者没什么可看` : closed ?? '这几天排不下'
    return `${sight.name}没有排进去：${why}`
  })]
}

/** Regions that people go round at another time of the year, unless he comes for what there is now. */
function outOfSeason({ aims, longings, season: { month } }: Wish, legs: readonly Leg[]): string[] {
  return longings.length || !legs.some(({ isHired }) => isHired)
    ? []
    : aims.flatMap(({ named, word = '' }) => {
        const months = named.kind === 'region' ? seasonOf(word, month) : undefined
        return months ? [`${word}最好的时候是${monthsText(months)}，${month}月有的路和景区可能没开，出发前先问清楚`] : []
      })
}

/** Great sights of the city that he goes to, which would take a day more: he would wonder where they are. */
function tooFar(wish: Wish, areas: readonly Area[], seen: readonly Sight[]): string[] {
  const cities = wish.aims.flatMap(({ named }) => named.kind === 'city' ? [named.city] : [])
  const own = cities.flatMap(city => greatSights(areaOfCity(city)?.sights ?? [], wish))
  const far = own.filter(sight => !seen.includes(seenWith(sight)) && areas.every(({ lodging }) => ride(lodging, sight) > FAR))
  return far.length && !wish.limits.isOnly ? [`${far.map(plainName).join('、')}离得远，想去的话另外留一两天`] : []
}

/** What to know before the days are read: the price, then what comes out otherwise than he wished, then what to see to. */
export function noteOf(wish: Wish, legs: readonly Leg[], seen: readonly Sight[], journey: readonly ProposalItem[][], price: number, remarks: readonly string[]): string {
  const areas = legs.map(leg => leg.area)
  return [
    priceText(price, wish),
    ...remarks,
    ...wish.seenBefore.length ? [`${wish.seenBefore.map(plainName).join('、')}当作你上次看过了，想再去就写上名字`] : [],
    ...leftOut(wish, legs, seen),
    ...outOfSeason(wish, legs),
    ...moved(wish, journey),
    ...answers(wish, areas, seen),
    ...heightText(wish, legs, seen),
    ...barred(wish, areas, seen),
    ...daring(wish, seen),
    ...wish.diets.map(({ says }) => says),
    ...unkept(wish, legs, seen, journey),
    ...underRoofs(wish, areas, seen),
    ...holidayText(wish, journey.length),
    ...tooFar(wish, areas, seen),
    ...freeText(journey, areas, wish),
  ].join('。')
}
