import type { City } from '@contract/records/city'
import type { Wish } from '../wish'
import type { Area } from './areas'
import { distance } from '@contract/records/point'
import { chance } from '../../chance'
import { shortName } from '../../services/gazetteer/cities'
import { wants } from '../../services/gazetteer/tables'
import { isInSeason } from '../days/habits'
import { cityAreas } from './areas'

/** Who wants to stay near home, and how far the others go for a short trip and for a longer one. */
const isNear = /周边|附近|近一?点|就近|不太?远|别太远|别跑远|太远|以内|来回/
const [NEAR, MIDDLE, FAR] = [330_000, 600_000, 900_000]

const refused = /(?:[不别没腻]|讨厌)[^，。]{0,3}$/

/** What the text longs for, in its words, each with the cities that have it. */
function wantsIn(text: string): { word: string, cities: string[] }[] {
  return wants.flatMap(({ words, cities }) => {
    const word = words.split(' ').find(word => text.includes(word) && !refused.test(text.slice(0, text.indexOf(word))))
    return word ? [{ word, cities: cities.split(' ') }] : []
  })
}

/** Nobody said where: the city that answers the wish best, another one for another wish, and why it is that one. */
export function anywhere({ text, from, withoutCities, days = 3, likes, season, topics }: Wish): { area: Area, why: string } {
  const reach = !from ? Infinity : isNear.test(text) || days <= 2 ? NEAR : FAR
  const isOpen = ({ city }: Area) => city.code !== from?.code && withoutCities.every(({ code }) => code !== city.code)
  const options = cityAreas.filter(isOpen)
  const wanted = wantsIn(text)
  const within = (metres: number) => options.filter(({ city }) => !from || distance(from, city) < metres)
  const answersIn = (areas: readonly Area[]) => !wanted.length || areas.some(({ name }) => wanted.some(({ cities }) => cities.includes(name)))
  // 早茶 is worth a longer way than any city next door.
  const around = within([reach, ...isNear.test(text) ? [] : [MIDDLE, FAR, Infinity]].find(metres => answersIn(within(metres))) ?? reach)
  const near = answersIn(around) ? around.filter(area => answersIn([area])) : around
  const interests = likes.filter(({ name }) => name !== '亲子')

  const worth = ({ name, city, sights }: Area) => {
    const open = sights.filter(sight => isInSeason(sight, season.month))
    const fame = open.map(({ hot }) => hot - 60).sort((a, b) => b - a).slice(0, 4 + days).reduce((sum, hot) => sum + hot, 0)
    const suits = open.flatMap(sight => interests.map(interest => interest.suits(sight))).sort((a, b) => b - a).slice(0, 6).reduce((sum, suits) => sum + suits, 0)
    const spoken = open.reduce((sum, sight) => sum + Math.max(topics.get(sight) ?? 0, 0), 0)
    // The first of the cities have the most of it.
    const answers = wanted.reduce((sum, { cities }) => sum + (cities.includes(name) ? 500 - 15 * cities.indexOf(name) : 0), 0)
    const way = from ? distance(from, city) / 1500 : 0
    return answers + fame * (wanted.length ? 0.3 : 1) + suits * 15 + Math.min(spoken, 5) * 90 - way + (wanted.length ? 60 : from ? 150 : 300) * chance(`${text} in ${name}`)
  }
  const area = (near.length ? near : options).reduce((best, area) => worth(area) > worth(best) ? area : best)
  return { area, why: whyThere(area, wanted.filter(({ cities }) => cities.includes(area.name)).map(({ word }) => word), from) }
}

function whyThere({ name, city }: Area, words: readonly string[], from?: City): string {
  const reasons = [...words.length ? [`合你说的${words.slice(0, 3).map(word => `“${word}”`).join('')}`] : [], ...from && distance(from, city) < NEAR ? [`离${shortName(from)}不算远`] : []]
  return `没说去哪座城市，选了${name}${reasons.length ? `：${reasons.join('，')}` : '，想去别的地方直接说就好'}`
}
