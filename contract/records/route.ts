import type { Point } from './point'

/** A place that a way leads through; it has a position once it was picked. */
export interface RouteStop {
  name?: string
  address?: string
  latitude?: number | ''
  longitude?: number | ''
}

/** The way from one stop to the next. */
export interface RouteLeg {
  start: string
  end: string
  /** Those that it passes. */
  cities: { name: string, plan_count: number }[]
  /** Minutes, and the same in words. */
  time: number
  time_str: string
  /** Metres. */
  distance: number
  distanceStr: string
  is_estimate?: boolean
  /** The server had no answer: nothing of the above is known. */
  is_missing?: boolean
  lineItem: { points: Point[], color: string, width: number, arrowLine: boolean }
}

/** A searched way as its user keeps it. */
export interface RouteHistory {
  passingList: RouteLeg[]
  /** Of all legs, each once. */
  cities: RouteLeg['cities']
  allTime: number
  /** Cities on the way, counted anew for each leg. */
  allLocation: number
  allDistance: number
  start: string
  end: string
  polylineList: RouteLeg['lineItem'][]
  searchList: RouteStop[]
}

const sum = (legs: RouteLeg[], count: (leg: RouteLeg) => number) => legs.reduce((total, leg) => total + count(leg), 0)

export function toRouteHistory(stops: RouteStop[], legs: RouteLeg[]): RouteHistory {
  const cities = legs.flatMap(leg => leg.cities)
  return {
    passingList: legs,
    cities: [...new Map(cities.map(city => [city.name, city])).values()],
    allTime: sum(legs, leg => leg.time),
    allLocation: cities.length,
    allDistance: sum(legs, leg => leg.distance),
    start: stops[0]?.name ?? '',
    end: stops.at(-1)?.name ?? '',
    polylineList: legs.map(leg => leg.lineItem),
    searchList: stops,
  }
}
