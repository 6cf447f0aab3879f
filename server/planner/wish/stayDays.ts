import type { Named } from '../names'
import type { Place } from './aims'
import type { Heard } from './things'
import { distance } from '@contract/records/point'
import { findNames } from '../names'
import { numeral, readNumber } from '../numbers'
import { any } from '../words'
import { citiesOf } from './aims'
import { lengthsIn } from './lengths'
import { hear, meaningOf } from './things'

export const breaths = /[，,。；;！!？?\n]/
/** What is said in one breath with what stands there. */
export const breathAround = (text: string, start: number, end = start) => text.slice(0, start).split(breaths).at(-1)! + text.slice(end).split(breaths)[0]!
/** 都江堰青城山各一天, 一天一个 */
const each = new RegExp(`${any('各 一人 一边 一处 一城 一地 每边 每站 每处 每城 每地 每个?地方 [一每][个座]?城市')}\\S{0,2}?(${numeral}\\s*[整白]?[天日])|([一每]天)[就只]?一个`)
const daysIn = (text: string) => lengthsIn(text)[0]?.days

/** 迪士尼一天，市区两天: the rest of the city has days of its own. */
const inTown = /市[区里内][^，。\n]{0,4}$/

/** How long the trip is to be, of all the lengths that the text names. */
export function readLength(text: string): number | undefined {
  const things = hear(text, findNames(text, ['city', 'region', 'town', 'sight']))
  const lengths = things.filter(({ kind, is }) => kind === 'length' && is.x! < 0.5)
  const parts = lengths.filter(({ start }) => inTown.test(text.slice(0, start)) || things.findLast(thing => thing.mention && thing.start < start)?.kind === 'sight')
  if (parts.length === 2 && lengths.length === 2 && parts.some(({ start }) => inTown.test(text.slice(0, start))))
    return parts[0]!.days! + parts[1]!.days!
  const sure = ({ is }: Heard) => Math.round(is['=']! * 5)
  const [whole] = lengths.toSorted((a, b) => sure(b) - sure(a))
  // 厦门4天，住一晚岛上: no stay is longer than the trip.
  return whole && Math.max(whole.days!, ...lengths.filter(length => '<>'.includes(meaningOf(length))).map(({ days = 0 }) => days))
}

/** 15-17号长沙, 长沙15号到17号 */
const span = new RegExp(`(${numeral})[日号]?\\s*[-~～—到至]+\\s*(?:${numeral}月)?(${numeral})[日号]`)
const MONTH = 30

/** 15-17号长沙，17-19号桂林: where each city has its dates, the day of the move is the next one's. */
function daysByDate(text: string, towns: readonly Place[]): number[] | undefined {
  const spans = towns.flatMap(({ at }) => {
    const [, from, to] = breathAround(text, at).match(span) ?? []
    return from && to ? [{ from: readNumber(from), to: readNumber(to) }] : []
  })
  const later = (day: number, from: number) => (day - from + MONTH) % MONTH
  return spans.length === towns.length ? spans.map(({ from, to }, i) => later(spans[i + 1]?.from ?? to + 1, from)) : undefined
}

/** 千岛湖 is in 杭州, and a journey from there. */
const FAR = 50_000
const AFAR = 250_000

const isWithin = (named: Named, other: Named) => named.kind === 'sight' && (other.kind === 'city' ? other.city.code === named.sight.city_code && distance(other.city, named.sight) < FAR : other.kind === 'town' && other.sights.includes(named.sight))

/** 顺便去〔平潭〕看海 */
const beside = /(?:顺[便路道带]|拐)(?:[再还也去到玩]|一?[趟下]|看看?)*$/

/** Gives each place its days, as far as the text tells them apart. */
export function shareDays(text: string, things: readonly Heard[], places: readonly Place[]): void {
  const lengths = things.filter(({ kind }) => kind === 'length')
  // 上海3天，迪士尼一天: a place is a stay of its own, unless it belongs to one.
  const isOwn = ({ named }: Place) => !places.some(other => isWithin(named, other.named))
  for (const [i, length] of lengths.entries()) {
    const meaning = meaningOf(length)
    const place = meaning === '<' ? places.findLast(({ at }) => at < length.start) : meaning === '>' ? places.find(({ at }) => at >= length.end) : undefined
    // 厦门两晚泉州一晚: only the last night has a day behind it.
    const isNightly = /^[^天日]+[晚夜]$/.test(text.slice(length.start, length.end))
    const isNight = isNightly && lengths.slice(i + 1).some(other => meaningOf(other) === '<')
    if (!place || !isOwn(place) || (place.named.kind === 'sight' && inTown.test(text.slice(0, length.start))))
      continue
    // 桂林5天，阳朔住两晚: nights in one place are part of what was told for the whole.
    const whole = isNightly && places.find(({ named, days = 0 }) => named !== place.named && days >= length.days! && citiesOf(place.named).every(city => citiesOf(named).includes(city)))
    place.days = length.days! - Number(isNight || !!whole)
    if (whole && whole.named.kind !== 'region')
      whole.days! -= place.days
  }
  // 银川敦煌八天，银川三天敦煌五天: what is said last of a place holds.
  for (const place of places)
    place.days = places.findLast(({ word, days }) => days && word === place.word)?.days
  const towns = places.filter(({ named, days }) => named.kind !== 'sight' || days)
  // 成都周边，都江堰青城山各一天: that goes for the kind of place that was named last.
  const told = text.match(each)
  const last = places.findLast(({ at }) => at < (told?.index ?? 0))?.named.kind
  if (told && (!told[2] || last === 'sight')) {
    for (const place of places.filter(({ named }) => (named.kind === 'sight') === (last === 'sight')))
      place.days = daysIn(told[1] ?? told[2]!)
  }
  if (towns.length > 1 && towns.some(({ days }) => !days))
    daysByDate(text, towns)?.forEach((days, i) => towns[i]!.days = days)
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
}
