import type { City } from '@contract/records/city'
import { distance } from '@contract/records/point'
import { wants } from '../../services/gazetteer/tables'
import { findNames } from '../names'

type Measure = (city: City, from: City | undefined) => number

/** Of those that people go to for it, the first have the most: so much more than others, in degrees. */
const KNOWN = 30
function fame(word: string, { name }: City): number {
  const cities = wants.find(({ words }) => words.split(' ').includes(word))!.cities.split(' ')
  const at = cities.findIndex(city => name.startsWith(city))
  return at < 0 ? 0 : KNOWN - at
}

/** 挑暖和的那个: what one may want of a city, and how much of it each has. */
const criteria: { example: string, words: string, of: Measure }[] = [
  { example: '暖和的', words: '暖和|热(?=[的点])|不冷', of: city => fame('避寒', city) - city.latitude },
  { example: '凉快的', words: '凉快|凉爽|不热|冷(?=[的点])', of: city => fame('避暑', city) + city.latitude },
  { example: '近的', words: '近(?=[的点])|近(?=优先)', of: (city, from) => from ? -distance(city, from) : 0 },
  { example: '远的', words: '(?<!太|别|不)远(?=[的点])', of: (city, from) => from ? distance(city, from) : 0 },
]
const patterns = criteria.map(({ words, of }) => ({ of, picks: new RegExp(`(?:[选挑要去]|哪个|哪边)[^，。]{0,4}(?:${words})|(?:${words})[^，。]{0,2}(?:那个|那座|优先)`) }))
/** 离洛阳近的 */
const beside = /[离距]([^，。]{2,8}?)(?:最|更|比较)?[近远]/

/** What decides between cities, if the text tells: of some, it takes one; of none that differ, none. */
export function criterionIn(text: string): ((cities: readonly City[], home?: City) => City | undefined) | undefined {
  const of = patterns.find(({ picks }) => picks.test(text))?.of
  if (!of)
    return undefined
  return (cities, home) => {
    const [near] = findNames(text.match(beside)?.[1] ?? '', ['city']).flatMap(({ named }) => named.flatMap(one => one.kind === 'city' ? [one.city] : []))
    const others = cities.filter(city => city !== near)
    const [best, second] = others.toSorted((a, b) => of(b, near ?? home) - of(a, near ?? home))
    return best && second && of(best, near ?? home) > of(second, near ?? home) ? best : undefined
  }
}
