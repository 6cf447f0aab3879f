import type { Point } from '../geometry'
import type { Route, Router } from '../routes'
import { z } from 'zod'
import { localRouter } from '../routes'
import { wayTo } from './ask'
import { fromOutside, toOutside } from './datum'
import { sharedPatience } from './patience'
import { remembering } from './remember'
import { waitingLine } from './waitingLine'

/** How the service names the ways that it knows; the others are always reckoned. */
const profiles: Record<string, string> = { walking: 'foot', bicycling: 'bike', driving: 'car' }

const coordinates = z.array(z.tuple([z.number(), z.number()])).min(2)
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
  const { ask, isOpen } = wayTo()
  const remember = remembering<Route | null>(WEEK)
  const turn = waitingLine(gap, isOpen)
  const wait = sharedPatience(gap)

  const pair = (point: Point) => {
    const { latitude, longitude } = toOutside(point)
    return `${longitude.toFixed(5)},${latitude.toFixed(5)}`
  }

  async function load(url: string): Promise<Route | null | undefined> {
    const found = await turn() ? await ask(url, answer) : undefined
    if (found?.code !== 'Ok')
      return found && null
    const [{ distance, duration, geometry }] = found.routes
    return { metres: Math.round(distance), minutes: distance ? Math.max(1, Math.round(duration / 60)) : 0, price: 0, line: geometry.coordinates.map(fromOutside) }
  }

  return {
    async route(from, to, kind) {
      const profile = Object.hasOwn(profiles, kind) ? profiles[kind]! : ''
      if (!profile || (profile !== 'car' && !address.includes('{profile}')))
        return localRouter.route(from, to, kind)
      const url = `${address.replace('{profile}', profile)}/${pair(from)};${pair(to)}?overview=simplified&geometries=geojson`
      const found = await wait(remember(url, () => load(url)))
      return found === undefined ? localRouter.route(from, to, kind) : found ?? undefined
    },
  }
}
