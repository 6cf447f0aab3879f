/** From here to the edge the area scrolls, the faster the nearer. */
const edge = 70
/** In px a ms. */
const fastest = 0.8
/** A slow phone's frames are long; after a longer pause nothing jumps. */
const longestFrame = 100

function scrollAreaOf(element: Element): Element | undefined {
  for (let around = element.parentElement; around; around = around.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(around).overflowY) && around.scrollHeight > around.clientHeight)
      return around
  }
  return undefined
}

/** Scrolls what lies around an element while a dragging finger is near its upper or lower edge. */
export function edgeScroller(onScroll: () => void) {
  let area: Element | undefined
  let top = 0
  let bottom = 0
  /** What is lifted may hang out below and make the area longer: it ends where it did before. */
  let end = 0
  let speed = 0
  let frame = 0
  let last = 0

  function step(now: number) {
    frame = 0
    if (!area || !speed)
      return
    const before = area.scrollTop
    const time = last ? Math.min(now - last, longestFrame) : 16
    area.scrollTop = Math.min(end, before + (Math.round(speed * time) || Math.sign(speed)))
    last = now
    if (area.scrollTop === before)
      return
    onScroll()
    frame = requestAnimationFrame(step)
  }

  return {
    /** Before the page locks its scrolling, which hides what scrolls. */
    start(element: Element) {
      area = scrollAreaOf(element);
      ({ top = 0, bottom = 0 } = area?.getBoundingClientRect() ?? {})
      end = area ? area.scrollHeight - area.clientHeight : 0
    },
    near(y: number) {
      if (!area)
        return
      const share = Math.max(0, top + edge - y) - Math.max(0, y - bottom + edge)
      speed = -Math.max(-1, Math.min(1, share / edge)) * fastest
      if (!speed || frame)
        return
      last = 0
      frame = requestAnimationFrame(step)
    },
    stop() {
      cancelAnimationFrame(frame)
      frame = speed = 0
      area = undefined
    },
  }
}
