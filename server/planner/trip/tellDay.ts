import type { Point } from '@contract/records/point'
import type { ProposalItem, ProposedPlace } from '@contract/records/proposal'
import type { Sight } from '../../services/gazetteer/tables'
import type { Spot } from '../../services/places'
import type { Frame } from '../days/frame'
import type { Stop } from '../days/stops'
import type { Entry } from '../days/timetable'
import type { Wish } from '../wish'
import type { Kitchen } from './meals'
import type { Means, Way } from './ways'
import { distance } from '@contract/records/point'
import { pictures } from '../../pictures/urls'
import { spotOf } from '../../services/gazetteer/search'
import { stationLabels } from '../../services/labels'
import { at, hourText, readHours } from '../days/clock'
import { partsOf } from '../days/habits'
import { timetable } from '../days/timetable'
import { comesToEat } from '../wish/interests'
import { isLively, ON_FOOT } from './meals'
import { freeTime, goOn, IN_TOWN, pause, plainName, say, wayBack } from './texts'
import { findWay, meansOf } from './ways'

type Visit = Extract<Entry, { kind: 'visit' }>
type Meal = Extract<Entry, { kind: 'meal' }>
type Rest = Extract<Entry, { kind: 'rest' }>
const isVisit = (entry: Entry): entry is Visit => entry.kind === 'visit'
const isMove = (entry: Entry): entry is Visit | Rest => entry.kind !== 'meal'

/** A meal on the way may last until then. */
const LATE = 20
/** The latest that people are at the station. */
const IN_TIME = 25
/** People eat at these hours, be they free before or not. */
const usual = { lunch: at(11, 30), dinner: at(17, 30) }
/** By then they want to sit. */
const hungry = { lunch: at(13, 50), dinner: at(20, 10) }
/** Before one sets out in the morning. */
const BREAKFAST = 40

/** So many minutes are still a part of the day. */
const ONWARD = 60
/** Two ways that differ by less are one to whoever reads of them. */
const SAME = 20
/** Whoever is so far from his bed wants to know it. */
const LONG_BACK = 45
/** So long a wait is a rest, and a meal takes this. */
const PAUSE = 90
const MEAL = 60
/** Nobody goes so far for a meal. */
const FAR = 45
/** Breakfast comes before the way. */
const AROUND = 20
/** Who is back by then has an afternoon. */
const AFTERNOON = at(15, 30)

/** Nobody plans to the minute. */
const fives = (minutes: number) => Math.round(minutes / 5) * 5

/** When one sits at a table on the way: before it, or else after it. */
const onWay = (time: number, from: Point | undefined, to: Point | undefined, way: number) => (table?: Point) => fives(time + (table && from && to && distance(table, to) < distance(table, from) ? way : 0))

/** What is open of it, for those who come. */
const partsOn = (sight: Sight, { weekday }: Frame, { needs }: Wish) => (partsOf.get(sight) ?? []).filter(part => (weekday === undefined || !readHours(part.open)?.closedOn.includes(weekday)) && !needs.some(({ rulesOut }) => rulesOut(part)))

/** The ways of the day; whoever lies down at noon may come back from any place, others before the evening. */
async function findWays(stops: readonly Stop[], { from, to, nap }: Frame, means?: Means): Promise<(from: Point, to: Point) => Way | undefined> {
  const places = [from, ...stops.map(({ sight }) => sight), to]
  const steps = [...places.slice(1).map((to, i) => [places[i]!, to] as const), ...stops.flatMap(({ sight, best }, i) => nap || (i && (best === 'evening' || best === 'dusk')) ? [[stops[i - 1]?.sight ?? from, to], [to, sight]] as const : [])]
  const ways = await Promise.all(steps.map(([from, to]) => findWay(from, to, means)))
  return (from, to) => ways[steps.findIndex(step => step[0] === from && step[1] === to)]
}

interface Table { card?: ProposalItem, told: string }

export interface ToldDay {
  stops: readonly Stop[]
  items: ProposalItem[]
  ways: Way[]
  /** The places with what is seen in them. */
  seen: Sight[]
  /** When the last of them is seen, and what is eaten after it. */
  ends: number
}

/** The day as its traveller reads it, with the ways as the route service knows them; who comes from another town sets out `from` there, and has read how long that takes. */
export async function tellDay(stops: readonly Stop[], frame: Frame, kitchen: Kitchen, wish: Wish, from?: { name: string, minutes: number }): Promise<ToldDay> {
  const wayFrom = await findWays(stops, frame, meansOf(wish))
  const entries: Entry[] = []
  timetable(stops, frame, undefined, (from, to) => wayFrom(from, to)?.minutes ?? 0, entries)
  const moves = entries.filter(isMove)
  const places = [frame.from, ...moves.map(move => move.kind === 'visit' ? move.stop.sight : frame.to), frame.to]
  const ways = places.slice(1).map((to, i) => wayFrom(places[i]!, to)!)
  const wayTo = (move: Visit | Rest) => ways[moves.indexOf(move)]!
  // The way takes longer than it seemed, and nobody would let him in any more.
  const missed = entries.filter(isVisit).find(({ stop, ends }) => !stop.isAsked && stops.length > 1 && ends > stop.closes + LATE)
  // Nor does a train wait.
  const last = entries.findLast(isVisit)
  const { departs } = wish.hours
  const tooLate = missed ?? (frame.isLeaving && departs && last && last.ends + ways.at(-1)!.minutes > departs.at - IN_TIME ? last : undefined)
  if (tooLate)
    return tellDay(stops.filter(stop => stop !== tooLate.stop), frame, kitchen, wish, from)

  const [first] = entries.filter(isVisit)
  const breakfast = first && !frame.isArrival && first.begins < at(12) ? kitchen.serve('早餐', onWay(first.begins - wayTo(first).minutes - BREAKFAST, frame.from, first.stop.sight, wayTo(first).minutes), [frame.from, ...wayTo(first).minutes < AROUND ? [first.stop.sight] : []], '住处附近') : undefined
  const home = ways.at(-1)!.minutes
  const tables = entries.map((entry, i) => entry.kind === 'meal' ? tableFor(entry, entries.slice(0, i).findLast(isMove), entries.slice(i + 1)) : undefined)

  function tableFor({ meal, begins, isThere }: Meal, last: Visit | Rest | undefined, rest: readonly Entry[]): Table {
    // Who has rested dines near his bed.
    const isRested = last?.kind === 'rest'
    const before = last?.kind === 'visit' ? last.stop.sight : undefined
    const next = rest.find(isMove)
    const way = next ? wayTo(next).minutes : home
    const isFar = way >= FAR
    // After a long way to the bed, one dines there; before any other long way, one eats where one is.
    const isAtBed = meal === 'dinner' && !next && !isThere && !frame.isLeaving
    const latest = next ? next.begins - way - BREAKFAST : Infinity
    const time = fives(isThere ? begins : Math.max(begins + (isAtBed && isFar ? home : 0), Math.min(usual[meal] + frame.late, latest)))
    // Nobody goes hungry through half the town.
    const isHungry = way > AROUND && time + way > hungry[meal] + frame.late
    const after = isThere || ((isFar || isHungry) && !isAtBed) ? undefined : next?.kind === 'visit' ? next.stop.sight : frame.to
    const from = isAtBed && isFar ? undefined : isRested ? frame.to : before
    const near = [from, after].flatMap(place => place ?? [])
    const timeAt = onWay(time, isAtBed && isFar ? undefined : from ?? frame.from, after, way)
    const around = isThere ? undefined : isRested || (next?.kind !== 'visit' && !frame.isLeaving && (isAtBed || !isFar)) ? '住处附近' : before && distance(before, frame.to) < IN_TOWN ? `${plainName(before)}附近` : undefined
    const name = meal === 'lunch' ? '午' : '晚'
    const where = !near.length ? '在路上' : isAtBed || isRested ? '在住处附近' : before ? '就近' : '先'
    // Two meals with nothing between them: the first one is eaten on the way through the place.
    const isInPassing = isThere && rest[0]?.kind === 'meal' && !comesToEat(wish)
    return { card: near.length && !isInPassing ? kitchen.serve(`${name}餐`, timeAt, near, around, isThere ? ON_FOOT : undefined) : undefined, told: `${hourText(time)}左右${where}吃${name}饭` }
  }

  const dinner = entries.at(-1)
  const isOver = dinner?.kind === 'meal' && !dinner.isThere
  const wayOn = ways.at(-1)!
  /** What is left of the day after all that is seen, with a dinner that has no card. */
  const rest = frame.isLeaving || !last
    ? ''
    : frame.from !== frame.to && home > ONWARD
      ? goOn(frame.to as Sight, wayOn)
      : isOver && dinner.begins + home <= AFTERNOON
        ? (home < LONG_BACK ? '' : wayBack(wayOn)) + freeTime
        : home < LONG_BACK ? '' : wayBack(wayOn)
  const supper = rest && isOver && !tables.at(-1)?.card ? '晚饭在住处附近吃。' : ''
  /** Other meals without a card are told with the place before them, or else with the first one. */
  const mealsAt = (i: number) => tables.flatMap((table, j) => {
    const before = entries.slice(0, j).findLastIndex(isVisit)
    return table && !table.card && !(supper && j === entries.length - 1) && (before < 0 ? entries.findIndex(isVisit) : before) === i ? [table.told] : []
  })
  /** All but the dinner at the end. */
  const ended = entries.findLastIndex(entry => entry.kind !== 'meal' || entry.isThere || entry.meal === 'lunch')
  const gate = stationLabels.includes((frame.from as Sight).label) ? (frame.from as Sight).name : '住处'
  const items = entries.flatMap((entry, i): ProposalItem[] => {
    const told = entry.kind === 'meal' ? [tables[i]?.card ?? []].flat() : entry.kind === 'rest' ? [pause(wayTo(entry), entry.ends, frame.nap && entry.ends < at(16) ? '午休' : '歇一歇')] : [tellVisit(entry, i)]
    return [...pauseBefore(entry, i), ...told, ...i === ended && rest ? [say(rest + supper)] : [], ...biteAfter(entry, entries[i + 1])]
  })

  /** Long waits for the lamps are told, so that nobody thinks that something is missing. */
  function pauseBefore(entry: Entry, i: number): ProposalItem[] {
    const free = Math.max(0, ...entries.slice(0, i).map(before => before.kind === 'meal' ? before.begins + MEAL : before.ends))
    if (!isVisit(entry) || !i || entry.begins - wayTo(entry).minutes - free <= PAUSE)
      return []
    const { stop: { sight }, begins } = entry
    // Nobody sits in the hills until it is time for a far old town.
    return [say(wayTo(entry).minutes > AROUND && isLively(sight)
      ? `不用赶：先去${plainName(sight)}，在那边找家茶馆歇一歇，${hourText(fives(begins))}再开始逛。`
      : `这段时间空着：慢慢逛，或者找家茶馆歇一歇，${hourText(fives(begins - wayTo(entry).minutes))}再出发。`)]
  }

  /** Who comes to eat has a bite between the meals, and another one late in the evening. */
  function biteAfter(entry: Entry, next: Entry | undefined): ProposalItem[] {
    if (!comesToEat(wish) || frame.isLeaving)
      return []
    if (isVisit(entry) && !(next?.kind === 'meal' && next.meal === 'lunch') && entry.ends > at(14) && entry.ends < at(17))
      return [kitchen.serve('点心', () => fives(entry.ends), [entry.stop.sight], `${plainName(entry.stop.sight)}附近`) ?? []].flat()
    return next ? [] : [kitchen.serve('夜宵', () => fives(Math.max(at(21), isVisit(entry) ? entry.ends : 0)), [frame.to], '住处附近') ?? []].flat()
  }

  function tellVisit(visit: Visit, i: number): ProposedPlace {
    const { sight } = visit.stop
    const isFirst = visit === first
    const way = wayTo(visit)
    // The way to the next town is told before.
    const isTold = way.minutes < 1 || (isFirst && from && (distance(sight, frame.to) < IN_TOWN || Math.abs(way.minutes - from.minutes) < SAME))
    const start = isFirst ? from?.name ?? gate : moves[moves.indexOf(visit) - 1]?.kind === 'rest' ? '住处' : '上一站'
    return placeOf(visit, partsOn(sight, frame, wish), isTold ? '' : `从${start}${way.text}`, mealsAt(i), wish)
  }
  return { stops, items: [...breakfast ? [breakfast] : [], ...items], ways, seen: stops.flatMap(({ sight }) => [sight, ...partsOn(sight, frame, wish)]), ends: Math.max(last?.ends ?? frame.start, ...entries.map(entry => entry.kind === 'meal' && !entry.isThere ? Math.max(entry.begins, usual[entry.meal]) + MEAL : 0)) }
}

export const proposedPlace = (sight: Sight) => proposedSpot(spotOf(sight), sight.note, pictures.place(sight.id))

export function proposedSpot({ title, province, city, district, location, label }: Spot, note: string, image: string): ProposedPlace {
  return { type: 'location', province, city, district, name: title, latitude: location.lat, longitude: location.lng, image, note, group: label || '景点', todo: [] }
}

function placeOf({ stop: { sight }, begins, ends }: Visit, parts: readonly Sight[], way: string, meals: readonly string[], { season }: Wish): ProposedPlace {
  // Who told his days doesn't come when it's closed.
  const [closed] = season.weekday === undefined ? sight.open.match(/周.闭馆/) ?? [] : []
  const facts = [`${hourText(fives(begins))}-${hourText(fives(ends))}`, sight.price ? `门票${sight.price}元` : '', closed ?? '']
  return {
    ...proposedPlace(sight),
    // Lists show the first lines alone: what one needs on the way comes before what one reads at leisure.
    note: [facts.filter(Boolean).join(' · '), way, ...meals, sight.note].filter(Boolean).join('\n'),
    todo: parts.map(part => ({ name: `${part.name}${part.price ? `（门票${part.price}元）` : ''}` })),
  }
}
