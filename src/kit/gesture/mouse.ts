import { isTaken } from './attach'
import { dropClickOf } from './taps'
import { turnFrom, wheelItem } from './wheels'

/** So far a pressed mouse may tremble. */
const slop = 8
/** So far a row of whole pages is dragged until it turns to the next one. */
const turn = 30
/** So far a wheel is turned from one item of a picker to the next. */
const notch = 40

/** On a computer the mouse plays a finger. */
export function letMouseTouch() {
  // Some widgets hear fingers only.
  if (!('ontouchstart' in window))
    void import('@vant/touch-emulator')

  window.addEventListener('dragstart', event => event.preventDefault())
  window.addEventListener('wheel', wheelRow, { passive: false })
  window.addEventListener('pointerdown', dragRow, true)
}

const isRow = (element: Element) => getComputedStyle(element).overflowX === 'auto' && element.scrollWidth > element.clientWidth
const hasPages = (row: Element) => getComputedStyle(row).scrollSnapType.startsWith('x')

let turned = 0

/** Over a column of a picker the wheel turns that, as long as it goes on. */
function wheelColumn(event: WheelEvent): boolean {
  const chosen = (event.target as Element).closest('.van-picker-column')?.querySelector(`${wheelItem}--selected`)
  if (!chosen)
    return false
  turned = Math.sign(turned) === -Math.sign(event.deltaY) ? event.deltaY : turned + event.deltaY
  if (Math.abs(turned) >= notch) {
    const next = turnFrom(chosen, turned > 0)
    turned = 0
    if (!next)
      return false
  }
  event.preventDefault()
  return true
}

/** A mouse's wheel turns one way only: over a row it moves the row, and the page once the row has ended. */
function wheelRow(event: WheelEvent) {
  if (event.deltaX || event.ctrlKey || wheelColumn(event))
    return
  for (let row = event.target as Element | null; row; row = row.parentElement) {
    if (isRow(row) && !hasPages(row)) {
      const before = row.scrollLeft
      row.scrollLeft += event.deltaY
      return row.scrollLeft === before ? undefined : event.preventDefault()
    }
    if (getComputedStyle(row).overflowY === 'auto' && row.scrollHeight > row.clientHeight)
      return
  }
}

/** The row that a finger would move here. Maps and whatever else is dragged itself keep the finger, and so the mouse. */
function rowAt(target: Element | null) {
  for (let row = target; row; row = row.parentElement) {
    if (/none|pan-y|pinch/.test(getComputedStyle(row).touchAction))
      return
    if (isRow(row))
      return row
  }
}

/** A mouse doesn't scroll sideways by itself: the row follows it, and the drag clicks nothing. */
function dragRow({ pointerType, pointerId, button, clientX, clientY, target }: PointerEvent) {
  const row = pointerType === 'mouse' && button === 0 ? rowAt(target as Element) : undefined
  if (!row)
    return
  const start = row.scrollLeft
  const pages = hasPages(row)
  let isDragged = false

  function move(event: PointerEvent) {
    const way = clientX - event.clientX
    if (!isDragged) {
      if (Math.hypot(way, clientY - event.clientY) <= slop)
        return
      // Up and down, or something that was held has come along.
      if (Math.abs(way) < Math.abs(clientY - event.clientY) || isTaken(pointerId))
        return end()
      isDragged = true
      dropClickOf(pointerId)
    }
    if (!pages)
      row!.scrollLeft = start + way
  }

  function up(event: PointerEvent) {
    end()
    const way = clientX - event.clientX
    if (isDragged && pages && Math.abs(way) > turn)
      row!.scrollBy({ left: Math.sign(way) * row!.clientWidth, behavior: 'smooth' })
  }

  function end() {
    window.removeEventListener('pointermove', move)
    window.removeEventListener('pointerup', up)
  }

  window.addEventListener('pointermove', move)
  window.addEventListener('pointerup', up)
}
