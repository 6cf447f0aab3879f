/** Half a screen ahead, so that things are there before their reader, and wait for nothing that he may never see; rows that scroll sideways look ahead too. */
const ahead = { rootMargin: '50% 50%', scrollMargin: '50% 50%' }

const tellings = new WeakMap<Element, () => void>()
/** One for each scroll area: hundreds of elements wait in a long page. */
const watchers = new WeakMap<Node, IntersectionObserver>()

function watcherIn(area: Element | null): IntersectionObserver {
  const known = watchers.get(area ?? document)
  if (known)
    return known
  const watcher = new IntersectionObserver((entries) => {
    for (const { target, isIntersecting, boundingClientRect: { width, height } } of entries) {
      if (isIntersecting)
        tellings.get(target)?.()
      // What is fixed has no place in the area that it stands in, nor has what is hidden yet: the screen knows when it is seen.
      else if (area && !width && !height)
        watcherIn(null).observe(target)
    }
  }, { root: area, ...ahead })
  watchers.set(area ?? document, watcher)
  return watcher
}

/** Tells once that an element in a scroll area has come near the screen. The answer takes the wish back. */
export function whenNear(element: Element, area: Element | null | undefined, tell: () => void): () => void {
  // What a sheet shows belongs to a component of the page, but doesn't stand in the page's area.
  const watcher = watcherIn(area?.contains(element) ? area : null)
  const forget = () => {
    tellings.delete(element)
    watcher.unobserve(element)
    watcherIn(null).unobserve(element)
  }
  tellings.set(element, () => {
    forget()
    tell()
  })
  watcher.observe(element)
  return forget
}
