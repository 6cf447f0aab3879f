import type { City } from '@contract/records/city'
import type { Sight } from '../../services/gazetteer/tables'
import type { Wish } from '../wish'
import type { Area } from './areas'
import { distance } from '@contract/records/point'
import { sights } from '../../services/gazetteer/tables'
import { stationLabels } from '../../services/labels'
import { ride } from '../days/travel'

/** Stations and airports, where people come and leave. */
const gates = sights.filter(({ label }) => stationLabels.includes(label))

/** Nobody comes by a station farther away. */
const FARTHEST = 150_000

interface Place { city: City, lodging: Sight }

/** Near, but rather the large one of the city. */
export function gateOf({ city, lodging }: Place, label?: string): Sight | undefined {
  const away = (gate: Sight) => distance(gate, lodging) / 1000 - gate.hot * 0.7 - (gate.city_code === city.code ? 20 : 0)
  return gates.filter(gate => (!label || gate.label === label) && distance(gate, lodging) < FARTHEST).sort((a, b) => away(a) - away(b))[0]
}

const labelOf = (by?: string) => by === '飞机' ? '机场' : '车站'

/** The one that he names himself, if it lies there. */
const toldGate = (place: Place, told?: Sight, label = told?.label) => told && told.label === label && distance(told, place.lodging) < FARTHEST ? told : undefined

/** Where a plane or a train leaves that was booked, however far it is. */
export function gateFor(area: Area, { by }: { by: string }, { leaves }: Wish['gates']): Sight | undefined {
  const label = labelOf(by)
  return toldGate(area, leaves, label) ?? gateOf(area, label) ?? gates.filter(gate => gate.label === label && gate.city_code === area.city.code).sort((a, b) => distance(a, area.lodging) - distance(b, area.lodging))[0]
}

/** Where he comes in, as far as he says so. */
export const gateIn = (area: Area, { gates: { comes }, hours: { lands } }: Wish): Sight | undefined => toldGate(area, comes) ?? (lands && gateOf(area, lands.by && labelOf(lands.by)))

/** From the seat to the street, with what was checked in. */
const OUT = { 机场: 40, 车站: 20 }
const BAGS = 15

/** When somebody who lands at ten stands in town, rid of his bags. */
export function inTown(area: Area, wish: Wish, isOnWay = false): number | undefined {
  const { arrives, lands } = wish.hours
  const gate = lands && !wish.car ? gateIn(area, wish) : undefined
  return gate && arrives !== undefined ? arrives + OUT[gate.label as keyof typeof OUT] + (isOnWay ? 0 : ride(gate, area.lodging) + BAGS) : arrives
}
