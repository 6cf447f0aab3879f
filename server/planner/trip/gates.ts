import type { City } from '@contract/records/city'
import type { Gate } from '../../services/gazetteer/gates'
import type { Sight } from '../../services/gazetteer/tables'
import type { Wish } from '../wish'
import type { Area } from './areas'
import { distance } from '@contract/records/point'
import { gates } from '../../services/gazetteer/gates'
import { ride } from '../days/travel'

/** Nobody comes by a station farther away where there is a nearer one of any kind. */
const FARTHEST = 150_000

interface Place { city: City, lodging: Sight }

/** Near, but rather the large one of the city. */
export function gateOf({ city, lodging }: Place, label?: string, farthest = FARTHEST, least = 0): Gate | undefined {
  const away = (gate: Gate) => distance(gate, lodging) / 1000 - gate.hot * 0.7 - (gate.city_code === city.code ? 20 : 0)
  return gates.filter(gate => (!label || gate.label === label) && gate.hot >= least && distance(gate, lodging) < farthest).sort((a, b) => away(a) - away(b))[0]
}

/** Every place has a way home, however far it is. */
export const anyGateOf = (place: Place, label?: string) => gateOf(place, label) ?? gateOf(place, label, Infinity)!

/** Less known airports have a flight or two a day. */
const LARGE = 46
export const isSmall = ({ label, hot }: Gate) => label === '机场' && hot < LARGE

/** So much farther, nobody minds for the choice of flights. */
const BARELY = 40_000

/** The near one, and the large one where that is small. */
function airportsOf(place: Place): Gate[] {
  const [near, large] = [gateOf(place, '机场'), gateOf(place, '机场', FARTHEST, LARGE)]
  const isBeside = near && large && distance(large, place.lodging) - distance(near, place.lodging) < BARELY
  return [...new Set([isBeside ? large : near, large])].flatMap(gate => gate ?? [])
}

/** The station and the airports that people use; where there is none, the next one, however far it is. */
export function gatesOf(place: Place, labels: readonly string[]): Gate[] {
  const near = labels.flatMap(label => label === '机场' ? airportsOf(place) : gateOf(place, label) ?? [])
  return near.length || !labels.length ? near : [anyGateOf(place, labels.length > 1 ? undefined : labels[0])]
}

const labelOf = (by?: string) => by === '飞机' ? '机场' : '车站'

/** The one that he names himself, if it lies there. */
const toldGate = (place: Place, told?: Gate, label = told?.label) => told && told.label === label && distance(told, place.lodging) < FARTHEST ? told : undefined

/** Where a plane or a train leaves that was booked, however far it is: people leave as they came. */
export function gateFor(area: Area, { by }: { by: string }, { comes, leaves }: Wish['gates']): Gate {
  const label = labelOf(by)
  return toldGate(area, leaves, label) ?? toldGate(area, comes, label) ?? anyGateOf(area, label)
}

/** Where he comes in, as far as he says so. */
export const gateIn = (area: Area, { gates: { comes }, hours: { lands } }: Wish): Gate | undefined => toldGate(area, comes) ?? (lands && gateOf(area, lands.by && labelOf(lands.by)))

/** From the seat to the street, with what was checked in. */
const OUT = { 机场: 40, 车站: 20 }
const BAGS = 15

/** When somebody who lands at ten stands in town, rid of his bags. */
export function inTown(area: Area, wish: Wish, isOnWay = false): number | undefined {
  const { arrives, lands } = wish.hours
  const gate = lands && !wish.car ? gateIn(area, wish) : undefined
  return gate && arrives !== undefined ? arrives + OUT[gate.label as keyof typeof OUT] + (isOnWay ? 0 : ride(gate, area.lodging) + BAGS) : arrives
}
