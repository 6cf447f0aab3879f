// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import BottomDrawer from './bottom-drawer/bottom-drawer.vue'
import DragSortGrid from './drag-sort-grid/drag-sort-grid.vue'
import DragList from './pellan-drag-list/pellan-drag-list.vue'

// Happy-dom measures nothing, so sizes are given: a drawer is 400 high, and its snapping can be
// worked out from that. Fake timers make holding and settling exact.
beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(HTMLElement.prototype, 'offsetHeight', 'get').mockReturnValue(400)
  vi.spyOn(HTMLElement.prototype, 'offsetWidth', 'get').mockReturnValue(300)
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

/** A finger that rests on a row for a while, or not, and then moves. */
async function drag(element: Element, { x = 10, from, to, rest = 0 }: { x?: number, from: number, to: number, rest?: number }) {
  // Lets pending updates from mounting or new props run before the finger comes down.
  await vi.advanceTimersByTimeAsync(0)
  const touch = (type: string, y: number) => new PointerEvent(type, { clientX: x, clientY: y, pointerId: 1, isPrimary: true, button: 0, bubbles: true })
  element.dispatchEvent(touch('pointerdown', from))
  // The rest passes before the first move: with 400 the row counts as held, with 0 the finger
  // moves off at once.
  await vi.advanceTimersByTimeAsync(rest)
  // The first move covers no distance, then come the middle and the end: from 10 to 130 that is
  // 10, 70, 130.
  for (const y of [from, (from + to) / 2, to])
    window.dispatchEvent(touch('pointermove', y))
  window.dispatchEvent(touch('pointerup', to))
  await vi.advanceTimersByTimeAsync(0)
}

// The length is 50, and its edge is not the same both ways: 50 down is enough to close, while 50
// up isn't enough to open and 51 is.
it.each([
  ['down by the length closes', true, 0, 50, false],
  ['down by less stays open', true, 0, 49, true],
  ['up by the length stays closed', false, 300, 250, false],
  ['up by more opens', false, 300, 249, true],
])('a drawer dragged %s', async (_, isExpand, from, to, open) => {
  const drawer = mount(BottomDrawer, { props: { isExpand, proportionShow: 0.25 } })
  await vi.advanceTimersByTimeAsync(400)
  await drag(drawer.element, { from, to })
  // A drawer may report its state more than once, so the last report counts.
  expect(drawer.emitted('callExpand')!.at(-1)).toEqual([{ value: open }])
  // Closed, a quarter of 400 stays in view: it is moved down by 300.
  expect(drawer.attributes('style')).toContain(`translateY(${open ? 0 : 300}px)`)
})

it('a drawer that may not be dragged still opens for its page', async () => {
  const drawer = mount(BottomDrawer, { props: { canDrag: false } })
  await vi.advanceTimersByTimeAsync(400)
  // 300 up is far beyond the length that opens other drawers.
  await drag(drawer.element, { from: 300, to: 0 })
  expect(drawer.emitted('callExpand')!.at(-1)).toEqual([{ value: false }])
  await drawer.setProps({ isExpand: true })
  await vi.advanceTimersByTimeAsync(0)
  expect(drawer.emitted('callExpand')!.at(-1)).toEqual([{ value: true }])
})

it('a tap opens a drawer, unless its page has just closed it', async () => {
  const drawer = mount(BottomDrawer)
  const states = () => drawer.emitted('callExpand')!.map(([state]) => (state as { value: boolean }).value)
  await vi.advanceTimersByTimeAsync(400)
  await drawer.trigger('click')
  expect(states().at(-1)).toBe(true)
  // The page opens and closes the drawer through its prop. No fake time passes before the tap that
  // follows, so that tap still counts as part of the closing and must not open it again.
  await drawer.setProps({ isExpand: true })
  await drawer.setProps({ isExpand: false })
  await vi.advanceTimersByTimeAsync(0)
  await drawer.trigger('click')
  expect(states().at(-1)).toBe(false)
})

const rows = ['a', 'b', 'c'].map(name => ({ name }))
const names = (list: unknown) => (list as typeof rows).map(row => row.name).join('')

// Rows are 50 high: 10 lies in the first and 130 in the third, so a goes behind b and c. An order
// of undefined means that nothing may be reported.
it.each([
  ['a held row takes its new place', 400, 10, 130, 'bca'],
  ['a held row that doesn\'t move is reported too', 400, 10, 10, 'abc'],
  ['a row that wasn\'t held stays', 0, 10, 130, undefined],
])('%s', async (_, rest, from, to, order) => {
  const list = mount(DragList, { attachTo: document.body, props: { list: rows, itemHeight: 50 }, slots: { default: '<b/>' } })
  await drag(list.element, { from, to, rest })
  const change = list.emitted('change')?.[0]?.[0]
  // Without a change this compares undefined with undefined, so the row that wasn't held is
  // covered as well.
  expect(change && names(change)).toBe(order)
  // `order && 1` is 1 for a held row and undefined for the other, just like the length of events
  // that never came.
  expect(list.emitted('touchStart')?.length).toBe(order && 1)
})

it('a grid reports every new order while a cell is carried, and the last one at the end', async () => {
  const grid = mount(DragSortGrid, { attachTo: document.body, props: { itemList: rows, itemHeight: 100, width: 750 } })
  await drag(grid.element, { from: 10, to: 110, rest: 400 })
  expect(grid.emitted('longItem')).toHaveLength(1)
  // The first argument of the first `end` event holds the list as it was when the finger was
  // lifted.
  expect(names((grid.emitted('end')![0]![0] as any).itemList)).toBe('bca')
  await grid.setProps({ isDrag: false })
  await drag(grid.element, { from: 10, to: 110, rest: 400 })
  // Events pile up over the life of the wrapper: still one means that the second drag, with isDrag
  // off, added none.
  expect(grid.emitted('end')).toHaveLength(1)
})
