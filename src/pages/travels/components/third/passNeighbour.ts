import { nextTick } from 'vue'
import { afterPaint } from '@/kit'

/** Brings about what is only shown so far. */
let finish: (() => void) | undefined

/** Whoever saves or leaves right after a tap means what he sees. */
export const finishPassing = () => finish?.()

/** Each item's tools stand directly in its element; between items there may be other things. */
function neighbourOf(item: Element, by: -1 | 1) {
  let next: Element | null = item
  do
    next = by < 0 ? next.previousElementSibling : next.nextElementSibling
  while (next && !next.querySelector(':scope > .tools'))
  return next as HTMLElement | null
}

/**
 * Shows an item and its neighbour in each other's place at once, and moves it right after that picture:
 * a slow phone takes longer to draw the day anew than to push two cards.
 */
export function passNeighbour(item: HTMLElement, by: -1 | 1, move: () => void) {
  const neighbour = neighbourOf(item, by)
  const isSecond = !!finish
  finish?.()
  if (!neighbour || isSecond)
    return move()
  const [upper, lower] = by < 0 ? [neighbour, item] : [item, neighbour]
  const above = upper.getBoundingClientRect()
  const below = lower.getBoundingClientRect()
  upper.style.translate = `0 ${below.bottom - above.bottom}px`
  lower.style.translate = `0 ${above.top - below.top}px`
  finish = () => {
    finish = undefined
    move()
    void nextTick(() => [upper, lower].forEach(({ style }) => style.removeProperty('translate')))
  }
  afterPaint(() => finish?.())
}
