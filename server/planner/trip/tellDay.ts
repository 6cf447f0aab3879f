import type { Point } from '@contract/records/point'
import type { ProposalItem, ProposedPlace } from '@contract/records/proposal'
import type { Sight } from '../../services/gazetteer/tables'
import type { Stop } from '../days/stops'
import type { Entry, Frame } from '../days/timetable'
import type { Kitchen } from './meals'
import type { Way } from './ways'
import { pictures } from '../../pictures/urls'
import { cityOf } from '../../services/gazetteer/cities'
import { stationLabels } from '../../services/labels'
import { at, hourText } from '../days/clock'
import { partsOf } from '../days/habits'
import { timetable } from '../days/timetable'
import { freeTime } from './texts'
import { findWay } from './ways'

type Visit = Extract<Entry, { kind: 'visit' }>
const isVisit = (entry: Entry): entry is Visit => entry.kind === 'visit'

/** A meal on the way may last until then. */
const LATE = 20

/** The day as its traveller reads it, with the ways as the route service knows them. */
export async function tellDay(stops: readonly Stop[], frame: Frame, kitchen: Kitchen): Promise<{ stops: readonly Stop[], items: ProposalItem[], ways: Way[] }> {
  const places: Point[] = [frame.from, ...stops.map(stop => stop.sight), frame.to]
  const ways = await Promise.all(places.slice(1).map((to, i) => findWay(places[i]!, to)))
  const wayTo = (to: Point) => ways[places.indexOf(to, 1) - 1]
  const entries: Entry[] = []
  timetable(stops, frame, (_, to) => wayTo(to)?.minutes ?? 0, entries)
  // The way takes longer than it seemed, and nobody would let him in any more.
  const missed = entries.filter(isVisit).find(({ stop, ends }) => !stop.isAsked && stops.length > 1 && ends > stop.closes + LATE)
  if (missed)
    return tellDay(stops.filter(stop => stop !== missed.stop), frame, kitchen)

  const near = (i: number) => [entries.slice(0, i).findLast(isVisit), entries.slice(i).find(isVisit)].flatMap(visit => visit ? [visit.stop.sight] : [])
  const items = entries.flatMap((entry, i): ProposalItem[] => {
    if (entry.kind === 'visit')
      return [placeOf(entry, wayTo(entry.stop.sight), entry.stop !== stops[0] ? '上一站' : stationLabels.includes((frame.from as Sight).label) ? (frame.from as Sight).name : '住处', entries[i + 1])]
    const food = kitchen.serve(entry.meal === 'lunch' ? '午餐' : '晚餐', near(i))
    const isFree = entry.meal === 'dinner' && entry.begins < at(16, 30)
    return [...isFree ? [freeTime] : [], ...food ? [food] : []]
  })
  const breakfast = stops.length && !frame.isArrival ? kitchen.serve('早餐', near(0)) : undefined
  return { stops, items: [...breakfast ? [breakfast] : [], ...items], ways }
}

/** Nobody plans to the minute. */
const fives = (minutes: number) => Math.round(minutes / 5) * 5

function placeOf({ stop: { sight }, begins, ends }: Visit, way: Way | undefined, from: string, next: Entry | undefined): ProposedPlace {
  const [closed] = sight.open.match(/周.闭馆/) ?? []
  const facts = [`${hourText(fives(begins))}-${hourText(fives(ends))}`, sight.price ? `门票${sight.price}元` : '', closed ?? '']
  const meal = next?.kind === 'meal' && next.isThere ? `${hourText(fives(next.begins))}左右在这里或附近吃${next.meal === 'lunch' ? '午' : '晚'}饭` : ''
  return {
    ...proposedPlace(sight),
    note: [facts.filter(Boolean).join(' · '), meal, sight.note, way && way.minutes >= 1 ? `从${from}${way.text}` : ''].filter(Boolean).join('\n'),
    todo: (partsOf.get(sight) ?? []).map(part => ({ name: `${part.name}${part.price ? `（门票${part.price}元）` : ''}` })),
  }
}

export function proposedPlace(sight: Sight): ProposedPlace {
  const { name, city_code, district, latitude, longitude, label, note } = sight
  const city = cityOf(city_code)
  return { type: 'location', province: city.province, city: city.name, district, name, latitude, longitude, image: pictures.place(sight.id), note, group: label, todo: [] }
}
