import type { City } from '@contract/records/city'
import type { Point } from '@contract/records/point'
import type { Wish } from '../wish'
import type { Longing } from '../wish/longings'
import type { Area } from './areas'
import { distance } from '@contract/records/point'
import { chance } from '../../chance'
import { shortName } from '../../services/gazetteer/cities'
import { isInSeason } from '../days/habits'
import { planStay } from '../days/stay'
import { ride } from '../days/travel'
import { numeral, readNumber } from '../numbers'
import { cityAreas } from './areas'
import { stayOf } from './legs'

/** Who wants to stay near home, and how far the others go for a short trip and for a longer one. */
const isNear = /周边|附近|近一?点|就近|不太?远|别太远|别跑远|太远|来回/
const [NEAR, MIDDLE, FAR] = [330_000, 600_000, 900_000]

/** 高铁五小时以内, 自驾不超过两小时, and not so many a day: as the crow flies. */
function hoursAway(text: string): number | undefined {
  const [told, hours] = text.match(new RegExp(`(${numeral})个?(?:小时|h)(?:[^，。]{0,3}(?:内|能到|可到|直达)|(?<=[车驾程铁][^，。]{0,3}超过?[^，。]{2,6})(?<!(?:[每一]|天)天[^，。]*))`)) ?? []
  return told ? readNumber(hours!) * (/高铁|动车|火车/.test(text) ? 170_000 : 70_000) : undefined
}

/** 往北走, 想去南方: seen from home, or from the middle of the country. */
const directions: { words: RegExp, isThere: (city: City, from: Point) => boolean }[] = [
  { words: /往北|北方(?!人)|北边/, isThere: (city, from) => city.latitude > from.latitude },
  { words: /往南|南方(?!人)|南边/, isThere: (city, from) => city.latitude < from.latitude },
  { words: /往西|西部|西边/, isThere: (city, from) => city.longitude < from.longitude },
  { words: /往东|东部|东边/, isThere: (city, from) => city.longitude > from.longitude },
]
const MIDDLE_POINT = { latitude: 33, longitude: 108 }

/** No train goes there. */
const overSea = ['海口', '三亚']
const staysOnGround = /(?:不敢|不想|不能|不坐|怕|恐)[^，。]{0,2}飞|(?:高铁|火车|动车)[^，。]{0,2}(?:能到|可到|直达)/

/** Of a short trip nobody gives more to the way out of town, in minutes. */
const OUT = 60

/** So many cities are tried before one is taken that holds less than was wished for. */
const TRIES = 6

/** What can't be seen in so many days isn't there. */
const LONGEST = 10

/** Which of his longings the days in the city can answer. */
function held({ area, days, wish }: { area: Area, days: number, wish: Wish }): Longing[] {
  const own = wish.longings.filter(({ cities }) => cities.includes(area.name))
  if (own.every(({ places }) => !places.size))
    return own
  const stay = planStay(stayOf([{ area, days: Math.min(days, LONGEST) }], 0, wish), wish)
  const seen = stay.days.flat().map(({ sight }) => sight).filter(sight => days > 2 || ride(area.lodging, sight) < OUT)
  return own.filter(({ places }) => !places.size || seen.some(sight => places.has(sight)))
}

/** Nobody said where: the city that answers the wish best, another one for another wish, and why it is that one. */
export function anywhere(wish: Wish): { area: Area, why: string } {
  const { text, from, withoutCities, days = 3, likes, season, topics, longings, refused } = wish
  const isOpen = ({ name, city }: Area) => city.code !== from?.code && !(staysOnGround.test(text) && overSea.includes(name)) && withoutCities.every(({ code }) => code !== city.code)
  const ways = directions.filter(({ words }) => words.test(text))
  const options = cityAreas.filter(area => isOpen(area) && ways.every(({ isThere }) => isThere(area.city, from ?? MIDDLE_POINT)))
  const interests = likes.filter(({ name }) => name !== '亲子')

  const worths = new Map(options.map((area) => {
    const { name, city, sights } = area
    const open = sights.filter(sight => isInSeason(sight, season.month))
    const fame = open.map(({ hot }) => hot - 60).sort((a, b) => b - a).slice(0, 4 + days).reduce((sum, hot) => sum + hot, 0)
    const suits = open.flatMap(sight => interests.map(interest => interest.suits(sight))).sort((a, b) => b - a).slice(0, 6).reduce((sum, suits) => sum + suits, 0)
    const spoken = open.reduce((sum, sight) => sum + (topics.get(sight) ?? 0), 0)
    // The first of the cities have the most of it.
    const answers = longings.reduce((sum, { cities }) => sum + (cities.includes(name) ? 500 - 15 * cities.indexOf(name) : 0), 0)
    const spoils = refused.filter(({ cities }) => cities.includes(name)).length
    const way = from ? distance(from, city) / 1500 : 0
    return [area, answers - spoils * 300 + fame * (longings.length ? 0.3 : 1) + suits * 15 + Math.min(spoken, 5) * 90 - way + (longings.length ? 60 : from ? 150 : 300) * chance(`${text} in ${name}`)]
  }))
  const best = options.sort((a, b) => worths.get(b)! - worths.get(a)!)

  // 早茶 is worth a longer way than any city next door, though not to who looks around his own town.
  const reach = !from ? Infinity : hoursAway(text) ?? (isNear.test(text) || days <= 2 ? NEAR : FAR)
  const within = (metres: number) => best.filter(({ city }) => !from || distance(from, city) < metres)
  const reaches = from ? [reach, ...hoursAway(text) ? [] : [MIDDLE, ...(/周边|附近/.test(text)) ? [] : [FAR, Infinity]].filter(metres => metres > reach)] : [Infinity]
  const tried = new Set<Area>()
  for (const metres of reaches) {
    const answering = within(metres).filter(area => !tried.has(area) && longings.some(({ cities }) => cities.includes(area.name))).slice(0, TRIES)
    const found = answering.map(area => ({ area, words: held({ area, days, wish }).map(({ word }) => word) })).sort((a, b) => b.words.length - a.words.length)[0]
    if (found?.words.length)
      return { area: found.area, why: whyThere(found.area, found.words, from) }
    answering.forEach(area => tried.add(area))
  }
  const area = within(reach)[0] ?? best[0]!
  return { area, why: whyThere(area, [], from) }
}

function whyThere({ name, city }: Area, words: readonly string[], from?: City): string {
  const reasons = [...words.length ? [`合你说的${words.slice(0, 3).map(word => `“${word}”`).join('')}`] : [], ...from && distance(from, city) < NEAR ? [`离${shortName(from)}不算远`] : []]
  return `没说去哪座城市，选了${name}${reasons.length ? `：${reasons.join('，')}` : '，想去别的地方直接说就好'}`
}
