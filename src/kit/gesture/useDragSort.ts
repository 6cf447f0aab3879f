import type { CSSProperties, MaybeRefOrGetter, Ref } from 'vue'
import type { Point } from './attach'
import { computed, onScopeDispose, ref, shallowRef, toRaw, toValue, watch } from 'vue'
import { edgeScroller } from './edgeScroller'
import { useGesture } from './useGesture'

/** A place within the sorted area, in px. */
export interface Cell { x: number, y: number, width: number, height: number }

export interface DragSortOptions {
  /** The items as the page has them; it takes a dropped order over by handing them back in it. */
  items: MaybeRefOrGetter<readonly unknown[]>
  /** Where the items stand when they come in this order (their numbers in `items`): in one column, or all of a size. */
  layout: (order: number[]) => Cell[]
  /** The lifted item moves up and down only. */
  upright?: MaybeRefOrGetter<boolean>
  /** False: the first move lifts an item; true: a long press does, and a move before it scrolls. */
  hold?: boolean
  mayLift?: (item: number, target: Element) => boolean
  onLift?: (item: number) => void
  onMove?: (order: number[]) => void
  /** At the end of every drag, moved or not; also when other items came meanwhile, with those in their own order. */
  onDrop?: (order: number[]) => void
}

function withMoved(order: number[], from: number, to: number) {
  const rest = order.toSpliced(from, 1)
  return rest.toSpliced(to, 0, order[from]!)
}

/** The position where the lifted cell would be dropped nearest to where it is. Cells are all of a size or stand in one column. */
function nearestPosition(cells: Cell[], at: number, lifted: Cell): number {
  const distances = cells.map(({ x, y, height }, position) => {
    // What lies between moves up into the gap that the lifted cell leaves.
    const top = position > at ? y + height - lifted.height : y
    return Math.hypot(x - lifted.x, top - lifted.y)
  })
  return distances.indexOf(Math.min(...distances))
}

const translate = ({ x, y }: { x: number, y: number }) => `translate(${x}px, ${y}px)`

/** What stands directly in the area around something touched. */
function standingIn(area: Element, touched: Element): HTMLElement | undefined {
  return [...area.children].find(child => child.contains(touched)) as HTMLElement | undefined
}

/**
 * Sorting by hand, for rows and grids: the lifted item stays under the finger, the others make room,
 * and the area around scrolls when the finger comes near its edge.
 */
export function useDragSort(area: Ref<HTMLElement | null | undefined>, options: DragSortOptions) {
  const order = shallowRef<number[]>([])
  /** By item: each keeps its element wherever it goes. */
  const keys = shallowRef<number[]>([])
  /** The lifted item, -1 when none is. */
  const held = ref(-1)
  const grip = { x: 0, y: 0 }
  const finger = { x: 0, y: 0 }
  const cells = computed(() => options.layout(order.value))
  /** By item, not by position. */
  const cellOf = computed(() => new Map(order.value.map((item, at) => [item, cells.value[at]])))
  const scroller = edgeScroller(follow)

  let rows: readonly unknown[] = []
  let lastKey = 0
  /** Where the lifted item is; its element follows without the whole list being drawn anew. */
  const lifted = { x: 0, y: 0 }
  let element: HTMLElement | undefined

  watch(() => toValue(options.items).map(toRaw), take, { immediate: true })
  onScopeDispose(scroller.stop)

  /** The page has handed over its items. The same ones, perhaps in another order, leave a drag alone; others end it. */
  function take(next: readonly unknown[]) {
    if (next.length === rows.length && next.every((row, item) => row === rows[item]))
      return
    const places = placesIn(next)
    const inPlace = next.length === rows.length
    const keyOf = new Map([...places].map(([item, place]) => [place, keys.value[item]]))
    keys.value = next.map((_, place) => {
      // A row that was replaced by its changed copy stands where it stood.
      const before = order.value[place]!
      return keyOf.get(place) ?? (inPlace && !places.has(before) ? keys.value[before]! : ++lastKey)
    })
    const dragging = held.value >= 0
    rows = next
    if (dragging && inPlace && places.size === next.length) {
      held.value = places.get(held.value)!
      order.value = order.value.map(item => places.get(item)!)
      return
    }
    order.value = next.map((_, item) => item)
    if (dragging)
      drop()
  }

  /** Where the present items come among the next ones. */
  function placesIn(next: readonly unknown[]) {
    const places = new Map<number, number>()
    const free = new Set(next.keys())
    for (const item of order.value) {
      for (const place of free) {
        if (next[place] !== rows[item])
          continue
        places.set(item, place)
        free.delete(place)
        break
      }
    }
    return places
  }

  function lift({ x, y, target }: Point) {
    const box = area.value?.getBoundingClientRect()
    if (!box)
      return
    const at = cells.value.findIndex(cell =>
      x - box.left >= cell.x && x - box.left < cell.x + cell.width && y - box.top >= cell.y && y - box.top < cell.y + cell.height)
    const cell = cells.value[at]
    const item = order.value[at]
    if (!cell || item === undefined || options.mayLift?.(item, target) === false)
      return
    Object.assign(grip, { x: x - box.left - cell.x, y: y - box.top - cell.y })
    Object.assign(lifted, { x: cell.x, y: cell.y })
    Object.assign(finger, { x, y })
    element = standingIn(area.value!, target)
    held.value = item
    scroller.start(area.value!)
    options.onLift?.(item)
  }

  /** Puts the lifted item under the finger; also after the area has scrolled away beneath it. */
  function follow() {
    const box = area.value?.getBoundingClientRect()
    const cell = cellOf.value.get(held.value)
    if (!box || !cell)
      return
    lifted.x = toValue(options.upright) ? cell.x : finger.x - box.left - grip.x
    lifted.y = finger.y - box.top - grip.y
    if (element)
      element.style.transform = translate(lifted)
    const at = order.value.indexOf(held.value)
    const to = nearestPosition(cells.value, at, { ...cell, ...lifted })
    if (to === at)
      return
    order.value = withMoved(order.value, at, to)
    options.onMove?.(order.value)
  }

  function drop() {
    held.value = -1
    element = undefined
    scroller.stop()
    options.onDrop?.(order.value)
  }

  useGesture(area, {
    hold: options.hold ?? true,
    onDragStart: lift,
    onDrag({ x, y }) {
      if (held.value < 0)
        return
      Object.assign(finger, { x, y })
      follow()
      scroller.near(y)
    },
    onDragEnd: () => held.value >= 0 && drop(),
  })

  /** For an item's element, which stands absolutely in the area. */
  function styleOf(item: number): CSSProperties {
    const cell = cellOf.value.get(item)
    if (!cell)
      return { display: 'none' }
    const isHeld = item === held.value
    return {
      position: 'absolute',
      top: 0,
      left: 0,
      width: `${cell.width}px`,
      height: `${cell.height}px`,
      transform: translate(isHeld ? lifted : cell),
      // A dropped item stays above the others until it has settled.
      transition: isHeld ? 'none' : 'transform 250ms, z-index 0s 250ms',
      willChange: isHeld ? 'transform' : undefined,
      zIndex: isHeld ? 2 : 1,
    }
  }

  const height = computed(() => Math.max(0, ...cells.value.map(cell => cell.y + cell.height)))

  return { order, held, height, keys, styleOf }
}
