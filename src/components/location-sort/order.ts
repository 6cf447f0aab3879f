import type { LocationValue, PlanItemRecord } from '@contract/records/plan'
import { api, isLost, tools } from '@/utils/core/fun'

export type OrderMode = 'line' | 'walking' | 'driving'
export type Place = PlanItemRecord<'location'>
/** Why there is no order: a place can't be reached, or nobody could say. */
export type Failure = 'unreachable' | 'lost'

const has = ({ latitude, longitude }: LocationValue) => Boolean(latitude && longitude)

/** Metres from one place to another; nothing when one has to sign in first. */
async function measure(mode: OrderMode, from: LocationValue, to: LocationValue): Promise<number | Failure | undefined> {
  if (mode === 'line')
    return tools.calcDistanceLine(Number(from.latitude), Number(from.longitude), Number(to.latitude), Number(to.longitude))
  const reply = await api.loginPost('task/Map', 'aiFileTime', { from: `${from.latitude},${from.longitude}`, to: `${to.latitude},${to.longitude}`, group: mode })
  if (reply.code === 1)
    return reply.data.distance
  return isLost(reply) ? 'lost' : reply.code === 401 ? undefined : 'unreachable'
}

/**
 * The places in travelling order: always on to the nearest one left, the earlier of two equals.
 * Places without a position come last. Nothing when nobody waits for the answer any more.
 */
export async function orderPlaces(places: readonly Place[], start: Place, mode: OrderMode, isWanted: () => boolean): Promise<Place[] | Failure | undefined> {
  const order = [start]
  // It may have been changed since it was chosen.
  const others = places.filter(({ temp_id }) => temp_id !== start.temp_id)
  const nowhere = others.filter(({ value }) => !has(value))
  const left = others.filter(({ value }) => has(value))
  if (!has(start.value))
    return [start, ...left, ...nowhere]
  while (left.length) {
    let nearest = { at: 0, metres: Infinity }
    for (const [at, place] of left.entries()) {
      const metres = await measure(mode, order.at(-1)!.value, place.value)
      if (metres === undefined || !isWanted())
        return undefined
      if (typeof metres === 'string')
        return metres
      if (metres < nearest.metres)
        nearest = { at, metres }
    }
    order.push(...left.splice(nearest.at, 1))
  }
  return [...order, ...nowhere]
}
