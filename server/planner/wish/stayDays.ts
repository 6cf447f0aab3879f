import type { Mention, Named } from '../names'
import type { Aim } from './aims'
import { distance } from '@contract/records/point'
import { numeral, readNumber } from '../numbers'
import { any } from '../words'
import { readDays } from './days'

/** A length right behind the name: 厦门玩三天. */
export const ownDays = new RegExp(`^市?[^，。,；;\\n]{0,3}?(${numeral}\\s*[天日晚](?!三餐))`)
const stays = new RegExp(`^\\s*[玩待住逛]?\\s*${numeral}\\s*(?:天|晚(?!上))`)
export const breaths = /[，,。；;！!？?\n]/
/** 剩下两天扔给〔重庆〕 */
const givenDays = new RegExp(`(?<![周期拜第月\\d]|${numeral})(${numeral}\\s*(?:天(?!的?[年长]?假)|晚(?!上)))[^，。,；;\\n\\d天]{0,4}$`)
/** 都江堰青城山各一天, 一天一个 */
const each = new RegExp(`${any('各 一人 一边 一处 一城 一地 每边 每站 每处 每城 每地 每?个?地方 [一每]?[个座]?城市')}\\S{0,2}?(${numeral}\\s*[整白]?[天日])|([一每]天)[就只]?一个`)
/** 抽一天去〔天津〕 */
const takesSome = new RegExp(`${any('抽 抽出 其中 匀出? 拿出? 空出 分出?')}[^，。]{0,3}天[^，。]{0,4}$|(?:包?含|包括)$`)
/** Such a length is that of the whole trip. */
const ofAll = /[一总拢]共|加起来|合计|全程|前后|其中|剩|多[待玩留住呆]/

/** 长沙桂林五天, 坝上草原和承德5天: what follows tells how long both take together. 云南大理 is one place. */
function isListed(text: string, mentions: readonly Mention[], i: number): boolean {
  const [before, one] = [mentions[i - 1], mentions[i]!]
  const kind = before?.named[0]?.kind
  return (kind === 'city' && /^市?[、和跟与]?$/.test(text.slice(before!.end, one.start))) || (kind === 'region' && (before!.word.endsWith('山') ? /^[、和跟与]?$/ : /^[、和跟与]$/).test(text.slice(before!.end, one.start)))
}

/** How long he stays there, as it is told beside the name: 成都玩三天，剩下两天给重庆. */
function daysBeside(text: string, mentions: readonly Mention[], i: number): number | undefined {
  const after = (mention: Mention, next?: Mention) => text.slice(mention.end, next?.start).match(ownDays)
  const before = mentions[i - 1]
  const told = isListed(text, mentions, i) ? null : after(mentions[i]!, mentions[i + 1])
  const from = before ? before.end + (after(before, mentions[i])?.[0].length ?? 0) : 0
  const said = told?.[1] ?? text.slice(from, mentions[i]!.start).match(givenDays)?.[1] ?? ''
  const days = readDays(said)
  // 厦门两晚泉州一晚: only the last night has a day behind it.
  const goesOn = said.endsWith('晚') && mentions.slice(i + 1).some(mention => after(mention))
  return days && goesOn ? days - 1 : days
}

/** 15-17号长沙, 长沙15号到17号 */
const span = new RegExp(`(${numeral})[日号]?\\s*[-~～—到至]+\\s*(?:${numeral}月)?(${numeral})[日号]`)
const MONTH = 30

type Place = Aim & { at: number }

/** 15-17号长沙，17-19号桂林: where each city has its dates, the day of the move is the next one's. */
function daysByDate(text: string, towns: readonly Place[]): number[] | undefined {
  const spans = towns.flatMap(({ at }) => {
    const clause = text.slice(0, at).split(breaths).at(-1)! + text.slice(at).split(breaths)[0]!
    const [, from, to] = clause.match(span) ?? []
    return from && to ? [{ from: readNumber(from), to: readNumber(to) }] : []
  })
  const later = (day: number, from: number) => (day - from + MONTH) % MONTH
  return spans.length === towns.length ? spans.map(({ from, to }, i) => later(spans[i + 1]?.from ?? to + 1, from)) : undefined
}

/** 千岛湖 is in 杭州, and a journey from there. */
const FAR = 50_000
const AFAR = 250_000

const isWithin = (named: Named, other: Named) => named.kind === 'sight' && (other.kind === 'city' ? other.city.code === named.sight.city_code && distance(other.city, named.sight) < FAR : other.kind === 'town' && other.sights.includes(named.sight))

/** 张家界3天凤凰2天: a place is a stay of its own, unless it belongs to one. */
function isStay(text: string, { at, word = '', named }: Place, places: readonly Place[]): boolean {
  return stays.test(text.slice(at + word.length)) && !places.some(other => isWithin(named, other.named))
}

/** 顺便去〔平潭〕看海 */
const beside = /(?:顺[便路道带]|拐)(?:[再还也去到玩]|一?[趟下]|看看?)*$/

/** Gives each place its days, as far as the text tells them apart. */
export function shareDays(text: string, mentions: readonly Mention[], places: readonly Place[]): void {
  // 银川敦煌八天，银川三天敦煌五天: what is said last of a place holds.
  const towns = places.filter(place => place.named.kind !== 'sight' || isStay(text, place, places))
  const said = new Map<string | undefined, number | undefined>(towns.map(({ word }) => [word, undefined]))
  mentions.forEach(({ word }, i) => {
    if (said.has(word))
      said.set(word, daysBeside(text, mentions, i) ?? said.get(word))
  })
  for (const town of towns)
    town.days = said.get(town.word)
  // 成都周边，都江堰青城山各一天: that goes for the kind of place that was named last.
  const told = text.match(each)
  const last = places.findLast(({ at }) => at < (told?.index ?? 0))?.named.kind
  if (told && (!told[2] || last === 'sight')) {
    for (const place of places.filter(({ named }) => (named.kind === 'sight') === (last === 'sight')))
      place.days = readDays(told[1] ?? told[2]!) ?? place.days
  }
  if (towns.length > 1 && towns.some(({ days }) => !days))
    (daysByDate(text, towns) ?? daysInParts(text, mentions, towns))?.forEach((days, i) => towns[i]!.days = days)
  // 福州三天，顺便去平潭: a detour takes one of them.
  for (const place of places.filter(({ at, days, named }) => !days && beside.test(text.slice(0, at)) && !places.some(other => isWithin(named, other.named)))) {
    const host = towns.find(({ at, days = 0 }) => at < place.at && days > 1)
    // 平潭 lies in 福州: the days of the city are those of both.
    if (host?.named.kind === 'city' && place.named.kind === 'sight' && host.named.city.code === place.named.sight.city_code)
      continue
    // The way to what lies farther off takes a day of its own.
    const [from, to] = [host?.named, place.named].map(named => named?.kind === 'city' || named?.kind === 'town' ? named.city : named?.kind === 'sight' ? named.sight : undefined)
    place.days = from && to && distance(from, to) > AFAR && host!.days! > 3 ? 2 : 1
    if (host)
      host.days! -= place.days
  }
  // 北京玩三天，抽一天去天津: that day is taken from the others.
  for (const [i, { at, days = 0 }] of towns.entries()) {
    const host = towns[i - 1]
    if (host?.days && host.days > days && takesSome.test(text.slice(host.at, at)))
      host.days -= days
  }
}

/** 先去沈阳啃鸡架，两天，再坐车到大连吹海风，也两天: each city has its part of the text, with a length in it. */
function daysInParts(text: string, mentions: readonly Mention[], cities: readonly Place[]): number[] | undefined {
  const days = cities.flatMap(({ at, days }, i) => {
    const part = text.slice(at, cities[i + 1]?.at)
    const isOfSeveral = isListed(text, mentions, mentions.findIndex(({ start }) => start === at))
    return days ?? (isOfSeveral || ofAll.test(part) ? undefined : readDays(part)) ?? []
  })
  return days.length === cities.length ? days : undefined
}
