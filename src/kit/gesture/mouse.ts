/** On a computer the mouse plays a finger. */
export function letMouseTouch() {
  // Some widgets hear fingers only.
  if (!('ontouchstart' in window))
    void import('@vant/touch-emulator')

  let from = 0
  window.addEventListener('pointerdown', (event) => { from = event.clientX }, true)
  window.addEventListener('dragstart', event => event.preventDefault())
  window.addEventListener('wheel', wheelRow, { passive: false })
  window.addEventListener('click', event => event.detail && dragRow(event, from - event.clientX), true)
}

/** A mouse's wheel turns one way only: over a row it moves the row, and the page once the row has ended. */
function wheelRow(event: WheelEvent) {
  if (event.deltaX || event.ctrlKey)
    return
  for (let row = event.target as Element | null; row; row = row.parentElement) {
    const { overflowX, overflowY, scrollSnapType } = getComputedStyle(row)
    if (overflowX === 'auto' && row.scrollWidth > row.clientWidth && !scrollSnapType.startsWith('x')) {
      const before = row.scrollLeft
      row.scrollLeft += event.deltaY
      return row.scrollLeft === before ? undefined : event.preventDefault()
    }
    if (overflowY === 'auto' && row.scrollHeight > row.clientHeight)
      return
  }
}

/** A mouse doesn't scroll sideways. Its drag ends in a click, which moves the innermost row and reaches nothing in it. */
function dragRow(event: MouseEvent, way: number) {
  if (Math.abs(way) < 30)
    return
  for (let row = event.target as Element | null; row; row = row.parentElement) {
    const { overflowX, scrollSnapType } = getComputedStyle(row)
    if (overflowX !== 'auto' || row.scrollWidth <= row.clientWidth)
      continue
    event.stopPropagation()
    const wholePage = scrollSnapType.startsWith('x')
    return row.scrollBy({ left: wholePage ? Math.sign(way) * row.clientWidth : way, behavior: 'smooth' })
  }
}
