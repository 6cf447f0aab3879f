import type { Sight } from '../../services/gazetteer/tables'
import type { Named } from '../names'
import type { Aim, Aims } from './aims'
import type { Car, Cycling } from './car'
import type { Company } from './company'
import type { Diet } from './diet'
import type { Gates } from './gates'
import type { Hours } from './hours'
import type { Interest } from './interests'
import type { Limits } from './limits'
import type { Longing } from './longings'
import type { Need } from './needs'
import type { Pace } from './pace'
import type { Purse } from './purse'
import type { Season } from './season'
import { todayAt } from '../dates'
import { readDates } from '../dates/ofTrip'
import { isInSeason } from '../days/habits'
import { seenBefore } from './again'
import { citiesOf, readAims } from './aims'
import { flies, readCar, readCycling } from './car'
import { readCompany } from './company'
import { corrected } from './corrections'
import { readDays, withoutDuties } from './days'
import { readDiets } from './diet'
import { readGates } from './gates'
import { withoutAddresses } from './gateway'
import { readHours } from './hours'
import { keepingKinds, readInterests } from './interests'
import { readLimits } from './limits'
import { bestFor, readLongings } from './longings'
import { readNap } from './nap'
import { readNeeds } from './needs'
import { readPace } from './pace'
import { isByNight, isEntry } from './partsOfDay'
import { plainly } from './plainly'
import { readPurse } from './purse'
import { readSeason } from './season'
import { readToldDays } from './toldDays'
import { readOwnLongings, readTopics } from './topics'

/** What somebody who wants to travel has told. */
export interface Wish extends Omit<Aims, 'rest' | 'others' | 'things'> {
  text: string
  /** How long the trip is, stays and nights in one place included. */
  days?: number
  hours: Hours
  gates: Gates
  company: Company
  car?: Car
  cycling?: Cycling
  flies: boolean
  purse: Purse
  season: Season
  likes: Interest[]
  dislikes: Interest[]
  needs: Need[]
  diets: Diet[]
  /** Places that answer what he speaks of, the more the better. */
  topics: Map<Sight, number>
  longings: Longing[]
  /** What he doesn't want to find. */
  refused: Longing[]
  limits: Limits
  pace: Pace
  /** He comes back, and has seen these, though he doesn't tell so. */
  seenBefore: Sight[]
  /** He wants to see the sun rise. */
  seesDawn: boolean
  /** And for that, or for a sea of clouds, he sleeps on top of a mountain. */
  sleepsHigh: boolean
  /** He climbs it in the dark instead. */
  climbsAtNight: boolean
}

/** People wish in a few sentences. The time that reading takes grows with the square of their length. */
const LONGEST = 2000

const isWithin = (one: Named, whole: Named) => citiesOf(one).every(city => citiesOf(whole).includes(city))

/** How many days the trip has: those of its stays, or as many as the text tells, and no fewer than it names. */
function lengthOf(aims: readonly Aim[], told: number | undefined, { arrives, after, leaves, before }: Hours, named: number): number | undefined {
  // 河南5天，洛阳2天开封1天: those are days of the five.
  const isWhole = (aim: Aim) => aim.named.kind === 'region' && aims.some(other => other !== aim && other.days && isWithin(other.named, aim.named))
  const stays = aims.filter(aim => aim.days && !isWhole(aim))
  const whole = aims.find(isWhole)?.days
  // 长沙2天桂林3天，想去阳朔, which is in 桂林
  const isInStay = (one: Named) => one.kind === 'town' && stays.some(({ named }) => named.kind === 'city' && named.city === one.city)
  const areAllStays = stays.length > 1 && (stays[0]!.named.kind === 'sight' || aims.every(({ named, days }) => days || ['sight', 'stranger', 'region'].includes(named.kind) || isInStay(named)))
  // 上午10点落地，晚上9点的飞机: who comes and leaves by the clock has that day alone.
  const isOneDay = (arrives ?? after ?? Infinity) < (leaves ?? before ?? 0)
  const days = areAllStays ? Math.max(stays.reduce((sum, { days = 0 }) => sum + days, 0), whole ?? told ?? 0) : whole ?? told ?? (isOneDay ? 1 : undefined)
  return named > 1 ? Math.max(days ?? 0, named) : days
}

const onTop = /住[^，。]{0,3}山[上顶]|山[上顶][^，。]{0,2}(?:住|过夜|一晚|一夜)/
/** 夜爬泰山: up in the dark, and down after the sunrise. */
const atNight = /(?<![不别][想要]?)(?:夜[里晚间]?[爬登](?!楼)|通宵[爬登])/

/** So few days in a province are for what he wants to see there. */
const SHORT = 4

/** 浙江看海3天: to the best place for it in the province, rather than round it. */
function inRegion(aims: readonly Aim[], longings: readonly Longing[], month: number, days = SHORT): Longing[] {
  const [aim] = aims
  const [longing] = longings
  if (aims.length !== 1 || longings.length !== 1 || aim!.named.kind !== 'region' || days > SHORT)
    return []
  const codes = new Set(aim!.named.cities.map(({ code }) => code))
  const [best] = bestFor(longing!, [...longing!.places.keys()].filter(sight => codes.has(sight.city_code) && isInSeason(sight, month, true))).sort((a, b) => b.hot - a.hot)
  return best && longing!.places.size > 1 ? [{ ...longing!, places: new Map([[best, 1]]) }] : []
}

export function readWish(given: string, now: Date): Wish {
  const text = withoutDuties(corrected(plainly(given.slice(0, LONGEST))))
  const today = todayAt(now)
  const dates = readDates(text, today)
  const { rest, others, things, ...found } = readAims(text)
  const needs = readNeeds(text, rest)
  const hours = { ...readHours(text, things), nap: readNap(text) }
  // 四姑娘山 is nobody who comes along.
  const company = readCompany(rest)
  const interests = readInterests(keepingKinds(text, rest, [...found.aims.map(({ word = '' }) => word), ...others]))
  const { told, count } = readToldDays(text, things, part => found.aims.some(({ word }) => word && part.includes(word)), today)
  const season = readSeason(text, today, dates)
  const days = lengthOf(found.aims, readDays(text, dates), hours, count)
  const { longings: usual, refused } = readLongings(rest, others)
  const around = found.aims.flatMap(({ named }) => citiesOf(named))
  const own = readOwnLongings(rest, around, usual)
  // 伊犁看薰衣草: where one place alone has any, he goes there, as long as it isn't far from where he said.
  const soleOf = ({ places }: Longing) => places.size === 1 ? [...places.keys()].filter(({ city_code }) => around.some(({ code }) => code === city_code)) : []
  const longings = [...usual, ...own.filter(longing => !soleOf(longing).length)]
  const dayOf = (word?: string) => word ? told.find(({ text }) => text.includes(word))?.day : undefined
  const limits = readLimits(text)
  const entryOf = ({ word = '' }: Aim) => things.find(time => word && time.kind === 'time' && isEntry(text, time, { start: text.indexOf(word), end: text.indexOf(word) + word.length }))?.minutes
  const dated = withoutAddresses(found.aims, text, days).map(aim => ({ ...aim, on: [aim.word, ...aim.also ?? []].map(dayOf).find(day => day !== undefined), isByNight: isByNight(text, aim.word ?? ''), entry: entryOf(aim) }))
  // 第二天去喜洲古镇，丽江飞走: nobody is in two cities at once, and the first of them is meant.
  const firstOn = new Map(dated.toReversed().map(({ on, named }) => [on, citiesOf(named)[0]]))
  const named = dated.map(aim => ({ ...aim, on: firstOn.get(aim.on) === citiesOf(aim.named)[0] ? aim.on : undefined }))
  const there = inRegion(found.aims, [...usual, ...own], season.month, days)
  const sole = [...own, ...there].flatMap(longing => soleOf(longing).map((sight): Aim => ({ named: { kind: 'sight', sight }, on: dayOf(longing.word) })))
  const aims = [...there.length ? [] : named, ...sole]
  const isNamed = (sight: Sight) => aims.some(({ named }) => named.kind === 'sight' && named.sight === sight)
  const { topics, unwanted: unsuited } = readTopics(rest)
  // 园林一个都别给我 means every place that would answer it.
  const unwanted = [...unsuited, ...refused.flatMap(({ places }) => [...places.keys()])].filter(sight => !isNamed(sight) && !longings.some(({ places }) => places.has(sight)))
  const looksUp = longings.some(({ word }) => /日出|云海/.test(word))
  const climbsAtNight = atNight.test(text) && !/白天[^，。]{0,4}[爬登]/.test(text)
  const cycling = readCycling(text)
  const wish: Wish = {
    text,
    seesDawn: (looksUp && text.includes('日出')) || climbsAtNight,
    sleepsHigh: !climbsAtNight && (looksUp || onTop.test(text)),
    climbsAtNight,
    ...found,
    without: [...found.without, ...unwanted],
    aims,
    days,
    hours,
    gates: readGates(text, found.from, around),
    company,
    car: readCar(text, found.from),
    cycling,
    flies: flies.test(text),
    needs,
    diets: readDiets(text),
    longings: longings.filter(({ word }) => !(cycling === 'tour' && word.startsWith('骑'))).map(longing => ({ ...longing, on: dayOf(longing.word) })),
    refused,
    limits,
    topics,
    purse: readPurse(text, company.people, days),
    season,
    ...interests,
    pace: readPace(text, company, needs, hours, days),
    seenBefore: [],
  }
  const seen = seenBefore(wish)
  return { ...wish, seenBefore: seen, without: [...wish.without, ...seen] }
}
