import type { City } from '@contract/records/city'
import type { Mention } from '../names'
import { distance } from '@contract/records/point'
import { cityOf } from '../../services/gazetteer/cities'
import { sights } from '../../services/gazetteer/tables'

const halfway = /折中|折个中|居中|取个?中|中间(?:[点找取选挑见碰聚的]|汇合|会合|集合|城市|地[方点带]|那个)|各走一半|一人一半路|离[^，。]{0,6}都(?:近|不远|差不多)|碰[头面]|中点/
/** 一个在〔广州〕，一个住〔武汉〕 */
const lives = /(?:[在住从]|来自)$/

/** Whoever needs not travel is the host: so much farther the others go for it, in metres. */
const HOST = 100_000

const options = [...new Set(sights.map(sight => sight.city_code))].map(cityOf)

/** 她在北京，我在上海，中间找个城市见面: where nobody has too far to go. */
export function meetingPoint(text: string, mentions: readonly Mention[]): City | undefined {
  if (!halfway.test(text))
    return undefined
  const homes = [...new Set(mentions.flatMap(({ start, named }) => lives.test(text.slice(0, start)) ? named.flatMap(one => one.kind === 'city' ? [one.city] : []) : []))]
  if (homes.length < 2)
    return undefined
  // Of two, none is in between.
  const open = options.filter(city => homes.length > 2 || !homes.includes(city))
  const wayTo = (city: City) => Math.max(...homes.map(home => distance(home, city))) - (homes.includes(city) ? HOST : 0)
  return open.reduce((best, city) => wayTo(city) < wayTo(best) ? city : best)
}
