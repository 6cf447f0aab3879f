// @vitest-environment happy-dom
import type { GestureOptions } from '.'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { effectScope, nextTick, ref, shallowRef } from 'vue'
import { useDragSort } from '.'
import { attachGesture } from './attach'

/**
 * Each attached gesture leaves its stop function here, because pointer listeners on window would
 * outlive the element.
 */
const detachers: (() => void)[] = []
let log: string[]

/**
 * The given options are spread last, so they replace the logging defaults. onLongPress is set in
 * any case, so a press of 350 ms is answered even where nothing drags.
 */
function area(options: GestureOptions = {}, name = '', parent: HTMLElement = document.body) {
  const element = document.createElement('div')
  parent.append(element)
  detachers.push(attachGesture(element, {
    onTap: () => log.push(`${name}tap`),
    onLongPress: () => log.push(`${name}press`),
    ...options,
  }))
  return element
}

/**
 * The log tells a cancelled drag from a finished one, and holds each move as its distance from
 * where the finger came down.
 */
function drags(name = ''): GestureOptions {
  return {
    onDragStart: () => log.push(`${name}start`),
    onDrag: ({ dx, dy }) => log.push(`${name}${dx},${dy}`),
    onDragEnd: cancelled => log.push(`${name}${cancelled ? 'cancel' : 'end'}`),
  }
}

/**
 * One primary finger with the id 1 unless `more` says otherwise. The event must bubble: after
 * pointerdown the gesture listens for moves and lifts on window, not on the element.
 */
function point(type: string, target: EventTarget, x = 0, y = 0, more: PointerEventInit = {}) {
  target.dispatchEvent(new PointerEvent(type, { clientX: x, clientY: y, pointerId: 1, isPrimary: true, button: 0, bubbles: true, ...more }))
}

// The clock is replaced before any gesture is attached, so that the long press timer set on
// pointerdown is one the test can advance.
beforeEach(() => {
  log = []
  vi.useFakeTimers()
})
// Detaching comes first, while the fake clock that owns the pending timers is still in place. It
// may log a cancelled drag, but the next test starts with a new log.
afterEach(() => {
  // splice empties the list as it hands out the functions, so no gesture is stopped again after a
  // later test.
  detachers.splice(0).forEach(detach => detach())
  document.body.innerHTML = ''
  vi.useRealTimers()
})

describe('a finger', () => {
  const rest = (ms: number) => () => void vi.advanceTimersByTime(ms)
  const move = (x: number, y = 0) => (element: HTMLElement) => point('pointermove', element, x, y)
  // A browser sends a click after pointerup, and here it has to be sent by hand. After a long
  // press or a drag it is dropped on window before the element hears it.
  const lift = (element: HTMLElement) => {
    point('pointerup', element)
    element.click()
  }
  // After a pointercancel no click follows, unlike after a lift.
  const lose = (element: HTMLElement) => point('pointercancel', element)
  // A pointer that isn't primary ends the waiting press and clears its timer, so the 350 ms that
  // follow bring nothing.
  const pinch = (element: HTMLElement) => point('pointerdown', element, 0, 0, { pointerId: 2, isPrimary: false })

  // The numbers lie around the limits: 349 ms is still a tap, 350 ms a long press. A move of 3, 4
  // is 5 px long and within the slop of 8. With the lock on x, a move of 3, 12 is longer than 8 px
  // but mostly upright, so the finger strays; the later move to 40, 12 finds no press, and the
  // click makes no tap.
  it.each<[string, GestureOptions, ((element: HTMLElement) => void)[], string[]]>([
    ['taps', {}, [rest(349), lift], ['tap']],
    ['presses long, and taps no more', {}, [rest(350), lift], ['press']],
    ['trembles while it presses', {}, [move(3, 4), rest(350), lift], ['press']],
    ['scrolls', {}, [move(0, 20), rest(350), lose], []],
    ['pinches', {}, [pinch, rest(350)], []],
    ['drags, and taps no more', drags(), [move(10), move(30, 5), lift], ['start', '10,0', '30,5', 'end']],
    ['loses its drag to the phone', drags(), [move(10), lose], ['start', '10,0', 'cancel']],
    ['drags along one line only', { ...drags(), lock: 'x' }, [move(3, 12), move(40, 12), lift], []],
    ['drags after a long press', { ...drags(), hold: true }, [rest(350), move(10), lift], ['press', 'start', '10,0', 'end']],
    ['moves before a long press', { ...drags(), hold: true }, [move(10), rest(350), lose], []],
  ])('%s', (_, options, steps, expected) => {
    const element = area(options)
    // The finger comes down at 0, 0, so the place of a later move is also its dx and dy.
    point('pointerdown', element)
    steps.forEach(step => step(element))
    expect(log).toEqual(expected)
  })

  // The pointerdown bubbles, so both elements start a timer. The inner one heard it first, so its
  // timer fires first and takes the pointer; the outer one then finds it taken and gives up its
  // press without a word. The click after the lift is dropped on window and taps neither.
  it('serves the inner of two elements', () => {
    const outer = area(drags('outer '), 'outer ')
    const inner = area({ ...drags('inner '), hold: true }, 'inner ', outer)
    point('pointerdown', inner)
    rest(350)()
    move(20)(inner)
    lift(inner)
    expect(log).toEqual(['inner press', 'inner start', 'inner 20,0', 'inner end'])
  })

  it('ends its drag when the element goes', () => {
    const element = area(drags())
    point('pointerdown', element)
    move(10)(element)
    // Stopping in the middle of a drag reports it as cancelled and removes the listeners on
    // window, which is why the move to 20 leaves no trace in the log.
    detachers.splice(0).forEach(detach => detach())
    move(20)(element)
    expect(log).toEqual(['start', '10,0', 'cancel'])
  })
})

describe('sorting by hand', () => {
  // Heights belong to the items, not to the places: the second item stays 100 px high wherever it
  // goes.
  const heights = [50, 100, 50, 50]
  // Stacks the items in the given order. For [1, 0, 2, 3] the tops are 0, 100, 150 and 200.
  const rows = (order: number[]) => {
    let y = 0
    return order.map((item) => {
      const cell = { x: 0, y, width: 300, height: heights[item]! }
      y += cell.height
      return cell
    })
  }
  // Two columns of equal tiles: here only the place counts, not which item fills it.
  const tiles = (order: number[]) => order.map((_, at) => ({ x: at % 2 * 100, y: Math.floor(at / 2) * 100, width: 100, height: 100 }))

  // An order names the old places in their new sequence: [0, 2, 3, 1] puts the second item last.
  // The point 10, 60 lies in that item, which reaches from 50 to 150, and 900 is far below the end
  // of all rows at 250.
  it.each([
    ['a row past a higher one', rows, [10, 10], [10, 90], [1, 0, 2, 3]],
    ['a row not far enough', rows, [10, 10], [10, 50], [0, 1, 2, 3]],
    ['a row beyond the end', rows, [10, 60], [10, 900], [0, 2, 3, 1]],
    ['a tile across', tiles, [50, 50], [150, 150], [1, 2, 3, 0]],
    ['a tile back', tiles, [150, 150], [150, 50], [0, 3, 1, 2]],
  ] as const)('moves %s', async (_, layout, [fromX, fromY], [toX, toY], order) => {
    const items = ref(['a', 'b', 'c', 'd'])
    const element = document.createElement('div')
    document.body.append(element)
    // Does what the owner of a list would do: it puts the items themselves into the new order.
    const onDrop = vi.fn((order: number[]) => { items.value = order.map(item => items.value[item]!) })
    const scope = effectScope()
    const sort = scope.run(() => useDragSort(ref(element), { items, layout, onDrop }))!
    await nextTick()
    point('pointerdown', element, fromX, fromY)
    vi.advanceTimersByTime(350)
    point('pointermove', element, toX, toY)
    expect(sort.order.value).toEqual(order)
    point('pointerup', element, toX, toY)
    expect(onDrop).toHaveBeenCalledExactlyOnceWith(order)
    await nextTick()
    // Once the items have been moved, the order must be the plain one again, or the move would
    // show twice.
    expect(sort.order.value).toEqual([0, 1, 2, 3])
    expect(items.value.join('')).toBe(order.map(item => 'abcd'[item]).join(''))
    scope.stop()
  })

  // The last column is both the number of drops before the finger lifts and the sign that the drag
  // has ended. Where it is 0, the drop comes with the lift and reads 'bcad'.
  it.each([
    ['the same rows anew', 'abcd', 'bcad', 0],
    ['the same rows in another order', 'dbca', 'dbca', 0],
    ['other rows', 'abxd', 'abxd', 1],
    ['fewer rows', 'bcd', 'bcd', 1],
  ])('goes on with %s, or ends with them', async (_, next, expected, ended) => {
    // One object for each letter, so a letter that comes again in the next list is the very same
    // object. The shallowRef hands these out as they are, without a proxy around them.
    const named = Object.fromEntries([...'abcdx'].map(name => [name, { name }]))
    const items = shallowRef([...'abcd'].map(name => named[name]!))
    // Reads the items at the moment of the call, so a drop is noted with the names that the list
    // holds just then.
    const text = (order: number[]) => order.map(item => items.value[item]!.name).join('')
    const element = document.createElement('div')
    document.body.append(element)
    const drops: string[] = []
    const scope = effectScope()
    const sort = scope.run(() => useDragSort(ref(element), { items, layout: rows, onDrop: order => drops.push(text(order)) }))!
    await nextTick()
    const keyOfD = sort.keys.value[3]
    point('pointerdown', element, 10, 10)
    vi.advanceTimersByTime(350)
    // From 10 to 170 the first row goes down by 160 px, past b and c but not past d.
    point('pointermove', element, 10, 170)
    expect(text(sort.order.value)).toBe('bcad')
    items.value = [...next].map(name => named[name]!)
    await nextTick()
    expect(drops).toHaveLength(ended)
    // The row d keeps its key though its place changes, from 3 to 0 in 'dbca' and to 2 in 'bcd'.
    expect(sort.keys.value[next.indexOf('d')]).toBe(keyOfD)
    // Where the drag has already ended with the new rows, this lift must not add a second drop.
    point('pointerup', element, 10, 170)
    expect(drops).toEqual([ended ? expected : 'bcad'])
    scope.stop()
  })
})
