import type { Wish } from '../wish'
import type { Area } from './areas'
import type { Leg } from './legs'
import { ride } from '../days/travel'

/** Minutes that one goes for a day, and comes back. */
const DAY_OUT = 90

/** 不想换酒店: all is seen from the bed that most of it lies around, or else he reads why it can't be. */
export function withOneBed(legs: readonly Leg[], { limits }: Wish): { legs: readonly Leg[], remarks: string[] } {
  const beds = new Set(legs.map(({ area }) => area.lodging))
  if (!limits.oneBed || beds.size < 2)
    return { legs, remarks: [] }
  const isNear = (bed: Area) => [...beds].every(other => ride(bed.lodging, other) < DAY_OUT)
  const [best] = legs.filter(({ area }) => isNear(area)).sort((a, b) => b.days - a.days)
  if (!best)
    return { legs, remarks: [`几处离得远，住一家酒店玩不过来，中间要换${beds.size - 1}次`] }
  const sights = [...new Set(legs.flatMap(({ area }) => area.sights))]
  const days = legs.reduce((sum, leg) => sum + leg.days, 0)
  return { legs: [{ area: { ...best.area, sights }, days, from: legs[0]!.from, to: legs.at(-1)!.to }], remarks: [`一直住${best.area.name}，不换酒店`] }
}
