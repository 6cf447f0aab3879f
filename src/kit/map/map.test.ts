// @vitest-environment happy-dom
import L from 'leaflet'
import { afterEach, expect, it } from 'vitest'
import { fromMap, toMap } from './datum'
import { decodeRing } from './ground'
import { setTileSource } from './source'

afterEach(() => setTileSource(undefined))

it.each([
  ['GCJ-02', 0],
  ['WGS-84', 0.002],
] as const)('shows a point where tiles in %s have it, and reads it back', (datum, atLeast) => {
  setTileSource({ url: '', datum })
  const point = { latitude: 30.66, longitude: 104.06 }
  const [lat, lng] = toMap(point)
  expect(Math.abs(lng - point.longitude)).toBeGreaterThanOrEqual(atLeast)
  const back = fromMap(L.latLng(lat, lng))
  expect(back.latitude).toBeCloseTo(point.latitude, 5)
  expect(back.longitude).toBeCloseTo(point.longitude, 5)
})

it('unpacks an outline step by step', () => {
  expect(decodeRing('B@AD', [1024, 2048])).toEqual([[2, 1025 / 1024], [2050 / 1024, 1024 / 1024]])
})
