import type { Gate } from '../../services/gazetteer/gates'
import type { Wish } from '../wish'
import type { Area } from './areas'
import type { End } from './crossing'
import { distance } from '@contract/records/point'
import { leastByRoad } from '../../services/divides'
import { gates } from '../../services/gazetteer/gates'
import { ride } from '../days/travel'

/** Nobody comes by a station farther away where there is a nearer one of any kind. */
const FARTHEST = 150_000

/** Near, but rather the large one of the city. */
export function gateOf({ city, lodging }: End, label?: string, farthest = FARTHEST, least = 0): Gate | undefined {
  const near = gates.filter(gate => (!label || gate.label === label) && gate.hot >= least && Math.abs(gate.latitude - lodging.latitude) * 111_000 < farthest && distance(gate, lodging) < farthest)
  const away = (gate: Gate) => Math.max(distance(gate, lodging) / 1000, leastByRoad(gate, lodging)) - gate.hot * 0.7 - (gate.city_code === city.code ? 20 : 0)
  return near.map(gate => ({ gate, cost: away(gate) })).sort((a, b) => a.cost - b.cost)[0]?.gate
}

/** Every place has a way home, however far it is. */
export const anyGateOf = (place: End, label?: string) => gateOf(place, label) ?? gateOf(place, label, Infinity)!

/** Less known airports have a flight or two a day. */
const LARGE = 46
export const isSmall = ({ label, hot }: Gate) => label === '机场' && hot < LARGE

/** Minutes that nobody minds for the choice of flights, and those after which another gate is none. */
const [BARELY, TOO_FAR] = [40, 100]

/** The station and the airport that people use, and the large airport where that is small; where there is none, the next one, however far it is. */
export function gatesOf(place: End, labels: readonly string[]): Gate[] {
  if (!labels.length)
    return []
  const minutes = (gate: Gate) => ride(gate, place.lodging)
  const large = labels.includes('机场') ? gateOf(place, '机场', FARTHEST, LARGE) : undefined
  const near = [...new Set([...labels.map(label => gateOf(place, label)), large])].flatMap(gate => gate ?? [])
  const useful = near.filter(gate => !isSmall(gate) || !large || minutes(gate) + BARELY < minutes(large))
  const first = Math.min(...useful.map(minutes))
  return useful.length ? useful.filter(gate => minutes(gate) < first + TOO_FAR) : [anyGateOf(place, labels.length > 1 ? undefined : labels[0])]
}

/** Where trains and planes stop. */
export const gateLabels: Partial<Record<string, string>> = { 高铁: '车站', 火车: '车站', 飞机: '机场' }

/** The one that he names himself, if it lies there. */
const toldGate = (place: End, told?: Gate, label = told?.label) => told && told.label === label && distance(told, place.lodging) < FARTHEST ? told : undefined

/** Where a plane or a train leaves that was booked, however far it is: people leave as they came. */
export function gateFor(area: Area, { by }: { by: string }, { comes, leaves }: Wish['gates']): Gate {
  const label = gateLabels[by] ?? '车站'
  return toldGate(area, leaves, label) ?? toldGate(area, comes, label) ?? anyGateOf(area, label)
}

/** Where he comes in, as far as he says so. */
export const gateIn = (area: Area, { gates: { comes }, hours: { lands } }: Wish): Gate | undefined => toldGate(area, comes) ?? (lands && gateOf(area, lands.by && gateLabels[lands.by]))

/** From the seat to the street, with what was checked in. */
const OUT = { 机场: 40, 车站: 20 }
const BAGS = 15

/** When somebody who lands at ten stands in town, rid of his bags. */
export function inTown(area: Area, wish: Wish, isOnWay = false): number | undefined {
  const { arrives, lands } = wish.hours
  const gate = lands && !wish.car ? gateIn(area, wish) : undefined
  return gate && arrives !== undefined ? arrives + OUT[gate.label as keyof typeof OUT] + (isOnWay ? 0 : ride(gate, area.lodging) + BAGS) : arrives
}
