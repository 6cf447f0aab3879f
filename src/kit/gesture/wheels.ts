/** The items of a picker's column, which turns to the one that is clicked. */
export const wheelItem = '.van-picker-column__item'

/** Turns a column by one from this item; answers the next. */
export function turnFrom(item: Element, forwards: boolean): HTMLElement | undefined {
  const next = forwards ? item.nextElementSibling : item.previousElementSibling
  if (!(next instanceof HTMLElement))
    return
  next.click()
  return next
}
