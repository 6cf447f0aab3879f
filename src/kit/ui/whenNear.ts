import { whenResting } from './whenResting'

/** What tells an element's owner, until it has been told. */
const tellings = new WeakMap<Element, () => void>()
/** Far below, wished for while the reader rests. */
const ahead = new Set<Element>()

function fetchAhead() {
  const [next] = ahead
  if (!next)
    return
  ahead.delete(next)
  // What was hidden meanwhile has no size: it comes when it shows again.
  if (next.clientWidth)
    tellings.get(next)?.()
  whenResting(fetchAhead)
}

function lookAhead(entries: IntersectionObserverEntry[]) {
  for (const { target, isIntersecting } of entries) {
    if (!isIntersecting || !tellings.has(target))
      continue
    if (!ahead.size)
      whenResting(fetchAhead)
    ahead.add(target)
  }
}

/** Rows that scroll sideways look ahead, too, but never far. */
function watcher(area: Element | null, distance: string, tell: IntersectionObserverCallback) {
  const margin = `${distance} 50%`
  return new IntersectionObserver(tell, { root: area, rootMargin: margin, scrollMargin: margin })
}

interface Watchers { near: IntersectionObserver, far: IntersectionObserver }
/** Two for each scroll area: hundreds of elements wait in a long page. */
const watchers = new WeakMap<Node, Watchers>()

function watchersIn(area: Element | null): Watchers {
  const known = watchers.get(area ?? document)
  if (known)
    return known
  const near = watcher(area, '50%', (entries) => {
    for (const { target, isIntersecting, boundingClientRect: { width, height } } of entries) {
      if (isIntersecting)
        tellings.get(target)?.()
      // What is fixed has no place in the area that it stands in, nor has what is hidden yet: the screen knows when it is seen.
      else if (area && !width && !height)
        watchersIn(null).near.observe(target)
    }
  })
  const made = { near, far: watcher(area, '1500%', lookAhead) }
  watchers.set(area ?? document, made)
  return made
}

/**
 * Tells once that an element in a scroll area has come within half a screen, or earlier, while the reader rests:
 * scrolling then finds it there. The answer takes the wish back.
 */
export function whenNear(element: Element, area: Element | null | undefined, tell: () => void): () => void {
  // What a sheet shows belongs to a component of the page, but doesn't stand in the page's area.
  const { near, far } = watchersIn(area?.contains(element) ? area : null)
  const forget = () => {
    tellings.delete(element)
    ahead.delete(element)
    near.unobserve(element)
    far.unobserve(element)
    watchersIn(null).near.unobserve(element)
  }
  tellings.set(element, () => {
    forget()
    tell()
  })
  near.observe(element)
  far.observe(element)
  return forget
}
