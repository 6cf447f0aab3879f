import type { City } from '@contract/records/city'
import type { Point } from '@contract/records/point'
import { passing } from '../geometry'
import { cities } from './cities'
import { nearestSpot } from './search'

/** A city lies on the way when the way passes its centre this closely. */
const NEAR = 25_000
/** What stands so close to a known place lies in the same city. */
const BESIDE = 10_000

/** Mountains and lakes are far from the centre of the city that they belong to. */
function cityAt(point: Point): string | undefined {
  const { spot, metres } = nearestSpot(point)
  return metres < BESIDE ? spot.city : undefined
}

/** The cities on a way, in the order in which one comes through them, with those in which it begins and ends. */
export function citiesAlong(line: Point[]): City[] {
  const ends = line.length ? [line[0]!, line.at(-1)!].map(cityAt) : []
  return cities
    .map(city => ({ city, ...passing(line, city) }))
    .filter(({ city, metres }) => metres < NEAR || ends.includes(city.name))
    .sort((a, b) => a.at - b.at)
    .map(({ city }) => city)
}
