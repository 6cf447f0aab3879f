/*
 * Checks which stored coordinates pointOf accepts, limits included, and that numeric texts come
 * back as numbers.
 */
import { expect, it } from 'vitest'
import { pointOf } from './point'

it.each<[{ latitude?: unknown, longitude?: unknown }, boolean]>([
  [{ latitude: 30.2, longitude: 120.1 }, true],
  [{ latitude: '-90', longitude: '180' }, true],
  [{ latitude: 0, longitude: 6.5 }, true],
  [{ latitude: '', longitude: '' }, false],
  [{ latitude: '', longitude: 120.1 }, false],
  [{ latitude: '0', longitude: 0 }, false],
  [{ latitude: 1e200, longitude: 120.1 }, false],
  [{ latitude: 30, longitude: 'NaN' }, false],
  [{ latitude: null, longitude: [] }, false],
  [{}, false],
])('%o lies on earth: %s', (stored, isPoint) => {
  // Number alone would turn '', null and [] into 0, so rejected rows expect undefined, not a
  // converted point.
  expect(pointOf(stored)).toEqual(isPoint ? { latitude: Number(stored.latitude), longitude: Number(stored.longitude) } : undefined)
})
