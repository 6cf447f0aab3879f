import type { Mention } from '../names'
import type { Aim } from './aims'
import { any } from '../words'
import { readDays } from './days'
import { numeral, readNumber } from './numbers'

/** A length right behind the name: 厦门玩三天. */
export const ownDays = new RegExp(`^市?[^，。,；;\\n]{0,3}?(${numeral}\\s*[天日晚](?!三餐))`)
/** 剩下两天扔给〔重庆〕 */
const givenDays = new RegExp(`(?<![周期拜第月一二两三四五六七八九十\\d])(${numeral}\\s*(?:天|晚(?!上)))[^，。,；;\\n\\d天]{0,4}$`)
const takesSome = /(?:抽出?|其中|匀出?|拿出?|空出|分出?)[^，。]{0,3}天[^，。]{0,4}$/

/** 都江堰青城山各一天, 一天一个 */
const each = new RegExp(`${any('各 一人 一边 一处 一头 一城 一地 每边 每站 每处 每头 每城 每地 每?个?地方 [一每]?[个座]?城市')}\\S{0,2}?(${numeral}\\s*[整白]?[天日])|([一每]天)[就只]?一个`)
/** 昆明大理丽江 2+2+3, 前者一天后者四天 */
const row = new RegExp(`${numeral}天?(?:\\s*(?:[+＋、，,]|后者|和)+\\s*${numeral}天?)+`, 'g')
/** Such a length is that of the whole trip. */
const ofAll = /[一总拢]共|加起来|合计|全程|前后|其中|剩|多[待玩留住呆]/

/** 蹭住两晚 */
const isByNight = new RegExp(`^[^天日]*${numeral}\\s*[晚夜](?!上)[^天日]*$`)

/** 妈：丽江。爸：大理。别吵了，各两天: whatever was said before, they see them all. */
export function sharesDays(text: string, cities: readonly Mention[]): boolean {
  const told = text.match(each)?.index ?? -1
  return cities.length > 1 && cities.every(({ start }) => start < told)
}

const aDay = /^[^，。\d]{0,3}一整?天/
const longer = /[两二三四五六七八九十\d]天|周末/

type Place = Aim & { at: number }

/** How long he stays there, as it is told beside the name: 成都玩三天，剩下两天给重庆. */
export function daysBeside(text: string, mentions: readonly Mention[], i: number): number | undefined {
  const after = (mention: Mention, next?: Mention) => text.slice(mention.end, next?.start).match(ownDays)
  const before = mentions[i - 1]
  // 长沙桂林五天 tells how long both take together.
  const isListed = before && before.named[0]?.kind === 'city' && /^市?[、和跟与]?$/.test(text.slice(before.end, mentions[i]!.start))
  const told = isListed ? null : after(mentions[i]!, mentions[i + 1])
  const from = before ? before.end + (after(before, mentions[i])?.[0].length ?? 0) : 0
  const said = told?.[1] ?? text.slice(from, mentions[i]!.start).match(givenDays)?.[1] ?? ''
  const days = readDays(said)
  // 厦门两晚泉州一晚: only the last night has a day behind it.
  const goesOn = said.endsWith('晚') && mentions.slice(i + 1).some(mention => after(mention))
  return days && goesOn ? days - 1 : days
}

/** Gives each place the days that the text has for it elsewhere than beside its name. */
export function shareDays(text: string, places: readonly Place[]) {
  // 第二天去大理，大理三天
  for (const place of places)
    place.days = places.findLast(({ at, word, days }) => at >= place.at && word === place.word && days)?.days
  shareEqually(text, places)
  const sights = places.filter(({ named }) => named.kind === 'sight')
  // 迪士尼一天，海洋公园一天，剩一天随便: no other length is told.
  if (sights.length > 1 && !longer.test(text) && places.every(({ days }) => !days) && sights.every(({ at, word = '' }) => aDay.test(text.slice(at + word.length))))
    sights.forEach(sight => sight.days = 1)
  const cities = places.filter(({ named, word }, i) => named.kind !== 'sight' && places.findIndex(other => other.word === word) === i)
  if (cities.length > 1 && cities.some(({ days }) => !days)) {
    const days = daysInRow(text, cities) ?? daysInParts(text, cities)
    days?.forEach((days, i) => cities[i]!.days = days)
  }
  repeatDays(places)
  // 北京玩三天，抽一天去天津: those days are taken from the others.
  for (const [i, { at, days = 0 }] of places.entries()) {
    const host = places[i - 1]
    if (host?.days && host.days > days && takesSome.test(text.slice(host.at, at)))
      host.days -= days
  }
}

/** 海口两天三亚三天，先飞三亚: named again, it stays as long. */
function repeatDays(places: readonly Place[]) {
  const told = places.map(({ word }) => places.find(other => other.word === word && other.days)?.days)
  if (places.every(({ named }, i) => ['sight', 'region'].includes(named.kind) || told[i]))
    places.forEach((place, i) => place.days ??= told[i])
}

/** 成都周边，都江堰青城山各一天: that goes for the kind of place that was named last. */
function shareEqually(text: string, places: readonly Place[]) {
  const told = text.match(each)
  const lastKind = places.findLast(({ at }) => at < (told?.index ?? 0))?.named.kind
  if (told?.[2] && lastKind !== 'sight')
    return
  for (const place of places.filter(({ named }) => (named.kind === 'sight') === (lastKind === 'sight')))
    place.days = readDays(told?.[1] ?? told?.[2] ?? '') ?? place.days
}

/** As many lengths in a row as there are cities. */
function daysInRow(text: string, cities: readonly Place[]): number[] | undefined {
  return [...text.slice(cities.at(-1)!.at).matchAll(row)].flatMap(([told]) => {
    const days = told.match(new RegExp(`${numeral}天?`, 'g'))!
    return days.length === cities.length && (/[+＋]/.test(told) || days.every(one => one.endsWith('天'))) ? [days.map(one => readNumber(one.replace('天', '')))] : []
  })[0]
}

/** 先去沈阳啃鸡架，两天，再坐车到大连吹海风，也两天: each city has its part of the text, with a length in it. */
function daysInParts(text: string, cities: readonly Place[]): number[] | undefined {
  const days = cities.flatMap(({ at, days }, i) => {
    const part = text.slice(at, cities[i + 1]?.at)
    // The last night alone has a day behind it.
    const nights = i < cities.length - 1 && isByNight.test(part) ? 1 : 0
    return days ?? (ofAll.test(part) ? undefined : (readDays(part) ?? 0) - nights || undefined) ?? []
  })
  return days.length === cities.length ? days : undefined
}
