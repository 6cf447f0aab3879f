interface Box { width: number, height: number }

const waiting = new Map<Element, (box: Box) => void>()
let watcher: ResizeObserver | undefined

function watch(): ResizeObserver {
  return new ResizeObserver((entries) => {
    for (const { target, contentRect } of entries) {
      if (!contentRect.width)
        continue
      waiting.get(target)?.(contentRect)
      forget(target)
    }
  })
}

/** Tells an element's size once, before its first paint; one that is hidden is told about when it shows. */
export function whenSized(element: Element, tell: (box: Box) => void) {
  waiting.set(element, tell)
  watcher ??= watch()
  watcher.observe(element)
}

export function forget(element: Element) {
  waiting.delete(element)
  watcher?.unobserve(element)
}
