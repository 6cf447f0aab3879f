import type { Wish } from '../wish'
import type { Leg } from './legs'
import { distance } from '@contract/records/point'
import { ride } from '../days/travel'

/** Farther off, the bed is no part of this stay. */
const NEAR = 90
const ON_FOOT = 1500

/** 住鼓浪屿: he sleeps where he says, for one night or for all, and then sees first what lies there. */
export function inToldBed(legs: readonly Leg[], { bed }: Wish): Leg[] {
  const leg = bed && legs.find(({ area }) => area.sights.includes(bed.sight) && ride(area.lodging, bed.sight) < NEAR)
  if (!leg || leg.area.lodging === bed.sight || leg.days < 2)
    return [...legs]
  const { sight: lodging, nights = leg.days } = bed
  const isThere = (sight: typeof lodging) => distance(sight, lodging) < ON_FOOT
  const stays: Leg[] = nights < leg.days - 1
    ? [
        { ...leg, area: { ...leg.area, name: lodging.name, lodging, sights: leg.area.sights.filter(isThere) }, days: nights, to: undefined },
        { ...leg, area: { ...leg.area, sights: leg.area.sights.filter(sight => !isThere(sight)) }, days: leg.days - nights, from: undefined },
      ]
    : [{ ...leg, area: { ...leg.area, lodging } }]
  return legs.flatMap(other => other === leg ? stays : [other])
}
