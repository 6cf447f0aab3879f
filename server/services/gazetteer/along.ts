import type { City } from '@contract/records/city'
import type { Point } from '@contract/records/point'
import { passing } from '../geometry'
import { cities } from './cities'

/** A city lies on the way when the way passes its centre this closely. */
const NEAR = 25_000

/** The cities on a way, in the order in which one comes through them. */
export function citiesAlong(line: Point[]): City[] {
  return cities
    .map(city => ({ city, ...passing(line, city) }))
    .filter(({ metres }) => metres < NEAR)
    .sort((a, b) => a.at - b.at)
    .map(({ city }) => city)
}
