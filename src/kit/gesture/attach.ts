import { dropClickOf } from './taps'

export interface Point {
  /** In the window, in px. */
  x: number
  y: number
  target: Element
}

export interface Move {
  /** Since the finger came down. */
  dx: number
  dy: number
  x: number
  y: number
}

export interface GestureOptions {
  onTap?: (point: Point) => void
  /** After 350 ms without a move; no tap follows. */
  onLongPress?: (point: Point) => void
  onDragStart?: (point: Point) => void
  onDrag?: (move: Move) => void
  /** Cancelled: the phone took the finger away, by a scroll or a call. */
  onDragEnd?: (cancelled: boolean) => void
  /** The drag begins with a long press; until then the area around scrolls as usual. */
  hold?: boolean
  /** Directions in which a move drags instead of scrolling what lies around. */
  lock?: 'all' | 'x' | 'y'
}

const longPressTime = 350
/** How far a resting finger may tremble. */
const slop = 8

const freeToScroll = { all: 'none', x: 'pan-y', y: 'pan-x' }

/** Pointers that a gesture has begun to use: of nested elements only one gets the finger. */
const taken = new Set<number>()

export const isTaken = (pointer: number) => taken.has(pointer)

/** Listens to finger and mouse alike; answers how to stop. */
export function attachGesture(element: HTMLElement, options: GestureOptions): () => void {
  const { hold = false, lock = 'all' } = options
  const drags = !!(options.onDrag || options.onDragStart || options.onDragEnd)
  let press: Point & { id: number, timer: ReturnType<typeof setTimeout> } | undefined
  /** The finger does something of ours: a long press or a drag. */
  let busy = false
  let dragging = false
  /** The finger moved away: neither a tap nor anything else of ours. */
  let strayed = false

  function down(event: PointerEvent) {
    // A second finger means a pinch, not a press.
    if (!event.isPrimary)
      return busy ? undefined : end()
    if (event.button !== 0)
      return
    end(true)
    strayed = false
    press = { id: event.pointerId, x: event.clientX, y: event.clientY, target: event.target as Element, timer: setTimeout(held, longPressTime) }
    followPointer('addEventListener')
  }

  /** The window hears of the pointer also where it has left the element. */
  function followPointer(change: 'addEventListener' | 'removeEventListener') {
    window[change]('pointermove', move as EventListener)
    window[change]('pointerup', up as EventListener)
    window[change]('pointercancel', up as EventListener)
  }

  /** False when another element has the finger already. */
  function take() {
    if (!press || taken.has(press.id))
      return false
    taken.add(press.id)
    dropClickOf(press.id)
    busy = true
    return true
  }

  function held() {
    if (!press || !(options.onLongPress || (drags && hold)))
      return
    if (!take())
      return end()
    options.onLongPress?.(press)
    if (drags && hold)
      startDrag()
  }

  function startDrag() {
    if (!press)
      return
    dragging = true
    // The touched element may be redrawn meanwhile; this one stays.
    element.setPointerCapture?.(press.id)
    options.onDragStart?.(press)
  }

  function move(event: PointerEvent) {
    if (event.pointerId !== press?.id)
      return
    const dx = event.clientX - press.x
    const dy = event.clientY - press.y
    if (!busy && Math.hypot(dx, dy) > slop) {
      const along = lock === 'all' || (lock === 'x') === (Math.abs(dx) > Math.abs(dy))
      strayed = !drags || hold || !along || !take()
      if (strayed)
        return end()
      startDrag()
    }
    if (dragging)
      options.onDrag?.({ dx, dy, x: event.clientX, y: event.clientY })
  }

  function up(event: PointerEvent) {
    if (event.pointerId !== press?.id)
      return
    end(event.type === 'pointercancel')
  }

  function end(cancelled = false) {
    if (!press)
      return
    clearTimeout(press.timer)
    followPointer('removeEventListener')
    if (busy)
      taken.delete(press.id)
    const dragged = dragging
    press = undefined
    busy = dragging = false
    if (dragged)
      options.onDragEnd?.(cancelled)
  }

  function tap({ clientX: x, clientY: y, target }: MouseEvent) {
    if (!strayed)
      options.onTap?.({ x, y, target: target as Element })
    strayed = false
  }

  const preventWhen = (test: () => boolean) => (event: Event) => {
    if (test() && event.cancelable)
      event.preventDefault()
  }
  const keepScrollStill = preventWhen(() => dragging)
  const keepMenuShut = preventWhen(() => !!press)
  const keepPictureHere = preventWhen(() => drags)

  element.addEventListener('pointerdown', down)
  element.addEventListener('click', tap)
  element.addEventListener('contextmenu', keepMenuShut)
  element.addEventListener('dragstart', keepPictureHere)
  // Only for what drags late: the browser waits for such a listener before it scrolls.
  if (drags && hold)
    element.addEventListener('touchmove', keepScrollStill, { passive: false })
  else if (drags)
    element.style.touchAction = freeToScroll[lock]
  if (hold || options.onLongPress)
    element.style.setProperty('-webkit-touch-callout', 'none')
  if (drags || options.onLongPress) {
    element.style.userSelect = 'none'
    element.style.setProperty('-webkit-user-select', 'none')
  }

  return () => {
    end(true)
    element.removeEventListener('pointerdown', down)
    element.removeEventListener('click', tap)
    element.removeEventListener('contextmenu', keepMenuShut)
    element.removeEventListener('dragstart', keepPictureHere)
    element.removeEventListener('touchmove', keepScrollStill)
  }
}
