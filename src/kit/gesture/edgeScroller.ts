/** From here to the edge the area scrolls, the faster the nearer. */
const edge = 70
/** In px a frame. */
const fastest = 12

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
  let speed = 0
  let frame = 0

  function step() {
    frame = 0
    if (!area || !speed)
      return
    const before = area.scrollTop
    area.scrollTop += speed
    if (area.scrollTop === before)
      return
    onScroll()
    frame = requestAnimationFrame(step)
  }

  return {
    /** Before the page locks its scrolling, which hides what scrolls. */
    start(element: Element) {
      area = scrollAreaOf(element)
    },
    near(y: number) {
      if (!area)
        return
      const { top, bottom } = area.getBoundingClientRect()
      const share = Math.max(0, top + edge - y) - Math.max(0, y - bottom + edge)
      speed = -Math.round(Math.max(-1, Math.min(1, share / edge)) * fastest)
      if (speed && !frame)
        frame = requestAnimationFrame(step)
    },
    stop() {
      cancelAnimationFrame(frame)
      frame = speed = 0
      area = undefined
    },
  }
}
