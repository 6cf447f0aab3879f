/*
 * Asks an outside service for measured routes and hands back the local router's estimate when the
 * way isn't covered or no answer comes. Points are turned into the service's coordinates for the
 * question, and the line is turned back.
 */
import type { Point } from '@contract/records/point'
import type { Router } from '../routes'
import { z } from 'zod'
import { localRouter } from '../routes'
import { fromOutside, toOutside } from './datum'
import { wayTo } from './way'

/** How the service names the ways that it knows; the others are always reckoned. */
const profiles: Record<string, string> = { walking: 'foot', bicycling: 'bike', driving: 'car' }

const coordinates = z.array(z.tuple([z.number(), z.number()])).min(1)
/**
 * NoRoute is an answer like a found route, so it is remembered for the week as well. The tuple
 * makes sure that there is a first route to read.
 */
const answer = z.discriminatedUnion('code', [
  z.object({ code: z.literal('NoRoute') }),
  z.object({
    code: z.literal('Ok'),
    routes: z.tuple([z.object({ distance: z.number(), duration: z.number(), geometry: z.object({ coordinates }) })]).rest(z.unknown()),
  }),
])

const WEEK = 7 * 86_400_000

/** Measured roads from a route service that takes one question every `gap` ms. An address without {profile} knows cars alone. */
export function onlineRouter(address: string, gap: number): Router {
  const { ask } = wayTo('Routes (ROUTES_URL)', { holds: WEEK, gap })

  // Longitude goes first, the other way round than in a Point.
  const pair = (point: Point) => {
    const { latitude, longitude } = toOutside(point)
    return `${longitude.toFixed(5)},${latitude.toFixed(5)}`
  }

  return {
    async route(from, to, kind) {
      // A plain lookup would also find inherited names such as constructor.
      const profile = Object.hasOwn(profiles, kind) ? profiles[kind]! : ''
      if (!profile || (profile !== 'car' && !address.includes('{profile}')))
        return localRouter.route(from, to, kind)
      const found = await ask(`${address.replace('{profile}', profile)}/${pair(from)};${pair(to)}?overview=simplified&geometries=geojson`, answer)
      if (!found)
        return localRouter.route(from, to, kind)
      // Here the service did answer, so no estimate takes the place of its no.
      if (found.code === 'NoRoute')
        return undefined
      const [{ distance, duration, geometry }] = found.routes
      // Duration comes in seconds: 20 s would round to 0 but counts as 1 minute, 90 s gives 2, and
      // only a distance of 0 takes 0.
      return {
        metres: Math.round(distance),
        minutes: distance ? Math.max(1, Math.round(duration / 60)) : 0,
        price: 0,
        line: geometry.coordinates.map(fromOutside),
        isEstimate: false,
      }
    },
  }
}
