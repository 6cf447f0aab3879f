/*
 * Tests coordinate conversion, room and outline decoding as plain functions, then mounts MapView
 * to check callouts and region changes. The tile source outlives a single test, so the hook clears
 * it after each one. Mounted views are attached to the document, where callouts are looked up, and
 * unmounted at the end.
 */
import { mount } from '@vue/test-utils'
// @vitest-environment happy-dom
import L from 'leaflet'
import { afterEach, expect, it, vi } from 'vitest'
import { h, nextTick } from 'vue'
import { fromMap, toMap } from './datum'
import { decodeRing } from './ground'
import MapView from './MapView.vue'
import { roomWithin } from './room'
import { setTileSource } from './source'

afterEach(() => setTileSource(undefined))

it.each([
  ['GCJ-02', 0],
  ['WGS-84', 0.002],
] as const)('shows a point where tiles in %s have it, and reads it back', (datum, atLeast) => {
  setTileSource({ url: '', datum })
  const point = { latitude: 30.66, longitude: 104.06 }
  const [lat, lng] = toMap(point)
  // GCJ-02 passes through unchanged, hence 0; for WGS-84 the shift must show, or a missing
  // conversion would still survive the round trip.
  expect(Math.abs(lng - point.longitude)).toBeGreaterThanOrEqual(atLeast)
  const back = fromMap(L.latLng(lat, lng))
  expect(back.latitude).toBeCloseTo(point.latitude, 5)
  expect(back.longitude).toBeCloseTo(point.longitude, 5)
})

it.each([
  ['as much as is wanted', 580, [100, 352], [0, 332], [100, 352]],
  ['less where a phone lies on its side, and what is covered all the same', 300, [100, 220], [0, 200], [50, 210]],
  ['nothing where nothing is wanted', 300, [0, 0], [60, 60], [0, 0]],
] as const)('keeps room around points: %s', (_, size, wanted, covered, room) => expect(roomWithin(size, wanted, covered)).toEqual(room))

it('unpacks an outline step by step', () => {
  // B is 66 - 64 = 2, a step of 1, and @ is 0: x becomes 1025. A is 1, a step of -1, and D is 4, a
  // step of 2: x 1024, y 2050. Latitude comes first in the result.
  expect(decodeRing('B@AD', [1024, 2048])).toEqual([[2, 1025 / 1024], [2050 / 1024, 1024 / 1024]])
})

it('draws its page\'s callouts, keeps them with their markers, and tells whose finger moved it', async () => {
  // The spy still calls through, so its first result is the real map that the view made.
  const created = vi.spyOn(L, 'map')
  const places = [{ id: 1, latitude: 30.6, longitude: 104, title: '锦里' }, { id: 2, latitude: 30.7, longitude: 104.1, title: '东门' }]
  const view = mount(MapView<typeof places[number]>, {
    attachTo: document.body,
    props: { markers: places, centre: places[0], zoom: 12 },
    slots: { callout: ({ marker }: { marker: typeof places[number] }) => h('b', marker.title) },
  })
  await nextTick()
  const callouts = () => [...document.querySelectorAll('.map-callout')].map(callout => callout.textContent)
  expect(callouts()).toEqual(['锦里', '东门'])
  document.querySelectorAll<HTMLElement>('.map-callout')[1]!.click()
  expect(view.emitted('calloutTap')).toEqual([[2]])
  // Id 2 comes back as a new object, so its layer is updated, while that of id 1 is removed.
  await view.setProps({ markers: [{ ...places[1]!, title: '东门码头' }] })
  expect(callouts()).toEqual(['东门码头'])

  const map = created.mock.results[0]!.value as L.Map
  const byUser = () => view.emitted('regionChange')?.at(-1)?.[1]
  view.vm.moveTo(places[1]!)
  map.stop()
  expect(byUser()).toBe(false)
  await view.find('.map-ground').trigger('wheel')
  map.panBy([30, 0], { animate: false })
  expect(byUser()).toBe(true)
  view.unmount()
})

it('makes callouts of known size only where there is room', async () => {
  setTileSource({ url: '', datum: 'GCJ-02' })
  const crowd = Array.from({ length: 20 }, (_, id) => ({ id, latitude: 30.6, longitude: 104, width: 20, callout: { width: 100, height: 30 } }))
  const view = mount(MapView<typeof crowd[number]>, { attachTo: document.body, props: { markers: crowd }, slots: { callout: () => h('b') } })
  await nextTick()
  await nextTick()
  // All pins share one spot: the first callout takes top, the second bottom. One at the side would
  // span y - 25 to y + 5 and overlap both by a pixel, and shifted ones overlap too.
  expect(document.querySelectorAll('.map-callout')).toHaveLength(2)
  view.unmount()
})
