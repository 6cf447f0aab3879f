import type { Point } from '@contract/records/point'
import type { ProposalItem, ProposedPlace } from '@contract/records/proposal'
import type { Sight } from '../../services/gazetteer/tables'
import type { Stop } from '../days/stops'
import type { Entry, Frame } from '../days/timetable'
import type { Wish } from '../wish'
import type { Kitchen } from './meals'
import type { Way } from './ways'
import { distance } from '@contract/records/point'
import { pictures } from '../../pictures/urls'
import { cityOf } from '../../services/gazetteer/cities'
import { stationLabels } from '../../services/labels'
import { at, hourText, readHours } from '../days/clock'
import { partsOf } from '../days/habits'
import { timetable } from '../days/timetable'
import { freeTime, goOn, plainName } from './texts'
import { findWay } from './ways'

type Visit = Extract<Entry, { kind: 'visit' }>
type Meal = Extract<Entry, { kind: 'meal' }>
const isVisit = (entry: Entry): entry is Visit => entry.kind === 'visit'

/** A meal on the way may last until then. */
const LATE = 20
/** The latest that people are at the station. */
const IN_TIME = 25
/** People eat at these hours, be they free before or not. */
const usual = { lunch: at(11, 30), dinner: at(17, 30) }
/** Who is back by then has an afternoon for himself. */
const FREE = at(15, 30)
/** Before one sets out in the morning. */
const BREAKFAST = 40
/** Farther out, what lies around is no town. */
const IN_TOWN = 12_000

/** So many minutes are still a part of the day. */
const ONWARD = 60

/** Nobody plans to the minute. */
const fives = (minutes: number) => Math.round(minutes / 5) * 5

/** What is open of it, for those who come. */
const partsOn = (sight: Sight, { weekday }: Frame, { needs }: Wish) => (partsOf.get(sight) ?? []).filter(part => (weekday === undefined || !readHours(part.open)?.closedOn.includes(weekday)) && !needs.some(({ rulesOut }) => rulesOut(part)))

export interface ToldDay {
  stops: readonly Stop[]
  items: ProposalItem[]
  ways: Way[]
  /** The places with what is seen in them. */
  seen: Sight[]
  /** When the last of them is seen. */
  ends: number
}

/** The day as its traveller reads it, with the ways as the route service knows them. */
export async function tellDay(stops: readonly Stop[], frame: Frame, kitchen: Kitchen, wish: Wish): Promise<ToldDay> {
  const places: Point[] = [frame.from, ...stops.map(stop => stop.sight), frame.to]
  const ways = await Promise.all(places.slice(1).map((to, i) => findWay(places[i]!, to, !!wish.car)))
  const wayTo = (to: Point) => ways[places.indexOf(to, 1) - 1]
  const entries: Entry[] = []
  timetable(stops, frame, (_, to) => wayTo(to)?.minutes ?? 0, entries)
  // The way takes longer than it seemed, and nobody would let him in any more.
  const missed = entries.filter(isVisit).find(({ stop, ends }) => !stop.isAsked && stops.length > 1 && ends > stop.closes + LATE)
  // Nor does a train wait.
  const last = entries.findLast(isVisit)
  const { departs } = wish.hours
  const tooLate = missed ?? (frame.isLeaving && departs && last && last.ends + ways.at(-1)!.minutes > departs.at - IN_TIME ? last : undefined)
  if (tooLate)
    return tellDay(stops.filter(stop => stop !== tooLate.stop), frame, kitchen, wish)

  const [first] = entries.filter(isVisit)
  const breakfast = first && !frame.isArrival ? kitchen.serve('早餐', fives(first.begins - (wayTo(first.stop.sight)?.minutes ?? 0) - BREAKFAST), [frame.from, first.stop.sight], '住处附近') : undefined
  const meals = entries.map((entry, i) => entry.kind === 'meal' ? serve(entry, entries.slice(0, i).findLast(isVisit)?.stop.sight, entries.slice(i + 1)) : undefined)

  function serve({ meal, begins, isThere }: Meal, before: Sight | undefined, rest: readonly Entry[]) {
    const next = rest.find(isVisit)
    // Two meals with nothing between them: the first one is eaten on the way through the place.
    if (isThere && rest[0]?.kind === 'meal')
      return undefined
    const latest = next ? next.begins - (wayTo(next.stop.sight)?.minutes ?? 0) - BREAKFAST : Infinity
    // After a long way to the bed, one eats there.
    const road = next || ways.at(-1)!.minutes < 60 ? 0 : ways.at(-1)!.minutes
    const time = isThere ? begins : Math.max(begins + (meal === 'dinner' ? road : 0), Math.min(usual[meal], latest))
    const after = isThere ? undefined : next?.stop.sight ?? frame.to
    const near = [before, after].flatMap(place => place ?? [])
    const around = !next ? '住处附近' : before && distance(before, frame.to) < IN_TOWN ? `${plainName(before)}附近` : undefined
    return kitchen.serve(meal === 'lunch' ? '午餐' : '晚餐', fives(time), near, isThere ? undefined : around)
  }

  const onward = ways.at(-1)
  /** After the last stop on the way to the next town. */
  const isOnRoad = (i: number) => frame.from !== frame.to && !frame.isLeaving && (onward?.minutes ?? 0) > ONWARD && !entries.slice(i + 1).some(isVisit)
  /** He is back long before dinner, or has had lunch, and there is nothing else to do. */
  const isFree = (entry: Entry, i: number) => {
    const before = entries[i - 1]
    const back = entry.begins + (isOnRoad(i) ? 0 : onward?.minutes ?? 0)
    return entry.kind === 'meal' && entry.meal === 'dinner' && !entries.slice(i).some(isVisit) && ((before?.kind === 'meal' && !before.isThere) || (back < FREE && !frame.isLeaving))
  }
  const items = entries.flatMap((entry, i): ProposalItem[] => {
    if (entry.kind === 'visit') {
      const from = entry.stop !== stops[0] ? '上一站' : stationLabels.includes((frame.from as Sight).label) ? (frame.from as Sight).name : '住处'
      // What has no card of its own is told with the place.
      const eaten = entries.filter((meal, j): meal is Meal => j > i && meal.kind === 'meal' && (!!meal.isThere || meal.meal === 'lunch') && !meals[j] && !entries.slice(i + 1, j).some(isVisit))
      return [placeOf(entry, partsOn(entry.stop.sight, frame, wish), wayTo(entry.stop.sight), from, eaten, wish), ...isOnRoad(i) && !entries.slice(i).some((later, j) => isFree(later, i + j)) ? [goOn(frame.to as Sight, onward!)] : []]
    }
    return [...isFree(entry, i) ? [isOnRoad(i) ? goOn(frame.to as Sight, onward!) : freeTime] : [], ...meals[i] ? [meals[i]] : []]
  })
  return { stops, items: [...breakfast ? [breakfast] : [], ...items], ways, seen: stops.flatMap(({ sight }) => [sight, ...partsOn(sight, frame, wish)]), ends: entries.findLast(isVisit)?.ends ?? frame.start }
}

function placeOf({ stop: { sight }, begins, ends }: Visit, parts: readonly Sight[], way: Way | undefined, from: string, meals: readonly Meal[], { season }: Wish): ProposedPlace {
  // Who told his days doesn't come when it's closed.
  const [closed] = season.weekday === undefined ? sight.open.match(/周.闭馆/) ?? [] : []
  const facts = [`${hourText(fives(begins))}-${hourText(fives(ends))}`, sight.price ? `门票${sight.price}元` : '', closed ?? '']
  const eaten = meals.map(({ meal, begins }) => `${hourText(fives(begins))}左右就近吃${meal === 'lunch' ? '午' : '晚'}饭`)
  return {
    ...proposedPlace(sight),
    note: [facts.filter(Boolean).join(' · '), sight.note, ...eaten, way && way.minutes >= 1 ? `从${from}${way.text}` : ''].filter(Boolean).join('\n'),
    todo: parts.map(part => ({ name: `${part.name}${part.price ? `（门票${part.price}元）` : ''}` })),
  }
}

export function proposedPlace(sight: Sight): ProposedPlace {
  const { name, city_code, district, latitude, longitude, label, note } = sight
  const city = cityOf(city_code)
  return { type: 'location', province: city.province, city: city.name, district, name, latitude, longitude, image: pictures.place(sight.id), note, group: label, todo: [] }
}
