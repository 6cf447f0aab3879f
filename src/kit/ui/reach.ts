/**
 * Tells when the end of a scrolled content comes near: once per approach, and again when the
 * content has grown and its end is still near, so that a list of short pages fills its view.
 */
export function watchEnd(threshold: () => number, reached: () => void) {
  let length: number | undefined
  let view = 0
  let told = false

  function moved(offset: number) {
    if (length === undefined)
      return
    const near = length - view - offset <= threshold()
    if (near && !told)
      reached()
    told = near
  }

  function resized(newLength: number, newView: number, offset: number) {
    // Hidden things have no size; they come back as they were.
    if (!newView)
      return
    const grew = length !== undefined && newLength > length
    length = newLength
    view = newView
    if (!grew)
      return
    told = false
    moved(offset)
  }

  return { moved, resized }
}
