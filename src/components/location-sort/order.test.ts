// @vitest-environment happy-dom
import { blankValue, newItem } from '@contract/records/plan'
import { expect, it } from 'vitest'
import { setTransport, storage } from '@/kit'
import { startWith } from '@/utils/core/fun/testing'
import { orderPlaces } from './order'

/**
 * All share one longitude and differ only in latitude, so the nearest-first order from 1 is simply
 * 1, 2, 3, 4, 5, although they are given mixed up.
 */
const places = [1, 5, 3, 2, 4].map(latitude => newItem({ ...blankValue('location'), latitude, longitude: 120 }))
const [start] = places

// Each row holds a name, the reply code by target and running call number, the expected result and
// the expected calls. With four places left, a full run asks 4 + 3 + 2 + 1 = 10 times; the first
// question goes to latitude 5, so that failure ends after one call.
it.each([
  ['each way is asked for, the last one too', () => 1, [1, 2, 3, 4, 5], 10],
  ['the last place can\'t be reached', (to: number) => to === 5 ? 0 : 1, 'unreachable', 1],
  ['the last way is missing', (to: number, count: number) => count === 10 ? 0 : 1, 'unreachable', 10],
  ['the line is lost', (to: number, count: number) => count === 3 ? undefined : 1, 'lost', 3],
])('a travelling order: %s', async (_, codeOf, result, calls) => {
  await startWith('/', {})
  storage.set('token', 'mine')
  let count = 0
  setTransport(async ({ body }) => {
    const { from, to } = body as unknown as { from: string, to: string }
    // The points arrive as "latitude,longitude", and parseFloat stops at the comma.
    const code = codeOf(Number.parseFloat(to), ++count)
    return code === undefined ? undefined : { status: 200, body: { code, data: { distance: Math.abs(Number.parseFloat(to) - Number.parseFloat(from)) } } }
  })
  const order = await orderPlaces(places, start!, 'walking', () => true)
  expect(Array.isArray(order) ? order.map(({ value }) => value.latitude) : order).toEqual(result)
  expect(count).toBe(calls)
})

// The start is a new object with the same temp_id. Comparing objects instead of ids would leave
// the old one among the others and list latitude 1 twice.
it('a place that was changed since it was chosen as the start stands in the order once', async () => {
  // Such as by its photo, which has gone up meanwhile.
  const order = await orderPlaces(places, { ...start!, value: { ...start!.value, img: '/store/1.jpg' } }, 'line', () => true)
  expect((order as typeof places).map(({ value }) => value.latitude)).toEqual([1, 2, 3, 4, 5])
})
